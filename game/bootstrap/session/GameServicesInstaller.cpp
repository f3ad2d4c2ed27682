/*
 * Wires up the services that accompany a run of the game and wakes those that must listen from the
 * start. InstallBindings records how each service is made and under which types it is found. It
 * also binds the installer as IInitializable, whose Initialize then resolves the services that
 * work by reacting to events. The values named in VisitFields flow into the login decorator and
 * decide whether a support service is bound.
 */
#include "game/bootstrap/session/GameServicesInstaller.h"

#include "game/bootstrap/session/LoginDecorators.h"
#include "game/bootstrap/session/RestartManager.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerNaturalDaysCountManager.h"
#include "game/model/resources/TimedResourcesManager.h"
#include "game/ui/startup/SoundUtils.h"

#include "framework/dependency/Service.h"
#include "framework/integrations/promotion/CrossPromotionManager.h"
#include "framework/integrations/support/Helpshift.h"
#include "framework/runtime/device/LMBreadcrumbsManager.h"
#include "framework/runtime/platform/admin/DebugDevicePrefs.h"
#include "framework/startup/errors/UrlCustomerSupportService.h"

#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

// Applies both sound switches whenever the game was loaded. A switch that is off is turned off
// explicitly, so sound left on from before doesn't carry over. The settings are read at that
// moment and not kept.
class SoundSettingsInitializer : public Object, public AppEvents::IGameWasLoadedListener {
public:
    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override {
        const PlayerSettings& settings = Service<PlayerModel>().Settings;
        settings.MusicEnabled ? SoundUtils::TurnMusicOn() : SoundUtils::TurnMusicOff();
        settings.SfxEnabled ? SoundUtils::TurnSfxOn() : SoundUtils::TurnSfxOff();
    }
};

/// What advertises other games covers no level, popup or page.
class PromotionMoment : public Object, public CrossPromotion::ICrossPromotionMoment {
public:
    bool IsPlayerFree() const override { return SagaMapPage::IsFreeForOthers(); }
};

/// Marks new players for those who help them.
class SupportDeskTags : public Object, public ISupportDeskTags {
public:
    void AddCustomerTag(const std::string& tag) override {
        // Without customer data the tag is dropped, not saved for later. Nothing here checks for
        // duplicates, so adding a tag twice appends it twice.
        if (Helpshift::HelpshiftCustomer* customer = Service<Helpshift::IHelpshift>().UserData())
            customer->CustomerTags.push_back(tag);
    }
};

std::unique_ptr<GameRestartGRPCInterceptor> CreateGameRestartGRPCInterceptor() {
    using Methods = GameRestartGRPCInterceptor::Methods;
    // Both lists have the same type, so their order matters: the first is held back until login
    // data arrives, the second until the game was loaded. Between the two moments "GetPartial"
    // passes while "SavePlayer" is still cancelled.
    return std::make_unique<GameRestartGRPCInterceptor>(
        Methods{"GetPartial", "Ranking", "IsPlayerRegistered", "GetMessages"},
        Methods{"SavePlayer", "UpdateScore", "DefineWords", "Local"});
}

} // namespace

void GameServicesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // The wrapper keeps a reference to the service it decorates, which must therefore outlive it.
    // The dummy id is a signed field cast to unsigned, so a negative value would wrap to a huge
    // one.
    container.Decorate<Login::IUserService>().WithMethod([this](Login::IUserService* users) {
        return std::make_unique<LMUserService>(
            *users, LMUserService::Settings{static_cast<std::uint64_t>(_dummySessionId), _dummySecurityToken});
    });
    // Leads to the decorated service, so that a switch set through LMUserService changes what
    // users of IUserService read.
    container.Bind<LMUserService>().ToLookup<Login::IUserService>();
    container.Bind<AdminPanel::IDebugDevicePrefs>().ToSingle<AdminPanel::DebugDevicePrefsEmpty>();

    // Tested while binding, so the address must be in its field before InstallBindings runs.
    if (!_supportUrl.empty())
        container.Bind<GameLoading::ICustomerSupportService>().ToMethod(
            [this] { return std::make_unique<GameLoading::UrlCustomerSupportService>(_supportUrl); });

    container.Bind<RestartManager>().ToSingle();
    container.Bind<AppEvents::IRestarter>().ToLookup<RestartManager>();
    // The lookups below share this one object. The interceptor that cancels calls must be the one
    // that hears of the login data, or its first list would stay blocked.
    container.Bind<GameRestartGRPCInterceptor>().ToMethod(&CreateGameRestartGRPCInterceptor);
    container.Bind<GRPC::GRPCInterceptor>().ToLookup<GameRestartGRPCInterceptor>();
    container.Bind<Login::ILoginDataListener>().ToLookup<GameRestartGRPCInterceptor>();

    container.Bind<AdminPanel::LMBreadcrumbsManager>().ToSingle();
    container.Bind<AdminPanel::ILMBreadcrumbsManager>().ToLookup<AdminPanel::LMBreadcrumbsManager>();
    container.Bind<ScreenStackBreadcrumbService>().ToSingle();

    container.Bind<ISupportDeskTags>().ToSingle<SupportDeskTags>();
    container.Bind<CrossPromotion::ICrossPromotionMoment>().ToSingle<PromotionMoment>();
    container.Bind<TimedResourcesManager>().ToSingle();
    container.Bind<Dependency::IDisposable>().ToLookup<TimedResourcesManager>();
    BindPlayerSection<PlayerNaturalDaysCountManager>(container);
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<PlayerNaturalDaysCountManager>();
    container.Bind<SoundSettingsInitializer>().ToSingle();
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<SoundSettingsInitializer>();
}

void GameServicesInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved for the effect, not the result: RestartManager, the interceptor and the breadcrumb
    // service subscribe to app events once their dependencies are ready. An interceptor created
    // after the game was loaded would miss that event and go on cancelling its second list.
    container.Resolve<RestartManager>();
    container.Resolve<GameRestartGRPCInterceptor>();
    container.Resolve<ScreenStackBreadcrumbService>();
    container.Resolve<TimedResourcesManager>();
    container.Resolve<SoundSettingsInitializer>();
}

void GameServicesInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("dummySessionId", _dummySessionId);
    fields.Field("dummySecurityToken", _dummySecurityToken);
    fields.Field("supportUrl", _supportUrl);
    Installer::VisitFields(fields);
}

} // namespace Lexmoor
