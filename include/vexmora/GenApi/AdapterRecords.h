#pragma once

#include <cstdint>

namespace Vexmora::GenApi {

// What event adapters take: the records of the transport standards, in the byte order in which they arrive.

struct GVCP_REQUEST_HEADER
{
    uint8_t Magic;
    uint8_t Flags;
    uint16_t Command;
    uint16_t Length; ///< of what follows the header
    uint16_t RequestID;
};

struct GVCP_EVENT_ITEM
{
    uint16_t Size;
    uint16_t EventID;
    uint16_t StreamChannel;
    uint16_t BlockID;
    uint32_t TimestampHigh;
    uint32_t TimestampLow;
};

struct GVCP_EVENT_REQUEST
{
    GVCP_REQUEST_HEADER Header;
    GVCP_EVENT_ITEM Events[1]; ///< as many as the length tells
};

struct GVCP_EVENTDATA_REQUEST
{
    GVCP_REQUEST_HEADER Header;
    GVCP_EVENT_ITEM Event;
    uint8_t Data[1]; ///< as much as the length tells
};

struct U3V_EVENT_MESSAGE
{
    uint32_t Prefix;
    uint16_t Flags;
    uint16_t Command;
    uint16_t Length; ///< of what follows the request ID
    uint16_t RequestID;
    uint16_t Reserved;
    uint16_t EventID;
    uint8_t Timestamp[8];
    uint8_t Data[1]; ///< as much as the length tells
};

struct EventData1394
{
    uint64_t EventID;
    const uint8_t* Data;
};

// What chunk adapters take and give.

struct AttachStatistics_t
{
    uint32_t NumChunkPorts;     ///< of the node map
    uint32_t NumChunks;         ///< in the buffer
    uint32_t NumAttachedChunks; ///< read by features of the node map
};

/// An entry of the list of chunks that a transport layer gives with a buffer.
struct SingleChunkData_t
{
    uint64_t ChunkID;
    int64_t ChunkOffset; ///< in bytes from the start of the buffer
    uint64_t ChunkLength;
};

/// The same with the ID as a hexadecimal text.
struct SingleChunkDataStr_t
{
    const char* ChunkID;
    int64_t ChunkOffset;
    uint64_t ChunkLength;
};

} // namespace Vexmora::GenApi
