/*
 * Decides when a goal of an achievement is reached and which numbers the player sees for it.
 * GetGoalCondition picks the kind: a type for which CounterOf knows a statistic reads that
 * statistic, and the others add up event values themselves. A third kind compares a resource
 * balance and has its own factory. All three compare a whole total with the sum of previousTotal
 * and step. Only the event-based kind holds an amount of its own, which must be restored through
 * SetSavedValue.
 */
#include "game/rewards/achievements/AchievementConditions.h"

#include "game/model/player/PlayerModel.h"

#include "framework/core/utils/EnumUtils.h"

namespace Lexmoor {
namespace {

using enum AchievementType;

/// Adds up the "value" of its events. Shows only its own step.
class AchievementConditionEventBased : public AchievementCondition {
public:
    using AchievementCondition::AchievementCondition;

    // With a step of 50 after 30, an amount of 40 and a value of 5 give 45, still short of 80. A
    // value of 0 lowers the flag, so nothing is saved for it.
    bool ValidateEvent(PlayerModel&, const Attr& eventData) override {
        const std::int64_t value = eventData.AsDic().GetValue("value").ToLong();
        _amount += value;
        ProgressUpdated = value != 0;
        return IsReached();
    }
    // False even when the amount is reached: a check without an event does not complete this kind
    // of goal.
    bool ValidateModel(PlayerModel&) override { return false; }

    std::int64_t AmountRequired() const override { return _step; }
    // An amount of 45 with 30 before it shows 15 of 50. While the amount is below the earlier
    // steps, 0 is shown instead of a negative number.
    std::int64_t CurrentAmountToDisplay() const override { return std::max<std::int64_t>(_amount - _previousTotal, 0); }
    std::int64_t CurrentAmountToSave() const override { return _amount; }
    void SetSavedValue(int value) override { _amount = value; }

private:
    std::int64_t _amount = 0;
};

/// Reads one of the player's statistics. Shows all of it against the whole threshold.
class AchievementConditionPlayerStatsBased : public AchievementCondition {
public:
    using Counter = std::function<std::int64_t(const PlayerStatistics&)>;

    AchievementConditionPlayerStatsBased(std::string eventName, std::int64_t step, std::int64_t previousTotal,
                                         const PlayerModel& player, Counter counter)
        : AchievementCondition(std::move(eventName), step, previousTotal), _player(player),
          _counter(std::move(counter)) {}

    // The event's data is ignored, since the statistic already holds the count; the event only
    // prompts a new comparison. ProgressUpdated stays false, so the achievement's record is not
    // rewritten.
    bool ValidateEvent(PlayerModel&, const Attr&) override { return IsReached(); }
    bool ValidateModel(PlayerModel&) override { return IsReached(); }

    std::int64_t AmountRequired() const override { return Threshold(); }
    std::int64_t CurrentAmountToDisplay() const override { return CurrentAmountToSave(); }
    std::int64_t CurrentAmountToSave() const override { return _counter(_player.PlayerStatistics); }

private:
    // A reference, so the player must outlive the condition.
    const PlayerModel& _player;
    Counter _counter;
};

/// Reads the player's balance of one resource.
class AchievementConditionResourcePoolBased : public AchievementCondition {
public:
    AchievementConditionResourcePoolBased(std::string eventName, const PlayerModel& player,
                                          const ResourcePool::Entry& required, std::int64_t previousTotal)
        : AchievementCondition(std::move(eventName), required.Amount, previousTotal), _player(player),
          _resource(required.Name) {}

    bool ValidateEvent(PlayerModel&, const Attr&) override { return IsReached(); }
    bool ValidateModel(PlayerModel&) override { return IsReached(); }

    std::int64_t AmountRequired() const override { return _step; }
    std::int64_t CurrentAmountToDisplay() const override { return CurrentAmountToSave() - _previousTotal; }
    std::int64_t CurrentAmountToSave() const override { return _player.Resources().Get(_resource); }
    // Measured within the step, unlike the base version: a balance of 45 with 30 before it and a
    // step of 50 gives 15 / 50 = 0.3.
    float Progress() const override {
        return IsReached() ? 1 : static_cast<float>(CurrentAmountToDisplay()) / static_cast<float>(_step);
    }

private:
    const PlayerModel& _player;
    const std::string _resource;
};

/// None for a type that counts events.
AchievementConditionPlayerStatsBased::Counter CounterOf(AchievementType type) {
    // The empty function of the default tests as false, and GetGoalCondition and
    // CountsFromTheBeginning both rely on that. A new case here turns a type from counting events
    // to reading the player's whole history.
    switch (type) {
    case FIND_WORDS:
        return &PlayerStatistics::TotalWordsFound;
    case FIND_WORDS_HIDDEN:
        return &PlayerStatistics::TotalBonusWordsFound;
    case USE_HINT_POWERUP:
        return &PlayerStatistics::UseHintPowerUp;
    case USE_SELECT_POWERUP:
        return &PlayerStatistics::UseSelectPowerUp;
    case USE_SUPER_HINT_POWERUP:
        return &PlayerStatistics::UseSuperHintPowerUp;
    case GAME_DAILY_PUZZLE:
        return &PlayerStatistics::DailyPuzzlesCompleted;
    case GAME_SAGA:
        return &PlayerStatistics::MaxLevel;
    case COMBOS:
        return &PlayerStatistics::ComboStreaks;
    default:
        return {};
    }
}

} // namespace

std::span<const AchievementType> AchievementsUtils::GetAchievementsByGroupType(AchievementsGroupType group) {
    // Static storage keeps the returned span valid after the call.
    static constexpr AchievementType kPlayerStats[] = {USE_HINT_POWERUP, USE_SELECT_POWERUP, USE_SUPER_HINT_POWERUP,
                                                       COMBOS};
    static constexpr AchievementType kResources[] = {FIND_WORDS, FIND_WORDS_HIDDEN, GAME_DAILY_PUZZLE, GAME_SAGA,
                                                     EVENT_COLLECT};
    switch (group) {
    case AchievementsGroupType::PLAYER_STATS:
        return kPlayerStats;
    case AchievementsGroupType::RESOURCES:
        return kResources;
    }
    return {};
}

bool AchievementsUtils::CountsFromTheBeginning(AchievementType type) { return CounterOf(type) != nullptr; }

float AchievementCondition::Progress() const {
    // An amount of 45 against 80 gives 0.5625. Testing IsReached first caps the result at 1 and
    // spares 0 against 0 the division.
    return IsReached() ? 1 : static_cast<float>(CurrentAmountToSave()) / static_cast<float>(Threshold());
}

std::string GetResourceEventName(ResourceType type, ResourceEventType kind) {
    return EnumName(type) + (kind == ResourceEventType::GAIN ? "_GAIN" : "_SPEND");
}

std::shared_ptr<AchievementCondition> GetGoalCondition(const PlayerModel& player, std::int64_t step,
                                                       std::int64_t previousTotal, const std::string& typeId) {
    const auto type = EnumUtils::FromDescription<AchievementType>(typeId);
    if (auto counter = CounterOf(type))
        return std::make_shared<AchievementConditionPlayerStatsBased>(typeId, step, previousTotal, player,
                                                                      std::move(counter));
    // EVENT_COLLECT is moved by a gain of event points, whose event has another name than the
    // type. The other types that get here listen for their own typeId.
    const std::string eventName =
        type == EVENT_COLLECT ? GetResourceEventName(ResourceType::EVENT_POINTS, ResourceEventType::GAIN) : typeId;
    return std::make_shared<AchievementConditionEventBased>(eventName, step, previousTotal);
}

std::shared_ptr<AchievementCondition> GetResourceBalanceCondition(const PlayerModel& player, std::string eventName,
                                                                  const ResourcePool& required,
                                                                  std::int64_t previousTotal) {
    // Only the first entry of the pool counts, and its amount becomes the step.
    return std::make_shared<AchievementConditionResourcePoolBased>(std::move(eventName), player,
                                                                   required.FirstElement(), previousTotal);
}

} // namespace Lexmoor
