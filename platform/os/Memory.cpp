#include <platform/os/Memory.h>

#include <sys/sysinfo.h>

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
    // A service may have /proc without this file. The kernel's free memory would leave out what files occupy for now, which is
    // nearly all of it on a computer that records.
    struct sysinfo total = {};
    return ::sysinfo(&total) == 0 ? uint64_t(total.totalram) * total.mem_unit : 0;
}

} // namespace Os
