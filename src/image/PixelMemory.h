#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>

namespace Vexmora {

/// Gives pixel memory back.
struct PixelMemoryReturn
{
    size_t capacity = 0; ///< bytes of a large block, 0 for a small one

    void operator()(uint8_t* bytes) const;
};

/// Memory that holds pixels.
///
/// The operating system takes back what an application frees, and fetching the pages of a large image anew takes longer than
/// most work on it. So large blocks lie on large pages, and those that were let go within the last second are used again. Later
/// they go back to the system, whatever the application does meanwhile.
using PixelMemory = std::unique_ptr<uint8_t[], PixelMemoryReturn>;

/// New memory, which holds whatever was there before.
/// @throws std::bad_alloc
PixelMemory TakePixelMemory(size_t size);

} // namespace Vexmora
