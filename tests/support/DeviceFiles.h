/*
 * Plays the file access part of a camera on plain memory, for tests of the code that drives it
 * through GenApi. Description gives the XML elements whose registers lie at fixed addresses, and
 * React plays the firmware behind them. A client fills in file, operation, offset and length, then
 * writes the execute register; React carries the operation out on the files map and puts status,
 * result and size back into the same memory. The public fields set the limits and misbehaviour of
 * the device and can be changed between operations.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <map>
#include <string>
#include <vector>

/// The files of a camera: two of them, behind a buffer of 64 bytes. Its registers are the bytes of a device in memory.
struct DeviceFiles
{
    /// The elements of its description; the arguments are further elements of "FileAccessLength" and "FileAccessOffset".
    static std::string Description(const std::string& lengthSteps = "", const std::string& offsetSteps = "")
    {
        // The addresses have to agree with the Registers struct in React, and the buffer with its
        // offset of 64. FileOpenMode is available only while the operation is Open.
        // FileAccessLength allows up to 1000, more than the buffer holds, so a client must split
        // its transfers by itself.
        return R"(
    <Port Name="Device"/>
    <Enumeration Name="FileSelector"><EnumEntry Name="UserFile1"><Value>0</Value></EnumEntry>
        <EnumEntry Name="UserSet1"><Value>1</Value></EnumEntry><pValue>File</pValue></Enumeration>
    <IntReg Name="File"><Address>0</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Enumeration Name="FileOperationSelector"><EnumEntry Name="Open"><Value>0</Value></EnumEntry>
        <EnumEntry Name="Close"><Value>1</Value></EnumEntry><EnumEntry Name="Read"><Value>2</Value></EnumEntry>
        <EnumEntry Name="Write"><Value>3</Value></EnumEntry><EnumEntry Name="Delete"><Value>4</Value></EnumEntry><pValue>Operation</pValue></Enumeration>
    <IntReg Name="Operation"><Address>4</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Enumeration Name="FileOpenMode"><EnumEntry Name="Read"><Value>0</Value></EnumEntry><EnumEntry Name="Write"><Value>1</Value></EnumEntry>
        <EnumEntry Name="ReadWrite"><Value>2</Value></EnumEntry><pIsAvailable>IsOpening</pIsAvailable><pValue>Mode</pValue></Enumeration>
    <IntSwissKnife Name="IsOpening"><pVariable Name="OPERATION">Operation</pVariable><Formula>OPERATION = 0</Formula></IntSwissKnife>
    <IntReg Name="Mode"><Address>8</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Command Name="FileOperationExecute"><pValue>Execute</pValue><CommandValue>1</CommandValue></Command>
    <IntReg Name="Execute"><Address>12</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort><Cachable>NoCache</Cachable></IntReg>
    <Integer Name="FileAccessOffset"><pValue>Offset</pValue>)" +
               offsetSteps + R"(</Integer>
    <IntReg Name="Offset"><Address>16</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Integer Name="FileAccessLength"><pValue>Length</pValue><Max>1000</Max>)" +
               lengthSteps + R"(</Integer>
    <IntReg Name="Length"><Address>20</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Enumeration Name="FileOperationStatus"><EnumEntry Name="Success"><Value>0</Value></EnumEntry>
        <EnumEntry Name="Failure"><Value>1</Value></EnumEntry><pValue>Status</pValue></Enumeration>
    <IntReg Name="Status"><Address>24</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>
    <IntReg Name="FileOperationResult"><Address>28</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>
    <IntReg Name="FileSize"><Address>32</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort></IntReg>
    <Register Name="FileAccessBuffer"><Address>64</Address><Length>64</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></Register>)";
    }

    /// To be called after each write to the device.
    void React(std::vector<uint8_t>& memory, int64_t address)
    {
        // The order gives the values 0 to 4 of the FileOperationSelector entries.
        enum Operation { Open, Close, Read, Write, Delete };
        struct Registers
        {
            // Nine words without gaps, so each member's offset is its address in the description:
            // execute at 12, size at 32.
            uint32_t file, operation, openMode, execute, offset, length, hasFailed, result, size;
        } at;
        // Writes to the other registers are just stored in memory; only the command sets something
        // off.
        if (address != offsetof(Registers, execute))
            return;
        std::memcpy(&at, memory.data(), sizeof at);
        const auto buffer = memory.begin() + 64;
        // A request for 1000 bytes moves 64 at most, and the client learns the true number from
        // the result.
        const uint32_t length = std::min(at.length, 64u);
        // Creates an empty entry for a number not seen before, which is how a write can start a
        // new file.
        std::vector<uint8_t>& content = files[at.file];
        uint32_t done = 0;
        bool isGood = true;
        if (at.operation == Open)
            openModes.push_back(at.openMode);
        // The assignment is reached only for a read, so other operations keep isGood true. A read
        // at or past the end fails, while one that begins before it may come up short: of 100
        // bytes, offset 64 and length 64 give 36.
        if (at.operation == Read && (isGood = at.offset < content.size() && length % lengthStep == 0)) {
            done = std::min<uint32_t>(length, content.size() - at.offset);
            std::copy_n(content.begin() + at.offset, done, buffer);
        }
        // A write that doesn't fit is refused whole: with a capacity of 1000, 64 bytes at offset
        // 960 fail and 40 succeed. The content never shrinks here, so writing into the middle
        // keeps the tail.
        if (at.operation == Write && (isGood = at.offset + length <= capacity && length % lengthStep == 0)) {
            done = length;
            content.resize(std::max<size_t>(content.size(), at.offset + done));
            std::copy_n(buffer, done, content.begin() + at.offset);
        }
        if (at.operation == Delete)
            isGood = files.erase(at.file) && !isReadOnly;
        // The client sees the command as finished once this reads 0; a stuck device leaves it at 1
        // for good.
        at.execute = isStuck;
        at.hasFailed = !isGood;
        at.result = done + excess;
        // Asks first, as indexing would bring a deleted file back.
        at.size = files.contains(at.file) ? files[at.file].size() : 0;
        // Covers 36 bytes and so leaves the buffer at 64 alone, which a read has filled directly.
        std::memcpy(memory.data(), &at, sizeof at);
    }

    std::map<uint32_t, std::vector<uint8_t>> files;
    // One entry for each executed Open, in order: 0 read, 1 write, 2 both.
    std::vector<uint32_t> openModes;
    size_t capacity = 1000;
    uint32_t lengthStep = 1; ///< the camera fails to transfer other lengths
    uint32_t excess = 0;     ///< by which the camera exaggerates what it has done
    bool isReadOnly = false;
    bool isStuck = false;
};
