/*
 * Binds the installer's own settings as the tutorial configuration, and two sections of the
 * player's data as the models behind the tutorial manager and the popup history.
 */
#include "game/tutorials/GUITutorialInstaller.h"

#include "game/tutorials/progress/TutorialProgress.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

void GUITutorialInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<Tutorial::ITutorialManagerConfigSource>().ToInstance(&Settings);
    BindPlayerSection<TutorialPlayerModel>(container);
    // The interface is looked up through the section bound above, not given an object of its own.
    container.Bind<Tutorial::ITutorialManagerModelSource>().ToLookup<TutorialPlayerModel>();
    BindPlayerSection<TutorialPopupsHistoryModel>(container);
    container.Bind<ITutorialPopupsHistory>().ToLookup<TutorialPopupsHistoryModel>();
}

void GUITutorialInstaller::VisitFields(FieldVisitor& fields) {
    fields.Required("tutorials", Settings.Tutorials);
    Installer::VisitFields(fields);
}

} // namespace Lexmoor
