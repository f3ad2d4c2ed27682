/*
 * Binds the model's services into the dependency container, in four installers: the game model,
 * the economy, the dictionary and the levels. Concrete types are bound first, and interfaces are
 * then pointed at them by lookup, so that both lead to the same object. Parsers for a family of
 * kinds are put together from the child parsers bound for that family.
 */
#include "game/model/ModelInstallers.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/config/GameModel.h"
#include "game/model/config/LevelsCustomizationConfig.h"
#include "game/model/config/Rankings.h"
#include "game/model/dates/WallClock.h"
#include "game/model/definitions/Dictionary.h"
#include "game/model/goals/GoalTypes.h"
#include "game/model/levels/LevelContentClient.h"
#include "game/model/map/MapModel.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/offers/OfferRules.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerParser.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/EconomyManager.h"
#include "game/services/Clients.h"

#include "framework/backend/grpc/BindGrpcClient.h"

namespace Lexmoor {
namespace {

/// Reads all kinds that are bound as its children.
template <class T>
void BindFamilyParser(Dependency::IBindingContainer& container) {
    // The children are gathered from the container when this method runs, so a new kind needs only
    // a binding of its own and no change here.
    container.Bind<IAttrObjParser<T>>().ToMethodWithRequiredInstantResolution(
        [](Dependency::IResolutionContainer& services) {
            return std::make_unique<FamilyParser<T>>(services.ResolveList<IChildParser<T>>());
        });
}

} // namespace

void GameModelInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<GameParser>().ToSingle();
    container.Bind<ConfigParser>().ToSingle();
    container.Bind<PlayerParser>().ToSingle();

    container.Bind<WallClock>().ToSingle();
    // These lookups lead to the clock bound above, so loading, restarting and disposal reach the
    // same object that other services read.
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<WallClock>();
    container.Bind<AppEvents::IGameWillRestartListener>().ToLookup<WallClock>();
    container.Bind<Dependency::IDisposable>().ToLookup<WallClock>();

    container.Bind<GameModel>().ToSingle();
    container.Bind<ConfigModel>().ToSingle();
    container.Bind<PlayerModel>().ToSingle();
    // Whoever asks for the player's resources gets the player model itself, not a second store of
    // balances.
    container.Bind<IPlayerResources>().ToLookup<PlayerModel>();
    // Sections take their turns in the order they are bound, so moving these calls changes the
    // order in which the configuration is read.
    BindConfigSection<LevelsCustomizationConfig>(container);
    BindCampaignMap(container);
    BindConfigSection<RankedRewards>(container);
    container.Bind<LeaderBoardsModel>().ToSingle();
    container.Bind<CustomDataParser>().ToSingle<LeaderBoardsModelParser>();

    // Each type is bound both as itself and as a player section, and the order counts here as
    // well.
    BindPlayerSection<StoreHistory>(container);
    BindPlayerSection<LocallyUnlockedOffers>(container);
    BindPlayerSection<OfferPopupSpotPlayerData>(container);
    container.Bind<RuleListParser>().ToSingle();

    // Bindings under the same contract add up to a list. The family parser for conditions reads
    // that list and so knows both kinds.
    container.Bind<IChildParser<ModelConditionPtr>>().ToSingle<AndConditionTypeModelParser>();
    container.Bind<IChildParser<ModelConditionPtr>>().ToSingle<OrConditionTypeModelParser>();
    BindFamilyParser<ModelConditionPtr>(container);
    container.Bind<GoalsTypeModelParser>().ToSingle();
}

void EconomyInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<EconomyManager>().ToSingle();
    container.Bind<IEconomyManager>().ToLookup<EconomyManager>();
    // As a board tracker, the manager is handed the level when it is loaded, and none when it is
    // closed.
    container.Bind<IBoardDataTracker>().ToLookup<EconomyManager>();

    container.Bind<PurchaseCostFactory>().ToSingle();
    container.Bind<IChildParser<CostPtr>>().ToSingle<ResourcesCostParser>();
    container.Bind<IChildParser<CostPtr>>().ToSingle<PurchaseCostParser>();
    BindFamilyParser<CostPtr>(container);
}

void DictionaryInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Bound here under the interface alone, so services should ask for IGameDictionary and not for
    // the controller.
    container.BindDefault<IGameDictionary>().ToSingle<OxfordGameDictionaryController>();
    container.Bind<DictionaryQueryManager>().ToSingle();
    container.Bind<DictionaryTracker>().ToSingle();
    GRPC::BindUncompressedGrpcClient<DictionaryServiceClient>(container);
}

void LevelManagerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<LevelManager>().ToSingle();
    container.BindDefault<ILevelContentSource>().ToSingle<LevelContentClient>();
    GRPC::BindUncompressedGrpcClient<ConfigServiceClient>(container);
}

} // namespace Lexmoor
