/*
 * Checks the holder counting of kernel buffers, both for memory that the caller lends and for
 * planes that an image allocates.
 */
#include <kernels/KernelBuffer.h>

#include <gtest/gtest.h>

using namespace Vexmora;

TEST(KernelBuffer, LeavesBorrowedMemoryToItsOwner)
{
    std::uint8_t memory[6] = {1, 2, 3, 4, 5, 6};
    KernelBuffer* buffer = CreateBufferBGR(2, memory);
    EXPECT_EQ(memory, buffer->data);
    EXPECT_EQ(nullptr, buffer->owned);
    AddBufferRef(*buffer);
    AddBufferRef(*buffer);
    EXPECT_FALSE(DropBufferRef(*buffer));
    ReleaseBuffer(buffer); // the last holder: would free the stack if it took the memory for its own
    EXPECT_EQ(nullptr, buffer);
    // Releasing a pointer that is already null must do nothing.
    ReleaseBuffer(buffer);
    EXPECT_EQ(6, memory[5]);
}

TEST(KernelBuffer, KeepsPlanesForAllTheirHolders)
{
    KernelImage<std::int16_t> image = CreateImage16(4, 6);
    EXPECT_EQ(6, image.stride);
    KernelBuffer* shared = image.buffer;
    // Four rows of six: the count is in elements, not bytes, so 23 is the last index.
    EXPECT_EQ(24U, shared->count);
    AddBufferRef(*shared);
    image.data[23] = 7;
    ResetImage(image);
    EXPECT_EQ(nullptr, image.data);
    EXPECT_EQ(nullptr, image.buffer);
    EXPECT_EQ(7, static_cast<std::int16_t*>(shared->data)[23]);
    ReleaseBuffer(shared);
}
