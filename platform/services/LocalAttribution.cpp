/*
 * Finds out from the launch link and a small JSON record whether the player came by an invitation,
 * and tells the receiver so as conversion data. Init reads the link before the record, since a new
 * record takes its campaign and referrer from that link. Start reports the result and then the
 * link itself. Both go through Answer, as does the link built by GenerateInviteLink, so the
 * receiver is called from work posted to the main thread.
 */
#include "platform/services/LocalAttribution.h"

#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/core/utils/Uri.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"
#include "platform/services/ServicesFolder.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Engine {

using Brindle::StringUtils;
using Brindle::TextDictionary;
using JsonToken = nlohmann::ordered_json;

namespace {

// Counts bytes of the link as it was written, while kMaxCampaign counts code points.
constexpr size_t kMaxLink = 2048;
constexpr size_t kMaxCampaign = 64;

/// What an invitation may say, and what the game calls it when it asks for one.
constexpr std::pair<const char*, const char*> kParameters[] = {
    {"deep_link_value", "deep_link_value"},
    {"deep_link_sub1", "deep_link_sub1"},
    {"campaign", "campaign"},
    {"af_referrer_customer_id", "customerID"},
    {"af_referrer_name", "referrerName"},
    {"af_referrer_image_url", "referrerImageUrl"},
    {"af_web_dp", "af_web_dp"},
};
/// The game's own parameters begin with it.
constexpr std::string_view kOwnParameter = "br_";

std::filesystem::path RecordFile() { return ServicesFolder() / "attribution.json"; }

// Empty text passes. Twenty digits are as many as the largest unsigned 64-bit number has, but the
// value itself is not compared with that limit.
bool IsNumber(const std::string& text) {
    return text.size() <= 20 && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

/// Anybody may have written the link.
std::optional<AttributionLink> ReadLink(const std::string& text, const std::vector<std::string>& hosts) {
    const auto uri = Brindle::Uri::Parse(text);
    // The round trip through code points gives back the same bytes only for well-formed UTF-8. It
    // is tested on the unescaped text, so that percent-escaped bytes are covered too: dump() below
    // throws on a string that is not UTF-8.
    const std::string plain = StringUtils::UnescapeUriData(text);
    const bool isUtf8 = Brindle::FromCodePoints(Brindle::ToCodePoints(plain)) == plain;
    if (!uri || std::ranges::find(hosts, uri->Host) == hosts.end() || text.size() > kMaxLink || !isUtf8)
        return std::nullopt;
    TextDictionary parameters = TextDictionary::FromQuery(uri->Query);
    if (!IsNumber(parameters.Get("af_referrer_customer_id")))
        parameters.Take("af_referrer_customer_id");
    const std::u32string campaign = Brindle::ToCodePoints(parameters.Get("campaign"));
    // Cut by code points, since a cut by bytes could split a character and leave text that dump()
    // refuses.
    parameters.Set("campaign", Brindle::FromCodePoints(campaign.substr(0, kMaxCampaign)));

    // Take removes the value from the dictionary, so it travels beside the JSON and not in it.
    // From "deep_link_value=shop&campaign=spring" the value is "shop", and the data holds the
    // campaign "spring".
    const std::string value = parameters.Take("deep_link_value").value_or("");
    JsonToken data = JsonToken::object();
    for (const auto& [key, text] : parameters)
        data[key] = text;
    return AttributionLink{AttributionLink::Status::Found, value, data.dump()};
}

} // namespace

// The receiver is kept as a bare pointer and has to live until Stop clears it. Hosts must be
// filled in before this call, as the launch link is checked against them here.
void LocalAttribution::Init(const std::string&, const std::string&, IAttributionReceiver& receiver) {
    _receiver = &receiver;
    _launchLink = ReadLink(Application::Current().launchUrl, hosts);
    LoadRecord();
}

void LocalAttribution::LoadRecord() {
    // Who has played before was not brought here by today's link.
    std::error_code closed;
    const bool isNew = !exists(Application::Current().persistentFolder / "local_user.json", closed);
    try {
        // A file that cannot be read becomes empty text, which parse rejects. Bad JSON, a missing
        // key and a wrong type throw exceptions of the same family, so they all lead to a fresh
        // record.
        const auto record = JsonToken::parse(ReadWholeFile(RecordFile()).value_or(""));
        _record = {record.at("device_id"), record.at("invited"), record.at("campaign"), record.at("referrer"),
                   record.at("launched")};
        // Start sets the flag in memory only. A new player who leaves before local_user.json
        // exists is therefore told of a first launch again next time; once that file is there, the
        // flag is set and saved here, and Start reports false.
        if (!isNew && !std::exchange(_record.wasLaunched, true))
            SaveRecord();
        return;
    } catch (const nlohmann::json::exception&) {
        // There is none yet, or only a damaged one.
    }
    // A known player whose record was lost gets a new device id, but no second first launch.
    _record = {.deviceId = Brindle::RandomUtils::GetUuid(), .wasLaunched = !isNew};
    if (isNew && _launchLink) {
        const JsonToken data = JsonToken::parse(_launchLink->data);
        _record.isInvited = true;
        _record.campaign = data.value("campaign", "");
        _record.referrer = data.value("af_referrer_customer_id", "");
    }
    SaveRecord();
}

// LoadRecord asks for these keys with at(), so the two lists must agree. After renaming or adding
// a key, records already on disk would count as damaged, and their players would get new device
// ids.
void LocalAttribution::SaveRecord() const {
    TryWriteFile(RecordFile(), JsonToken{{"device_id", _record.deviceId},
                                         {"invited", _record.isInvited},
                                         {"campaign", _record.campaign},
                                         {"referrer", _record.referrer},
                                         {"launched", _record.wasLaunched}}
                                   .dump());
}

void LocalAttribution::Start() {
    JsonToken data = {{"af_status", _record.isInvited ? "Non-organic" : "Organic"},
                      {"is_first_launch", !std::exchange(_record.wasLaunched, true)}};
    if (_record.isInvited) {
        data["media_source"] = "af_app_invites";
        data["campaign"] = _record.campaign;
        data["af_referrer_customer_id"] = _record.referrer;
    }
    Answer([data = data.dump()](IAttributionReceiver& receiver) { receiver.OnConversionDataSuccess(data); });
    // The link is moved out, so a second Start does not raise it again. The lambda may use this,
    // because Answer calls it only while the object exists.
    if (_launchLink)
        Answer([this, link = *std::exchange(_launchLink, std::nullopt)](auto&) { linkReceived.Raise(link); });
}

void LocalAttribution::GenerateInviteLink(const TextDictionary& parameters) {
    TextDictionary query;
    for (const auto& [name, asked] : kParameters)
        if (const std::string value = parameters.Get(asked); !value.empty())
            query.Set(name, value);
    for (const auto& [name, value] : parameters)
        if (name.starts_with(kOwnParameter))
            query.Set(name, value);
    const std::string link = parameters.Get("af_dp") + kHost + "?" + StringUtils::ToQuery(query);
    Answer([link](IAttributionReceiver& receiver) { receiver.OnInviteLinkGenerated(link); });
}

// Both checks are made when the posted work runs, not when it is posted: an answer is dropped if
// the object has gone or Stop was called in between. The weak pointer watches _alive, which ends
// with the object.
void LocalAttribution::Answer(std::function<void(IAttributionReceiver&)> answer) {
    MainThread::Post([weak = std::weak_ptr(_alive), answer = std::move(answer)] {
        if (const auto alive = weak.lock(); alive && (*alive)->_receiver)
            answer(*(*alive)->_receiver);
    });
}

} // namespace Engine
