/*
 * Binds the social services in the container and supplies the inserters for four automatic popups.
 * The usual pattern is a concrete manager bound once, followed by lookups that lead its interfaces
 * to it, so that users of different interfaces share one object and its state. Parts of the player
 * document and of the config are bound through helpers of their own. Facebook and Play Games are
 * served by local clients.
 */
#include "game/social/SocialInstaller.h"

#include "game/modes/popups/PopupPool.h"
#include "game/services/Clients.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/inbox/InboxPopupController.h"
#include "game/social/invites/InviteManager.h"
#include "game/social/local/LocalProvider.h"
#include "game/social/local/LocalShareSheet.h"
#include "game/social/page/InstagramReminder.h"
#include "game/social/page/SocialScreenManager.h"
#include "game/social/rankings/RankingData.h"
#include "game/social/sharing/ShareController.h"
#include "game/social/signin/ConnectionController.h"
#include "game/social/signin/LinkConnectionPopupController.h"
#include "game/social/signin/LinkingManager.h"
#include "game/social/users/SocialUsersManager.h"

#include "framework/backend/grpc/BindGrpcClient.h"

#include "platform/HostRuntime.h"

namespace Lexmoor {

namespace {

// Turns a popup kind into the inserter that the social features have for it, and is bound below as
// one IPopupInserterSource.
class SocialPopups : public Object, public IPopupInserterSource {
public:
    // Makes a new inserter at each call. The flag stays unnamed because none of the kinds here
    // depends on it.
    std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool) override {
        switch (kind) {
        case AutoPopup::InboxReward:
            return std::make_shared<InboxRewardPopupInserter>();
        case AutoPopup::Linking:
            return std::make_shared<LinkingPopupInserter>();
        case AutoPopup::FacebookConnect:
            return std::make_shared<FacebookConnectPopupInserter>();
        case AutoPopup::InstagramReminder:
            return std::make_shared<InstagramReminderPopupInserter>();
        default:
            // A kind that isn't handled here gives null, so the caller has to check the result.
            return nullptr;
        }
    }
};

} // namespace

void SocialInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);

    BindPlayerSection<InboxHistoryData>(container);
    // Three interfaces look up this one InboxManager, so what it holds isn't split between several
    // objects.
    container.Bind<InboxManager>().ToSingle();
    container.Bind<IInbox>().ToLookup<InboxManager>();
    container.Bind<ICompensationInbox>().ToLookup<InboxManager>();
    container.Bind<CustomDataParser>().ToLookup<InboxManager>();

    BindPlayerSection<InviteHistoryModel>(container);
    BindConfigSection<InviteRewardConfig>(container);
    container.Bind<InviteManager>().ToSingle();
    container.Bind<IInviteManager>().ToLookup<InviteManager>();
    // Deep links and AppsFlyer conversions reach the same object that serves IInviteManager.
    container.Bind<Deeplink::IDeepLinkHandler>().ToLookup<InviteManager>();
    container.Bind<AppsFlyer::IAppsFlyerConversionListener>().ToLookup<InviteManager>();
    container.Bind<ShareController>().ToSingle();
    container.Bind<IShareController>().ToLookup<ShareController>();
    BindConfigSection<SocialScreenModel>(container);
    BindPlayerSection<SocialScreenManager>(container);

    // FriendsManager is a player section itself, since it parses and serializes its own part of
    // the player document. Its interface looks up that same section.
    BindPlayerSection<FriendsManager>(container);
    container.Bind<IFriendsManager>().ToLookup<FriendsManager>();
    container.Bind<SocialUsersManager>().ToSingle();
    container.Bind<IGameSocialUserManager>().ToLookup<SocialUsersManager>();
    container.Bind<IUserPhotos>().ToLookup<SocialUsersManager>();
    container.Bind<Login::ILinkingStateListener>().ToLookup<SocialUsersManager>();
    container.Bind<RankingsDataLoader>().ToSingle();

    GRPC::BindUncompressedGrpcClient<LocalAccountServiceClient>(container);
    container.Bind<LocalCircle>().ToSingle();
    container.Bind<LocalGames>().ToSingle();
    container.Bind<Login::IAccountDeletionListener>().ToSingle<LocalAccountsEraser>();
    // Users ask for the interfaces, and the local classes stand behind them; putting another
    // client in place means changing these lines, not the users.
    container.Bind<IFacebookClient>().ToSingle<LocalFacebookClient>();
    container.Bind<IPlayGamesClient>().ToSingle<LocalPlayGamesClient>();
    // The cast gives null when the current runtime is of another kind, and then no share sheet is
    // added.
    if (auto* host = As<HostRuntime>(&JavaRuntime::Current()))
        AddLocalShareSheet(*host);

    container.Bind<FacebookConnectionController>().ToSingle();
    container.Bind<IFacebookConnectionController>().ToLookup<FacebookConnectionController>();
    container.Bind<AppleSignInConnectionController>().ToSingle();
    // Five interfaces lead to this one LinkingManager. The restart listener is among them, so the
    // object that handles linking also hears that the game will restart.
    container.Bind<LinkingManager>().ToSingle();
    container.Bind<ILinkingManager>().ToLookup<LinkingManager>();
    container.Bind<Login::ILinkingHandler>().ToLookup<LinkingManager>();
    container.Bind<Login::ILinkingRule>().ToLookup<LinkingManager>();
    container.Bind<Login::ILinkingErrorListener>().ToLookup<LinkingManager>();
    container.Bind<AppEvents::IGameWillRestartListener>().ToLookup<LinkingManager>();

    container.Bind<IPopupInserterSource>().ToSingle<SocialPopups>();
    // IMapWidgetSource is bound twice, with one source per button, so its user has to expect more
    // than one.
    container.Bind<IMapWidgetSource>().ToSingle<InboxButtonOnMap>();
    container.Bind<IMapWidgetSource>().ToSingle<SaveProgressButtonOnMap>();
}

void SocialInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<InboxManager>();
    container.Resolve<InviteManager>();
    container.Resolve<SocialScreenManager>();
    container.Resolve<SocialUsersManager>();
    container.Resolve<LinkingManager>();
}

} // namespace Lexmoor
