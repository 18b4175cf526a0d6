#include <platform/features/Node.h>

#include <platform/features/Loader.h>
#include <platform/features/NodeMap.h>
#include <platform/features/Numbers.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>
#include <unordered_set>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::OutOfRangeException;
using GenICam_3_0::RuntimeException;

namespace {

// Marks of what a node is busy with. The lower bits stand for the aspects.
constexpr uint8_t writeMark = 1 << 5;
constexpr uint8_t modeMark = 1 << 6;
constexpr uint8_t lockMark = 1 << 7;

constexpr uint8_t MarkOf(Aspect aspect) { return uint8_t(1 << int(aspect)); }

// Real descriptions stay far below: their longest chains have some 30 nodes, their dearest calls some thousand nodes.
constexpr int maxDepth = 300;
constexpr int maxNodes = 200'000;

} // namespace

_EAccessMode Intersect(_EAccessMode a, _EAccessMode b)
{
    if (a == NI || b == NI)
        return NI;
    if (a == NA || b == NA)
        return NA;
    if (a == RW || a == b)
        return b;
    return b == RW ? a : NA;
}

/// Marks a node as busy while it is evaluated. Raises RuntimeException for evaluations that would never end: cycles, endless
/// chains, and trees whose branches share so much that walking them all takes for ever.
/// A condition may read the very node that waits for it. That is no cycle: the condition isn't asked a second time.
class Node::Evaluation
{
public:
    Evaluation(Node& node, uint8_t mark)
        : m_node(node)
        , m_outer(node.m_busy)
        , m_isCondition(mark == modeMark)
    {
        NodeMap::Effort& effort = node.m_map.m_effort;
        const uint8_t marks = m_outer.conditions == effort.conditions ? m_outer.marks : m_outer.marks & (modeMark | lockMark);
        if (marks & mark)
            Throw<RuntimeException>("Node ", node.m_name, " depends on itself");
        if (effort.depth >= maxDepth || effort.nodes >= maxNodes)
            Throw<RuntimeException>("Node ", node.m_name, " depends on too many other nodes");
        ++effort.depth;
        ++effort.nodes;
        effort.conditions += m_isCondition;
        node.m_busy = {uint8_t(marks | mark), effort.conditions};
    }
    ~Evaluation()
    {
        m_node.m_busy = m_outer;
        m_node.m_map.m_effort.conditions -= m_isCondition;
        --m_node.m_map.m_effort.depth;
    }
    Evaluation(const Evaluation&) = delete;
    Evaluation& operator=(const Evaluation&) = delete;

private:
    Node& m_node;
    const Busy m_outer;
    const bool m_isCondition;
};

Node::Node(NodeMap& map, std::string_view name, const pugi::xml_node& element)
    : m_map(map)
    , m_name(name)
    , m_element(element)
{
    if (std::strcmp(element.parent().name(), "StructReg") == 0)
        m_shared = element.parent();
}

Node::~Node() = default;

// Attributes. What the description says never changes and needs no lock.

const char* Node::Property(const char* element) const
{
    const char* const own = m_element.child(element).child_value();
    return *own ? own : m_shared.child(element).child_value();
}

const char* Node::InheritedProperty(const char* element) const
{
    const Node* node = this;
    for (int i = 0; i < maxDepth && node; ++i) {
        if (const char* const text = node->Property(element); *text)
            return text;
        const auto behind = std::find_if(node->m_links.begin(), node->m_links.end(),
                                         [](const Link& link) { return link.kind == LinkKind::Value; });
        node = behind == node->m_links.end() ? nullptr : behind->node;
    }
    return "";
}

gcstring Node::GetName(bool fullyQualified) const
{
    if (!fullyQualified)
        return gcstring(m_name);
    gcstring name = GetNameSpace() == _ENameSpace::Standard ? "Std::" : "Cust::";
    return name += m_name;
}

_ENameSpace Node::GetNameSpace() const
{
    return EnumeratorOf(m_element.attribute("NameSpace").value(), {"Custom", "Standard"}, _ENameSpace::Custom);
}

gcstring Node::GetToolTip() const { return Property("ToolTip"); }
gcstring Node::GetDescription() const { return Property("Description"); }
gcstring Node::GetDocuURL() const { return Property("DocuURL"); }
gcstring Node::GetEventID() const { return Property("EventID"); }
gcstring Node::GetDeviceName() const { return m_map.GetDeviceName(); }
INodeMap* Node::GetNodeMap() const { return &m_map; }
INode* Node::GetAlias() const { return m_alias; }
INode* Node::GetCastAlias() const { return m_castAlias; }
bool Node::IsDeprecated() const { return std::strcmp(Property("IsDeprecated"), "Yes") == 0; }
bool Node::IsStreamable() const { return std::strcmp(Property("Streamable"), "Yes") == 0; }

gcstring Node::GetDisplayName() const
{
    const char* const name = Property("DisplayName");
    return *name ? gcstring(name) : gcstring(m_name);
}

_EVisibility Node::GetVisibility() const
{
    const auto own = EnumeratorOf(Property("Visibility"), {"Beginner", "Expert", "Guru", "Invisible"}, _EVisibility::Beginner);
    const std::lock_guard lock(m_map.GetLock());
    return std::max(own, m_imposedVisibility);
}

void Node::ImposeVisibility(_EVisibility visibility)
{
    m_map.Read([&] { m_imposedVisibility = visibility; });
}

void Node::ImposeAccessMode(_EAccessMode mode)
{
    m_map.Change([&] {
        m_imposedMode = mode;
        MarkChanged();
    });
}

void Node::GetPropertyNames(gcstring_vector& names) const
{
    names.clear();
    std::unordered_set<std::string_view> known;
    const auto add = [&](const char* name) {
        if (*name && known.insert(name).second)
            names.emplace_back(name);
    };
    for (const pugi::xml_attribute& attribute : m_element.attributes())
        add(attribute.name());
    for (const pugi::xml_node& element : {m_element, m_shared})
        for (const pugi::xml_node& child : element.children())
            add(child.name());
}

bool Node::GetProperty(const gcstring& name, gcstring& value, gcstring& attribute)
{
    value.clear();
    attribute.clear();
    if (const auto own = m_element.attribute(name.c_str())) {
        value = own.value();
        return true;
    }
    bool isFound = false;
    bool hasAttribute = false;
    const bool isOverridden =
        m_element.child(name.c_str()) && name != "pInvalidator"; // those of a structure and its entry both count
    for (const pugi::xml_node& element : {m_element, isOverridden ? pugi::xml_node() : m_shared})
        for (const pugi::xml_node& child : element.children(name.c_str())) {
            if (std::exchange(isFound, true)) {
                value += "\t";
                attribute += "\t";
            }
            const char* const text = child.first_attribute().value();
            hasAttribute |= *text != '\0';
            value += child.child_value();
            attribute += text;
        }
    if (!hasAttribute)
        attribute.clear();
    return isFound;
}

// Links.

void Node::GetChildren(node_vector& children, _ELinkType linkType) const
{
    children.clear();
    const auto add = [&](auto... kinds) {
        for (const Link& link : m_links)
            if (((link.kind == kinds) || ...))
                children.push_back(link.node);
    };
    using enum LinkKind;
    switch (linkType) {
    case _ELinkType::Parents:
        return GetParents(children);
    case _ELinkType::Reading:
        return GetPrincipalInterfaceType() == _EInterfaceType::ICategory ? add(Feature) : add(Value, Variable, Read);
    case _ELinkType::Writing:
        return add(Value, Copy);
    case _ELinkType::Invalidating:
        return add(Value, Variable, Read, Invalidator);
    case _ELinkType::Depending:
        m_map.Read([&] {
            std::vector<Node*> nodes{const_cast<Node*>(this)};
            m_map.Walk(nodes, [](Node& node, auto&& reach) {
                NodeMap::ForEachDependant(node, [&](Node& dependant, bool) { reach(dependant); });
            });
            children.assign(nodes.begin() + 1, nodes.end());
        });
        return;
    case _ELinkType::Terminal:
        m_map.Read([&] {
            std::vector<Node*> nodes{const_cast<Node*>(this)};
            m_map.Walk(nodes, [&](Node& node, auto&& reach) {
                bool isTerminal = true;
                for (const Link& link : node.m_links)
                    if (link.kind == Value) {
                        isTerminal = false;
                        reach(*link.node);
                    }
                if (isTerminal)
                    children.push_back(&node);
            });
        });
        return;
    }
}

void Node::GetParents(node_vector& parents) const
{
    parents.clear();
    for (const Link& link : m_backLinks)
        if (link.kind == LinkKind::Value || link.kind == LinkKind::Variable || link.kind == LinkKind::Read ||
            link.kind == LinkKind::Feature)
            parents.push_back(link.node);
}

bool Node::IsFeature() const
{
    return std::any_of(m_backLinks.begin(), m_backLinks.end(), [](const Link& link) { return link.kind == LinkKind::Feature; });
}

bool Node::IsSelector() const
{
    return std::any_of(m_links.begin(), m_links.end(), [](const Link& link) { return link.kind == LinkKind::Selected; });
}

void Node::GetSelectedFeatures(value_vector& features) const
{
    features.clear();
    for (const Link& link : m_links)
        if (link.kind == LinkKind::Selected)
            if (auto* const value = dynamic_cast<IValue*>(link.node))
                features.push_back(value);
}

void Node::GetSelectingFeatures(value_vector& features) const
{
    features.clear();
    for (const Link& link : m_backLinks)
        if (link.kind == LinkKind::Selected)
            if (auto* const value = dynamic_cast<IValue*>(link.node))
                features.push_back(value);
}

// Callbacks and caches.

int64_t Node::RegisterCallback(CNodeCallback* callback)
{
    if (!callback)
        Throw<InvalidArgumentException>("Node ", m_name, " got no callback to register");
    const NodeMap::Session session(m_map);
    m_registrations.reserve(m_registrations.size() + 1); // nothing may fail once the registration owns the callback
    m_registrations.push_back(std::make_shared<Registration>(callback));
    ++m_map.m_callbacks;
    return m_registrations.back()->Handle();
}

bool Node::DeregisterCallback(int64_t handle)
{
    std::shared_ptr<Registration> ended;
    bool mayWait = false;
    {
        const std::lock_guard lock(m_map.GetLock());
        const auto found = std::find_if(m_registrations.begin(), m_registrations.end(),
                                        [&](const auto& registration) { return registration->Handle() == handle; });
        if (found == m_registrations.end())
            return false;
        ended = std::move(*found);
        m_registrations.erase(found);
        --m_map.m_callbacks;
        mayWait = m_map.GetLock().GetRecursionCount() == 1;
    }
    ended->End(mayWait);
    return true;
}

void Node::InvalidateNode()
{
    m_map.Change([&] { MarkInvalid(); });
}

void Node::MarkChanged() { m_map.MarkChanged(*this); }
void Node::MarkInvalid() { m_map.MarkInvalid(*this); }

void Node::MarkFinished()
{
    std::vector<Node*> written{this};
    m_map.Walk(written, [](Node& node, auto&& reach) {
        for (const Link& link : node.m_links)
            if (link.kind == LinkKind::Value || link.kind == LinkKind::Copy)
                reach(*link.node);
    });
    for (Node* node : written)
        node->MarkChanged();
    m_map.Spread(written);
}

double Node::RoundingError()
{
    double error = 0;
    Node* node = this;
    for (int i = 0; i < maxDepth && node; ++i, node = node->ValueTarget())
        error += node->OwnRoundingError();
    return error;
}

template <class Visit>
void Node::ForEachSource(Visit&& visit) const
{
    std::vector<Node*> nodes{const_cast<Node*>(this)};
    m_map.Walk(nodes, [&](Node& node, auto&& reach) {
        visit(node);
        for (const Link& link : node.m_links)
            if (link.kind == LinkKind::Value || link.kind == LinkKind::Variable)
                reach(*link.node);
    });
}

bool Node::IsCached() const
{
    bool isCached = true;
    ForEachSource([&](const Node& node) {
        const bool needsDevice = node.m_cell && (!node.m_cell->isValid || node.m_cachingMode == _ECachingMode::NoCache);
        isCached = isCached && !node.m_isStale && !node.m_isTransient && !needsDevice;
    });
    return isCached;
}

bool Node::IsCachable() const { return GetCachingMode() != _ECachingMode::NoCache; }

_ECachingMode Node::GetCachingMode() const
{
    return m_map.Read([&] {
        auto mode = _ECachingMode::WriteThrough;
        ForEachSource([&](const Node& node) {
            if (mode != _ECachingMode::NoCache && node.m_cachingMode != _ECachingMode::WriteThrough)
                mode = node.m_cachingMode;
        });
        return mode;
    });
}

// Access modes.

_EAccessMode Node::GetAccessMode() const
{
    try {
        return m_map.Read([&] { return const_cast<Node*>(this)->Mode(); });
    } catch (const AccessException&) {
        if (m_map.IsAlive())
            throw;
        return NI;
    }
}

bool Node::IsLockedBy(const INode* other)
{
    return m_map.Read([&] {
        std::vector<const Node*> locks;
        ForEachSource([&](const Node& node) {
            if (node.m_isLocked)
                locks.push_back(node.m_isLocked);
        });
        bool isPart = false;
        for (const Node* lock : locks)
            lock->ForEachSource([&](const Node& node) { isPart |= &node == other; });
        return isPart && CanWrite(Mode(false)) && !CanWrite(Mode());
    });
}

_EYesNo Node::IsAccessModeCacheable() const
{
    return m_map.Read([&] {
        const_cast<Node*>(this)->Mode();
        return m_mode.generation == m_map.m_generation ? _EYesNo::Yes : _EYesNo::No;
    });
}

_EAccessMode Node::OwnMode(bool) { return RO; }

_EAccessMode Node::ConditionedMode()
{
    if (!m_defect.empty())
        return NI;
    if (m_isImplemented) {
        if (!m_isImplemented->IsReadable())
            return m_isImplemented->UnlockedMode() == NI ? NI : NA;
        if (m_isImplemented->Integer() == 0)
            return NI;
    }
    if (m_isAvailable && (!m_isAvailable->IsReadable() || m_isAvailable->Integer() == 0))
        return NA;
    return Intersect(OwnMode(false), ImposedMode());
}

_EAccessMode Node::UnlockedMode()
{
    return m_map.Remember(m_mode, false, [&] {
        if (m_busy.marks & modeMark) { // conditions refer to each other: the inner question restricts nothing
            ++m_map.m_effort.nodes;
            m_map.TouchUncached();
            return RW;
        }
        const Evaluation evaluation(*this, modeMark);
        return ConditionedMode();
    });
}

_EAccessMode Node::Mode(bool locks)
{
    const _EAccessMode mode = UnlockedMode();
    if (!locks || !CanWrite(mode) || (m_busy.marks & lockMark))
        return mode;
    const Evaluation evaluation(*this, lockMark);
    if (m_isLocked && m_isLocked->IsReadable() && m_isLocked->Integer() != 0)
        return Intersect(mode, RO);
    return Intersect(mode, OwnMode(true));
}

bool Node::IsReadable() { return CanRead(UnlockedMode()); }

void Node::Refuse(std::string_view what) const
{
    Throw<AccessException>("Node ", m_name, " ", what, m_defect.empty() ? "" : ": ", m_defect);
}

void Node::RequireReadable()
{
    if (!IsReadable())
        Refuse("is not readable");
}

void Node::RequireWritable()
{
    if (!CanWrite(Mode()))
        Refuse("is not writable");
}

void Node::RequireIntact() const
{
    if (!m_defect.empty())
        Refuse("is not implemented");
}

// Evaluation.

template <class Call>
auto Node::Evaluate(Aspect aspect, bool fresh, Call&& call)
{
    const bool isValue = aspect == Aspect::Value;
    isValue ? RequireReadable() : RequireIntact(); // limits can be asked for whatever the access mode
    const Evaluation evaluation(*this, MarkOf(aspect));
    auto result = call(fresh || (isValue && m_isStale));
    if (isValue)
        m_isStale = false;
    return result;
}

template <class Call>
void Node::Store(Call&& call)
{
    RequireWritable();
    const Evaluation evaluation(*this, writeMark);
    call();
}

int64_t Node::Integer(Aspect aspect, bool fresh)
{
    return Evaluate(aspect, fresh, [&](bool past) { return DoInteger(aspect, past); });
}
double Node::Float(Aspect aspect, bool fresh)
{
    return Evaluate(aspect, fresh, [&](bool past) { return DoFloat(aspect, past); });
}
std::string Node::Text(bool fresh)
{
    return Evaluate(Aspect::Value, fresh, [&](bool past) { return DoText(past); });
}
void Node::SetInteger(int64_t value)
{
    Store([&] { DoSetInteger(value); });
}
void Node::SetFloat(double value)
{
    Store([&] { DoSetFloat(value); });
}
void Node::SetText(std::string_view text, bool verify)
{
    Store([&] { DoSetText(text, verify); });
}

int64_t Node::DoInteger(Aspect aspect, bool)
{
    switch (aspect) {
    case Aspect::Min:
    case Aspect::DescribedMin:
        return std::numeric_limits<int64_t>::min();
    case Aspect::Max:
        return std::numeric_limits<int64_t>::max();
    case Aspect::Inc:
        return 1;
    case Aspect::Value:
        break;
    }
    Throw<RuntimeException>("Node ", m_name, " has no number as its value");
}

double Node::DoFloat(Aspect aspect, bool fresh) { return double(DoInteger(aspect, fresh)); }
std::string Node::DoText(bool) { Throw<RuntimeException>("Node ", m_name, " has no value"); }
void Node::DoSetInteger(int64_t) { Throw<RuntimeException>("Node ", m_name, " takes no number"); }

void Node::DoSetFloat(double value)
{
    if (!std::isfinite(value))
        Throw<OutOfRangeException>("Node ", m_name, " takes an integer, not ", value);
    DoSetInteger(NearestInteger(value));
}

int64_t Node::NearestInteger(double value) { return ToInteger(value); }
void Node::DoSetText(std::string_view, bool) { Throw<RuntimeException>("Node ", m_name, " takes no value"); }

// Loading.

void Node::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "pIsImplemented")
        m_isImplemented = loader.Link(*this, element.child_value(), LinkKind::Read);
    else if (name == "pIsAvailable")
        m_isAvailable = loader.Link(*this, element.child_value(), LinkKind::Read);
    else if (name == "pIsLocked")
        m_isLocked = loader.Link(*this, element.child_value(), LinkKind::Read);
    else if (name == "pInvalidator" || name == "pBlockPolling") // a node that wasn't polled for a while is out of date
        loader.Link(*this, element.child_value(), LinkKind::Invalidator);
    else if (name == "pSelected")
        loader.Link(*this, element.child_value(), LinkKind::Selected);
    else if (name == "pAlias")
        m_alias = loader.Find(element.child_value());
    else if (name == "pCastAlias")
        m_castAlias = loader.Find(element.child_value());
    else if (name == "ImposedAccessMode")
        m_describedMode = EnumeratorOf(element.child_value(), {"NI", "NA", "WO", "RO", "RW"}, RW);
    else if (name == "PollingTime")
        m_pollingTime = ParseInteger(element.child_value()).value_or(m_pollingTime);
    else if (name == "EventID")
        loader.AddEventNode(*this);
}

} // namespace GenApi_3_0
