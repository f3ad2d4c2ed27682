/*
 * Enters the classes of the outside services in the registry, each under a text name by which data
 * can ask for it. Most of them are installers, which bind their service once they run; the others
 * are settings, controllers and similar classes that data also has to name. Nothing is started
 * here and no service is contacted.
 */
#include "framework/integrations/services/Register.h"

#include "framework/integrations/analytics/AshcliffTracker.h"
#include "framework/integrations/analytics/FirebaseAnalytics.h"
#include "framework/integrations/analytics/FirebaseApp.h"
#include "framework/integrations/attribution/AppsFlyerInstaller.h"
#include "framework/integrations/attribution/MarketingAttributionManager.h"
#include "framework/integrations/consent/LocalConsentClient.h"
#include "framework/integrations/consent/UsercentricsManager.h"
#include "framework/integrations/crash/CrashInstaller.h"
#include "framework/integrations/crash/FirebaseCrashlytics.h"
#include "framework/integrations/links/DeepLinkService.h"
#include "framework/integrations/pages/PageReader.h"
#include "framework/integrations/profile/PortraitConfig.h"
#include "framework/integrations/profile/UserProfileService.h"
#include "framework/integrations/promotion/CrossPromotionInstaller.h"
#include "framework/integrations/push/PushNotificationsManager.h"
#include "framework/integrations/rating/AppRater.h"
#include "framework/integrations/support/Helpshift.h"

#include "engine/assets/Registry.h"

namespace Brindle {

// The name is the class name without its namespace: `Rating::RatingInstaller` becomes
// "RatingInstaller". It is a plain string that doesn't follow when a class is renamed, and
// templates or scenes that use the old name must then change with it. As the namespace is left
// out, two classes with the same short name would claim the same entry, even from different
// modules.
void RegisterIntegrations(Registry& registry) {
    registry.Add<FirebaseApp::FirebaseAppInstaller>("FirebaseAppInstaller");
    registry.Add<FirebaseAnalytics::FirebaseAnalyticsInstaller>("FirebaseAnalyticsInstaller");
    registry.Add<Ashcliff::AshcliffInstaller>("AshcliffInstaller");
    registry.Add<FirebaseCrashlytics::FirebaseCrashlyticsInstaller>("FirebaseCrashlyticsInstaller");
    registry.Add<Crash::CrashInstaller>("CrashInstaller");
    registry.Add<Deeplink::DeepLinkInstaller>("DeepLinkInstaller");
    registry.Add<PushNotifications::PushNotificationsInstaller>("PushNotificationsInstaller");
    registry.Add<Marketing::MarketingInstaller>("MarketingInstaller");
    // An entry of its own beside the installer, so that data can name the settings separately.
    registry.Add<AppsFlyer::AppsFlyerSettings>("AppsFlyerSettings");
    registry.Add<AppsFlyer::AppsFlyerInstaller>("AppsFlyerInstaller");
    registry.Add<Pages::PageReader>("PageReader");
    registry.Add<Pages::PagesInstaller>("PagesInstaller");
    registry.Add<CMP::ConsentBannerController>("ConsentBannerController");
    registry.Add<CMP::ConsentSettingsController>("ConsentSettingsController");
    registry.Add<CMP::UsercentricsInstaller>("UsercentricsInstaller");
    // The installer is enough for the support desk: it creates `EngineHelpshift` or
    // `EmptyHelpshift` through its bindings, and its settings are fields of the installer rather
    // than entries here.
    registry.Add<Helpshift::HelpshiftInstaller>("HelpshiftInstaller");
    registry.Add<Rating::RatingInstaller>("RatingInstaller");
    registry.Add<UserProfile::PortraitConfig>("PortraitConfig");
    registry.Add<UserProfile::UserProfileInstaller>("UserProfileInstaller");
    registry.Add<CrossPromotion::CrossPromoButtonController>("CrossPromoButtonController");
    registry.Add<CrossPromotion::CrossPromoCellController>("CrossPromoCellController");
    registry.Add<CrossPromotion::CrossPromoPopupController>("CrossPromoPopupController");
    registry.Add<CrossPromotion::CrossPromoIcon>("CrossPromoIcon");
    registry.Add<CrossPromotion::CrossPromotionInstaller>("CrossPromotionInstaller");
}

} // namespace Brindle
