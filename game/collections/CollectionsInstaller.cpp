/*
 * Binds the three collection features, each as itself and under the interfaces by which others ask
 * for it. All three are tile modifiers, so the order of the blocks matters. The cat and bingo also
 * supply an icon for the end of a level.
 */
#include "game/collections/CollectionsInstaller.h"

#include "game/collections/EndLevelCollectionIcon.h"
#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/catch_the_key/CatchTheKeyFeature.h"
#include "game/collections/feed_the_cat/RedizFeature.h"

namespace Lexmoor {

void CollectionsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindFeature<RedizFeature>(container);
    BindRoles<RedizFeature, ITilesModifier, IRedizMilestonePointRewarder, IRedizLook>(container);
    // The template gives each feature an icon provider type of its own, so both can stand side by
    // side under the same interface.
    container.Bind<IEndLevelInfoIconDataProvider>().ToSingle<EndLevelIconComponent<RedizFeature>>();

    BindFeature<BingoFeature>(container);
    BindRoles<BingoFeature, ITilesModifier, IBingoBallsRewarder, AppEvents::IApplicationQuitListener>(container);
    container.Bind<IEndLevelInfoIconDataProvider>().ToSingle<EndLevelIconComponent<BingoFeature>>();

    // The last one: a key that comes when a level has begun must not move what the others place.
    BindFeature<CatchTheKeyFeature>(container);
    BindRoles<CatchTheKeyFeature, ITilesModifier, ICatchTheKeyFeature, IPopupSpotProvider, IBoardWidgetSource,
              IReminderSource>(container);
}

} // namespace Lexmoor
