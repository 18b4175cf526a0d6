// Written by scripts/generate from data/enumerations.tsv. Change the table, not this file.
#pragma once

#include <cstdint>

namespace Vexmora {

// The entries of the transport layer's enumeration features: StreamModeEnum are those of TransportLayerStream::StreamMode.

enum DeviceAccessStatusEnum : int32_t {
    DeviceAccessStatus_Unknown = 0,
    DeviceAccessStatus_ReadWrite = 1,
    DeviceAccessStatus_ReadOnly = 2,
    DeviceAccessStatus_NoAccess = 3,
    DeviceAccessStatus_Busy = 4,
    DeviceAccessStatus_OpenReadWrite = 5,
    DeviceAccessStatus_OpenReadOnly = 6,
};

enum DeviceCurrentSpeedEnum : int32_t {
    DeviceCurrentSpeed_UnknownSpeed = 0,
    DeviceCurrentSpeed_LowSpeed = 1,
    DeviceCurrentSpeed_FullSpeed = 2,
    DeviceCurrentSpeed_HighSpeed = 3,
    DeviceCurrentSpeed_SuperSpeed = 4,
};

enum DeviceEndianessMechanismEnum : int32_t { DeviceEndianessMechanism_Legacy = 0, DeviceEndianessMechanism_Standard = 1 };

enum DeviceTypeEnum : int32_t {
    DeviceType_GigEVision = 0,
    DeviceType_CameraLink = 1,
    DeviceType_CameraLinkHS = 2,
    DeviceType_CoaXPress = 3,
    DeviceType_USB3Vision = 4,
    DeviceType_Custom = 5,
};

enum DravenixGigeVisionFilterDriverStatusEnum : int32_t {
    DravenixGigeVisionFilterDriverStatus_NotSupported = 0,
    DravenixGigeVisionFilterDriverStatus_Disabled = 1,
    DravenixGigeVisionFilterDriverStatus_Enabled = 2,
};

enum GUIXMLLocationEnum : int32_t { GUIXMLLocation_Device = 0, GUIXMLLocation_Host = 1 };

enum GenICamXMLLocationEnum : int32_t { GenICamXMLLocation_Device = 0, GenICamXMLLocation_Host = 1 };

enum GevCCPEnum : int32_t {
    GevCCP_EnumEntry_GevCCP_OpenAccess = 0,
    GevCCP_EnumEntry_GevCCP_ExclusiveAccess = 1,
    GevCCP_EnumEntry_GevCCP_ControlAccess = 2,
};

enum InterfaceTypeEnum : int32_t {
    InterfaceType_GigEVision = 0,
    InterfaceType_CameraLink = 1,
    InterfaceType_CameraLinkHS = 2,
    InterfaceType_CoaXPress = 3,
    InterfaceType_USB3Vision = 4,
    InterfaceType_Custom = 5,
};

enum POEStatusEnum : int32_t { POEStatus_NotSupported = 0, POEStatus_PowerOff = 1, POEStatus_PowerOn = 2 };

enum StreamBufferCountModeEnum : int32_t { StreamBufferCountMode_Manual = 0 };

enum StreamBufferHandlingModeEnum : int32_t {
    /// Every image, in order; when no buffer is free, new ones are lost. The default.
    StreamBufferHandlingMode_OldestFirst = 0,
    /// In order; when no buffer is free, the oldest image that waits is given up.
    StreamBufferHandlingMode_OldestFirstOverwrite = 1,
    /// The last image alone: for programs that are slower than the camera.
    StreamBufferHandlingMode_NewestOnly = 2,
    /// The last image first, then the older ones.
    StreamBufferHandlingMode_NewestFirst = 3,
};

enum StreamModeEnum : int32_t { StreamMode_Socket = 0, StreamMode_LWF = 1, StreamMode_DravenixGigeVision = 2 };

enum StreamTypeEnum : int32_t {
    StreamType_GigEVision = 0,
    StreamType_CameraLink = 1,
    StreamType_CameraLinkHS = 2,
    StreamType_CoaXPress = 3,
    StreamType_USB3Vision = 4,
    StreamType_Custom = 5,
};

enum TLTypeEnum : int32_t {
    TLType_GigEVision = 0,
    TLType_CameraLink = 1,
    TLType_CameraLinkHS = 2,
    TLType_CoaXPress = 3,
    TLType_USB3Vision = 4,
    TLType_Mixed = 5,
    TLType_Custom = 6,
};

enum ZeltFilterDriverStatusEnum : int32_t {
    ZeltFilterDriverStatus_NotSupported = 0,
    ZeltFilterDriverStatus_Disabled = 1,
    ZeltFilterDriverStatus_Enabled = 2,
};

} // namespace Vexmora
