/*
 * Turns JSON text or the launch link into a value that tells where a call to the program came
 * from, and writes it out with tokens masked. The Try methods parse the text, hand the dictionary
 * to FromJson and turn an engine exception into an empty result; FromJson itself lets it through.
 * Masking happens only on the way out: Url and GetParameter return the text as it came, so logs
 * need ToString or MaskSecrets.
 */
#include "framework/runtime/platform/AppSource.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/core/utils/Uri.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"

#include <algorithm>

namespace Brindle::AppEvents {
namespace {

constexpr std::string_view kSecretParameter = "privilegedToken";
constexpr const char* kMask = "***";

using Attributes::Attr;
using Attributes::AttrDic;

// Text that does not parse as an address becomes empty, which the rest of the class takes for no
// link.
std::string ToUrl(std::string text) { return Uri::Parse(text) ? std::move(text) : std::string(); }

/// The text of a plain value; empty for anything else.
std::string ReadText(const AttrDic& attr, std::string_view key) {
    const Attr node = attr.Get(key);
    return node.IsValue() ? node.ToString() : std::string();
}

Attr ParseJson(const std::string& json) { return Attributes::JsonAttrParser().Parse(json); }

} // namespace

// The query is built from _params because `parameters` has been moved from by then. _params must
// stay declared ahead of _parametersQuery, since members are initialised in the order of their
// declaration.
AppSource::AppSource(AppSourceOrigin origin, Parameters parameters, std::string url, bool openedApp)
    : _origin(origin), _params(std::move(parameters)), _url(std::move(url)), _openedApp(openedApp),
      _parametersQuery(StringUtils::ToQuery(_params)) {}

std::optional<std::string> AppSource::GetParameter(std::string_view key) const {
    // The first match wins when a key came twice.
    const auto found = std::ranges::find(_params, key, &Parameters::value_type::first);
    return found != _params.end() ? std::optional(found->second) : std::nullopt;
}

std::string AppSource::ToString() const {
    std::string text = "[" + EnumName(_origin) + " OpenedApp=" + (_openedApp ? "True" : "False");
    if (!_url.empty())
        text += " Url=" + MaskSecrets(_url);
    if (!_params.empty())
        text += ' ';
    // The secret parameter's value is masked whole. Other values may hold a link with the token
    // inside, so they are searched as well.
    for (const auto& [key, value] : _params)
        text += key + "='" + (key == kSecretParameter ? kMask : MaskSecrets(value)) + "' ";
    return text + "]";
}

std::string AppSource::MaskSecrets(std::string text) {
    // The link may stand, escaped, inside another one: so whatever follows the name goes, up to the next parameter.
    for (size_t at = 0; (at = text.find(kSecretParameter, at)) != std::string::npos;) {
        // Stepping over the name first keeps the search from finding it again.
        // "privilegedToken=abc&x=1" becomes "privilegedToken=***&x=1"; with no '&' left, find
        // gives npos and the replacement runs to the end.
        at += kSecretParameter.size();
        text.replace(at, text.find('&', at) - at, std::string("=") + kMask);
    }
    return text;
}

AppSourceOrigin AppSource::OriginFromName(std::string_view name) {
    return EnumUtils::FromDescription<AppSourceOrigin>(name);
}

AppSource AppSource::FromJson(const AttrDic& attr) {
    Parameters parameters;
    if (const Attr params = attr.Get("params"); params.IsDic())
        for (const auto& [key, node] : params.AsDic())
            parameters.emplace_back(key, node.ToString());
    return AppSource(OriginFromName(ReadText(attr, "origin")), std::move(parameters), ToUrl(ReadText(attr, "url")),
                     attr.GetValue("opened").ToBool());
}

std::optional<AppSource> AppSource::TryJson(const std::string& json) {
    if (json.empty())
        return std::nullopt;
    try {
        return FromJson(ParseJson(json).AsDic());
    } catch (const Exception&) {
        return std::nullopt;
    }
}

std::optional<std::vector<AppSource>> AppSource::TryJsonList(const std::string& json) {
    try {
        std::vector<AppSource> sources;
        for (const Attr& source : ParseJson(json).AsList())
            sources.push_back(FromJson(source.AsDic()));
        return sources;
    } catch (const Exception&) {
        // A single entry that raises an Exception ends here too, and the sources read before it
        // are dropped.
        return std::nullopt;
    }
}

AppSource AppSource::GetLaunchingSource() {
    std::string url = ToUrl(Application::Current().launchUrl);
    return url.empty() ? AppSource() : AppSource(std::move(url), true);
}

} // namespace Brindle::AppEvents
