#pragma once

#include <atomic>
#include <cstdint>
#include <span>

namespace Vexmora::HuffmanDecoder {

/// Decodes the images that cameras send compressed without loss, on several threads. Several images can be decoded at once.
class HuffmanDecompressor
{
public:
    HuffmanDecompressor();

    /// Fills the output, one byte per pixel, row after row.
    /// @throws std::runtime_error: the payload is damaged or lacks blocks; pixels that couldn't be decoded are 0
    void DecodeCompressedImage(std::span<const uint8_t> payload, std::span<uint8_t> output);

    /// Threads to decode on, at most those that the machine has.
    /// @throws const char*: the number is 0
    void SetNumDecompressionThreads(uint32_t count);
    uint32_t GetNumDecompressionThreads() const;

private:
    std::atomic<uint32_t> m_threadCount;
};

} // namespace Vexmora::HuffmanDecoder
