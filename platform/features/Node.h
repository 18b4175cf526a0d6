#pragma once

#include <platform/features/Exceptions.h>
#include <platform/features/Interfaces.h>

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace GenApi_3_0 {

class Loader;
class Node;
class NodeMap;
class Registration;

using GenICam_3_0::Throw;

enum class LinkKind : uint8_t {
    Value,       ///< where the value is read from and written to
    Variable,    ///< what else the value is made from
    Read,        ///< asked when this node is used: limits, addresses, conditions, ports, entries
    Copy,        ///< written when this node is written
    Invalidator, ///< its change makes this node invalid
    Selected,    ///< shows another value after this node changes
    Feature      ///< listed by this category
};

struct Link
{
    Node* node;
    LinkKind kind;
};

/// The bytes of a register as last read or written. Registers at one place share them, so that a register full of flags is
/// read once.
struct Cell
{
    std::string bytes;
    int64_t address = 0;
    bool isValid = false;
    bool isCached = false;    // at least one of the registers may answer from these bytes
    bool isReadWrite = false; // the device reads back what is written here, even where some registers only allow writing
};

/// A result that stays valid until anything in the node map changes.
template <class Value>
struct Remembered
{
    Value value{};
    uint64_t generation = 0;
};

/// What can be asked of a number node.
enum class Aspect : uint8_t {
    Value,
    Min,
    Max,
    Inc,
    DescribedMin ///< the minimum without what clients have imposed: increments count from it
};

inline bool IsMinimum(Aspect aspect) { return aspect == Aspect::Min || aspect == Aspect::DescribedMin; }

inline bool CanRead(_EAccessMode mode) { return mode == RO || mode == RW; }
inline bool CanWrite(_EAccessMode mode) { return mode == WO || mode == RW; }
/// The access that both modes allow.
_EAccessMode Intersect(_EAccessMode a, _EAccessMode b);

/// One node of a feature tree: what all kinds have in common, and the untyped evaluation through which nodes use each other.
/// The client's operations lock the node map themselves; everything under "evaluation" is called with that lock held.
class Node : public INode, public ISelector
{
public:
    Node(NodeMap& map, std::string_view name, const pugi::xml_node& element);
    ~Node() override;
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    _EAccessMode GetAccessMode() const override;
    gcstring GetName(bool fullyQualified = false) const override;
    _ENameSpace GetNameSpace() const override;
    _EVisibility GetVisibility() const override;
    void InvalidateNode() override;
    bool IsCachable() const override;
    _EYesNo IsAccessModeCacheable() const override;
    _ECachingMode GetCachingMode() const override;
    int64_t GetPollingTime() const override { return m_pollingTime; }
    gcstring GetToolTip() const override;
    gcstring GetDescription() const override;
    gcstring GetDisplayName() const override;
    gcstring GetDeviceName() const override;
    void GetChildren(node_vector& children, _ELinkType linkType = _ELinkType::Reading) const override;
    void GetParents(node_vector& parents) const override;
    int64_t RegisterCallback(CNodeCallback* callback) override;
    bool DeregisterCallback(int64_t handle) override;
    INodeMap* GetNodeMap() const override;
    gcstring GetEventID() const override;
    bool IsStreamable() const override;
    void GetPropertyNames(gcstring_vector& names) const override;
    bool GetProperty(const gcstring& name, gcstring& value, gcstring& attribute) override;
    void ImposeAccessMode(_EAccessMode mode) override;
    void ImposeVisibility(_EVisibility visibility) override;
    INode* GetAlias() const override;
    INode* GetCastAlias() const override;
    gcstring GetDocuURL() const override;
    bool IsDeprecated() const override;
    _EInterfaceType GetPrincipalInterfaceType() const override { return _EInterfaceType::IBase; }
    bool IsFeature() const override;

    bool IsSelector() const override;
    void GetSelectedFeatures(value_vector& features) const override;
    void GetSelectingFeatures(value_vector& features) const override;

    std::string_view Name() const { return m_name; }
    NodeMap& Map() const { return m_map; }

    // Evaluation: every value node can be read and written as a number or a text, whatever its own type. `fresh` reads past the
    // caches.

    int64_t Integer(Aspect aspect = Aspect::Value, bool fresh = false);
    double Float(Aspect aspect = Aspect::Value, bool fresh = false);
    std::string Text(bool fresh = false);
    void SetInteger(int64_t value);
    void SetFloat(double value);
    void SetText(std::string_view text, bool verify = false);

    /// To be called when the node's own value changed: its dependants are invalidated when the client's call ends.
    void MarkChanged();
    /// The same, and the node's own cache is emptied too.
    void MarkInvalid();
    /// Called when the node's polling time has passed.
    virtual void Poll() { MarkInvalid(); }

    /// The node that the value is read from and written to at present; null when the value is this node's own.
    virtual Node* ValueTarget() { return nullptr; }
    /// By which part of itself the value may be off, because this node or one behind it stores or converts it as a float.
    double RoundingError();

    /// The present access mode. Callers that only read leave "pIsLocked" out (`locks` false), so that nodes may lock each other.
    _EAccessMode Mode(bool locks = true);
    bool IsReadable();
    /// Whether only a lock keeps it from being written, its own or that of a node behind its value, and the other node has a part
    /// in that lock.
    bool IsLockedBy(const INode* other);
    /// Whether other nodes decide if this one is implemented or available.
    bool HasConditions() const { return m_isImplemented || m_isAvailable; }
    void RequireReadable();
    void RequireWritable();
    /// Raises AccessException when the description lacks something that this node needs.
    void RequireIntact() const;

    /// Takes over one element of the description.
    virtual void Load(std::string_view name, const pugi::xml_node& element, Loader& loader);
    /// Called when all elements of this node have been taken over.
    virtual void Finish(Loader&) {}

protected:
    virtual int64_t DoInteger(Aspect aspect, bool fresh);
    virtual double DoFloat(Aspect aspect, bool fresh);
    virtual std::string DoText(bool fresh);
    virtual void DoSetInteger(int64_t value);
    virtual void DoSetFloat(double value);
    virtual void DoSetText(std::string_view text, bool verify);
    /// The integer that is written when this node is given a float.
    virtual int64_t NearestInteger(double value);
    /// The access mode that the node's kind gives it, before conditions and locks.
    virtual _EAccessMode OwnMode(bool locks);
    /// This node's share of RoundingError.
    virtual double OwnRoundingError() { return 0; }

    /// The most access that the description and the client allow.
    _EAccessMode ImposedMode() const { return Intersect(m_describedMode, m_imposedMode); }
    /// To be called when a read finds that the device has finished what this node started. Everything that depends on the node,
    /// or on the registers that it writes, becomes invalid at once; callbacks fire when the client's call ends.
    void MarkFinished();

    /// The text of an element of this node, empty when there is none.
    const char* Property(const char* element) const;
    /// The same, or else that of the node behind the value.
    const char* InheritedProperty(const char* element) const;
    /// Whether the next read of the value asks no device.
    bool IsCached() const;

private:
    friend class Loader;
    friend class NodeMap;
    class Evaluation;
    /// Which aspects of this node are being evaluated, and inside how many conditions. Cycles are found by it.
    struct Busy
    {
        uint8_t marks = 0;
        int conditions = 0;
    };

    [[noreturn]] void Refuse(std::string_view what) const;
    _EAccessMode UnlockedMode();
    _EAccessMode ConditionedMode();
    template <class Call>
    auto Evaluate(Aspect aspect, bool fresh, Call&& call);
    template <class Call>
    void Store(Call&& call);
    /// Visits this node and all that its value is made from, each once.
    template <class Visit>
    void ForEachSource(Visit&& visit) const;

    NodeMap& m_map;
    std::string_view m_name; // in the description or in the map's pool of names
    pugi::xml_node m_element;
    pugi::xml_node m_shared; // the StructReg around a StructEntry

    std::vector<Link> m_links;     // to other nodes, in the order of the description
    std::vector<Link> m_backLinks; // the same links seen from their target
    Node* m_isImplemented = nullptr;
    Node* m_isAvailable = nullptr;
    Node* m_isLocked = nullptr;
    Node* m_alias = nullptr;
    Node* m_castAlias = nullptr;
    std::string m_defect; // why the node can't work: something that it needs is missing

    int64_t m_pollingTime = -1; // milliseconds; none when it is negative
    std::vector<std::shared_ptr<Registration>> m_registrations;
    uint64_t m_visit = 0; // number of the last walk through the map that has reached this node
    Remembered<_EAccessMode> m_mode;
    _EAccessMode m_describedMode = RW; // the description's "ImposedAccessMode"
    _EAccessMode m_imposedMode = RW;   // set by ImposeAccessMode
    _EVisibility m_imposedVisibility = _EVisibility::Beginner;
    Busy m_busy;
    bool m_isStale = false; // the node itself was invalidated: its next read goes past the caches of its registers

protected:
    _ECachingMode m_cachingMode = _ECachingMode::WriteThrough;
    bool m_isTransient = false; // the device is going to change the value by itself, so no cache may answer for it
    Cell* m_cell = nullptr;     // the bytes of a register
};

} // namespace GenApi_3_0
