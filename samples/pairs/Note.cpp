/*
 * Builds a dialog with the game's title, one localized text and one button; showing it is left to
 * the caller, as `Say` does in Shop.cpp.
 */
#include "samples/pairs/Note.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/ui/alerts/AlertViewExtensions.h"

namespace Pairs {

std::unique_ptr<Alert::IAlertView> MakeNote(const std::string& textKey) {
    using Locale::LocalizeTextKey;
    // `textKey` is a key, not the text itself; the title is the same for each note.
    auto note = Alert::AlertViewFactoryExtension::Create(Service<Alert::IAlertViewFactory>(),
                                                         LocalizeTextKey("pairs.title").Localize(),
                                                         LocalizeTextKey(textKey).Localize());
    note->SetButtons({LocalizeTextKey("pairs.go_on").Localize()});
    return note;
}

} // namespace Pairs
