#include <platform/os/Memory.h>

#include <fstream>
#include <limits>
#include <string>

namespace Os {

uint64_t AvailableMemory()
{
    std::ifstream info("/proc/meminfo");
    for (std::string name; info >> name;) {
        uint64_t kilobytes = 0;
        if (name == "MemAvailable:" && info >> kilobytes)
            return kilobytes * 1024;
        info.ignore(std::numeric_limits<std::streamsize>::max(), '\n');
    }
    return 0;
}

} // namespace Os
