/*
 * Fixes the numbers, structures and functions by which a program talks to a camera producer, so
 * both sides have to agree on the values and layouts. Handles come from one another: TLOpen gives
 * a system, TLOpenInterface an interface, IFOpenDevice a device and DevOpenDataStream a stream, to
 * which buffers are announced and queued. A query names a value by a number from one of the enums
 * and gets it back as a type, bytes and a size. The two lists at the end hold the functions as
 * rows, and the prototypes are expanded from them.
 */
#pragma once

/* The C interface between the library and producers of cameras ("*.cti" files).
 *
 * Every function answers a GC_ERROR and may be called from any thread at any time. Texts are NUL-terminated UTF-8. Where a
 * function gives a text or a value, *size is the room offered and becomes the bytes written, the NUL included; a null buffer
 * asks for the size alone. A handle of a system, interface, device or stream is also its port and its source of events. */

#include <stddef.h>
#include <stdint.h>

#ifdef __cplusplus
extern "C" {
#endif

/* Codes travel as int32_t and the enums only name the values, because C leaves the width of an
   enum to the compiler. */
typedef int32_t GC_ERROR;
typedef int32_t INFO_DATATYPE;
typedef uint8_t bool8_t;
/* All of these are one type to the compiler: a device handle passes as a port without a cast, but
   a stream given where an interface is due compiles as well. */
typedef void *TL_HANDLE, *IF_HANDLE, *DEV_HANDLE, *DS_HANDLE, *PORT_HANDLE, *BUFFER_HANDLE, *EVENT_HANDLE;

/* Time-out in milliseconds, or number of frames, without an end. */
#define GENTL_INFINITE UINT64_MAX

/* Success is zero and the failures are negative, so `!= 0` and `< 0` both find a failure among
   these. */
enum GC_ERROR_LIST {
    GC_ERR_SUCCESS = 0,
    GC_ERR_ERROR = -1001,
    GC_ERR_NOT_INITIALIZED = -1002,
    GC_ERR_NOT_IMPLEMENTED = -1003,
    GC_ERR_RESOURCE_IN_USE = -1004,
    GC_ERR_ACCESS_DENIED = -1005,
    GC_ERR_INVALID_HANDLE = -1006,
    GC_ERR_INVALID_ID = -1007,
    GC_ERR_NO_DATA = -1008,
    GC_ERR_INVALID_PARAMETER = -1009,
    GC_ERR_IO = -1010,
    /* EventGetData gives this when its time is over without an event, so a polling loop can take
       it as a reason to go on. */
    GC_ERR_TIMEOUT = -1011,
    /* A wait that EventKill has ended gives this: a waiting thread should leave its loop instead
       of trying again. */
    GC_ERR_ABORT = -1012,
    GC_ERR_INVALID_BUFFER = -1013,
    GC_ERR_NOT_AVAILABLE = -1014,
    GC_ERR_INVALID_ADDRESS = -1015,
    /* The room told in *size was less than the value needs. The text "cam" takes 4 bytes with its
       NUL, so room for 3 isn't enough. */
    GC_ERR_BUFFER_TOO_SMALL = -1016,
    GC_ERR_INVALID_INDEX = -1017,
    GC_ERR_PARSING_CHUNK_DATA = -1018,
    GC_ERR_INVALID_VALUE = -1019,
    GC_ERR_RESOURCE_EXHAUSTED = -1020,
    GC_ERR_OUT_OF_MEMORY = -1021,
    GC_ERR_BUSY = -1022
};

/* Tells the caller how to read the bytes that a query has put in its buffer. PTR, SIZET and
   PTRDIFF are as wide as the process makes them, 8 bytes in a 64-bit one, while the numbered types
   have a fixed width. */
enum INFO_DATATYPE_LIST {
    INFO_DATATYPE_UNKNOWN = 0,
    INFO_DATATYPE_STRING = 1,
    /* The texts follow one another, each with its NUL, and one more NUL ends the list: "a" and "b"
       take 5 bytes. */
    INFO_DATATYPE_STRINGLIST = 2,
    INFO_DATATYPE_INT16 = 3,
    INFO_DATATYPE_UINT16 = 4,
    INFO_DATATYPE_INT32 = 5,
    INFO_DATATYPE_UINT32 = 6,
    INFO_DATATYPE_INT64 = 7,
    INFO_DATATYPE_UINT64 = 8,
    INFO_DATATYPE_FLOAT64 = 9,
    INFO_DATATYPE_PTR = 10,
    INFO_DATATYPE_BOOL8 = 11,
    INFO_DATATYPE_SIZET = 12,
    INFO_DATATYPE_BUFFER = 13,
    INFO_DATATYPE_PTRDIFF = 14
};

/* GCGetInfo, TLGetInfo */
enum TL_INFO_CMD_LIST {
    /* The command lists start from 0 again and again, so a number has a meaning only together with
       its function: 1 is the vendor here and the display name for an interface. The parameter is a
       plain int32_t, so the compiler doesn't notice a constant from the wrong list. */
    TL_INFO_ID = 0,
    TL_INFO_VENDOR = 1,
    TL_INFO_MODEL = 2,
    TL_INFO_VERSION = 3,
    TL_INFO_TLTYPE = 4,
    TL_INFO_NAME = 5,
    TL_INFO_PATHNAME = 6,
    TL_INFO_DISPLAYNAME = 7,
    TL_INFO_CHAR_ENCODING = 8, /* int32: 0 ASCII, 1 UTF-8 */
    TL_INFO_GENTL_VER_MAJOR = 9,
    TL_INFO_GENTL_VER_MINOR = 10
};

/* TLGetInterfaceInfo, IFGetInfo */
enum INTERFACE_INFO_CMD_LIST { INTERFACE_INFO_ID = 0, INTERFACE_INFO_DISPLAYNAME = 1, INTERFACE_INFO_TLTYPE = 2 };

/* IFGetDeviceInfo, DevGetInfo */
enum DEVICE_INFO_CMD_LIST {
    /* IFGetDeviceInfo takes these with an ID, so a device can be examined before it is opened;
       DevGetInfo takes them with the handle of an open one. */
    DEVICE_INFO_ID = 0,
    DEVICE_INFO_VENDOR = 1,
    DEVICE_INFO_MODEL = 2,
    DEVICE_INFO_TLTYPE = 3,
    DEVICE_INFO_DISPLAYNAME = 4,
    DEVICE_INFO_ACCESS_STATUS = 5, /* int32: DEVICE_ACCESS_STATUS_LIST */
    DEVICE_INFO_USER_DEFINED_NAME = 6,
    DEVICE_INFO_SERIAL_NUMBER = 7,
    DEVICE_INFO_VERSION = 8,
    /* Ticks per second, by which BUFFER_INFO_TIMESTAMP is divided to get seconds: at 1000000,
       2500000 ticks are 2.5 s. */
    DEVICE_INFO_TIMESTAMP_FREQUENCY = 9
};

/* IFOpenDevice */
enum DEVICE_ACCESS_FLAGS_LIST {
    DEVICE_ACCESS_UNKNOWN = 0,
    DEVICE_ACCESS_NONE = 1, /* the device module alone: no remote port, no streams */
    DEVICE_ACCESS_READONLY = 2,
    DEVICE_ACCESS_CONTROL = 3,
    DEVICE_ACCESS_EXCLUSIVE = 4
};

/* What a device reports, not what a caller asks for. The numbers don't match the access flags: 3
   is control there and no access here. */
enum DEVICE_ACCESS_STATUS_LIST {
    DEVICE_ACCESS_STATUS_UNKNOWN = 0,
    DEVICE_ACCESS_STATUS_READWRITE = 1,
    DEVICE_ACCESS_STATUS_READONLY = 2,
    DEVICE_ACCESS_STATUS_NOACCESS = 3,
    DEVICE_ACCESS_STATUS_BUSY = 4,
    DEVICE_ACCESS_STATUS_OPEN_READWRITE = 5,
    DEVICE_ACCESS_STATUS_OPEN_READONLY = 6
};

/* GCGetPortInfo */
enum PORT_INFO_CMD_LIST {
    PORT_INFO_ID = 0,
    PORT_INFO_VENDOR = 1,
    PORT_INFO_MODEL = 2,
    PORT_INFO_TLTYPE = 3,
    PORT_INFO_MODULE = 4, /* "Device" is the camera itself */
    /* Registers pass through GCReadPort as raw bytes, so the caller has to swap them when the
       port's order isn't its own. A big-endian 4-byte register holding 1 arrives as 00 00 00 01,
       which a little-endian machine would take for 16777216. */
    PORT_INFO_LITTLE_ENDIAN = 5,
    PORT_INFO_BIG_ENDIAN = 6,
    PORT_INFO_ACCESS_READ = 7,
    PORT_INFO_ACCESS_WRITE = 8,
    PORT_INFO_ACCESS_NA = 9,
    PORT_INFO_ACCESS_NI = 10,
    PORT_INFO_VERSION = 11,
    PORT_INFO_PORTNAME = 12 /* the port node's name in the module's description */
};

/* GCGetPortURLInfo */
enum URL_INFO_CMD_LIST {
    URL_INFO_URL = 0,
    URL_INFO_SCHEMA_VER_MAJOR = 1,
    URL_INFO_SCHEMA_VER_MINOR = 2,
    URL_INFO_FILE_VER_MAJOR = 3,
    URL_INFO_FILE_VER_MINOR = 4,
    URL_INFO_FILE_VER_SUBMINOR = 5,
    URL_INFO_FILE_SHA1_HASH = 6,
    URL_INFO_FILE_REGISTER_ADDRESS = 7,
    URL_INFO_FILE_SIZE = 8,
    URL_INFO_SCHEME = 9, /* int32: URL_SCHEME_LIST */
    URL_INFO_FILENAME = 10
};

/* With LOCAL, the description lies in the port's own registers and is read with GCReadPort, from
   the register address and for the size that the URL gives. The other two point outside the port. */
enum URL_SCHEME_LIST { URL_SCHEME_LOCAL = 0, URL_SCHEME_HTTP = 1, URL_SCHEME_FILE = 2 };

/* DSGetInfo */
enum STREAM_INFO_CMD_LIST {
    STREAM_INFO_ID = 0,
    STREAM_INFO_NUM_DELIVERED = 1,
    STREAM_INFO_NUM_UNDERRUN = 2,
    STREAM_INFO_NUM_ANNOUNCED = 3,
    STREAM_INFO_NUM_QUEUED = 4,
    STREAM_INFO_NUM_AWAIT_DELIVERY = 5,
    STREAM_INFO_NUM_STARTED = 6,
    /* Counts only if STREAM_INFO_DEFINES_PAYLOADSIZE is true; otherwise the size of a buffer has
       to be learned from the camera itself. */
    STREAM_INFO_PAYLOAD_SIZE = 7,
    STREAM_INFO_IS_GRABBING = 8,
    STREAM_INFO_DEFINES_PAYLOADSIZE = 9,
    STREAM_INFO_TLTYPE = 10,
    STREAM_INFO_NUM_CHUNKS_MAX = 11,
    /* The least number of buffers to announce before the acquisition is started. */
    STREAM_INFO_BUF_ANNOUNCE_MIN = 12,
    /* In bytes. It concerns memory that the caller brings to DSAnnounceBuffer; with
       DSAllocAndAnnounceBuffer the producer allocates it. */
    STREAM_INFO_BUF_ALIGNMENT = 13
};

/* DSFlushQueue */
enum ACQ_QUEUE_TYPE_LIST {
    /* Buffers still waiting to be filled are handed out through the output queue, so a receiver
       has to expect buffers without new data. */
    ACQ_QUEUE_INPUT_TO_OUTPUT = 0,
    ACQ_QUEUE_OUTPUT_DISCARD = 1,
    ACQ_QUEUE_ALL_TO_INPUT = 2,
    ACQ_QUEUE_UNQUEUED_TO_INPUT = 3,
    /* Takes the buffers out of both queues, so that they can be revoked. Use it after the
       acquisition has been stopped and before DSRevokeBuffer. */
    ACQ_QUEUE_ALL_DISCARD = 4
};

enum ACQ_START_FLAGS_LIST { ACQ_START_FLAGS_DEFAULT = 0 }; /* other values: the stream's position on its device */
/* By default, a buffer that is being filled is finished first; KILL stops at once and doesn't wait
   for it. */
enum ACQ_STOP_FLAGS_LIST { ACQ_STOP_FLAGS_DEFAULT = 0, ACQ_STOP_FLAGS_KILL = 1 };

/* DSGetBufferInfo */
enum BUFFER_INFO_CMD_LIST {
    BUFFER_INFO_BASE = 0,
    /* The capacity of the buffer. How much the last acquisition wrote is BUFFER_INFO_SIZE_FILLED,
       so a reader must not take this for the length of the data. */
    BUFFER_INFO_SIZE = 1,
    BUFFER_INFO_USER_PTR = 2,
    BUFFER_INFO_TIMESTAMP = 3, /* ticks of the device */
    BUFFER_INFO_NEW_DATA = 4,
    BUFFER_INFO_IS_QUEUED = 5,
    BUFFER_INFO_IS_ACQUIRING = 6,
    BUFFER_INFO_IS_INCOMPLETE = 7,
    BUFFER_INFO_TLTYPE = 8,
    BUFFER_INFO_SIZE_FILLED = 9,
    BUFFER_INFO_WIDTH = 10,
    BUFFER_INFO_HEIGHT = 11,
    BUFFER_INFO_XOFFSET = 12,
    BUFFER_INFO_YOFFSET = 13,
    /* Extra bytes at the end of each line, to be added when stepping through the rows: with 100
       pixels of one byte and a padding of 4, rows start 104 bytes apart. */
    BUFFER_INFO_XPADDING = 14,
    BUFFER_INFO_YPADDING = 15,
    BUFFER_INFO_FRAMEID = 16,
    BUFFER_INFO_IMAGEPRESENT = 17,
    BUFFER_INFO_IMAGEOFFSET = 18,
    BUFFER_INFO_PAYLOADTYPE = 19,           /* PAYLOADTYPE_INFO_LIST */
    BUFFER_INFO_PIXELFORMAT = 20,           /* code within the name space of 21 */
    BUFFER_INFO_PIXELFORMAT_NAMESPACE = 21, /* PIXELFORMAT_NAMESPACE_LIST */
    BUFFER_INFO_DELIVERED_IMAGEHEIGHT = 22,
    BUFFER_INFO_DELIVERED_CHUNKPAYLOADSIZE = 23,
    BUFFER_INFO_CHUNKLAYOUTID = 24,
    BUFFER_INFO_FILENAME = 25,
    BUFFER_INFO_PIXEL_ENDIANNESS = 26,
    BUFFER_INFO_DATA_SIZE = 27,
    /* Already nanoseconds, so unlike BUFFER_INFO_TIMESTAMP it needs no tick frequency. */
    BUFFER_INFO_TIMESTAMP_NS = 28,
    BUFFER_INFO_DATA_LARGER_THAN_BUFFER = 29,
    BUFFER_INFO_CONTAINS_CHUNKDATA = 30,

    /* what went wrong on the way, told by Vexmora's own producer */
    BUFFER_INFO_VEXMORA_DATA_OVERFLOW = 1001,
    /* GenTL leaves the numbers from 1000 up to each producer. Another one may give 1002 a
       different meaning, so ask for these only when the producer is known. */
    BUFFER_INFO_VEXMORA_MISSING_PACKETS = 1002,
    BUFFER_INFO_VEXMORA_LEADER_INCOMPLETE = 1003,
    BUFFER_INFO_VEXMORA_TRAILER_INCOMPLETE = 1004,
    BUFFER_INFO_VEXMORA_PACKETID_INCONSISTENT = 1005,
    BUFFER_INFO_VEXMORA_MISSING_LEADER = 1006,
    BUFFER_INFO_VEXMORA_MISSING_TRAILER = 1007,
    BUFFER_INFO_VEXMORA_OUT_OF_RESOURCES = 1008,
    BUFFER_INFO_VEXMORA_PAYLOADTYPE = 1009
};

/* DSGetBufferPartInfo */
enum BUFFER_PART_INFO_CMD_LIST { BUFFER_PART_INFO_BASE = 0, BUFFER_PART_INFO_DATA_SIZE = 1 };

enum PAYLOADTYPE_INFO_LIST {
    PAYLOAD_TYPE_UNKNOWN = 0,
    PAYLOAD_TYPE_IMAGE = 1,
    PAYLOAD_TYPE_RAW_DATA = 2,
    PAYLOAD_TYPE_FILE = 3,
    PAYLOAD_TYPE_CHUNK_DATA = 4,
    PAYLOAD_TYPE_JPEG = 5,
    PAYLOAD_TYPE_JPEG2000 = 6,
    PAYLOAD_TYPE_H264 = 7,
    PAYLOAD_TYPE_CHUNK_ONLY = 8,
    PAYLOAD_TYPE_DEVICE_SPECIFIC = 9,
    /* The buffer holds several parts: DSGetNumBufferParts tells how many, and DSGetBufferPartInfo
       gives the place and size of each by its index. */
    PAYLOAD_TYPE_MULTI_PART = 10,
    PAYLOAD_TYPE_GENDC = 11,
    PAYLOAD_TYPE_VEXMORA_LOSSLESS = 1001,
    PAYLOAD_TYPE_VEXMORA_JPEG_COMPRESSED = 1002,
    PAYLOAD_TYPE_VEXMORA_JPEG_LOSSLESS = 1003
};

/* A pixel format code can be read only together with its name space, since the same number may
   stand for different formats in two of them. */
enum PIXELFORMAT_NAMESPACE_LIST {
    PIXELFORMAT_NAMESPACE_UNKNOWN = 0,
    PIXELFORMAT_NAMESPACE_GEV = 1,
    PIXELFORMAT_NAMESPACE_IIDC = 2,
    PIXELFORMAT_NAMESPACE_PFNC_16BIT = 3,
    PIXELFORMAT_NAMESPACE_PFNC_32BIT = 4
};

/* GCRegisterEvent */
enum EVENT_TYPE_LIST {
    EVENT_ERROR = 0,
    EVENT_NEW_BUFFER = 1, /* EVENT_NEW_BUFFER_DATA */
    EVENT_FEATURE_INVALIDATE = 2,
    EVENT_FEATURE_CHANGE = 3,
    EVENT_REMOTE_DEVICE = 4,
    EVENT_MODULE = 5,
    EVENT_VEXMORA_DEVICE_CHANGE = 1001,   /* arrival or removal on an interface: LIST_CHANGE_DATA */
    EVENT_VEXMORA_INTERFACE_CHANGE = 1003 /* the same on a system */
};

/* EventGetInfo */
enum EVENT_INFO_CMD_LIST {
    EVENT_EVENT_TYPE = 0,
    EVENT_NUM_IN_QUEUE = 1,
    EVENT_NUM_FIRED = 2,
    /* The largest data an event can carry. A caller can allocate that much once and reuse it for
       each EventGetData. */
    EVENT_SIZE_MAX = 3,
    EVENT_INFO_DATA_SIZE_MAX = 4
};

/* EventGetDataInfo */
enum EVENT_DATA_INFO_CMD_LIST { EVENT_DATA_ID = 0, EVENT_DATA_VALUE = 1, EVENT_DATA_NUMID = 2 };

/* One entry of the array that DSGetBufferChunkData fills; *count there is in entries, not bytes. A
   chunk with offset 4096 and length 8 takes the bytes 4096 to 4103 of the buffer. */
struct SINGLE_CHUNK_DATA
{
    uint64_t ChunkID;
    int64_t ChunkOffset; /* from the start of the buffer */
    uint64_t ChunkLength;
};

/* What EventGetData writes for a new buffer. pUserPointer is the `user` given when the buffer was
   announced, so a receiver finds its own object without a search. The buffer isn't filled again
   until its handle goes back through DSQueueBuffer. */
struct EVENT_NEW_BUFFER_DATA
{
    BUFFER_HANDLE BufferHandle;
    void* pUserPointer;
};

/* Head of an arrival or removal; the ID follows as a text with its NUL. */
struct LIST_CHANGE_DATA
{
    uint32_t Arrived; /* 1 arrival, 0 removal */
    /* Makes the head 8 bytes long, which is where the text starts: with the ID "cam1", the whole
       event has 8 + 5 = 13 bytes. */
    uint32_t Reserved;
};

/* One transfer in a stacked call. Reading fills pBuffer and writing takes from it, which is why it
   isn't const. Size is in bytes, while the *count of the call is in entries. */
struct PORT_REGISTER_STACK_ENTRY
{
    uint64_t Address;
    void* pBuffer;
    size_t Size;
};

struct ActionCommandResult
{
    uint32_t deviceAddress;
    int32_t status;
};

struct GenTLLogRecord
{
    /* Three texts of 250 and the 2 reserved bytes make 752, a multiple of 4, so `priority` follows
       without padding. The texts lie in the record itself, so a plain assignment copies all of it. */
    char category[250], message[250], ndc[250], reserved[2];
    int32_t priority;
    char threadName[250], timeStamp[250];
};
/* There is no user pointer, so a receiver has to reach its state in another way. Unregistering
   takes the same function pointer again. */
typedef void (*GenTLLogCallback)(const struct GenTLLogRecord*);

/* One row per function: name, parameters, arguments. Prototypes, loaders and forwarding classes are made from these lists.
 * Every producer has the functions of the first list; Vexmora's own producer also has those of the second. */
/* clang-format off */
#define GENTL_INFO_OUT INFO_DATATYPE *type, void *buffer, size_t *size

/* F is expanded once per row. The parentheses around parameters and arguments keep their commas
   inside one macro argument, so that `name params` makes a declaration and `name args` a call. The
   names in both must therefore agree, including the type, buffer and size that GENTL_INFO_OUT
   brings in. Each row but the last needs its backslash, and a `//` comment in a row would swallow
   the rows after it. */
#define GENTL_REQUIRED(F) \
F(GCGetInfo,            (int32_t cmd, GENTL_INFO_OUT), (cmd, type, buffer, size)) \
F(GCGetLastError,       (GC_ERROR *code, char *text, size_t *size), (code, text, size)) \
F(GCInitLib,            (void), ()) \
F(GCCloseLib,           (void), ()) \
F(GCReadPort,           (PORT_HANDLE port, uint64_t address, void *buffer, size_t *size), (port, address, buffer, size)) \
F(GCWritePort,          (PORT_HANDLE port, uint64_t address, const void *buffer, size_t *size), (port, address, buffer, size)) \
F(GCGetPortURL,         (PORT_HANDLE port, char *url, size_t *size), (port, url, size)) \
F(GCGetPortInfo,        (PORT_HANDLE port, int32_t cmd, GENTL_INFO_OUT), (port, cmd, type, buffer, size)) \
F(GCRegisterEvent,      (void *module, int32_t eventType, EVENT_HANDLE *event), (module, eventType, event)) \
F(GCUnregisterEvent,    (void *module, int32_t eventType), (module, eventType)) \
F(EventGetData,         (EVENT_HANDLE event, void *buffer, size_t *size, uint64_t timeoutMs), (event, buffer, size, timeoutMs)) \
F(EventGetDataInfo,     (EVENT_HANDLE event, const void *data, size_t dataSize, int32_t cmd, GENTL_INFO_OUT), (event, data, dataSize, cmd, type, buffer, size)) \
F(EventGetInfo,         (EVENT_HANDLE event, int32_t cmd, GENTL_INFO_OUT), (event, cmd, type, buffer, size)) \
F(EventFlush,           (EVENT_HANDLE event), (event)) \
F(EventKill,            (EVENT_HANDLE event), (event)) \
F(TLOpen,               (TL_HANDLE *system), (system)) \
F(TLClose,              (TL_HANDLE system), (system)) \
F(TLGetInfo,            (TL_HANDLE system, int32_t cmd, GENTL_INFO_OUT), (system, cmd, type, buffer, size)) \
F(TLGetNumInterfaces,   (TL_HANDLE system, uint32_t *count), (system, count)) \
F(TLGetInterfaceID,     (TL_HANDLE system, uint32_t index, char *id, size_t *size), (system, index, id, size)) \
F(TLGetInterfaceInfo,   (TL_HANDLE system, const char *id, int32_t cmd, GENTL_INFO_OUT), (system, id, cmd, type, buffer, size)) \
F(TLOpenInterface,      (TL_HANDLE system, const char *id, IF_HANDLE *interface_), (system, id, interface_)) \
F(TLUpdateInterfaceList,(TL_HANDLE system, bool8_t *changed, uint64_t timeoutMs), (system, changed, timeoutMs)) \
F(IFClose,              (IF_HANDLE interface_), (interface_)) \
F(IFGetInfo,            (IF_HANDLE interface_, int32_t cmd, GENTL_INFO_OUT), (interface_, cmd, type, buffer, size)) \
F(IFGetNumDevices,      (IF_HANDLE interface_, uint32_t *count), (interface_, count)) \
F(IFGetDeviceID,        (IF_HANDLE interface_, uint32_t index, char *id, size_t *size), (interface_, index, id, size)) \
F(IFUpdateDeviceList,   (IF_HANDLE interface_, bool8_t *changed, uint64_t timeoutMs), (interface_, changed, timeoutMs)) \
F(IFGetDeviceInfo,      (IF_HANDLE interface_, const char *id, int32_t cmd, GENTL_INFO_OUT), (interface_, id, cmd, type, buffer, size)) \
F(IFOpenDevice,         (IF_HANDLE interface_, const char *id, int32_t access, DEV_HANDLE *device), (interface_, id, access, device)) \
F(DevGetPort,           (DEV_HANDLE device, PORT_HANDLE *remote), (device, remote)) \
F(DevGetNumDataStreams, (DEV_HANDLE device, uint32_t *count), (device, count)) \
F(DevGetDataStreamID,   (DEV_HANDLE device, uint32_t index, char *id, size_t *size), (device, index, id, size)) \
F(DevOpenDataStream,    (DEV_HANDLE device, const char *id, DS_HANDLE *stream), (device, id, stream)) \
F(DevGetInfo,           (DEV_HANDLE device, int32_t cmd, GENTL_INFO_OUT), (device, cmd, type, buffer, size)) \
F(DevClose,             (DEV_HANDLE device), (device)) \
F(DSAnnounceBuffer,     (DS_HANDLE stream, void *memory, size_t size, void *user, BUFFER_HANDLE *out), (stream, memory, size, user, out)) \
F(DSAllocAndAnnounceBuffer, (DS_HANDLE stream, size_t size, void *user, BUFFER_HANDLE *out), (stream, size, user, out)) \
F(DSFlushQueue,         (DS_HANDLE stream, int32_t operation), (stream, operation)) \
F(DSStartAcquisition,   (DS_HANDLE stream, int32_t flags, uint64_t count), (stream, flags, count)) \
F(DSStopAcquisition,    (DS_HANDLE stream, int32_t flags), (stream, flags)) \
F(DSGetInfo,            (DS_HANDLE stream, int32_t cmd, GENTL_INFO_OUT), (stream, cmd, type, buffer, size)) \
F(DSGetBufferID,        (DS_HANDLE stream, uint32_t index, BUFFER_HANDLE *out), (stream, index, out)) \
F(DSClose,              (DS_HANDLE stream), (stream)) \
F(DSRevokeBuffer,       (DS_HANDLE stream, BUFFER_HANDLE handle, void **memory, void **user), (stream, handle, memory, user)) \
F(DSQueueBuffer,        (DS_HANDLE stream, BUFFER_HANDLE handle), (stream, handle)) \
F(DSGetBufferInfo,      (DS_HANDLE stream, BUFFER_HANDLE handle, int32_t cmd, GENTL_INFO_OUT), (stream, handle, cmd, type, buffer, size)) \
F(GCGetNumPortURLs,     (PORT_HANDLE port, uint32_t *count), (port, count)) \
F(GCGetPortURLInfo,     (PORT_HANDLE port, uint32_t index, int32_t cmd, GENTL_INFO_OUT), (port, index, cmd, type, buffer, size)) \
F(GCReadPortStacked,    (PORT_HANDLE port, struct PORT_REGISTER_STACK_ENTRY *entries, size_t *count), (port, entries, count)) \
F(GCWritePortStacked,   (PORT_HANDLE port, struct PORT_REGISTER_STACK_ENTRY *entries, size_t *count), (port, entries, count)) \
F(DSGetBufferChunkData, (DS_HANDLE stream, BUFFER_HANDLE handle, struct SINGLE_CHUNK_DATA *chunks, size_t *count), (stream, handle, chunks, count)) \
F(IFGetParentTL,        (IF_HANDLE interface_, TL_HANDLE *system), (interface_, system)) \
F(DevGetParentIF,       (DEV_HANDLE device, IF_HANDLE *interface_), (device, interface_)) \
F(DSGetParentDev,       (DS_HANDLE stream, DEV_HANDLE *device), (stream, device)) \
F(DSGetNumBufferParts,  (DS_HANDLE stream, BUFFER_HANDLE handle, uint32_t *count), (stream, handle, count)) \
F(DSGetBufferPartInfo,  (DS_HANDLE stream, BUFFER_HANDLE handle, uint32_t part, int32_t cmd, GENTL_INFO_OUT), (stream, handle, part, cmd, type, buffer, size))

/* Rows have the same form as above. A loader must accept that these are absent from a producer,
   and a caller has to check for that before using one. */
#define GENTL_OPTIONAL(F) \
F(GCRegisterLoggingCallback,        (GenTLLogCallback callback), (callback)) \
F(GCUnregisterAllLoggingCallback,   (void), ()) \
F(GCUnregisterLoggingCallback,      (GenTLLogCallback callback), (callback)) \
F(GCSetLoggingCallbackPriorityLevel,(int32_t level), (level)) \
F(GCGetLoggingCallbackPriorityLevel,(int32_t *level), (level)) \
F(IFSendActionCommand,  (IF_HANDLE interface_, uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask, uint64_t actionTime, bool8_t flag, uint32_t *piResultSize, struct ActionCommandResult *results), (interface_, deviceKey, groupKey, groupMask, actionTime, flag, piResultSize, results))
/* clang-format on */

/* Prototypes, for producers and for programs that are linked with one. */
#define GENTL_PROTOTYPE(name, params, args) __attribute__((visibility("default"))) GC_ERROR name params;
/* A row becomes, for example, `GC_ERROR GCInitLib(void);`, with the semicolon from the macro. The
   `(void)` matters in C, where before C23 empty parentheses leave the parameters unchecked.
   Default visibility exports the functions even from a library built with hidden symbols. */
GENTL_REQUIRED(GENTL_PROTOTYPE)
GENTL_OPTIONAL(GENTL_PROTOTYPE)
#undef GENTL_PROTOTYPE

#ifdef __cplusplus
}
#endif
