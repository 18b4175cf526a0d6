/*
 * Checks what an initialised camera says of itself, what a grabbed frame says of its format, and
 * that a deep copy lands in memory that the client supplies.
 */
#include <tests/support/CameraTest.h>

#include <cstring>

TEST_F(InitialisedCameraTest, TellsItsStateAndItsFramesTellTheirFormat)
{
    EXPECT_EQ(camera->GetAccessMode(), GenApi::RW);
    EXPECT_EQ(camera->GetActiveNumDataStreams(), 1u);
    EXPECT_EQ(camera->GetBufferOwnership(), BUFFER_OWNERSHIP_LIBRARY);

    // Has to precede the grab, so that the frame carries the code of Mono16.
    camera->PixelFormat->SetValue(PixelFormat_Mono16);
    const ImagePtr frame = Grab();
    EXPECT_EQ(frame->GetTLPixelFormat(), 0x01100007u);
    EXPECT_EQ(frame->GetTLPixelFormatNamespace(), TL_PIXEL_FORMAT_NAMESPACE_GEV);
    EXPECT_EQ(frame->GetNumChannels(), 1u);
    EXPECT_FALSE(frame->HasChunkData());
    EXPECT_FALSE(frame->HasCRC());
}

TEST_F(InitialisedCameraTest, ADeepCopyFillsTheClientsMemory)
{
    const ImagePtr frame = Grab();
    // Create() gets a bare pointer without a size, so the block must hold the whole image.
    // Declared before the image that uses it, it is also destroyed after it.
    std::vector<uint8_t> memory(frame->GetImageSize());
    const ImagePtr own = Image::Create(frame->GetWidth(), frame->GetHeight(), 0, 0, frame->GetPixelFormat(), memory.data());
    own->DeepCopy(frame);
    // The same address shows that the pixels were written into the client's block and that the
    // image didn't change to another buffer.
    EXPECT_EQ(own->GetData(), memory.data());
    EXPECT_EQ(std::memcmp(memory.data(), frame->GetData(), memory.size()), 0);
    EXPECT_EQ(own->GetFrameID(), frame->GetFrameID());
}
