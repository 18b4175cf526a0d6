#pragma once

#include <cstdint>
#include <string_view>

namespace Simulator {

/// Runs one command of those that README.md lists. Answers a count or 0; a bad command raises Failure.
int32_t RunCommand(std::string_view command);

} // namespace Simulator
