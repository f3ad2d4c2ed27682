#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"

#include "engine/scene/Component.h"

#include <vector>

namespace Brindle::UI {

class IBackButtonDelegate;
class ICanvasExtruder;
class UIScreenManager;

/// The canvas under which the screen managers of all scenes hang. It lives as long as the program.
class UIScreenManagerCanvas : public Component, public IUIScreenManagerHandler, public Dependency::IInjectable {
public:
    IUIScreenManager* UIScreenManager() const override;
    Event<>& ManagerChanged() override { return _managerChanged; }
    void SetCurrentScreenManager(UI::UIScreenManager& manager);

    /// Has the canvas and all below it switched on anew.
    void Refresh();

    void AddBackButtonDelegate(IBackButtonDelegate* delegate) { _backButtonDelegates.push_back(delegate); }
    void RemoveBackButtonDelegate(IBackButtonDelegate* delegate);
    /// False when any delegate says so.
    bool IsBackButtonAllowed() const;

    ICanvasExtruder& CanvasExtruder() const { return *_canvasExtruder; }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    ICanvasExtruder* _canvasExtruder = nullptr;
    Ref<UI::UIScreenManager> _screenManager;
    Event<> _managerChanged;
    std::vector<IBackButtonDelegate*> _backButtonDelegates;
};

} // namespace Brindle::UI
