#pragma once

// How the program was opened or called back: by a link, a notification, a shortcut, and with which parameters.

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Brindle::Attributes {
class AttrDic;
}

namespace Brindle::AppEvents {

enum class AppSourceOrigin { Unknown, LocalNotification, PushNotification, Url, Shortcut };
ENUM_TEXTS(AppSourceOrigin, (Unknown, ""), (LocalNotification, "local_notification"),
           (PushNotification, "push_notification"), (Url, "url"), (Shortcut, "shortcut"))

class AppSource {
public:
    /// In the order in which they came.
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    AppSource() = default;
    AppSource(AppSourceOrigin origin, Parameters parameters, std::string url, bool openedApp);
    AppSource(AppSourceOrigin origin, Parameters parameters, bool openedApp)
        : AppSource(origin, std::move(parameters), {}, openedApp) {}
    AppSource(AppSourceOrigin origin, bool openedApp) : AppSource(origin, {}, {}, openedApp) {}
    AppSource(std::string url, bool openedApp) : AppSource(AppSourceOrigin::Url, {}, std::move(url), openedApp) {}

    AppSourceOrigin Origin() const { return _origin; }
    /// The link; empty when there is none.
    const std::string& Url() const { return _url; }
    /// Whether the source opened the program, rather than arriving while it ran.
    bool OpenedApp() const { return _openedApp; }

    std::optional<std::string> GetParameter(std::string_view key) const;
    /// "key=value&key=value", escaped.
    const std::string& ParametersQuery() const { return _parametersQuery; }

    /// With secrets masked.
    std::string ToString() const;

    /// A link or query as logs and events may have it: without the token of a support link.
    static std::string MaskSecrets(std::string text);

    static AppSourceOrigin OriginFromName(std::string_view name);

    /// Reads "origin", "url", "opened" and "params"; what is missing or of another kind stays empty.
    static AppSource FromJson(const Attributes::AttrDic& attr);
    /// None when the text is no JSON.
    static std::optional<AppSource> TryJson(const std::string& json);
    static std::optional<std::vector<AppSource>> TryJsonList(const std::string& json);

    /// The address that the program was started with; the default source when there was none.
    static AppSource GetLaunchingSource();

private:
    AppSourceOrigin _origin = AppSourceOrigin::Unknown;
    Parameters _params;
    std::string _url;
    bool _openedApp = false;
    std::string _parametersQuery;
};

} // namespace Brindle::AppEvents
