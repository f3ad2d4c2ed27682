/*
 * Holds one node of the dependency graph with its edges, and renders it as text for the report.
 * CreateEdge records a link on both nodes, so each can list its neighbours without a search
 * through the graph. GetEdges filters those links by kind, and IsSingle, Name and ToString build
 * on it. Edges are plain pointers, so a node must stay at its address and outlive the nodes linked
 * to it.
 */
#include "framework/dependency/diagnostics/GraphNode.h"

#include "engine/base/Application.h"
#include "engine/base/TypeName.h"

#include <algorithm>
#include <cctype>

namespace Brindle::Dependency {
namespace {

// Flips the lowest bit, which swaps the two members of a pair: Implements (0) and ImplementedBy
// (1), Consumes (6) and ConsumedBy (7). A new kind must therefore be added together with its
// reverse, starting at an even value.
GraphNode::EdgeType Reverse(GraphNode::EdgeType kind) {
    return static_cast<GraphNode::EdgeType>(static_cast<int>(kind) ^ 1);
}

const char* Text(bool value) { return value ? "True" : "False"; }

std::string TextOrNone(const std::string& text) { return text.empty() ? "<none>" : text; }

} // namespace

std::string GraphHistoryAction::ToString() const { return EnumName(Phase) + ": " + EnumName(GraphAction) + " " + Data; }

void GraphNode::AddEdge(Edge edge) {
    if (std::ranges::find(_edges, edge) == _edges.end())
        _edges.push_back(edge);
}

void GraphNode::CreateEdge(GraphNode& from, EdgeType kind, GraphNode& to, bool unique) {
    // The check ignores the kind: if from already Resolves to, a unique Instigates edge is not
    // added.
    if (unique && std::ranges::find(from._edges, &to, &Edge::Target) != from._edges.end())
        return;
    from.AddEdge({kind, &to});
    to.AddEdge({Reverse(kind), &from});
}

// Targets come in the order they were linked. One linked by two of the requested kinds appears
// twice.
std::vector<const GraphNode*> GraphNode::GetEdges(std::initializer_list<EdgeType> kinds) const {
    std::vector<const GraphNode*> targets;
    for (const Edge& edge : _edges)
        if (std::ranges::find(kinds, edge.Kind) != kinds.end())
            targets.push_back(edge.Target);
    return targets;
}

const std::string& GraphNode::TypeName() const { return ShortTypeName(_type); }

std::string GraphNode::Namespace() const {
    // The qualifier is needed because the member TypeName hides the free function.
    const std::string& full = Engine::TypeName(_type);
    const size_t length = full.size() - TypeName().size();
    // Without a prefix the length is 0, and length - 1 would wrap around.
    return length == 0 ? std::string() : full.substr(0, length - 1);
}

// Goes by spelling alone: IItem counts, Item does not, and a class called IOQueue would count too.
bool GraphNode::IsInterface() const {
    const std::string& name = TypeName();
    return name.size() > 1 && name[0] == 'I' && std::isupper(static_cast<unsigned char>(name[1]));
}

bool GraphNode::IsSingle() const { return GetEdges({EdgeType::ImplementedBy}).size() == 1; }

// A root with tag ui and two implementing types reads "· IFoo [] <ui>". The brackets also appear
// when nothing implements the node, since IsSingle is false for zero as well.
std::string GraphNode::Name() const {
    return (IsRoot ? "· " : "") + TypeName() + (IsSingle() ? "" : " []") + (_tag.empty() ? "" : " <" + _tag + ">");
}

std::string GraphNode::ToString() const {
    std::string text;
    const auto line = [&](const std::string& label, const std::string& value) { text += label + ": " + value + "\n"; };
    line("Type", TypeName());
    line("Namespace", Namespace());
    line("Assembly", Application::Current().name);
    line("Interface", Text(IsInterface()));
    line("Tag", TextOrNone(_tag));
    line("Binding", BindingDescription);
    line("Single", Text(IsSingle()));
    text += "\n";
    line("Resolved", Text(Instantiated));
    line("Null", Text(HasNullValue));
    line("Root", Text(IsRoot));
    line("Instigator", Instigator ? Instigator->TypeName() : "<none>");
    text += "\n";

    // Leaves out the title too when there are no items.
    const auto list = [&](const std::string& title, const auto& items, const auto& describe) {
        if (items.empty())
            return;
        text += title + ":\n";
        for (const auto& item : items)
            text += "- " + describe(item) + "\n";
        text += "\n";
    };
    list("History", History, [](const GraphHistoryAction& action) { return action.ToString(); });
    // Walks the names given by ENUM_NAMES, so an edge kind missing there would not be printed.
    for (const auto& kind : EnumEntries<EdgeType>())
        list(std::string(kind.name), GetEdges({kind.value}),
             [](const GraphNode* target) { return target->TypeName(); });
    return text;
}

} // namespace Brindle::Dependency
