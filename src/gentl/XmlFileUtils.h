#pragma once

#include <gentl/Port.h>

#include <vexmora/GenApi/NodeMap.h>

#include <memory>
#include <string>

/// The features of modules: their descriptions are found through the module's port, loaded, and connected to its registers.
namespace Vexmora::XmlFileUtils {

struct DescriptionSource
{
    std::string path{};         ///< an XML file on the host in place of the module's own description
    bool useCache = false;      ///< keep the module's description on the host, and read it there the next time
    std::string serialNumber{}; ///< of the camera, for the port's messages
};

/// Loads a module's description into the node map (a new one when it is null; else its nodes stay the same objects) and connects
/// it to a new port on the module.
/// @throws Exception: when the description can't be read, node map and port stay as they are; when it can't be loaded, the
/// node map becomes null; when it can't be connected, both do
void ConnectXmlToNodemap(const ModuleHandle& module, std::shared_ptr<GenApi::NodeMap>& nodeMap, std::shared_ptr<Port>& port,
                         const DescriptionSource& source = {});

/// Connects a loaded node map to a module that was opened again. Does nothing when the node map is null.
/// @throws Exception: the node map is left without a port
void ConnectNodemapToPort(const ModuleHandle& module, const std::shared_ptr<GenApi::NodeMap>& nodeMap,
                          std::shared_ptr<Port>& port);

/// The description of the camera's user interface, from its own memory or from a file on the host. Empty when there is none.
/// @param camera the camera's port, nodeMap its features
std::string ReadGuiXml(const ModuleHandle& camera, const GenApi::INodeMap& nodeMap, const std::string& path = {});

} // namespace Vexmora::XmlFileUtils
