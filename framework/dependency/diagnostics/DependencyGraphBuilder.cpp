#include "framework/dependency/diagnostics/DependencyGraphBuilder.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Instance.h"

#include "engine/base/TypeName.h"

#include <utility>

namespace Brindle::Dependency {

using EdgeType = GraphNode::EdgeType;

GraphNode& DependencyGraphBuilder::AddAction(const BindingKey& key, GraphActionType action, std::string data) {
    GraphNode& node = _graph.GetNode(key);
    node.History.push_back({_currentActionPhase, action, std::move(data)});
    return node;
}

void DependencyGraphBuilder::OnBind(const BindingKey& key, const std::type_info& toType, std::string_view description) {
    GraphNode& bound = AddAction(key, GraphActionType::Bind, ShortTypeName(toType));
    bound.BindingDescription = description;
    GraphNode& target = AddAction({&toType}, GraphActionType::Bound, ShortTypeName(*key.Type));
    target.BindingDescription = description;
    if (*key.Type != toType)
        GraphNode::CreateEdge(target, EdgeType::Implements, bound);
}

void DependencyGraphBuilder::OnAlias(const BindingKey& key, const BindingKey& toKey, std::string_view description) {
    GraphNode& alias = AddAction(key, GraphActionType::Lookup, ShortTypeName(*toKey.Type));
    alias.BindingDescription = description;
    GraphNode& target = _graph.GetNode(toKey);
    AddAction(key, GraphActionType::Aliased, alias.Name());
    GraphNode::CreateEdge(target, EdgeType::Implements, alias);
}

void DependencyGraphBuilder::BeforeResolution(const BindingKey& key) {
    GraphNode& node = AddAction(key, GraphActionType::Resolve);
    if (_nodeStack.empty()) {
        if (!std::exchange(node.IsRoot, true))
            _graph.RootNodes.push_back(&node);
        if (_currentInitializable) {
            node.Instigator = _currentInitializable;
            GraphNode::CreateEdge(node, EdgeType::InstigatedBy, *_currentInitializable);
        }
    } else if (_nodeStack.back() != &node) { // the same one: a decorator of what is being resolved
        node.Instigator = _nodeStack.back();
        GraphNode::CreateEdge(*_nodeStack.back(), EdgeType::Resolves, node);
    }
    _nodeStack.push_back(&node);
}

void DependencyGraphBuilder::AfterResolution(const BindingKey& key, Object* instance) {
    GraphNode& node = _graph.GetNode(key);
    if (!instance) {
        node.HasNullValue = true;
        return;
    }
    const std::type_info& type = TypeOf(*instance);
    if (GraphNode* made = _graph.TryGetNode({&type}); made && type != *key.Type)
        GraphNode::CreateEdge(node, EdgeType::Resolves, *made);
}

void DependencyGraphBuilder::AfterConsumption(const BindingKey& key, Object*) {
    GraphNode& node = AddAction(key, GraphActionType::Consume);
    if (!_nodeStack.empty() && _nodeStack.back()->Type() != *key.Type)
        GraphNode::CreateEdge(*_nodeStack.back(), EdgeType::Consumes, node, true);
}

void DependencyGraphBuilder::BeforeInstantiation(const BindingKey& key) {
    AddAction(key, GraphActionType::Create).Instantiated = true;
}

void DependencyGraphBuilder::AfterInstantiation(const BindingKey& key, Object* instance) {
    if (!instance)
        return;
    const std::type_info& type = TypeOf(*instance);
    if (type == *key.Type || _graph.TryGetNode({&type}))
        return;
    GraphNode& node = _graph.GetNode(key);
    GraphNode& made = AddAction({&type}, GraphActionType::Create);
    made.Instantiated = true;
    made.Instigator = &node;
    made.BindingDescription = "method-dynamic";
    for (const EdgeType kind : {EdgeType::InstigatedBy, EdgeType::Implements, EdgeType::ResolvedBy})
        GraphNode::CreateEdge(made, kind, node);
}

void DependencyGraphBuilder::BeforeSetup(const BindingKey& key) { AddAction(key, GraphActionType::Setup); }

void DependencyGraphBuilder::AfterSetup(const BindingKey& key) {
    if (_nodeStack.empty())
        return;
    const std::string &top = _nodeStack.back()->TypeName(), &type = ShortTypeName(*key.Type);
    if (top != type)
        Logging::Log::e("Invalid type stack. '" + top + "' removed during '" + type + "' setup");
    _nodeStack.pop_back();
}

void DependencyGraphBuilder::StartPhase(InstallationPhase phase) { _currentActionPhase = phase; }

void DependencyGraphBuilder::BeforeInitialize(IInitializable& initializable) {
    _currentInitializable = _graph.TryGetNode({&typeid(initializable)});
}

void DependencyGraphBuilder::AfterInitialize(IInitializable&) { _currentInitializable = nullptr; }

} // namespace Brindle::Dependency
