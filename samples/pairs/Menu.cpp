/*
 * Replaces the loading screen with the menu once the game was loaded, and runs that menu. Its two
 * labels are filled from `Progress` at the start and again at each `Progress::Changed`, so a
 * purchase or a video that pays coins shows here without knowing of this screen. The operations
 * hand over to the shop, the ads, the localization or the next screen, and do not wait for what
 * they start.
 */
#include "samples/pairs/Menu.h"

#include "samples/pairs/Progress.h"
#include "samples/pairs/Shop.h"

#include "framework/ads/AdCalls.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

#include <limits>

namespace Pairs {

using Locale::LocalizeTextKey;

void LoadingScreen::OnCreate() {
    // First of all: `Replace` takes away what is on top, and others may open popups now, which shall lie over the menu.
    Service<AppEvents::IAppEvents>().GameWasLoaded().Add(
        std::numeric_limits<int>::max(),
        Bind(this, [] { UI::Screens().Replace(Engine::Resources::Require<Engine::Template>("screens/menu")); }));
}

void MenuScreen::VisitFields(Engine::FieldVisitor& fields) {
    fields.Required("coins", _coins);
    fields.Required("play", _play);
    fields.Operation<&MenuScreen::Play>("Play", this);
    fields.Operation<&MenuScreen::Buy>("Buy", this);
    fields.Operation<&MenuScreen::Watch>("Watch", this);
    fields.Operation<&MenuScreen::ChangeLanguage>("ChangeLanguage", this);
    Component::VisitFields(fields);
}

void MenuScreen::OnStart() {
    // `Changed` tells of later saves only, so the labels get their first values from the direct
    // call below.
    Service<Progress>().Changed.Add(Bind<&MenuScreen::ShowProgress>(this));
    ShowProgress();
}

void MenuScreen::ShowProgress() {
    const auto& progress = Service<Progress>();
    _coins->SetLocalizedTextKey(LocalizeTextKey("pairs.coins").AddParamValue(progress.Coins()));
    _play->SetLocalizedTextKey(LocalizeTextKey("pairs.play").AddParamValue(progress.Level()));
}

void MenuScreen::Play() { UI::OpenScreen("screens/board"); }

void MenuScreen::Buy() { Service<Shop>().BuyCoins().Forget(); }

/// `VideoCoins` pays.
void MenuScreen::Watch() { Ads::LoadAndShowAd(Service<Ads::IRewardedAdService>(), "menu").Forget(); }

// German goes to English, and whatever else is active goes to German. The selection runs on after
// this returns.
void MenuScreen::ChangeLanguage() {
    auto& languages = Service<Locale::ILocalizationManager>();
    languages.SelectLanguage(languages.ActiveLanguage() == "de" ? "en" : "de").Forget();
}

} // namespace Pairs
