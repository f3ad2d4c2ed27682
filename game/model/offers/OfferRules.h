#pragma once

// The conditions that the configuration sets for offers, popups and happy hours:
//
//     [{"level": {"relation": ">=", "value": 28}}, {"active_week_days": {"days": ["fri", "sat"]}}]
//
//     const RuleList rules = parser.Parse(row["rules"]);
//     if (rules.ValidateRules()) ...
//
// All must pass; a rule of an unknown kind never does. Those that judge an offer fail where there is none. The kinds:
//
//     level, natural_days_played                               {"relation": ">=", "value": 28}
//     resource, resource_level_spend                           the same with "type": a resource, or "booster" for all
//     session_time, session_level, session_interstitial        the same
//     daily_session, daily_interstitial, daily_event_open      the same
//     max_display                                              the same: how often the offer was shown
//     start_time                                               {"timestamp": 1767225600, "local": true}
//     active_week_days                                         {"days": ["fri"]}
//     local_hours_window                                       {"start_hour_s": 0, "end_hour_s": 3600}
//     locked                                                   {}: another offer's end has unlocked this one

#include "game/model/Forward.h"

#include "framework/core/attributes/IAttrObjParser.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace Lexmoor {

class LocallyUnlockedOffers;
class OfferPopupSpotPlayerData;
class PlayerNaturalDaysCountManager;
class StoreHistory;

/// What rules know of the offer that they judge.
struct OfferTerms {
    int ItemId = 0;
    /// In seconds; 0 is without an end.
    std::int64_t Duration = 0;
};

class IRule {
public:
    virtual ~IRule() = default;
    virtual bool Validate(const OfferTerms* offer) const = 0;
};

/// A moment of the server's clock, or of every player's own one.
class ScheduleRule : public IRule {
public:
    explicit ScheduleRule(const AttrDic& data);
    /// In server seconds. A local moment moves with the device's time zone.
    std::int64_t GetValidTimestamp() const;

protected:
    std::int64_t Now() const;

    std::int64_t _timestamp;
    bool _local;
};

/// Passes while an offer that began then would run.
class StartTimeRule : public ScheduleRule {
public:
    using ScheduleRule::ScheduleRule;
    bool Validate(const OfferTerms* offer) const override;
};

/// The other end of a window. Lists of rules have none.
class EndTimeRule : public ScheduleRule {
public:
    using ScheduleRule::ScheduleRule;
    bool Validate(const OfferTerms*) const override { return Now() >= _timestamp; }
};

class RuleList {
public:
    RuleList() = default;
    explicit RuleList(std::vector<std::shared_ptr<const IRule>> rules) : _rules(std::move(rules)) {}

    bool ValidateRules(const OfferTerms* offer = nullptr) const;
    /// None without a start time.
    std::optional<std::int64_t> GetLatestScheduledStartTime() const;

private:
    std::vector<std::shared_ptr<const IRule>> _rules;
};

/// The rules that it makes read the player as he is when they are asked.
class RuleListParser : public Object, public IAttrObjParser<RuleList>, public Dependency::IInjectable {
public:
    RuleList Parse(const Attr& data) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::shared_ptr<const IRule> ParseRule(std::string_view key, const AttrDic& data) const;
    /// What a comparing rule measures; none for another kind.
    std::function<std::int64_t(const OfferTerms*)> MeasureOf(std::string_view key, const std::string& type) const;

    PlayerModel* _player = nullptr;
    StoreHistory* _history = nullptr;
    LocallyUnlockedOffers* _unlocked = nullptr;
    OfferPopupSpotPlayerData* _counts = nullptr;
    PlayerNaturalDaysCountManager* _days = nullptr;
};

} // namespace Lexmoor
