/*
 * Gives link data its copy without a referrer and its text for logs, in which optional parts that
 * are empty leave no trace.
 */
#include "framework/integrations/links/DeepLinkData.h"

#include "framework/runtime/platform/AppSource.h"

namespace Brindle::Deeplink {
namespace {

// The name brings its own leading space, so parts can be joined without separators: a referrer
// with only Id "12" gives "[DeepLinkReferrerData Id=12]".
std::string Part(std::string_view name, const std::string& value) {
    return value.empty() ? "" : std::string(name) + value;
}

} // namespace

std::string DeepLinkReferrerData::ToString() const {
    return "[DeepLinkReferrerData" + Part(" Id=", Id) + Part(" Name=", Name) + Part(" Image=", Image) + "]";
}

DeepLinkData DeepLinkData::Clone() const {
    // Copies everything first, so a field added later is carried over without a change here.
    DeepLinkData clone = *this;
    clone.Referrer = std::nullopt;
    return clone;
}

std::string DeepLinkData::ToString() const {
    const std::string query = StringUtils::ToQuery(Parameters);
    return "[DeepLinkData Action=" + Action + Part(" SubParam=", SubParam) +
           Part(" ", AppEvents::AppSource::MaskSecrets(query)) + Part(" Type=", Type) +
           Part(" WebFallback=", WebFallback) + (Referrer ? " Referer=" + Referrer->ToString() : "") +
           Part(" Campaign=", Campaign) + "]";
}

} // namespace Brindle::Deeplink
