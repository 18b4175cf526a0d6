#pragma once

#include <cstddef>
#include <memory>
#include <pugixml.hpp>
#include <span>
#include <string>
#include <vector>

namespace GenApi_3_0 {

enum class ContentType { Xml, ZippedXml };

/// A device description as an element tree: the elements that become nodes, in order. Where a name repeats, the first counts.
/// Their texts live in the documents.
struct Description
{
    std::vector<std::unique_ptr<pugi::xml_document>> documents;
    pugi::xml_node root;
    std::vector<pugi::xml_node> nodes;
};

/// Reads a description that may come from anywhere: whatever is wrong with it ends in one RuntimeException that says where.
Description ReadDescription(std::span<const std::byte> data, ContentType content);
Description ReadDescriptionFile(const std::string& file, ContentType content);

/// Adds the nodes of another description. Of two nodes with one name the higher MergePriority wins, the injected one when
/// both are equal; a category only gains the features of its namesake.
void Inject(Description& target, Description injected);

} // namespace GenApi_3_0
