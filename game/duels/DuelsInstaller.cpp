#include "game/duels/DuelsInstaller.h"

#include "game/duels/lobby/MultiplayerButtons.h"
#include "game/duels/match/MultiplayerModeHandlers.h"
#include "game/duels/model/PlayerMultiplayerModel.h"

namespace Lexmoor {

void DuelsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindConfigSection<MultiplayerModel>(container);
    container.Bind<IExtraScoreTiers>().ToLookup<MultiplayerModel>();
    container.Bind<IOpponentNames>().ToLookup<MultiplayerModel>();
    BindPlayerSection<PlayerMultiplayerModel>(container);
    container.Bind<IMultiplayerLock>().ToLookup<PlayerMultiplayerModel>();

    container.Bind<MultiplayerCollectibleAdder>().ToSingle();
    // Before all others, whose items differ between the two players.
    container.Bind<ITilesModifier>({}, Dependency::IBindingContainer::kPriority + 1)
        .ToLookup<MultiplayerCollectibleAdder>();

    container.Bind<MultiplayerEntrances>().ToSingle();
    container.Bind<IMapWidgetSource>().ToLookup<MultiplayerEntrances>();
    container.Bind<IDuelsCard>().ToLookup<MultiplayerEntrances>();
}

} // namespace Lexmoor
