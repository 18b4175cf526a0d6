/*
 * Builds a simulated camera for the tests: Tree wraps XML elements into a description and makes a
 * node map of it, and MemoryDevice answers the reads and writes of its port from a block of
 * memory. Tests reach the registers directly with Get and Set, and use onRead and onWrite to let
 * the device react or fail. The device isn't owned by the tree and has to outlive it.
 */
#pragma once

#include <platform/features/NodeMap.h>
#include <platform/features/Pointer.h>

#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <vector>

/// The bytes of a number as they stand in memory.
template <class Number>
std::vector<uint8_t> BytesOf(Number number)
{
    std::vector<uint8_t> bytes(sizeof number);
    std::memcpy(bytes.data(), &number, sizeof number);
    return bytes;
}

/// The element of a register of 4 bytes behind the port "Device".
inline std::string RegisterAt(int address, const std::string& name, const std::string& more = "",
                              const std::string& kind = "IntReg")
{
    // More comes last within the element and can hold anything a register may have, such as a
    // pIndex or a lock.
    return "<" + kind + " Name='" + name + "'><Address>" + std::to_string(address) +
           "</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>" + more + "</" + kind + ">";
}

/// Runs a function whenever the node's callbacks of that type fire.
inline void OnChange(GenApi_3_0::INode* node, GenApi_3_0::_ECallbackType type, std::function<void()> function)
{
    // The node map disposes of a callback through Destroy, so the object is made with new and
    // deletes itself there. Whatever the function refers to has to live as long as the callback is
    // registered.
    struct Callback : GenApi_3_0::CNodeCallback
    {
        using CNodeCallback::CNodeCallback;
        void operator()(GenApi_3_0::_ECallbackType fired) const override
        {
            // The node calls its callbacks once inside and once outside the lock; without this
            // check the function would run twice for one change.
            if (fired == GetCallbackType())
                function();
        }
        void Destroy() override { delete this; }
        std::function<void()> function;
    };
    auto* const callback = new Callback(node, type);
    callback->function = std::move(function);
    node->RegisterCallback(callback);
}

/// A device: registers in memory, little endian.
class MemoryDevice : public GenApi_3_0::IPort
{
public:
    explicit MemoryDevice(std::size_t size = 4096)
        : memory(size)
    {}

    GenApi_3_0::_EAccessMode GetAccessMode() const override { return mode; }
    void Read(void* buffer, int64_t address, int64_t length) override
    {
        ++reads;
        // The hook runs before the bytes are copied, so it can change what this read returns, or
        // throw to refuse it.
        if (onRead)
            onRead(address);
        // Asking for the last byte makes at() throw when the access goes past the end. For 8 bytes
        // at 16 it checks 23 and steps back to 16.
        std::memcpy(buffer, &memory.at(address + length - 1) - (length - 1), length);
    }
    void Write(const void* buffer, int64_t address, int64_t length) override
    {
        ++writes;
        // The bytes are stored before the hook runs, so it can replace them. If it throws, they
        // stay in memory although the caller sees a failed write.
        std::memcpy(&memory.at(address + length - 1) - (length - 1), buffer, length);
        if (onWrite)
            onWrite(address);
    }

    // Get and Set go past the counters and hooks, so a hook may use them freely. The node map
    // doesn't notice either and may keep a cached value.
    template <class Number>
    Number Get(std::size_t address) const
    {
        Number number;
        std::memcpy(&number, &memory.at(address), sizeof number);
        return number;
    }
    // The type of the argument decides how many bytes are written: 3 takes 4 bytes, 0.1 takes 8.
    template <class Number>
    void Set(std::size_t address, Number number)
    {
        std::memcpy(&memory.at(address), &number, sizeof number);
    }

    std::vector<uint8_t> memory;
    GenApi_3_0::_EAccessMode mode = GenApi_3_0::RW;
    int reads = 0;
    int writes = 0;
    std::function<void(int64_t address)> onRead;
    std::function<void(int64_t address)> onWrite; ///< how the device reacts
};

/// A node map made of the given elements, its port "Device" connected to a device.
class Tree
{
public:
    explicit Tree(const std::string& elements, GenApi_3_0::IPort* device = nullptr)
    {
        const std::string text = R"(<?xml version="1.0"?><RegisterDescription ModelName="Model" VendorName="Vendor"
            StandardNameSpace="None" SchemaMajorVersion="1" SchemaMinorVersion="1" SchemaSubMinorVersion="0" MajorVersion="1"
            MinorVersion="2" SubMinorVersion="3" ProductGuid="P" VersionGuid="V">)" +
                                 elements + "</RegisterDescription>";
        m_map = std::make_shared<GenApi_3_0::NodeMap>(
            GenApi_3_0::ReadDescription(std::as_bytes(std::span(text)), GenApi_3_0::ContentType::Xml), "Device",
            std::make_shared<GenApi_3_0::CLock>());
        // Without a device only nodes that hold their own values can be used. With one, the
        // elements must contain a port named Device.
        if (device)
            m_map->Connect(device, "Device");
    }
    // This also runs after a test has called Release() itself, so the map is then released twice.
    ~Tree() { Release(); }

    GenApi_3_0::NodeMap* Map() const { return m_map.get(); }
    GenApi_3_0::INode* operator[](const char* name) const { return m_map->GetNode(name); }
    /// As when the camera is closed while others still hold the node map.
    void Release() { m_map->Release(); }

private:
    std::shared_ptr<GenApi_3_0::NodeMap> m_map;
};
