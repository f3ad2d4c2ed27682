/*
 * Turns configured conditions into rule objects and judges offers by them. `RuleListParser::Parse`
 * makes a rule from each key, and `ParseRule` either builds a special kind or joins a measure from
 * `MeasureOf` with a comparison and a configured value. Configured values are read once, at
 * parsing, whereas clocks, resources and counts are read at each validation, so one list can
 * change its answer over time. Many rules hold a pointer to the parser that made them, so the
 * parser must outlive its lists. Misconfigured rules are logged or noted and mostly turn into ones
 * that fail, which closes the whole list.
 */
#include "game/model/offers/OfferRules.h"

#include "game/model/dates/DateUtils.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerNaturalDaysCountManager.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"

#include <algorithm>

namespace Lexmoor {
namespace {

// Lets a lambda serve as a rule, so that most kinds need no class of their own. The offer is
// handed on as it is, null included, and the function has to cope with that.
class FunctionRule : public IRule {
public:
    explicit FunctionRule(std::function<bool(const OfferTerms*)> passes) : _passes(std::move(passes)) {}
    bool Validate(const OfferTerms* offer) const override { return _passes(offer); }

private:
    std::function<bool(const OfferTerms*)> _passes;
};

using Comparison = bool (*)(std::int64_t measured, std::int64_t configured);

// The measured value stands on the left: ">=" with 28 passes at level 28 and fails at 27. An
// unknown or empty relation is logged once, at parsing, and yields a comparison that fails for all
// values.
Comparison ComparisonOf(const std::string& relation) {
    static constexpr std::pair<std::string_view, Comparison> kComparisons[] = {
        {">", [](std::int64_t a, std::int64_t b) { return a > b; }},
        {">=", [](std::int64_t a, std::int64_t b) { return a >= b; }},
        {"==", [](std::int64_t a, std::int64_t b) { return a == b; }},
        {"<=", [](std::int64_t a, std::int64_t b) { return a <= b; }},
        {"<", [](std::int64_t a, std::int64_t b) { return a < b; }},
        {"!=", [](std::int64_t a, std::int64_t b) { return a != b; }}};
    for (const auto& [name, comparison] : kComparisons)
        if (name == relation)
            return comparison;
    Log::e("ERROR: Offer with invalid comparison function. Value found: " + relation);
    return [](std::int64_t, std::int64_t) { return false; };
}

/// "booster" stands for all five kinds.
std::int64_t AmountIn(const ResourcePool& pool, const std::string& type) {
    if (type != "booster")
        return pool.Get(type);
    std::int64_t amount = 0;
    for (const ResourceType booster : LXResourcesUtils::BoosterTypes)
        amount += pool.Get(booster);
    return amount;
}

// The window includes its start and excludes its end: 0 to 3600 passes from 00:00:00 to 00:59:59,
// and an end of 86400 reaches to the day's last second. A window across midnight, such as 79200 to
// 7200, is refused because its start is not below its end.
std::function<bool(const OfferTerms*)> HoursWindow(const AttrDic& data) {
    const int start = data.GetValue("start_hour_s").ToInt();
    const int end = data.GetValue("end_hour_s").ToInt();
    if (start < 0 || end > 86400 || start >= end) {
        Log::e(Format("Error: Hours Window rule with invalid hours: {0}, {1}. Please use [0-24]h in seconds => "
                      "[0-86400]. And higher end time than start",
                      start, end));
        return [](const OfferTerms*) { return false; };
    }
    return [=](const OfferTerms*) {
        // The clock is read once, so that hour, minute and second belong to the same moment.
        const DateTime now = DateUtils::NowLocal();
        const int seconds = now.Hour() * 3600 + now.Minute() * 60 + now.Second();
        return start <= seconds && seconds < end;
    };
}

// Names are matched in lower case, so "Fri" works like "fri". An unknown name is logged and left
// out while the other days still count; with no day left the rule fails on all days.
std::function<bool(const OfferTerms*)> WeekDays(const AttrDic& data) {
    std::vector<int> days;
    for (const Attr& node : data["days"].AsList()) {
        const std::string name = ToLower(node.AsValue().ToString());
        if (const auto day = DateUtils::ConfigDayOfWeeksIds().find(name); day != DateUtils::ConfigDayOfWeeksIds().end())
            days.push_back(day->second);
        else
            Log::e("ERROR: Invalid day of week rule. Found invalid day: " + name);
    }
    // `days` is captured by copy, because the rule lives on after this function has returned.
    return [days](const OfferTerms*) { return std::ranges::count(days, DateUtils::NowLocal().DayOfWeek()) > 0; };
}

} // namespace

ScheduleRule::ScheduleRule(const AttrDic& data)
    : _timestamp(data.GetValue("timestamp").ToLong()), _local(data.GetValue("local").ToBool()) {}

// Shifts a local moment by the present gap between the two clocks. With the device 7200 seconds
// ahead of the server, a local 1767225600 becomes 1767218400 in server seconds.
std::int64_t ScheduleRule::GetValidTimestamp() const {
    return _local ? _timestamp + DateUtils::NowServerTimestamp() - DateUtils::NowLocalTimestamp() : _timestamp;
}

// Reads the clock that `_timestamp` is meant for; comparing a local moment with server time would
// be off by the gap between them.
std::int64_t ScheduleRule::Now() const {
    return _local ? DateUtils::NowLocalTimestamp() : DateUtils::NowServerTimestamp();
}

// Both ends count: a start at 1000 and a duration of 300 pass from 1000 to 1300. Without an offer
// there is no duration to measure by, so the rule fails.
bool StartTimeRule::Validate(const OfferTerms* offer) const {
    return offer && _timestamp <= Now() && Now() <= _timestamp + offer->Duration;
}

// An empty list passes. Checking stops at the first rule that fails.
bool RuleList::ValidateRules(const OfferTerms* offer) const {
    return std::ranges::all_of(_rules, [=](const auto& rule) { return rule->Validate(offer); });
}

// Compares starts in server seconds, so local and server ones can stand in one list: 100 and 250
// give 250. With a local start the result follows the device's clock, so it is worked out at each
// call.
std::optional<std::int64_t> RuleList::GetLatestScheduledStartTime() const {
    std::optional<std::int64_t> latest;
    for (const auto& rule : _rules)
        if (const auto* start = dynamic_cast<const StartTimeRule*>(rule.get()))
            latest = std::max(latest.value_or(0), start->GetValidTimestamp());
    return latest;
}

// All are required, since the rules use these pointers without testing them.
void RuleListParser::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_history);
    injector.Required(_unlocked);
    injector.Required(_counts);
    injector.Required(_days);
}

RuleList RuleListParser::Parse(const Attr& data) {
    std::vector<std::shared_ptr<const IRule>> rules;
    // An element with two keys gives two rules, and both must pass, just as if they stood in
    // separate elements.
    for (const Attr& element : data.AsList())
        for (const auto& [key, value] : element.AsDic())
            rules.push_back(ParseRule(key, value.AsDic()));
    return RuleList(std::move(rules));
}

std::shared_ptr<const IRule> RuleListParser::ParseRule(std::string_view key, const AttrDic& data) const {
    if (key == "start_time")
        return std::make_shared<StartTimeRule>(data);
    if (key == "local_hours_window")
        return std::make_shared<FunctionRule>(HoursWindow(data));
    if (key == "active_week_days")
        return std::make_shared<FunctionRule>(WeekDays(data));
    // Looks into the set when asked, so an offer unlocked after parsing passes without the rules
    // being read again.
    if (key == "locked")
        return std::make_shared<FunctionRule>(
            [this](const OfferTerms* offer) { return offer && _unlocked->ItemIds.contains(offer->ItemId); });
    const auto measure = MeasureOf(key, data.GetValue("type").ToString());
    // An unknown kind becomes a rule that fails rather than being skipped; skipping it would open
    // the offer to players whom the condition was to keep out.
    if (!measure) {
        NoteMisread(key, "rule");
        return std::make_shared<FunctionRule>([](const OfferTerms*) { return false; });
    }
    return std::make_shared<FunctionRule>([measure, compare = ComparisonOf(data.GetValue("relation").ToString()),
                                           value = data.GetValue("value").ToLong(),
                                           needsOffer = key == "max_display"](const OfferTerms* offer) {
        // The test for an offer must stay in front: the measure of "max_display" reads the offer's
        // item id and would follow a null pointer.
        return (offer || !needsOffer) && compare(measure(offer), value);
    });
}

// Returns a function that measures at the time of asking, not the value itself. `type` is copied
// into it and matters for the two resource kinds alone.
std::function<std::int64_t(const OfferTerms*)> RuleListParser::MeasureOf(std::string_view key,
                                                                         const std::string& type) const {
    if (key == "level")
        return [this](const OfferTerms*) { return _player->LanguagesProgressionData.MaxLevel(); };
    if (key == "natural_days_played")
        return [this](const OfferTerms*) { return _days->NaturalDaysPlayed(); };
    if (key == "resource")
        return [this, type](const OfferTerms*) { return AmountIn(_player->Resources(), type); };
    if (key == "resource_level_spend")
        return [this, type](const OfferTerms*) { return AmountIn(_counts->ResourceLevelSpend, type); };
    if (key == "max_display")
        return [this](const OfferTerms* offer) {
            // `Find` instead of `GetHistory`, so that judging an offer adds no record to the
            // player's document. No record means that it was shown 0 times.
            const ProductHistory* history = _history->Find(offer->ItemId);
            return history ? history->Shown : 0;
        };
    if (key == "session_time")
        return [this](const OfferTerms*) { return DateUtils::NowServerTimestamp() - _counts->SessionStart; };
    // Pointers to members keep plain counters in one table: a further int count of
    // `OfferPopupSpotPlayerData` needs just a row here.
    static constexpr std::pair<std::string_view, int OfferPopupSpotPlayerData::*> kCounts[] = {
        {"session_level", &OfferPopupSpotPlayerData::SessionLevel},
        {"session_interstitial", &OfferPopupSpotPlayerData::SessionInterstitials},
        {"daily_session", &OfferPopupSpotPlayerData::DailySession},
        {"daily_interstitial", &OfferPopupSpotPlayerData::DailyInterstitials},
        {"daily_event_open", &OfferPopupSpotPlayerData::DailyEventOpen}};
    for (const auto& [name, count] : kCounts)
        if (name == key)
            return [this, count](const OfferTerms*) { return _counts->*count; };
    // The empty function tells `ParseRule` that the kind is unknown.
    return {};
}

} // namespace Lexmoor
