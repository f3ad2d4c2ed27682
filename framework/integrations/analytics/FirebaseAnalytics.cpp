/*
 * Checks events, converts their parameters and hands them to the analytics client once the
 * Firebase core is available. FirebaseAnalytics takes an event in LogEvent, waits in LogWhenReady
 * and does the checks and the conversion in DoLogEvent. ExternalAnalytics feeds it from the
 * backend: its Init registers for a command, and every named event in that command goes through
 * the same LogEvent. The installer resolves both at startup, so the command has its handler from
 * then on.
 */
#include "framework/integrations/analytics/FirebaseAnalytics.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/backend/sync/Command.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/analytics/FirebaseApp.h"

#include "platform/services/LocalAnalytics.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <span>

namespace Brindle::FirebaseAnalytics {

using Json::JsonToken;

namespace {

constexpr std::string_view kReservedEventNames[] = {"firebase_"};
// Parameters have more reserved prefixes than events: "ga_score" passes as the name of an event
// but not as that of a parameter. The comparison respects case.
constexpr std::string_view kReservedParameterNames[] = {"firebase_", "google_", "ga_"};

void ValidateName(const std::string& name, std::span<const std::string_view> reserved) {
    // Setting bit 0x20 turns capitals into small letters, so one range covers both: 'A' (0x41)
    // becomes 'a' (0x61), while '[' (0x5B) becomes '{' and falls past 'z'. Bytes outside ASCII
    // fail too.
    const auto isLetter = [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
    const auto isSign = [&](char c) { return isLetter(c) || (c >= '0' && c <= '9') || c == '_'; };
    // The test for an empty name must come before name[0] is read. size() counts bytes, which
    // equals characters here because isSign lets nothing but ASCII through; 40 pass, 41 don't.
    if (name.empty() || name.size() > FirebaseAnalytics::MaximumNameCharLimit || !isLetter(name[0]) ||
        !std::ranges::all_of(name, isSign))
        throw ArgumentException("Parameter name \"" + name +
                                "\" must be a combination of letters and digits between 1 and 40 characters long "
                                "starting with a letter character.");
    if (std::ranges::none_of(reserved, [&](std::string_view prefix) { return name.starts_with(prefix); }))
        return;
    // Needed for the message alone; for parameters it reads "firebase_, google_, ga_".
    std::string prefixes;
    for (const std::string_view prefix : reserved)
        prefixes.append(prefixes.empty() ? "" : ", ").append(prefix);
    throw ArgumentException(Format(
        "Parameter name \"{0}\" is using a reserved prefix. The {1} prefixes are reserved and should not be used.",
        name, prefixes));
}

void ValidateParameters(const JsonToken& parameters) {
    constexpr size_t kMaxLength = FirebaseAnalytics::MaximumParameterStringValueCharLimit;
    if (parameters.size() > FirebaseAnalytics::MaximumParametersCount)
        throw ArgumentException(Format("Number of parameters allowed exceed. Maximum allowed is {0}",
                                       FirebaseAnalytics::MaximumParametersCount));
    for (const auto& [name, value] : parameters.items()) {
        ValidateName(name, kReservedParameterNames);
        // The limit counts code points, not bytes: a hundred "é" take 200 bytes in UTF-8 and still
        // pass.
        if (value.is_string() && ToCodePoints(value.get_ref<const std::string&>()).size() > kMaxLength)
            throw ArgumentException(Format("Parameter string \"{0}\" cannot be bigger than 100 characters long.",
                                           value.get<std::string>()));
    }
}

// Keeps whole numbers and fractions apart, so 3 goes out as an integer and 3.0 as a double. Null,
// arrays and objects have no counterpart: they are logged and replaced by a marker text, and the
// event is still sent.
AnalyticsParameter MakeParameter(const std::string& eventName, const std::string& name, const JsonToken& value) {
    if (value.is_string())
        return {name, value.get<std::string>()};
    if (value.is_boolean())
        return {name, value.get<bool>() ? "True" : "False"};
    if (value.is_number_integer())
        return {name, value.get<std::int64_t>()};
    if (value.is_number_float())
        return {name, value.get<double>()};
    Logging::Log::e("FirebaseAnalytics", Format("Unsupported type {0} for parameter {1} in event {2}",
                                                Json::KindName(value), name, eventName));
    return {name, "INVALID_PARAM_FOUND"};
}

} // namespace

void FirebaseAnalytics::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_firebaseApp);
    injector.Required(_client);
}

void FirebaseAnalytics::LogEvent(const std::string& eventName, const JsonToken& parameters) {
    // The wait can outlast the caller's object, so the coroutine gets its own copy of the
    // parameters and takes the name by value. References would dangle after the first suspension.
    LogWhenReady(eventName, std::make_shared<JsonToken>(parameters)).Forget();
}

// With another status than Available the event is dropped without a message. What DoLogEvent
// throws ends up in this task, not at the caller of LogEvent.
Task<> FirebaseAnalytics::LogWhenReady(std::string eventName, std::shared_ptr<const JsonToken> parameters) {
    if (co_await _firebaseApp->IsReady() == DependencyStatus::Available)
        DoLogEvent(eventName, *parameters);
}

void FirebaseAnalytics::DoLogEvent(const std::string& eventName, const JsonToken& parameters) {
    // Both checks come before the conversion, so one bad parameter stops the whole event and the
    // client gets nothing of it.
    ValidateName(eventName, kReservedEventNames);
    ValidateParameters(parameters);
    std::vector<AnalyticsParameter> converted;
    for (const auto& [name, value] : parameters.items())
        converted.push_back(MakeParameter(eventName, name, value));
    _client->LogEvent(eventName, converted);
}

// --- The backend's events --------------------------------------------------------------------------------------------

void ExternalAnalytics::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_firebaseAnalytics);
    injector.Required(_commandReceiver);
    injector.Initializer<&ExternalAnalytics::Init>(this);
}

void ExternalAnalytics::Init() {
    _commandReceiver->RegisterCommand(
        CommandName, [this](const ServerSync::STCCommand& command) { TranslateExternalAnalyticsEvents(command); });
}

void ExternalAnalytics::TranslateExternalAnalyticsEvents(const ServerSync::STCCommand& command) {
    JsonToken data;
    try {
        data = GRPC::AnyExtensions::ToJsonToken(command.Data());
    } catch (const JsonException&) {
        return; // one unreadable command costs the others nothing
    }
    // A missing key or a parent that is no object gives a null token. Calling value() on something
    // else than an object would throw and end the loop for the remaining events.
    const auto read = [](const JsonToken& object, const char* key) {
        return object.is_object() ? object.value(key, JsonToken()) : JsonToken();
    };
    const JsonToken common = read(data, "common");
    const JsonToken events = read(data, "events");
    if (!events.is_array())
        return;
    for (const JsonToken& event : events) {
        const JsonToken name = read(event, "name");
        if (!name.is_string() || name.get_ref<const std::string&>().empty())
            continue;
        JsonToken parameters = read(event, "parameters");
        if (!parameters.is_object())
            parameters = JsonToken::object();
        // The event's own value wins over the common one: with "level" 1 in common and 2 in the
        // event, 2 is sent. An own null counts as present. The merged set has to stay within the
        // limit of 25.
        if (common.is_object())
            for (const auto& [key, value] : common.items())
                if (!parameters.contains(key))
                    parameters[key] = value;
        // The check for a string above makes the implicit conversion of name to std::string
        // possible.
        _firebaseAnalytics->LogEvent(name, parameters);
    }
}

void FirebaseAnalyticsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.BindDefault<IAnalyticsClient>().ToSingle<LocalAnalytics>();
    container.Bind<FirebaseAnalytics>().ToSingle();
    container.Bind<IFirebaseAnalytics>().ToLookup<FirebaseAnalytics>();
    container.Bind<ExternalAnalytics>().ToSingle();
}

void FirebaseAnalyticsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<IFirebaseAnalytics>();
    container.Resolve<ExternalAnalytics>();
}

} // namespace Brindle::FirebaseAnalytics
