#pragma once

// Remembers which screens were visible under a pushed one, and shows them again when it goes. Only for stacks.

#include "framework/ui/screens/IUIScreenManager.h"

namespace Brindle::UI {

class IUIScreenManagerHistory {
public:
    virtual ~IUIScreenManagerHistory() = default;

    virtual void Initialize(IUIScreenManager& manager) = 0;
    /// Queues that the present state is remembered.
    virtual void Push() = 0;
    /// Queues that the last remembered state comes back.
    virtual void Pop() = 0;
    virtual void Clear() = 0;
};

class UIScreenManagerEmptyHistory : public Object, public IUIScreenManagerHistory {
public:
    void Initialize(IUIScreenManager&) override {}
    void Push() override {}
    void Pop() override {}
    void Clear() override {}
};

class UIScreenManagerStackHistory : public Object, public IUIScreenManagerHistory {
public:
    void Initialize(IUIScreenManager& manager) override { _manager = &manager; }
    void Push() override;
    void Pop() override;
    void Clear() override { _history.clear(); }

private:
    struct UIScreenState {
        Ref<UIScreen> Screen;
        bool Active;
    };

    void Save();
    void Restore();

    Ref<IUIScreenManager> _manager;
    std::vector<std::vector<UIScreenState>> _history;
};

} // namespace Brindle::UI
