#include "game/map/MapInstaller.h"

#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/map/consent/IdfaManager.h"
#include "game/map/endless/InfiniteContent.h"
#include "game/modes/popups/UserAgreementPopupInserter.h"
#include "game/ui/Avatars.h"

namespace Lexmoor {
namespace {

class AvatarLoader : public Object, public IAvatarLoader {
public:
    void LoadRankingAvatar(Image& image, const std::string& avatarId, const std::string& pictureUrl,
                           ErrorDelegate onLoaded) override {
        AvatarHelper::LoadRankingAvatar(image, avatarId, pictureUrl, [onLoaded](const ErrorPtr& error) {
            if (onLoaded)
                onLoaded(error);
        });
    }
};

} // namespace

void MapInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Install<InfiniteContentInstaller>();
    container.Bind<UserAgreementDisplayChecker>().ToSingle();
    container.Bind<TutorialLimiterManager>().ToSingle();
    container.Bind<IAvatarLoader>().ToSingle<AvatarLoader>();

    BindConfigSection<IdfaPopupConfig>(container);
    BindPlayerSection<IdfaManager>(container);
    container.Bind<IIdfaManager>().ToLookup<IdfaManager>();
    container.Bind<AdTracking::IAdTrackingListener>().ToLookup<IdfaManager>();
}

void MapInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<UserAgreementDisplayChecker>();
}

} // namespace Lexmoor
