#include <gentl/XmlFileUtils.h>

#include <gentl/ModuleFile.h>
#include <gentl/XmlCache.h>

#include <core/Failure.h>

#include <functional>
#include <iostream>
#include <utility>

namespace Vexmora::XmlFileUtils {

static const Place here{"XmlFileUtils.cpp", "Vexmora::XmlFileUtils::"};

namespace {

using GenApi::NodeMap;

void Load(NodeMap& nodeMap, const std::string& description, bool isZipped)
{
    try {
        nodeMap.Destroy();
        if (isZipped)
            nodeMap.LoadXMLFromZIPData(description.data(), description.size());
        else
            nodeMap.LoadXMLFromString(description.c_str());
    } catch (const std::exception& caught) {
        Raise(here.At("ConnectXmlToNodemap"), VEXMORA_ERR_ERROR, std::string("Cannot load NodeMap, Error: ") + caught.what());
    }
}

/// Loads the module's own description. Gives a function that writes it to the cache, for when the connection has worked.
std::function<void()> LoadFromModule(const ModuleHandle& module, NodeMap& nodeMap, bool useCache)
{
    const ModuleFile file = FindDescription(module);
    const XmlCache cache = useCache ? XmlCache(file.name + "_GenICam", file.extension) : XmlCache();
    XmlCache::Content read =
        cache.Read(module, file, [&](const std::string& data) { Load(nodeMap, data, file.extension == "zip"); });
    return [cache, read = std::move(read)] {
        if (!read.isKept)
            cache.Write(read.data);
    };
}

/// Whether a node stands for the registers of a module. Chunks and events have ports of their own.
bool IsModulePort(GenApi::INode& node)
{
    GenICam::gcstring id, attribute;
    return node.GetPrincipalInterfaceType() == GenApi::TypePort && node.GetEventID().empty() &&
           !node.GetProperty("ChunkID", id, attribute) && !node.GetProperty("pChunkID", id, attribute);
}

/// The name of the port node that a port serves. When the producer doesn't tell it, it is the description's only one; empty when
/// there are several.
GenICam::gcstring FindPortNode(const NodeMap& nodeMap, const Port& port)
{
    if (!port.GetName().empty())
        return port.GetName().c_str();
    GenApi::node_vector nodes;
    nodeMap.GetNodes(nodes);
    GenICam::gcstring name;
    for (GenApi::INode* const node : nodes) {
        if (!node || !IsModulePort(*node))
            continue;
        if (!name.empty())
            return {};
        name = node->GetName();
    }
    return name;
}

/// Puts a new port in the place of the old one, which nothing uses afterwards.
void Connect(const ModuleHandle& module, const NodeMap& nodeMap, std::shared_ptr<Port>& port,
             const std::string& serialNumber = {})
{
    const auto next = std::make_shared<Port>(module, serialNumber);
    const GenICam::gcstring name = FindPortNode(nodeMap, *next);
    if (name.empty())
        std::cout << "Error: Could not read port name" << std::endl;
    if (port && FindPortNode(nodeMap, *port) != name)
        nodeMap.Connect(nullptr, FindPortNode(nodeMap, *port));
    nodeMap.Connect(next.get(), name);
    port = next;
}

[[noreturn]] void RaiseNotConnected(const Site& site, const std::exception& caught)
{
    Raise(site, VEXMORA_ERR_ERROR, std::string("Cannot connect NodeMap to Port, Error: ") + caught.what());
}

} // namespace

void ConnectXmlToNodemap(const ModuleHandle& module, std::shared_ptr<NodeMap>& nodeMap, std::shared_ptr<Port>& port,
                         const DescriptionSource& source)
{
    const std::shared_ptr<NodeMap> loaded = nodeMap ? nodeMap : std::make_shared<NodeMap>();
    std::function<void()> keep = [] {};
    try {
        if (source.path.empty())
            keep = LoadFromModule(module, *loaded, source.useCache);
        else
            Load(*loaded, ReadHostFile(source.path), false);
    } catch (const Exception&) {
        if (!loaded->GetNodeMapHandle())
            nodeMap.reset();
        throw;
    }
    try {
        Connect(module, *loaded, port, source.serialNumber);
        nodeMap = loaded;
    } catch (const std::exception& caught) {
        nodeMap.reset();
        port.reset();
        RaiseNotConnected(here.At("ConnectXmlToNodemap"), caught);
    }
    keep();
}

void ConnectNodemapToPort(const ModuleHandle& module, const std::shared_ptr<NodeMap>& nodeMap, std::shared_ptr<Port>& port)
{
    if (!nodeMap)
        return;
    try {
        Connect(module, *nodeMap, port);
    } catch (const std::exception& caught) {
        if (port)
            nodeMap->Connect(nullptr, FindPortNode(*nodeMap, *port));
        port.reset();
        RaiseNotConnected(here.At("ConnectNodemapToPort"), caught);
    }
}

} // namespace Vexmora::XmlFileUtils
