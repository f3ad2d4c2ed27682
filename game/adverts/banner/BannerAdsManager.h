/*
 * Declares the banner's manager, which takes its cues from board tutorials, from screen changes
 * and from the app and gateway events hooked up in OnDependencyReady.
 */
#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/adverts/Adverts.h"

#include "framework/dependency/IInjectable.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

class ConfigModel;
class IGameVideoAdsManager;
class PlayerModel;

/// Shows a banner below the board, and hides it during a lesson and wherever something else covers the screen.
class BannerAdsManager : public Object,
                         public IBannerAdsManager,
                         public IBoardTutorialListener,
                         public Dependency::IInjectable {
public:
    bool IsBannerActive() const override;

    void OnDispatcherInit(IBoardTutorialDispatcher&) override {}
    void OnDispatcherDestroy(IBoardTutorialDispatcher&) override {}
    void OnBoardTutorialStart() override { UpdateVisibility(); }
    void OnBoardTutorialEnd() override { UpdateVisibility(); }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void SetupBanners();
    void TearDown();
    void OnScreensChanged(UI::UIScreen&) { UpdateVisibility(); }
    void UpdateVisibility();
    void Show();
    void Hide();

    IGameVideoAdsManager* _gateway = nullptr;
    ConfigModel* _config = nullptr;
    PlayerModel* _player = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;

    // Its content is never read. It lives as long as the manager, and posted tasks hold a weak
    // pointer to it to learn whether the manager is gone.
    std::shared_ptr<char> _alive = std::make_shared<char>();
    // Set by SetupBanners, cleared by TearDown or on quit.
    bool _isSetUp = false;
    // The last wish, whatever state the gateway's banner is in; true until the first Show.
    bool _mustHide = true;
};

} // namespace Lexmoor
