#pragma once

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/diagnostics/GraphNode.h"

#include <unordered_map>
#include <vector>

namespace Brindle::Dependency {

/// Every key that was bound or met, and how they led to one another. No tag and an empty one are the same here.
class DependencyGraph {
public:
    /// None when the key has no node.
    GraphNode* TryGetNode(const BindingKey& key);
    /// Made when it is missing.
    GraphNode& GetNode(const BindingKey& key);

    /// All nodes by type name and tag.
    std::vector<const GraphNode*> SortedNodes() const;

    /// Nodes that were resolved from outside any other resolution, in that order.
    std::vector<const GraphNode*> RootNodes;

private:
    std::unordered_map<BindingKey, GraphNode> _nodes;
};

class IDependencyGraphProvider {
public:
    virtual ~IDependencyGraphProvider() = default;
    virtual const DependencyGraph& Graph() const = 0;
};

} // namespace Brindle::Dependency
