/*
 * Binds the map's services and supplies the two adapters through which cosmetics reach the map.
 * InstallBindings says which class stands behind which interface, and Initialize then resolves two
 * of the objects at the start. AvatarLoader passes its requests on to AvatarHelper, while
 * VanityMap reads the worlds from MapModel and writes avatar rewards into MapConfig.
 */
#include "game/map/MapInstaller.h"

#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/cosmetics/VanityListeners.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/cosmetics/items/CustomItems.h"
#include "game/map/bottom_bar/BottomBar.h"
#include "game/map/endless/InfiniteContent.h"
#include "game/model/config/GameModel.h"
#include "game/model/map/MapConfig.h"
#include "game/model/map/MapModel.h"
#include "game/modes/popups/UserAgreementPopupInserter.h"
#include "game/ui/Avatars.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

class AvatarLoader : public Object, public IAvatarLoader {
public:
    void LoadRankingAvatar(Image& image, const SocialData& user, ErrorDelegate onLoaded) override {
        // The lambda keeps its own copy of onLoaded, so it doesn't depend on this call's
        // parameter. A caller may pass an empty one, hence the test.
        AvatarHelper::LoadRankingAvatar(image, user, [onLoaded](const ErrorPtr& error) {
            if (onLoaded)
                onLoaded(error);
        });
    }
};

/// The worlds' pictures are cosmetics too, and avatars are rewards on the map.
class VanityMap : public Object, public IVanityMap {
public:
    // Builds a new list on each call, in the order of the model's worlds.
    std::vector<WorldBackground> WorldBackgrounds() const override {
        std::vector<WorldBackground> backgrounds;
        for (const auto& world : Service<MapModel>().Data)
            backgrounds.push_back({world->WorldMapNodeName, world->NameTid, world->StartingLevel(),
                                   world->BackgroundThumbnail, world->BackgroundImageUnlockedPath});
        return backgrounds;
    }

    void AddAvatarReward(int level, std::shared_ptr<const CustomAvatar> avatar) override {
        const GameModel& game = Service<GameModel>();
        if (game.UseStarProgression()) { // the first box that opens when the avatar has
            constexpr int kStars = GameModel::kMostStarsPerLevel;
            const int stars = game.ConvertLevelToStars(level);
            // Rounds up to a whole level. If a level gave at most 3 stars, 7 stars would make 2 +
            // 1 = 3, and 6 would make exactly 2.
            level = stars / kStars + (stars % kStars > 0);
        }
        Service<MapConfig>().AddAvatarReward(level, avatar->Image);
    }
};

} // namespace

void MapInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Install<InfiniteContentInstaller>();
    container.Bind<UserAgreementDisplayChecker>().ToSingle();
    container.Bind<TutorialLimiterManager>().ToSingle();
    // A lookup, so the restart notice reaches the TutorialLimiterManager bound above and not a
    // second one.
    container.Bind<AppEvents::IGameWillRestartListener>().ToLookup<TutorialLimiterManager>();
    container.Bind<IAvatarLoader>().ToSingle<AvatarLoader>();
    container.Bind<IVanityMap>().ToSingle<VanityMap>();

    BindPlayerSection<BottomBarDataManager>(container);
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<BottomBarDataManager>();
}

void MapInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved only so that it exists; the result isn't kept. The loading screen waits for this
    // checker's IsGameLoaded before it pushes the next screen.
    container.Resolve<UserAgreementDisplayChecker>();
    container.Resolve<BottomBarDataManager>();
}

} // namespace Lexmoor
