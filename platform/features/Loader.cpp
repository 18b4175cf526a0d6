#include <platform/features/Loader.h>

#include <platform/features/Enumeration.h>
#include <platform/features/FormulaNodes.h>
#include <platform/features/Numbers.h>
#include <platform/features/Port.h>
#include <platform/features/Registers.h>

#include <algorithm>
#include <cstring>
#include <limits>

namespace GenApi_3_0 {

namespace {

using Maker = std::unique_ptr<Node> (*)(NodeMap&, std::string_view, const pugi::xml_node&);

template <class Kind>
std::unique_ptr<Node> Make(NodeMap& map, std::string_view name, const pugi::xml_node& element)
{
    return std::make_unique<Kind>(map, name, element);
}

struct Kind
{
    std::string_view element;
    Maker make;
};

constexpr Kind kinds[] = {
    {"IntReg", Make<IntegerRegister>},
    {"MaskedIntReg", Make<IntegerRegister>},
    {"StructEntry", Make<IntegerRegister>},
    {"Integer", Make<IntegerVariable>},
    {"Enumeration", Make<EnumerationNode>},
    {"IntSwissKnife", Make<IntegerFormula>},
    {"SwissKnife", Make<FloatFormula>},
    {"IntConverter", Make<IntegerConverter>},
    {"Converter", Make<FloatConverter>},
    {"Float", Make<FloatVariable>},
    {"FloatReg", Make<FloatRegister>},
    {"Boolean", Make<BooleanNode>},
    {"Command", Make<CommandNode>},
    {"Category", Make<CategoryNode>},
    {"String", Make<StringVariable>},
    {"StringReg", Make<StringRegister>},
    {"Register", Make<BytesRegister>},
    {"Port", Make<PortNode>},
    {"Node", Make<Node>},
};

constexpr std::size_t maxNodes = 200'000; // real descriptions have some 20,000

} // namespace

void Loader::Run()
{
    for (const pugi::xml_node& element : m_map.m_description.nodes)
        Make(element);
    for (const auto& node : m_map.m_nodes)
        LoadElements(*node);
    for (EnumerationNode* enumeration : m_enumerations)
        enumeration->FinishEntries();
}

void Loader::Make(const pugi::xml_node& element)
{
    const std::string_view name = element.attribute("Name").value();
    if (Find(name))
        return;
    const std::string_view kind = element.name();
    const auto found = std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind& each) { return each.element == kind; });
    const bool isKnown = found != std::end(kinds);
    Node& node = Add((isKnown ? found->make : GenApi_3_0::Make<Node>)(m_map, name, element));
    if (!isKnown)
        Spoil(node, "nodes of the kind " + std::string(kind) + " are not supported");
    if (node.GetPrincipalInterfaceType() == _EInterfaceType::IEnumeration)
        MakeEntries(static_cast<EnumerationNode&>(node), element);
}

/// Entries of different enumerations share their names: each gets one that is its own in the whole map.
void Loader::MakeEntries(EnumerationNode& enumeration, const pugi::xml_node& element)
{
    m_enumerations.push_back(&enumeration);
    const std::string prefix = "EnumEntry_" + std::string(enumeration.Name()) + "_";
    for (const pugi::xml_node& child : element.children("EnumEntry")) {
        const std::string_view given = child.attribute("Name").value();
        std::string name = (given.starts_with(prefix) ? "" : prefix) + std::string(given);
        while (Find(name))
            name += "_" + std::to_string(m_map.m_nodes.size());
        const std::string_view kept = m_map.m_madeNames.emplace_back(std::move(name));
        auto entry = std::make_unique<EnumEntryNode>(m_map, kept, child);
        enumeration.AddEntry(*entry);
        Add(std::move(entry));
    }
}

Node& Loader::Add(std::unique_ptr<Node> node)
{
    if (m_map.m_nodes.size() >= maxNodes)
        Throw<GenICam_3_0::RuntimeException>("The description has more than ", maxNodes, " nodes");
    m_map.m_byName.Insert(*node);
    return *m_map.m_nodes.emplace_back(std::move(node));
}

void Loader::LoadElements(Node& node)
{
    for (const pugi::xml_node& element : node.m_shared.children())
        if (std::strcmp(element.name(), "StructEntry") != 0)
            node.Load(element.name(), element, *this);
    for (const pugi::xml_node& element : node.m_element.children())
        node.Load(element.name(), element, *this);
    node.Finish(*this);
    if (node.m_pollingTime > 0)
        m_map.m_polled.push_back({&node, Find(node.Property("pBlockPolling")), node.m_pollingTime, 0});
}

void Loader::AddEventNode(Node& node)
{
    if (m_map.m_eventNodes.empty() || m_map.m_eventNodes.back() != &node) // a structure and its entry may both have an event ID
        m_map.m_eventNodes.push_back(&node);
}

void Loader::AddPort(PortNode& port)
{
    m_map.m_ports.push_back(&port);
    if (port.IsForChunks())
        m_map.m_chunkPorts.push_back(&port);
}

Node* Loader::Find(std::string_view name) const { return m_map.m_byName.Find(Trim(name)); }

void Loader::Link(Node& owner, Node& target, LinkKind kind)
{
    owner.m_links.push_back({&target, kind});
    target.m_backLinks.push_back({&owner, kind});
}

Node* Loader::Link(Node& owner, std::string_view name, LinkKind kind)
{
    Node* const target = Find(name);
    if (target)
        Link(owner, *target, kind);
    return target;
}

Node* Loader::Need(Node& owner, std::string_view name, LinkKind kind)
{
    Node* const target = Link(owner, name, kind);
    if (!target)
        Spoil(owner, "there is no node " + std::string(name.substr(0, 100)));
    return target;
}

void Loader::Spoil(Node& owner, std::string defect)
{
    if (owner.m_defect.empty())
        owner.m_defect = std::move(defect);
}

template <class Number>
Number Loader::NumberOf(Node& owner, const pugi::xml_node& element)
{
    const std::string_view text = element.child_value();
    if (text == "true" || text == "false") // the value of a Boolean
        return text == "true";
    const std::optional<Number> number = Parse<Number>(text);
    if (number < 0 && std::string_view(element.name()) == "Max" && IsBeyondInteger(text)) // that of 64 bits without a sign
        return std::numeric_limits<Number>::max();
    if (!number)
        Spoil(owner, std::string(element.name()) + " is no number");
    return number.value_or(0);
}
template int64_t Loader::NumberOf(Node&, const pugi::xml_node&);
template double Loader::NumberOf(Node&, const pugi::xml_node&);

Cell& Loader::CellAt(const std::string& place)
{
    Cell*& cell = m_cells[place];
    if (!cell)
        cell = &m_map.m_cells.emplace_back();
    return *cell;
}

} // namespace GenApi_3_0
