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

template <class T>
void PushPopup(std::string_view path, std::type_identity_t<Callback<T&>> setUp) {
    UI::Screens().PushAndShow(Resources::Require<Template>(path), true, UI::WithComponent<T>(std::move(setUp)));
}

/// Takes the screen that a component stands on off the stack.
inline void PopPopup(const Component& part) { UI::Screens().Hide(part.Object().GetInParents<UIScreen>(), true, true); }

} // namespace Lexmoor
