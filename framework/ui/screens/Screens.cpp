/*
 * Short ways to reach the manager, open a screen by its resource path and close the one around a
 * component.
 */
#include "framework/ui/screens/Screens.h"

#include "framework/ui/screens/canvas/UIScreenManagerHandler.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"

namespace Brindle::UI {

IUIScreenManager& Screens() {
    IUIScreenManager* manager = UIScreenManagerHandler::ResolveUIScreenManager();
    if (!manager)
        throw InvalidOperationException("There are no screens before the services exist.");
    return *manager;
}

void OpenScreen(std::string_view path, Callback<UIScreen&> onCreated) {
    // The screen appears later, when the queue gets to it, so set it up in `onCreated`.
    Screens().PushAndShow(Resources::Require<Template>(path), false, std::move(onCreated));
}

void CloseScreen(const Component& part) {
    // Does nothing outside of a screen.
    if (UIScreen* screen = part.Object().GetInParents<UIScreen>())
        screen->Close();
}

} // namespace Brindle::UI
