/*
 * Pushes the configured screen and shows it without its animation.
 */
#include "framework/ui/screens/ScreenToLoadOnStart.h"

#include "framework/ui/screens/Screens.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::UI {

void ScreenToLoadOnStart::VisitFields(FieldVisitor& fields) { fields.Required("screen", _screen); }

void ScreenToLoadOnStart::OnStart() {
    // Checked before pushing, so a wrong template fails here and not later in the queue.
    if (!_screen->Root().Get<UIScreen>())
        throw InvalidOperationException("Could not find UIScreen on GameLoadingController");
    Screens().PushAndShow(_screen, true);
}

} // namespace Brindle::UI
