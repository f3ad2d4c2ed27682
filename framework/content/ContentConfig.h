#pragma once

#include "framework/Forward.h"

#include <memory>
#include <string>

namespace Engine {
class FieldVisitor;
class Template;
} // namespace Engine

namespace Brindle::ContentAssets {

struct ContentAssetsConstants {
    static constexpr int SecondsPerDay = 86400;
    static constexpr float BytesPerMegabyte = 1048576;
};

struct ContentConfig {
    /// A file on the content server. With a name here, the game doesn't start without that server.
    std::string RemoteCatalogName;
    bool PromptUserBeforeBlockingDownload = true;
    /// Megabytes; the player is asked for what is larger.
    float BlockingDownloadSizeThreshold = 0;
    /// Not heeded: background downloads run on any connection.
    bool WaitForWifiBeforeNonBlockingDownload = false;
    /// Once the game has loaded.
    bool DisableConnectionErrorLogs = false;
    /// For bundles that nobody loads.
    int CacheExpirationDays = 150;
    int MaxBackgroundDownloadSlots = 5;
    /// The placeholder of components that ask for the default one.
    std::shared_ptr<Template> DefaultLoadingTemplate;

    void VisitFields(FieldVisitor& fields);
};

class IContentConfigProvider {
public:
    virtual ~IContentConfigProvider() = default;

    /// Asked anew at every use.
    virtual const ContentConfig& Config() const = 0;
};

} // namespace Brindle::ContentAssets
