#pragma once

// The game's popups come and go without the screen's animation:
//
//     PushPopup<OfferPopup>("OfferPopup", [offer](OfferPopup& popup) { popup.Init(offer); });
//     PopPopup(*this);

#include "game/ui/Forward.h"

#include "framework/ui/screens/Screens.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"

namespace Lexmoor {

inline void PushPopup(const std::shared_ptr<Template>& popup, Callback<UIScreen&> onCreated = {}) {
    UI::Screens().PushAndShow(popup, true, std::move(onCreated));
}
inline void PushPopup(std::string_view path, Callback<UIScreen&> onCreated = {}) {
    PushPopup(Resources::Require<Template>(path), std::move(onCreated));
}

/// `popup` is its template or the path of that.
template <class T>
void PushPopup(const auto& popup, std::type_identity_t<Callback<T&>> setUp) {
    PushPopup(popup, UI::WithComponent<T>(std::move(setUp)));
}

/// The screens below it are hidden, and stay in the stack.
inline void PushAlone(std::string_view path, Callback<UIScreen&> onCreated = {}) {
    UI::Screens().PushAndShowHideAll(Resources::Require<Template>(path), true, true, std::move(onCreated));
}

/// Takes the screen that a component stands on off the stack.
inline void PopPopup(const Component& part) { UI::Screens().Hide(part.Object().GetInParents<UIScreen>(), true, true); }

/// Takes the screen that a component stands on off the stack, and shows the one below, which it had hidden.
inline void PopScreen(const Component& part) {
    UIScreen* screen = part.Object().GetInParents<UIScreen>();
    const std::vector<UIScreen*> stack = UI::Screens().ScreenStack();
    if (const auto place = std::ranges::find(stack, screen); stack.end() - place > 1)
        UI::Screens().Show(place[1], true);
    UI::Screens().Hide(screen, true, true);
}

} // namespace Lexmoor
