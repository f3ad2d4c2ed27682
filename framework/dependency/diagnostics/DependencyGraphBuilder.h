#pragma once

#include "framework/dependency/diagnostics/DependencyGraph.h"

#include "engine/base/Object.h"

namespace Brindle::Dependency {

/// Draws the dependency graph from what the container reports.
class DependencyGraphBuilder final : public Object,
                                     public IDependencyGraphProvider,
                                     public IDependencyBindingListener,
                                     public IDependencyPhaseListener,
                                     public IInitializationListener {
public:
    const DependencyGraph& Graph() const override { return _graph; }

    void OnBind(const BindingKey& key, const std::type_info& toType, std::string_view description) override;
    void OnAlias(const BindingKey& key, const BindingKey& toKey, std::string_view description) override;
    void BeforeResolution(const BindingKey& key) override;
    void AfterResolution(const BindingKey& key, Object* instance) override;
    void AfterConsumption(const BindingKey& key, Object* instance) override;
    void BeforeInstantiation(const BindingKey& key) override;
    void AfterInstantiation(const BindingKey& key, Object* instance) override;
    void BeforeSetup(const BindingKey& key) override;
    void AfterSetup(const BindingKey& key) override;
    void StartPhase(InstallationPhase phase) override;
    void BeforeInitialize(IInitializable& initializable) override;
    void AfterInitialize(IInitializable& initializable) override;

private:
    GraphNode& AddAction(const BindingKey& key, GraphActionType action, std::string data = {});

    DependencyGraph _graph;
    /// What is being resolved: pushed before the resolution, popped after the set-up.
    std::vector<GraphNode*> _nodeStack;
    InstallationPhase _currentActionPhase = InstallationPhase::Global;
    GraphNode* _currentInitializable = nullptr;
};

} // namespace Brindle::Dependency
