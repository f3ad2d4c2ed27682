/*
 * Binds the dispatcher, by its class and by its interface, and the groups whose assets it serves.
 * The installer binds itself as well, so that its `Initialize` can resolve the dispatcher.
 */
#include "framework/ui/events/GameEventInstaller.h"

#include "framework/ui/events/GameEventAsset.h"
#include "framework/ui/events/GameEventDispatcher.h"

#include "engine/base/Fields.h"

namespace Brindle::GameEvent {

void GameEventInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    for (const auto& group : Settings.EventsGroups)
        if (group)
            container.Bind<GameEventsGroup>().ToInstance(group);
    container.Bind<GameEventDispatcher>().ToSingle();
    container.Bind<IGameEventDispatcher>().ToLookup<GameEventDispatcher>();
}

void GameEventInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved for its effect, not its value: the dispatcher's injection sets up the registration
    // of the assets, which would otherwise wait until somebody asks for a dispatcher.
    container.Resolve<IGameEventDispatcher>();
}

void GameEventInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("eventsGroups", Settings.EventsGroups);
    Installer::VisitFields(fields);
}

} // namespace Brindle::GameEvent
