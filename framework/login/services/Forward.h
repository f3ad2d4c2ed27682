#pragma once

// What the login's services hold of their neighbours.

#include "framework/Forward.h"

namespace Brindle {

namespace AdTracking {
class IAdTrackingConsent;
}
namespace Alert {
class IAlertViewFactory;
}
namespace AppEvents {
class IAppEvents;
class IRestarter;
} // namespace AppEvents
namespace Connectivity {
class ISessionWatcher;
}
namespace GRPC {
class IGRPCBasicRequestContext;
class IGRPCRequestContext;
} // namespace GRPC
namespace Hardware {
class IAppInfo;
class IDeviceInfo;
class INetworkInfo;
} // namespace Hardware
namespace Locale {
class ILocalization;
class ILocalizationManager;
} // namespace Locale
namespace Login {
class IGameDataLoader;
class ILinkingHandler;
class ILoginServiceInternal;
class IUserService;
class IUserServiceInternal;
struct LegalAgreementServiceClient;
struct UserServiceClient;
} // namespace Login
namespace ServerEvents {
class IEventTracker;
}
namespace ServerSync {
class ICommandQueue;
}
namespace Storage {
class IJsonStorage;
}

} // namespace Brindle
