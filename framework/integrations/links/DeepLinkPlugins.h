#pragma once

// What takes part in links. A service bound under one of these is found once it has been made, which the installer's
// `Initialize` sees to:
//
//     container.Bind<IDeepLinkHandler>().ToLookup<InviteManager>();

#include "framework/integrations/links/DeepLinkData.h"

#include "engine/base/Event.h"
#include "engine/base/Task.h"

namespace Brindle::AppEvents {
class AppSource;
}

namespace Brindle::Deeplink {

/// Does what a link asks for, as far as it knows how. The game has loaded by then.
class IDeepLinkHandler {
public:
    virtual ~IDeepLinkHandler() = default;
    virtual void HandleDeepLink(const DeepLinkData& data) = 0;
};

/// Writes links that players share.
class IDeepLinkGenerator {
public:
    virtual ~IDeepLinkGenerator() = default;

    /// Names the player as referrer where `data` names none. Empty when cancelled; raises an error when nobody can
    /// write such a link.
    virtual Task<std::string> GenerateDeepLink(DeepLinkData data, CancellationToken cancellation) = 0;
};

/// One way to write a link. Those of higher priority are asked first.
class IDeepLinkInternalGenerator {
public:
    virtual ~IDeepLinkInternalGenerator() = default;

    virtual int Priority() const = 0;
    virtual std::string Name() const = 0;
    /// Empty when it can't write this one.
    virtual Task<std::string> GenerateDeepLink(const DeepLinkData& data, const CancellationToken& cancellation) = 0;
};

/// Reads the links of its hosts by itself, and tells.
class IDeepLinkInternalRecoverer {
public:
    virtual ~IDeepLinkInternalRecoverer() = default;

    virtual const std::vector<std::string>& Hosts() const = 0;
    virtual Event<const DeepLinkData&>& DeepLinkRecovered() = 0;
};

/// Finds a link in what opened the program. Those of higher priority are asked first.
class IDeepLinkInternalAppSourceRecoverer {
public:
    virtual ~IDeepLinkInternalAppSourceRecoverer() = default;

    virtual int Priority() const = 0;
    virtual std::string Name() const = 0;
    virtual Task<std::optional<DeepLinkData>> RecoverDeepLink(const AppEvents::AppSource& source,
                                                              const CancellationToken& cancellation) = 0;
};

} // namespace Brindle::Deeplink
