#pragma once

#include "framework/dependency/Listeners.h"

#include "engine/base/Enum.h"

#include <initializer_list>
#include <string>
#include <vector>

namespace Brindle::Dependency {

enum class GraphActionType { Bind, Bound, Lookup, Aliased, Resolve, Create, Setup, Consume };
ENUM_NAMES(GraphActionType, Bind, Bound, Lookup, Aliased, Resolve, Create, Setup, Consume)

struct GraphHistoryAction {
    InstallationPhase Phase;
    GraphActionType GraphAction;
    std::string Data;

    std::string ToString() const;
};

/// A bound key in the dependency graph and what happened to it.
class GraphNode {
public:
    /// Each kind is followed by its reverse.
    enum class EdgeType {
        Implements,
        ImplementedBy,
        Instigates,
        InstigatedBy,
        Resolves,
        ResolvedBy,
        Consumes,
        ConsumedBy
    };

    explicit GraphNode(const std::type_info& type, std::string tag = {}) : _type(type), _tag(std::move(tag)) {}

    /// Links both nodes; a `unique` edge only when `from` has none to `to` yet.
    static void CreateEdge(GraphNode& from, EdgeType kind, GraphNode& to, bool unique = false);
    std::vector<const GraphNode*> GetEdges(std::initializer_list<EdgeType> kinds) const;

    const std::type_info& Type() const { return _type; }
    const std::string& GraphTag() const { return _tag; }
    const std::string& TypeName() const;
    std::string Namespace() const;
    /// Told by the house's way to name interfaces.
    bool IsInterface() const;
    /// Exactly one type implements it.
    bool IsSingle() const;
    std::string Name() const;

    /// The node's part of the report.
    std::string ToString() const;

    std::vector<GraphHistoryAction> History;
    /// Whose resolution first asked for it.
    const GraphNode* Instigator = nullptr;
    std::string BindingDescription;
    bool HasNullValue = false;
    /// Resolved from outside any other resolution.
    bool IsRoot = false;
    bool Instantiated = false;

private:
    struct Edge {
        EdgeType Kind;
        const GraphNode* Target;
        bool operator==(const Edge&) const = default;
    };

    void AddEdge(Edge edge);

    const std::type_info& _type;
    std::string _tag;
    std::vector<Edge> _edges;
};

ENUM_NAMES(GraphNode::EdgeType, Implements, ImplementedBy, Instigates, InstigatedBy, Resolves, ResolvedBy, Consumes,
           ConsumedBy)

} // namespace Brindle::Dependency
