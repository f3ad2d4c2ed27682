#include "framework/dependency/diagnostics/DependencyGraph.h"

#include <algorithm>
#include <tuple>

namespace Brindle::Dependency {

GraphNode* DependencyGraph::TryGetNode(const BindingKey& key) {
    const auto found = _nodes.find({key.Type, key.Tag.value_or("")});
    return found == _nodes.end() ? nullptr : &found->second;
}

GraphNode& DependencyGraph::GetNode(const BindingKey& key) {
    const std::string tag = key.Tag.value_or("");
    return _nodes.try_emplace({key.Type, tag}, *key.Type, tag).first->second;
}

std::vector<const GraphNode*> DependencyGraph::SortedNodes() const {
    std::vector<const GraphNode*> nodes;
    for (const auto& [key, node] : _nodes)
        nodes.push_back(&node);
    std::ranges::sort(nodes, {}, [](const GraphNode* node) { return std::tie(node->TypeName(), node->GraphTag()); });
    return nodes;
}

} // namespace Brindle::Dependency
