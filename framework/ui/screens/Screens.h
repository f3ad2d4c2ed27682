#pragma once

// The short ways to open and close screens:
//
//     OpenScreen("SettingsPopup");
//     OpenScreen<OfferPopup>("OfferPopup", [offer](OfferPopup& popup) { popup.Init(offer); });
//     OpenScreen<OfferPopup>("OfferPopup", Bind(this, [this](OfferPopup& popup) { popup.Init(_offer); }));
//     CloseScreen(*this);
//
// A screen is made at the end of a later frame. A component that needs itself by then binds its lambda: when it is gone
// first, the screen doesn't open.

#include "framework/ui/screens/UIScreen.h"

#include "engine/base/Exception.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"

#include <string_view>
#include <type_traits>

namespace Brindle::UI {

/// The screen manager of the running scene.
IUIScreenManager& Screens();

/// Shows the screen of a template, which must exist.
void OpenScreen(std::string_view path, Callback<UIScreen&> onCreated = {});

/// The `onCreated` for any of the manager's actions that hands `setUp` a component of the screen's root.
template <class T>
Callback<UIScreen&> WithComponent(std::type_identity_t<Callback<T&>> setUp) {
    return [setUp = std::move(setUp)](UIScreen& screen) {
        T* component = screen.Get<T>();
        if (!component)
            throw InvalidOperationException("The screen '" + screen.Name() + "' has no " + ShortTypeName<T>() + ".");
        if (!setUp)
            throw TaskCancelledException("Whoever opened the screen is gone.");
        setUp(*component);
    };
}

/// `setUp` runs before the screen is shown.
template <class T>
void OpenScreen(std::string_view path, std::type_identity_t<Callback<T&>> setUp) {
    OpenScreen(path, WithComponent<T>(std::move(setUp)));
}

/// Hides the screen that a component stands on, then destroys it.
void CloseScreen(const Component& part);

} // namespace Brindle::UI
