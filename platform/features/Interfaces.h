#pragma once

#include <platform/features/Enums.h>
#include <platform/features/Lock.h>
#include <platform/features/Types.h>

#include <cstdint>
#include <vector>

/// The interfaces of a feature tree. All interfaces of a node are reached through dynamic_cast.
/// The order of the operations is part of the contract: other classes implement these interfaces slot by slot.
namespace GenApi_3_0 {

using GenICam_3_0::gcstring;
using GenICam_3_0::gcstring_vector;
using GenICam_3_0::Version_t;

struct INode;
struct INodeMap;
struct IValue;
struct IEnumEntry;
struct IPortWriteList;

using node_vector = std::vector<INode*>;
using value_vector = std::vector<IValue*>;
using int64_autovector_t = std::vector<int64_t>;
using double_autovector_t = std::vector<double>;

struct IBase
{
    virtual _EAccessMode GetAccessMode() const = 0;
    virtual ~IBase() = default;
};

/// A client's callback on a node. Belongs to the node from registration on, which calls Destroy exactly once.
class CNodeCallback
{
public:
    CNodeCallback(INode* node, _ECallbackType type)
        : m_node(node)
        , m_callbackType(type)
    {}
    virtual ~CNodeCallback() = default;

    /// Called with every type that fires; the object compares it with its own.
    virtual void operator()(_ECallbackType type) const = 0;
    virtual void Destroy() = 0;

    INode* GetNode() const { return m_node; }
    _ECallbackType GetCallbackType() const { return m_callbackType; }

private:
    INode* m_node;
    _ECallbackType m_callbackType;
};

struct INode : virtual IBase
{
    virtual gcstring GetName(bool fullyQualified = false) const = 0;
    virtual _ENameSpace GetNameSpace() const = 0;
    virtual _EVisibility GetVisibility() const = 0;
    virtual void InvalidateNode() = 0;
    virtual bool IsCachable() const = 0;
    virtual _EYesNo IsAccessModeCacheable() const = 0;
    virtual _ECachingMode GetCachingMode() const = 0;
    virtual int64_t GetPollingTime() const = 0;
    virtual gcstring GetToolTip() const = 0;
    virtual gcstring GetDescription() const = 0;
    virtual gcstring GetDisplayName() const = 0;
    virtual gcstring GetDeviceName() const = 0;
    virtual void GetChildren(node_vector& children, _ELinkType linkType = _ELinkType::Reading) const = 0;
    virtual void GetParents(node_vector& parents) const = 0;
    virtual int64_t RegisterCallback(CNodeCallback* callback) = 0;
    virtual bool DeregisterCallback(int64_t handle) = 0;
    virtual INodeMap* GetNodeMap() const = 0;
    virtual gcstring GetEventID() const = 0;
    virtual bool IsStreamable() const = 0;
    virtual void GetPropertyNames(gcstring_vector& names) const = 0;
    virtual bool GetProperty(const gcstring& name, gcstring& value, gcstring& attribute) = 0;
    virtual void ImposeAccessMode(_EAccessMode mode) = 0;
    virtual void ImposeVisibility(_EVisibility visibility) = 0;
    virtual INode* GetAlias() const = 0;
    virtual INode* GetCastAlias() const = 0;
    virtual gcstring GetDocuURL() const = 0;
    virtual bool IsDeprecated() const = 0;
    virtual _EInterfaceType GetPrincipalInterfaceType() const = 0;
    virtual bool IsFeature() const = 0;
};

struct ISelector : virtual IBase
{
    virtual bool IsSelector() const = 0;
    virtual void GetSelectedFeatures(value_vector& features) const = 0;
    virtual void GetSelectingFeatures(value_vector& features) const = 0;
};

struct IValue : virtual IBase
{
    virtual INode* GetNode() = 0;
    virtual gcstring ToString(bool verify = false, bool ignoreCache = false) = 0;
    virtual void FromString(const gcstring& text, bool verify = true) = 0;
    virtual bool IsValueCacheValid() const = 0;
};

struct IInteger : virtual IValue
{
    virtual void SetValue(int64_t value, bool verify = true) = 0;
    virtual int64_t GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual int64_t GetMin() = 0;
    virtual int64_t GetMax() = 0;
    virtual _EIncMode GetIncMode() = 0;
    virtual int64_t GetInc() = 0;
    virtual int64_autovector_t GetListOfValidValues(bool bounded = true) = 0;
    virtual _ERepresentation GetRepresentation() = 0;
    virtual gcstring GetUnit() = 0;
    virtual void ImposeMin(int64_t value) = 0;
    virtual void ImposeMax(int64_t value) = 0;
};

struct IFloat : virtual IValue
{
    virtual void SetValue(double value, bool verify = true) = 0;
    virtual double GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual double GetMin() = 0;
    virtual double GetMax() = 0;
    virtual bool HasInc() = 0;
    virtual _EIncMode GetIncMode() = 0;
    virtual double GetInc() = 0;
    virtual double_autovector_t GetListOfValidValues(bool bounded = true) = 0;
    virtual _ERepresentation GetRepresentation() = 0;
    virtual gcstring GetUnit() const = 0;
    virtual _EDisplayNotation GetDisplayNotation() const = 0;
    virtual int64_t GetDisplayPrecision() const = 0;
    virtual void ImposeMin(double value) = 0;
    virtual void ImposeMax(double value) = 0;
};

struct IString : virtual IValue
{
    virtual void SetValue(const gcstring& value, bool verify = true) = 0;
    virtual IString& operator=(const gcstring& value) = 0;
    virtual gcstring GetValue(bool verify = false, bool ignoreCache = false) = 0;
    virtual int64_t GetMaxLength() = 0;
};

struct IBoolean : virtual IValue
{
    virtual void SetValue(bool value, bool verify = true) = 0;
    virtual bool GetValue(bool verify = false, bool ignoreCache = false) = 0;
};

struct ICommand : virtual IValue
{
    virtual void Execute(bool verify = true) = 0;
    virtual void operator()() = 0;
    virtual bool IsDone(bool verify = true) = 0;
};

struct ICategory : virtual IValue
{
    virtual void GetFeatures(value_vector& features) const = 0;
};

struct IEnumeration : virtual IValue
{
    virtual void GetSymbolics(gcstring_vector& symbolics) = 0;
    virtual void GetEntries(node_vector& entries) = 0;
    virtual IEnumeration& operator=(const gcstring& symbolic) = 0;
    virtual void SetIntValue(int64_t value, bool verify = true) = 0;
    virtual gcstring operator*() = 0;
    virtual int64_t GetIntValue(bool verify = false, bool ignoreCache = false) = 0;
    /// The three lookups answer null when there is no such entry.
    virtual IEnumEntry* GetEntryByName(const gcstring& symbolic) = 0;
    virtual IEnumEntry* GetEntry(int64_t value) = 0;
    virtual IEnumEntry* GetCurrentEntry(bool verify = false, bool ignoreCache = false) = 0;
};

struct IEnumEntry : virtual IValue
{
    virtual int64_t GetValue() = 0;
    virtual gcstring GetSymbolic() const = 0;
    virtual double GetNumericValue() = 0;
    virtual bool IsSelfClearing() = 0;
};

struct IRegister : virtual IValue
{
    virtual void Set(const uint8_t* buffer, int64_t length, bool verify = true) = 0;
    virtual void Get(uint8_t* buffer, int64_t length, bool verify = false, bool ignoreCache = false) = 0;
    virtual int64_t GetLength() = 0;
    virtual int64_t GetAddress() = 0;
};

/// Where a feature tree reads and writes its registers.
struct IPort : virtual IBase
{
    virtual void Read(void* buffer, int64_t address, int64_t length) = 0;
    virtual void Write(const void* buffer, int64_t address, int64_t length) = 0;
};

struct IPortConstruct : virtual IPort
{
    virtual void SetPortImpl(IPort* port) = 0;
    virtual _EYesNo GetSwapEndianess() = 0;
};

struct IChunkPort : virtual IPort
{
    virtual gcstring GetChunkID() const = 0;
    virtual _EYesNo CacheChunkData() const = 0;
};

struct IPortReplay : virtual IPort
{
    virtual void Replay(IPortWriteList* list, bool invalidate = true) = 0;
};

struct IPortRecorder : virtual IPortReplay
{
    virtual void StartRecording(IPortWriteList* list) = 0;
    virtual void StopRecording() = 0;
};

struct IPortWriteList
{
    virtual void Write(const void* buffer, int64_t address, int64_t length) = 0;
    virtual void Replay(IPort* port) = 0;
    virtual void SetCookie(int64_t cookie) = 0;
    virtual int64_t GetCookie() = 0;

protected:
    ~IPortWriteList() = default;
};

struct INodeMap
{
    virtual void GetNodes(node_vector& nodes) const = 0;
    virtual INode* GetNode(const gcstring& name) const = 0;
    virtual void InvalidateNodes() const = 0;
    virtual bool Connect(IPort* port, const gcstring& portName) const = 0;
    virtual gcstring GetDeviceName() const = 0;
    virtual void Poll(int64_t elapsedMilliseconds) = 0;
    virtual CLock& GetLock() const = 0;
    virtual uint64_t GetNumNodes() const = 0;

protected:
    ~INodeMap() = default;
};

/// Offered by every node map beside INodeMap.
struct IDeviceInfo
{
    virtual gcstring GetModelName() = 0;
    virtual gcstring GetVendorName() = 0;
    virtual gcstring GetToolTip() = 0;
    virtual gcstring GetStandardNameSpace() = 0;
    virtual void GetGenApiVersion(Version_t& version, uint16_t& build) = 0;
    virtual void GetSchemaVersion(Version_t& version) = 0;
    virtual void GetDeviceVersion(Version_t& version) = 0;
    virtual gcstring GetProductGuid() = 0;
    virtual gcstring GetVersionGuid() = 0;

protected:
    ~IDeviceInfo() = default;
};

} // namespace GenApi_3_0
