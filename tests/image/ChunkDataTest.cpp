/*
 * Tests how ChunkData takes over the chunk features of a camera's node map. Small XML descriptions
 * are put together from registers, the bytes behind them are set in the device's memory, SetChunks
 * copies the values out, and the getters are compared with what was put in. Some tests fill the
 * same ChunkData several times, because what stays from an earlier filling is part of the tested
 * behaviour. Bounding boxes are also parsed straight from bytes, without a camera.
 */
#include <tests/GenApi/Fixture.h>
#include <vexmora/ChunkData.h>

#include <variant>

namespace {

// NoCache makes a later SetChunks see bytes that were changed in between. The lowest byte comes
// first, so setting the one byte at the address is enough for values up to 127.
std::string IntegerRegister(const char* name, int address, const char* access = "RO")
{
    return std::string("<IntReg Name=\"") + name + "\"><Address>" + std::to_string(address) + "</Address><Length>4</Length>" +
           "<AccessMode>" + access + "</AccessMode><Cachable>NoCache</Cachable><pPort>Device</pPort></IntReg>";
}

std::string Register(const char* name, int address, int length)
{
    return std::string("<Register Name=\"") + name + "\"><Address>" + std::to_string(address) + "</Address><Length>" +
           std::to_string(length) +
           "</Length><AccessMode>RO</AccessMode><Cachable>NoCache</Cachable><pPort>Device</pPort></Register>";
}

const std::string port = "<Port Name=\"Device\"/>";
const std::string exposure =
    "<FloatReg Name=\"ChunkExposureTime\"><Address>8</Address><Length>8</Length><AccessMode>RO</AccessMode>"
    "<Cachable>NoCache</Cachable><pPort>Device</pPort></FloatReg>";

} // namespace

TEST(ChunkData, ReadsWhatTheCameraSendsAndKeepsTheRest)
{
    // The registers must not overlap: the counter takes bytes 0 to 3, the width 4 to 7, the
    // exposure time 8 to 15 and ModeReg 16 to 19. The width is write-only, so its getter stays at
    // 0 although the memory holds 7.
    Camera camera(port + exposure + IntegerRegister("ChunkFrameCounter", 0) + IntegerRegister("ChunkWidth", 4, "WO") +
                  "<Boolean Name=\"ChunkModeActive\"><pValue>ModeReg</pValue></Boolean>" + IntegerRegister("ModeReg", 16));
    camera.device.memory[0] = 30;
    camera.device.memory[4] = 7;
    camera.device.memory[16] = 1;
    const double time = 1500.5;
    std::memcpy(&camera.device.memory[8], &time, sizeof(time));

    ChunkData chunkData;
    chunkData.SetChunks(camera.map);
    EXPECT_EQ(chunkData.GetFrameID(), 30); // cameras without a frame ID count their frames
    EXPECT_EQ(chunkData.GetExposureTime(), 1500.5);
    EXPECT_TRUE(chunkData.GetModeActive());
    EXPECT_EQ(chunkData.GetWidth(), 0); // not readable
    EXPECT_EQ(chunkData.GetSerialData(), nullptr);

    // With both features present the frame ID wins over the counter, 5 against 0. This camera has
    // no exposure time, so the value from the first one stays.
    Camera other(port + IntegerRegister("ChunkFrameCounter", 0) + IntegerRegister("ChunkFrameID", 4));
    other.device.memory[4] = 5;
    chunkData.SetChunks(other.map);
    EXPECT_EQ(chunkData.GetFrameID(), 5);
    EXPECT_EQ(chunkData.GetExposureTime(), 1500.5);
}

TEST(ChunkData, AFeatureOfTheWrongKindEndsTheReading)
{
    // The gain is read as a floating-point feature but is an integer register here, which makes
    // SetChunks throw. What was read before it stays, the timestamp of 9, and what comes after it
    // isn't reached: the CRC remains 0 although its register holds 9 too.
    Camera camera(port + exposure + IntegerRegister("ChunkTimestamp", 0) + IntegerRegister("ChunkGain", 4) +
                  IntegerRegister("ChunkCRC", 4));
    camera.device.memory[0] = camera.device.memory[4] = 9;
    ChunkData chunkData;
    ExpectFailure(VEXMORA_ERR_GENICAM_LOGICAL, "NULL pointer dereferenced", [&] { chunkData.SetChunks(camera.map); });
    EXPECT_EQ(chunkData.GetTimestamp(), 9);
    EXPECT_EQ(chunkData.GetCRC(), 0);
}

TEST(ChunkData, SerialDataIsAsLongAsItsLengthSays)
{
    Camera camera(port + IntegerRegister("ChunkSerialDataLength", 0) + Register("ChunkSerialData", 16, 8));
    for (uint8_t i = 0; i < 8; ++i)
        camera.device.memory[16 + i] = uint8_t('a' + i);
    // Only for chunk data that has serial bytes: without them the pointer is null, from which no
    // string can be made.
    const auto getText = [](const ChunkData& chunkData) {
        return std::string(reinterpret_cast<const char*>(chunkData.GetSerialData()), size_t(chunkData.GetSerialDataLength()));
    };

    ChunkData chunkData;
    camera.device.memory[0] = 5;
    chunkData.SetChunks(camera.map);
    EXPECT_EQ(getText(chunkData), "abcde");
    const ChunkData copy = chunkData;
    // The length is cut to the 8 bytes of the register, and the getter reports 8 as well, or the
    // text would run past the data. The earlier copy keeps bytes of its own.
    camera.device.memory[0] = 200; // more than the camera's register has
    chunkData.SetChunks(camera.map);
    EXPECT_EQ(getText(chunkData), "abcdefgh");
    EXPECT_EQ(getText(copy), "abcde");
    camera.device.memory[0] = 0;
    chunkData.SetChunks(camera.map);
    EXPECT_EQ(chunkData.GetSerialData(), nullptr);

    Camera withoutData(port + IntegerRegister("ChunkSerialDataLength", 0));
    withoutData.device.memory[0] = 5;
    // Puts the five old bytes back, so that the failing call has something to clear. Otherwise the
    // null pointer below would prove nothing.
    chunkData = copy;
    ExpectFailure(VEXMORA_ERR_GENICAM_LOGICAL, "NULL pointer dereferenced", [&] { chunkData.SetChunks(withoutData.map); });
    EXPECT_EQ(chunkData.GetSerialData(), nullptr); // neither the old bytes nor a length without bytes
    EXPECT_EQ(chunkData.GetSerialDataLength(), 0);
}

TEST(ChunkData, KeepsTheBoundingBoxesThatLieInTheirChunk)
{
    // Version 1, two boxes of 18 bytes: a rectangle and a rotated one.
    std::vector<uint8_t> chunk = {1, 2, 0, 18};
    // The header holds the version, the count in two bytes with the lower one first, and the size
    // of a box. Boxes therefore start at 4 and at 4 + 18 = 22. Within a box the type is at 0, the
    // class at 2, and the values of two bytes each start at 8; the five of a rotated box end
    // exactly at 18.
    chunk.resize(4 + 2 * 18);
    chunk[4 + 2] = 7;   // class
    chunk[4 + 8] = 100; // first value
    chunk[22] = 2;
    for (uint8_t i = 0; i < 5; ++i)
        chunk[size_t(30 + 2 * i)] = uint8_t(10 + i);

    const InferenceBoundingBoxResult boxes(chunk.data(), int64_t(chunk.size()));
    ASSERT_EQ(boxes.GetBoxCount(), 2);
    EXPECT_EQ(boxes.GetBoxAt(0).classId, 7);
    EXPECT_EQ(boxes.GetBoxAt(0).rect[0], 100);
    EXPECT_EQ(boxes.GetBoxAt(1).boxType, INFERENCE_BOX_TYPE_ROTATED_RECTANGLE);
    EXPECT_EQ(boxes.GetBoxAt(1).rotatedRect[4], 14);
    EXPECT_EQ(boxes.GetBoxAt(2).classId, 0);

    struct Case
    {
        const char* what;
        uint8_t countLow, countHigh, boxSize;
        size_t size;
        int boxes;
    };
    // Boxes are counted only as far as they lie completely within the chunk. Two boxes need 4 + 2
    // * 18 = 40 bytes, so 39 leave one, and a count of 100 is cut to two. A size of 0xF0 puts the
    // second box outside, whether taken as 240 or as -16. With a size of 0 each box is the first
    // one again, which still fits three times. The count FFFF is reported as -1, and three bytes
    // are too few for a header.
    for (const Case& odd : {Case{"cut within the last box", 2, 0, 18, 39, 1}, Case{"too many", 100, 0, 18, 40, 2},
                            Case{"backwards", 3, 0, 0xF0, 40, 1}, Case{"the same box again", 3, 0, 0, 40, 3},
                            Case{"a negative count", 0xFF, 0xFF, 18, 40, -1}, Case{"no header", 2, 0, 18, 3, 0}}) {
        chunk[1] = odd.countLow;
        chunk[2] = odd.countHigh;
        chunk[3] = odd.boxSize;
        const std::vector<uint8_t> cut(chunk.begin(), chunk.begin() + std::ptrdiff_t(odd.size));
        EXPECT_EQ(InferenceBoundingBoxResult(cut.data(), int64_t(cut.size())).GetBoxCount(), odd.boxes) << odd.what;
    }

    Camera camera(port + Register("ChunkInferenceBoundingBoxResult", 0, 40));
    ChunkData chunkData;
    camera.device.memory = chunk;
    // Reduces the count to one box; the rest of the chunk is as the last row left it.
    camera.device.memory[1] = 1;
    camera.device.memory[2] = 0;
    chunkData.SetChunks(camera.map);
    EXPECT_EQ(chunkData.GetInferenceBoundingBoxResult().GetBoxAt(0).rect[0], 100);
}

/// Every feature has a value of its own. Of the Boolean ones a single one is true at a time.
TEST(ChunkData, EachGetterGivesItsFeature)
{
    using Getter = std::variant<double (ChunkData::*)() const, int64_t (ChunkData::*)() const, bool (ChunkData::*)() const>;
    struct Row
    {
        std::string name;
        Getter getter;
    };
// Makes the feature's name and its getter from one word, so that a row can't pair the wrong ones.
// The getter's return type selects the alternative of the variant: 0 for double, 1 for int64_t, 2
// for bool.
#define ROW(name)                                                                                                                \
    Row { #name, &ChunkData::Get##name }
    const std::vector<Row> rows{ROW(BlackLevel),
                                ROW(FrameID),
                                ROW(LineStatusAll),
                                ROW(CurrentDatarate),
                                ROW(ExposureTime),
                                ROW(SerialReceiveOverflow),
                                ROW(Timestamp),
                                ROW(ModeActive),
                                ROW(ExposureEndLineStatusAll),
                                ROW(Width),
                                ROW(Image),
                                ROW(Height),
                                ROW(Gain),
                                ROW(SequencerSetActive),
                                ROW(CompressionRatio),
                                ROW(CRC),
                                ROW(OffsetX),
                                ROW(OffsetY),
                                ROW(Enable),
                                ROW(CompressionMode),
                                ROW(SerialDataLength),
                                ROW(PartSelector),
                                ROW(PixelDynamicRangeMin),
                                ROW(PixelDynamicRangeMax),
                                ROW(TimestampLatchValue),
                                ROW(CounterValue),
                                ROW(TimerValue),
                                ROW(ScanLineSelector),
                                ROW(EncoderValue),
                                ROW(LinePitch),
                                ROW(TransferBlockID),
                                ROW(TransferQueueCurrentBlockCount),
                                ROW(StreamChannelID),
                                ROW(Scan3dCoordinateScale),
                                ROW(Scan3dCoordinateOffset),
                                ROW(Scan3dInvalidDataFlag),
                                ROW(Scan3dInvalidDataValue),
                                ROW(Scan3dAxisMin),
                                ROW(Scan3dAxisMax),
                                ROW(Scan3dTransformValue),
                                ROW(Scan3dCoordinateReferenceValue),
                                ROW(Scan3dFocalLength),
                                ROW(Scan3dBaseline),
                                ROW(Scan3dPrincipalPointU),
                                ROW(Scan3dPrincipalPointV),
                                ROW(StereoWidth),
                                ROW(StereoHeight),
                                ROW(MinZ),
                                ROW(MaxZ),
                                ROW(SmallPenalty),
                                ROW(LargePenalty),
                                ROW(UniquenessRatio),
                                ROW(InferenceFrameId),
                                ROW(InferenceResult),
                                ROW(InferenceConfidence)};
#undef ROW
    const auto isBoolean = [](const Row& row) { return row.getter.index() == 2; };

    // The rows below take 8 bytes each from address 0 on. The 55 of them end at 440, and more than
    // 64 would run into the serial data at 512. Its 64 bytes also exceed the length given by its
    // row, 21, which would otherwise be cut.
    std::string description = port + Register("ChunkSerialData", 512, 64); // else its length doesn't count
    for (size_t i = 0; i < rows.size(); ++i) {
        const std::string name = "Chunk" + rows[i].name;
        const std::string access = "<Address>" + std::to_string(8 * i) +
                                   "</Address><Length>8</Length><AccessMode>RO</AccessMode><Cachable>NoCache</Cachable>"
                                   "<pPort>Device</pPort>";
        const bool isFloat = rows[i].getter.index() == 0;
        if (isBoolean(rows[i]))
            description += "<Boolean Name=\"" + name + "\"><pValue>" + name + "Reg</pValue></Boolean>";
        description += isFloat ? "<FloatReg Name=\"" + name + "\">" + access + "</FloatReg>"
                               : "<IntReg Name=\"" + name + (isBoolean(rows[i]) ? "Reg" : "") + "\">" + access + "</IntReg>";
    }
    Camera camera(description);

    for (const Row& flag : rows) {
        if (!isBoolean(flag))
            continue;
        // A number is its row's position counted from 1, so BlackLevel gives 1 and FrameID gives
        // 2. A Boolean is 1 only in the pass of its own flag; if several were true together,
        // exchanged getters could go unnoticed.
        const auto getExpected = [&](const Row& row) { return isBoolean(row) ? &row == &flag : double(&row - rows.data() + 1); };
        for (size_t i = 0; i < rows.size(); ++i) {
            const double value = getExpected(rows[i]);
            const auto whole = int64_t(value);
            // Both forms fill the 8 bytes of a register, but a FloatReg needs the bits of a double
            // and an IntReg those of an integer.
            const void* const bytes = rows[i].getter.index() == 0 ? static_cast<const void*>(&value) : &whole;
            std::memcpy(&camera.device.memory[8 * i], bytes, 8);
        }
        ChunkData chunkData;
        chunkData.SetChunks(camera.map);
        for (const Row& row : rows) {
            const double value = std::visit([&](auto getter) { return double((chunkData.*getter)()); }, row.getter);
            EXPECT_EQ(value, getExpected(row)) << row.name << ", " << flag.name;
        }
    }
}
