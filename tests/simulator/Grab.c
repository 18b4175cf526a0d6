/* A client that knows nothing but the C interface: opens the first camera, grabs 100 frames and gives everything back. */
#include <platform/gentl/GenTL.h>

#include <dlfcn.h>
#include <stdio.h>
#include <stdlib.h>

/* GENTL_REQUIRED applies the macro it is given to each function in its list, so the pointers
   declared here and the symbols looked up in Load come from one list and cannot drift apart. */
static struct
{
#define POINTER(name, params, args) GC_ERROR(*name) params;
    GENTL_REQUIRED(POINTER)
} tl;

static void Load(const char* file)
{
    /* RTLD_NOW resolves the functions the library needs right here, so a missing dependency ends
       the program with a message instead of failing in some later call. */
    void* library = dlopen(file, RTLD_NOW | RTLD_LOCAL);
    if (!library) {
        fprintf(stderr, "%s\n", dlerror());
        exit(1);
    }
/* ISO C has no conversion from the void* of dlsym to a function pointer, so the address is stored
   through a void** instead. */
#define LOAD(name, params, args) *(void**)&tl.name = dlsym(library, #name);
    GENTL_REQUIRED(LOAD)
}

static void Check(GC_ERROR code, const char* call)
{
    /* The first failure ends the process with status 1, and nothing opened so far is closed. */
    if (code != GC_ERR_SUCCESS) {
        fprintf(stderr, "%s: %d\n", call, (int)code);
        exit(1);
    }
}
/* The call's own text becomes the message: a failing TLOpen prints "TLOpen(&system): " and the
   code. */
#define CHECK(call) Check(tl.call, #call)

/* Simulated cameras have these registers at the same place; GigE Vision cameras take their numbers big-endian. */
enum { ACQUISITION_START = 0x1000, ACQUISITION_STOP = 0x1008, FRAME_RATE_ENABLE = 0x1028 };

static void Write(PORT_HANDLE camera, uint64_t address, unsigned char value)
{
    /* The value goes into the last byte, the lowest in big-endian order: 1 is sent as 00 00 00 01.
       Only 0 to 255 can be written this way. */
    const unsigned char bytes[4] = {0, 0, 0, value};
    size_t size = sizeof bytes;
    CHECK(GCWritePort(camera, address, bytes, &size));
}

static uint64_t FrameId(DS_HANDLE stream, BUFFER_HANDLE buffer)
{
    uint64_t id = 0;
    size_t size = sizeof id;
    INFO_DATATYPE type;
    CHECK(DSGetBufferInfo(stream, buffer, BUFFER_INFO_FRAMEID, &type, &id, &size));
    return id;
}

static void Grab(DS_HANDLE stream, PORT_HANDLE camera)
{
    enum { BUFFERS = 4, FRAMES = 100 };
    const uint64_t timeoutMs = 5000;
    BUFFER_HANDLE buffers[BUFFERS];
    EVENT_HANDLE newBuffer;
    size_t payload = 0, size = sizeof payload;
    INFO_DATATYPE type;
    int i;

    CHECK(DSGetInfo(stream, STREAM_INFO_PAYLOAD_SIZE, &type, &payload, &size));
    for (i = 0; i < BUFFERS; ++i) {
        CHECK(DSAllocAndAnnounceBuffer(stream, payload, NULL, &buffers[i]));
        CHECK(DSQueueBuffer(stream, buffers[i]));
    }
    /* Registered before the stream starts, so that the first frame already finds its event. */
    CHECK(GCRegisterEvent(stream, EVENT_NEW_BUFFER, &newBuffer));
    /* The host side runs before the camera is told to send; the other way round the first frames
       would have nowhere to go. */
    CHECK(DSStartAcquisition(stream, ACQ_START_FLAGS_DEFAULT, GENTL_INFINITE));
    Write(camera, FRAME_RATE_ENABLE, 0);
    Write(camera, ACQUISITION_START, 1);
    for (i = 1; i <= FRAMES; ++i) {
        struct EVENT_NEW_BUFFER_DATA data;
        /* EventGetData writes the size back, so it is set anew in each round. */
        size = sizeof data;
        CHECK(EventGetData(newBuffer, &data, &size, timeoutMs));
        /* A lower bound, so that lost frames are tolerated: in round 3 the ids 3 and 7 pass, while
           2 fails. */
        if (FrameId(stream, data.BufferHandle) < (uint64_t)i)
            Check(GC_ERR_INVALID_VALUE, "frames out of order");
        /* With only four buffers for 100 frames, the stream would run dry unless each went back. */
        CHECK(DSQueueBuffer(stream, data.BufferHandle));
    }
    Write(camera, ACQUISITION_STOP, 1);
    CHECK(DSStopAcquisition(stream, ACQ_STOP_FLAGS_DEFAULT));
    CHECK(GCUnregisterEvent(stream, EVENT_NEW_BUFFER));
    /* Takes the buffers out of the queues before they are revoked. */
    CHECK(DSFlushQueue(stream, ACQ_QUEUE_ALL_DISCARD));
    for (i = 0; i < BUFFERS; ++i)
        CHECK(DSRevokeBuffer(stream, buffers[i], NULL, NULL));
}

int main(int argc, char** argv)
{
    char id[128];
    size_t size = sizeof id;
    TL_HANDLE system;
    IF_HANDLE interface_;
    DEV_HANDLE device;
    DS_HANDLE stream;
    PORT_HANDLE camera;

    if (argc != 2)
        return 2;
    Load(argv[1]);
    CHECK(GCInitLib());
    CHECK(TLOpen(&system));
    /* The list has to be updated before an interface can be asked for by index; the same goes for
       the devices below. */
    CHECK(TLUpdateInterfaceList(system, NULL, 0));
    CHECK(TLGetInterfaceID(system, 0, id, &size));
    CHECK(TLOpenInterface(system, id, &interface_));
    CHECK(IFUpdateDeviceList(interface_, NULL, 0));
    /* The previous call left the length of its id here, which would otherwise pass for the room in
       the array. */
    size = sizeof id;
    CHECK(IFGetDeviceID(interface_, 0, id, &size));
    CHECK(IFOpenDevice(interface_, id, DEVICE_ACCESS_CONTROL, &device));
    CHECK(DevGetPort(device, &camera));
    size = sizeof id;
    CHECK(DevGetDataStreamID(device, 0, id, &size));
    CHECK(DevOpenDataStream(device, id, &stream));

    Grab(stream, camera);

    /* Closed in the reverse order of opening, as each handle was obtained from the next one. */
    CHECK(DSClose(stream));
    CHECK(DevClose(device));
    CHECK(IFClose(interface_));
    CHECK(TLClose(system));
    CHECK(GCCloseLib());
    return 0;
}
