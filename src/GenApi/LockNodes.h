#pragma once

#include <string>
#include <vector>

namespace Vexmora::GenApi {

class INode;
class LoadedMap;

/// The features whose change can lock a node: those from which the value of its lock is worked out, in the order of their names.
/// lock names the node that "pIsLocked" refers to.
std::vector<INode*> FindLockNodes(const LoadedMap& map, const std::string& lock);

} // namespace Vexmora::GenApi
