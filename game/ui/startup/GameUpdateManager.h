/*
 * The installer holds the popup's template and binds a `GameUpdateManager` made with it. The
 * manager decides whether the popup is due and pushes it as a screen, and the popup's controller
 * passes the player's answer back to whoever asked the manager.
 */
#pragma once

// Tells the player of a newer version of the game that they may take or leave.

#include "game/ui/BackButtonManager.h"

#include "framework/dependency/Installer.h"
#include "framework/login/Messages.h"

#include "engine/scene/Component.h"

namespace Engine {
class Template;
}
namespace Brindle::Storage {
class IAttrStorage;
}

namespace Lexmoor {

class GameUpdateManager : public Object, public Dependency::IInjectable {
public:
    using Finished = std::function<void(bool goesToShop)>;

    explicit GameUpdateManager(std::shared_ptr<Template> popup) : _popup(std::move(popup)) {}
    void InjectMembers(Dependency::Injector& injector) override;

    /// At most once a day. Opening the shop is the caller's.
    void ShowSuggestedUpgrade(const Login::SuggestedUpgrade& data, Finished finished);

private:
    std::shared_ptr<Template> _popup;
    // Null until `InjectMembers` has run, and not owned.
    Storage::IAttrStorage* _storage = nullptr;
};

class SuggestedUpgradePopupController : public Component, public ICloseScreen {
public:
    // Must come before any answer: without a callback `Answer` does nothing, and the popup stays
    // open.
    void Init(GameUpdateManager::Finished goToShop) { _goToShop = std::move(goToShop); }

    void OpenShop() { Answer(true); }
    void ClosePopup() { Answer(false); }
    // Closing from outside counts as a refusal, so the caller still gets its answer.
    void CloseScreen() override { ClosePopup(); }

    void VisitFields(FieldVisitor& fields) override;
    void OnUpdate() override;

private:
    void Answer(bool goesToShop);

    GameUpdateManager::Finished _goToShop;
};

class GameUpdateInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Template> _suggestedUpdatePopup;
};

} // namespace Lexmoor
