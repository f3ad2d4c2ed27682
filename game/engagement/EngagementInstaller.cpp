/*
 * Wires up the engagement features: banners, reminders, rating and marketing conversion.
 * InstallBindings only declares how each type is provided, while Initialize resolves three of them
 * so that they exist before anyone asks for them.
 */
#include "game/engagement/EngagementInstaller.h"

#include "game/engagement/banners/InGameNotificationManager.h"
#include "game/engagement/marketing/MarketingConversion.h"
#include "game/engagement/rating/GameAppRaterGUI.h"
#include "game/engagement/rating/GameAppRaterHelper.h"
#include "game/engagement/reminders/GameNotificationManager.h"
#include "game/engagement/reminders/GameNotificationPopup.h"
#include "game/engagement/reminders/ReminderTable.h"

namespace Lexmoor {

void EngagementInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<IInGameNotificationManager>().ToSingle<InGameNotificationManager>();

    BindConfigSection<ReminderTable>(container);
    container.Bind<GameNotificationManager>().ToSingle();
    // ToLookup leads the interface to the binding above, so both must name the same class to share
    // one object.
    container.Bind<Notifications::INotificationProvider>().ToLookup<GameNotificationManager>();
    BindPlayerSection<GameNotificationPopupManager>(container);
    // The same contract is bound again below for RatePopups, so whoever resolves it has to expect
    // more than one source.
    container.Bind<IPopupInserterSource>().ToSingle<GameNotificationPopups>();

    container.Bind<GameAppRaterHelper>().ToSingle();
    container.Bind<IGameAppRaterHelper>().ToLookup<GameAppRaterHelper>();
    container.Bind<IPopupInserterSource>().ToSingle<RatePopups>();
    container.Bind<Rating::IAppRaterPrompt>().ToSingle<GameAppRaterGUI>();

    container.Bind<MarketingConversion>().ToSingle();
    container.Bind<AppsFlyer::IAppsFlyerConversionListener>().ToLookup<MarketingConversion>();
}

void EngagementInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // They listen from the first load on.
    container.Resolve<GameNotificationManager>();
    // Resolved for the effect of creating it; the result is not needed.
    container.Resolve<GameAppRaterHelper>();
    container.Resolve<MarketingConversion>();
}

} // namespace Lexmoor
