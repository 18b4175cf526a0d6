/*
 * Supplies the tests with a camera that exists only in memory. Describe wraps XML elements into a
 * complete description, NodeMap loads it, and MemoryDevice answers its reads and writes from an
 * array of bytes. Camera ties the three together, so a test can set a feature and look at the
 * bytes, or change the bytes and look at the feature. CameraElements is the description used by
 * default, and several tests rely on its addresses.
 */
#pragma once

#include <tests/support/Failures.h>
#include <tests/support/Waiting.h>
#include <vexmora/GenApi/CategoryNode.h>
#include <vexmora/GenApi/NodeMap.h>
#include <vexmora/GenApi/Pointer.h>
#include <vexmora/GenApi/PortImpl.h>

#include <atomic>
#include <chrono>
#include <cstring>
#include <functional>
#include <gtest/gtest.h>
#include <locale>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

using namespace Vexmora;
using namespace Vexmora::GenApi;
using GenICam::gcstring;
using GenICam::gcstring_vector;

/// A device that is nothing but registers in memory, little endian.
class MemoryDevice : public CPortImpl
{
public:
    // The port itself permits everything, so limits on access come from the description alone.
    _EAccessMode GetAccessMode() const override { return RW; }
    void Read(void* buffer, int64_t address, int64_t length) override
    {
        ++reads;
        std::lock_guard lock(m_mutex);
        // The check is made on the last byte: an access that ends beyond the memory throws before
        // anything is copied. Four bytes at 0x60 look up 0x63 and step back by 3.
        std::memcpy(buffer, &memory.at(address + length - 1) - (length - 1), length);
    }
    void Write(const void* buffer, int64_t address, int64_t length) override
    {
        ++writes;
        std::lock_guard lock(m_mutex);
        std::memcpy(&memory.at(address + length - 1) - (length - 1), buffer, length);
    }

    // Open to the tests, which write here to change a register without the node map noticing. All
    // bytes start as zero, and so do the features that are read from them.
    std::vector<uint8_t> memory = std::vector<uint8_t>(1024);
    std::atomic<int> reads{0};
    std::atomic<int> writes{0};

private:
    std::mutex m_mutex;
};

// The attributes are part of what is tested: the node map has to report the model "Memory", the
// vendor "Works" and the version 1.2.3.
inline std::string Describe(const std::string& elements)
{
    return R"(<?xml version="1.0"?><RegisterDescription ModelName="Memory" VendorName="Works" ToolTip="All kinds of nodes"
        StandardNameSpace="None" SchemaMajorVersion="1" SchemaMinorVersion="1" SchemaSubMinorVersion="0" MajorVersion="1"
        MinorVersion="2" SubMinorVersion="3" ProductGuid="P" VersionGuid="V">)" +
           elements + "</RegisterDescription>";
}

/// A small camera with features of every kind.
inline const std::string& CameraElements()
{
    // Being static, the string can be returned by reference and serve as a default argument.
    // Registers must not overlap: Gain alone takes two, as its index adds 4 for each step of the
    // selector, 0x40 for Red and 0x44 for Blue. Remark is the last node, and a test counts on
    // that.
    static const std::string elements = R"(
<Category Name="Root"><pFeature>Width</pFeature><pFeature>Offset</pFeature><pFeature>ExposureTime</pFeature>
  <pFeature>UserID</pFeature><pFeature>ReverseX</pFeature><pFeature>Reset</pFeature><pFeature>GainSelector</pFeature>
  <pFeature>Gain</pFeature><pFeature>Table</pFeature><pFeature>Temperature</pFeature><pFeature>Binning</pFeature></Category>
<Port Name="Device"/>
<Integer Name="Width"><ToolTip>Columns</ToolTip><Description>Columns of the image</Description><Visibility>Expert</Visibility>
  <Streamable>Yes</Streamable><pCastAlias>WidthAsFloat</pCastAlias>
  <pValue>WidthReg</pValue><Min>16</Min><Max>640</Max><Inc>16</Inc><Unit>px</Unit></Integer>
<IntReg Name="WidthReg"><Address>0x00</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
<Float Name="WidthAsFloat"><pValue>Width</pValue></Float>
<IntReg Name="Offset"><Streamable>Yes</Streamable><Address>0x08</Address><Length>4</Length><AccessMode>RW</AccessMode>
  <pPort>Device</pPort></IntReg>
<FloatReg Name="ExposureTime"><Streamable>Yes</Streamable><Address>0x10</Address><Length>8</Length><AccessMode>RW</AccessMode>
  <pPort>Device</pPort><Unit>us</Unit></FloatReg>
<StringReg Name="UserID"><Streamable>Yes</Streamable><Address>0x20</Address><Length>16</Length><AccessMode>RW</AccessMode>
  <pPort>Device</pPort></StringReg>
<Boolean Name="ReverseX"><Streamable>Yes</Streamable><pValue>ReverseReg</pValue></Boolean>
<IntReg Name="ReverseReg"><Address>0x30</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
<Command Name="Reset"><pValue>ResetReg</pValue><CommandValue>1</CommandValue></Command>
<IntReg Name="ResetReg"><Address>0x34</Address><Length>4</Length><AccessMode>RW</AccessMode><Cachable>NoCache</Cachable>
  <pPort>Device</pPort></IntReg>
<Enumeration Name="GainSelector"><Streamable>Yes</Streamable>
  <EnumEntry Name="Red"><Value>0</Value><NumericValue>1.5</NumericValue></EnumEntry>
  <EnumEntry Name="Blue"><Value>1</Value></EnumEntry><pValue>SelectorReg</pValue><pSelected>Gain</pSelected></Enumeration>
<IntReg Name="SelectorReg"><Address>0x38</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
<IntReg Name="Gain"><Streamable>Yes</Streamable><Address>0x40</Address><pIndex Offset="4">GainSelector</pIndex><Length>4</Length>
  <AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
<Register Name="Table"><Address>0x50</Address><Length>8</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></Register>
<IntReg Name="Temperature"><Address>0x60</Address><Length>4</Length><AccessMode>RO</AccessMode><PollingTime>100</PollingTime>
  <pPort>Device</pPort></IntReg>
<Integer Name="Binning"><Value>1</Value><ValidValueSet>1;2;4</ValidValueSet></Integer>
<Node Name="Remark"/>
)";
    return elements;
}

/// A node map over a device of its own.
struct Camera
{
    explicit Camera(const std::string& elements = CameraElements())
    {
        // The order matters: a node map without a description refuses to be connected.
        map.LoadXMLFromString(Describe(elements).c_str());
        map.Connect(&device);
    }

    /// A feature by its interface: `camera.Get<IInteger>("Width")`
    template <class Interface>
    Interface& Get(const char* name)
    {
        // The pointer is a temporary, but the reference leads to the node itself, which belongs to
        // the node map. It can be kept for as long as the map exists.
        return *CPointer<Interface>(map.GetNode(name));
    }

    // Declared before the map and so destroyed after it, because the map keeps using the device
    // that it is connected to.
    MemoryDevice device;
    NodeMap map;
};

// Null entries show up as "-", so a gap in a list makes a comparison fail instead of crashing the
// test.
template <class List>
std::vector<std::string> NamesOf(const List& nodes)
{
    std::vector<std::string> names;
    for (auto* node : nodes)
        names.push_back(node ? node->GetName().c_str() : "-");
    return names;
}

/// An application from a country with decimal commas.
class DecimalCommas
{
public:
    // Setting the global locale returns the one before, which is kept for the destructor. The new
    // locale owns the Punctuation object and frees it, so there is no delete.
    DecimalCommas()
        : m_before(std::locale::global(std::locale(std::locale::classic(), new Punctuation)))
    {}
    ~DecimalCommas() { std::locale::global(m_before); }

private:
    struct Punctuation : std::numpunct<char>
    {
        char do_decimal_point() const override { return ','; }
        char do_thousands_sep() const override { return '.'; }
        // The string holds a number, not a digit: groups of three. With it 1234.5 is written as
        // 1.234,5.
        std::string do_grouping() const override { return "\3"; }
    };

    const std::locale m_before;
};
