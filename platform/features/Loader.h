#pragma once

#include <platform/features/NodeMap.h>

#include <unordered_map>

namespace GenApi_3_0 {

class EnumerationNode;

/// Turns a description into the nodes of a map: makes all of them, then lets each take over its elements, then finishes it.
class Loader
{
public:
    explicit Loader(NodeMap& map)
        : m_map(map)
    {}
    void Run();

    /// The node of that name, linked to its owner; null when there is none.
    Node* Link(Node& owner, std::string_view name, LinkKind kind);
    /// The same for a node without which the owner doesn't work.
    Node* Need(Node& owner, std::string_view name, LinkKind kind);
    static void Link(Node& owner, Node& target, LinkKind kind);
    Node* Find(std::string_view name) const;

    /// Makes a node not implemented and notes the reason for its error messages. The first reason counts.
    static void Spoil(Node& owner, std::string defect);
    /// A number of the description. Text that is none spoils the node.
    template <class Number>
    static Number NumberOf(Node& owner, const pugi::xml_node& element);

    /// The memory of registers that are at one place: the key tells port, address and length.
    Cell& CellAt(const std::string& place);

    /// How many more characters of formulas may be compiled for this description.
    std::size_t& FormulaAllowance() { return m_formulaAllowance; }

    void AddEventNode(Node& node);
    void AddPort(PortNode& port);

private:
    void Make(const pugi::xml_node& element);
    void MakeEntries(EnumerationNode& enumeration, const pugi::xml_node& element);
    Node& Add(std::unique_ptr<Node> node);
    void LoadElements(Node& node);

    NodeMap& m_map;
    std::unordered_map<std::string, Cell*> m_cells;
    std::vector<EnumerationNode*> m_enumerations;
    std::size_t m_formulaAllowance = 8 << 20; // characters; real descriptions have some hundred thousand
};

} // namespace GenApi_3_0
