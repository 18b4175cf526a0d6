// A line-scan camera's description as makers write them: grouped, with packed registers, formulas and features that hang on
// others.

#include <tests/GenApi/Fixture.h>

namespace {

/// The camera's registers, big endian.
struct LineCamera : MemoryDevice
{
    LineCamera()
    {
        // Registers that aren't set below read as zero.
        memory = std::vector<uint8_t>(0x800);
        std::strcpy(reinterpret_cast<char*>(&memory[0x48]), "ACME");
        // Together with the next register this reads aa:bb:cc:dd:ee:ff, the lower half of this one
        // holding the first two bytes.
        Set(0x8, 0x0000AABB); // two halves of the network address
        Set(0xC, 0xCCDDEEFF);
        // One byte for each part: C0 is 192, A8 is 168, then 0 and 5.
        Set(0x24, 0xC0A80005);
        Set(0x200, 0x04200000); // temperature
        Set(0x300, 1024);       // width
        Set(0x304, 512);        // height
        Set(0x30C, 0x01080001); // Mono8
        Set(0x310, 0x03FF0001); // capabilities: 12 bits, no colours, gain up to 1023
        Set(0x318, 2);          // binning
        Set(0x410, 1);          // trigger of lines: on, by software
        Set(0x414, 8);
        Set(0x430, 0x40200000); // time base: 2.5 us
        // In units of the time base: 400 * 2.5 us = 1000 us.
        Set(0x434, 400);        // exposure
        Set(0x500, 200);        // gain
        Set(0x600, 5);          // lines
        Set(0x604, 1);          // inverters
    }
    void Set(size_t address, uint32_t value)
    {
        // The highest byte goes to the lowest address whatever the host's byte order: 0x0000AABB
        // is stored as 00 00 AA BB. An address outside the memory throws.
        for (int i = 0; i < 4; ++i)
            memory.at(address + size_t(i)) = uint8_t(value >> (24 - 8 * i));
    }
    uint32_t Get(size_t address) const
    {
        uint32_t value = 0;
        for (int i = 0; i < 4; ++i)
            value = value << 8 | memory.at(address + size_t(i));
        return value;
    }
};

class WholeCamera : public testing::Test
{
protected:
    WholeCamera()
    {
        // The description must be loaded before there is a port to connect. The registers are
        // already filled, as `camera` is built before this body.
        m_nodeMap.LoadXMLFromFile(TEST_DATA "/LineCamera.xml");
        m_nodeMap.Connect(&camera);
    }
    template <class Face>
    CPointer<Face> Find(const char* name) const
    {
        return m_nodeMap.GetNode(name);
    }

    LineCamera camera;

private:
    // Declared after the camera, so it is destroyed first and never holds a port that is gone.
    NodeMap m_nodeMap;
};

} // namespace

TEST_F(WholeCamera, ShowsItsFeatures)
{
    // Each value is compared as text, which covers the formatting too. PayloadSize follows from
    // the registers: 1024 * 512 pixels of one byte are 524288.
    const struct
    {
        const char* name;
        _EAccessMode mode;
        const char* value;
    } features[] = {
        {"DeviceVendorName", RO, "ACME"},
        {"DeviceTemperature", RO, "26.0"},
        {"GevMACAddress", RO, "aa:bb:cc:dd:ee:ff"},
        {"GevCurrentIPAddress", RO, "192.168.0.5"},
        {"WidthMax", RO, "2048"},
        {"Width", RW, "1024"},
        {"PixelFormat", RW, "Mono8"},
        {"PayloadSize", RO, "524288"},
        {"TriggerMode", RW, "On"},
        {"TriggerSource", RW, "Software"},
        {"ExposureTimeAbs", RW, "1000"},
        {"LineStatus", RO, "1"},
        {"LineStatusAll", RO, "0x5"},
        {"Line1Inverter", RW, "1"},
        {"Line2Inverter", RW, "0"},
    };
    for (const auto& feature : features) {
        EXPECT_EQ(Find<IValue>(feature.name)->GetAccessMode(), feature.mode) << feature.name;
        EXPECT_STREQ(Find<IValue>(feature.name)->ToString().c_str(), feature.value) << feature.name;
    }
    // The capabilities register reports no colours, so the entry exists but isn't implemented.
    EXPECT_EQ(Find<IEnumeration>("PixelFormat")->GetEntryByName("RGB8Packed")->GetAccessMode(), NI);
    EXPECT_EQ(Find<IInteger>("Width")->GetMax(), 2048);
    EXPECT_EQ(Find<IInteger>("GainRaw")->GetMax(), 1023);
}

TEST_F(WholeCamera, FollowsWhatIsSet)
{
    Find<IFloat>("ExposureTimeAbs")->SetValue(2500);
    // The formula runs backwards on writing: 2500 us / 2.5 us = 1000.
    EXPECT_EQ(camera.Get(0x434), 1000u);
    Find<IInteger>("GainRaw")->SetValue(1000);
    EXPECT_EQ(camera.Get(0x504), 1000u) << "both taps";
    EXPECT_DOUBLE_EQ(Find<IFloat>("Gain")->GetValue(), 20);
    Find<IInteger>("OffsetX")->SetValue(1008);
    // The offset takes its share of the 2048 columns: 2048 - 1008 = 1040.
    EXPECT_EQ(Find<IInteger>("Width")->GetMax(), 1040);
    Find<IInteger>("LineSelector")->SetValue(2);
    EXPECT_FALSE(Find<IBoolean>("LineStatus")->GetValue());
    Find<IEnumeration>("TriggerSelector")->SetIntValue(0);
    EXPECT_EQ(Find<IEnumeration>("TriggerSource")->GetAccessMode(), NA) << "the other trigger is off";
    Find<IInteger>("TLParamsLocked")->SetValue(1);
    // Width was writable in the other test; here only the lock makes it read-only.
    EXPECT_EQ(Find<IInteger>("Width")->GetAccessMode(), RO);
}
