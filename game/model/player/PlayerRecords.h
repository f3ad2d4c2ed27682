#pragma once

// The small records of the player document: settings, linked accounts, statistics.

#include "game/model/Forward.h"

#include "framework/core/logging/Error.h"

#include "engine/base/Event.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

struct PlayerSettings {
    bool NotificationsEnabled = true;
    bool MusicEnabled = true;
    bool SfxEnabled = true;
    bool SaveBatteryEnabled = false;
    bool VibrationEnabled = true;
    bool VisualEffectsEnabled = true;
    bool HintFirstLettersEnabled = true;

    static PlayerSettings Deserialize(const AttrDic& data);
    AttrDic Serialize() const;
};

class PlayerLinks {
public:
    enum class LinksType { FB, APPLE };

    bool IsLinked(LinksType type) const { return !GetLinksArray(type).empty(); }
    /// An empty id is ignored.
    void AddLink(const std::string& accountId, LinksType type);
    const std::vector<std::string>& GetLinksArray(LinksType type) const { return _ids[static_cast<size_t>(type)]; }

    static PlayerLinks Deserialize(const AttrDic& data);
    AttrDic Serialize() const;

private:
    std::array<std::vector<std::string>, 2> _ids;
};

/// The daily puzzles' section of the player, as the statistics see it.
class IFinishedDailyPuzzles {
public:
    virtual ~IFinishedDailyPuzzles() = default;
    virtual int FinishedCount() const = 0;
};

/// The counters of the profile, the achievements and the marketing flags.
class PlayerStatistics {
public:
    explicit PlayerStatistics(const PlayerModel& player) : _player(player) {}

    /// Starts afresh; the listeners stay.
    void Parse(const AttrDic& data);
    AttrDic Serialize() const;

    /// After a combo streak or a power-up.
    Event<> Modified;

    std::int64_t ComboStreaks = 0;
    std::int64_t UseHintPowerUp = 0;
    std::int64_t UseSelectPowerUp = 0;
    std::int64_t UseSuperHintPowerUp = 0;
    std::int64_t UseFireflyPowerUp = 0;

    void UpdateComboStreak();
    void OnPowerUpUsed(ResourceType type);
    void OnNewLevelCompleteWordsFound(std::int64_t amount) { _totalWordsFound = GetTotalWordsFound() + amount; }

    // Reaching its threshold, each sends a marketing flag until that is accepted.
    std::int64_t GoldSpent() const { return _goldSpent; }
    std::int64_t GoldEarned() const { return _goldEarned; }
    std::int64_t BoostersEarned() const { return _boostersEarned; }
    void SetGoldSpent(std::int64_t value);
    void SetGoldEarned(std::int64_t value);
    void SetBoostersEarned(std::int64_t value);

    bool PlayerReachedGoldSpentThreshold = false;
    bool PlayerReachedGoldEarnedThreshold = false;
    bool PlayerReachedBoostersEarnedThreshold = false;
    bool PlayerReachedLevelPlayedThreshold = false;
    /// Takes the answer to a marketing flag. One that comes when another document was parsed counts for nobody.
    ErrorDelegate NoteAccepted(bool PlayerStatistics::* flag);

    /// Reads the global into the cache while that is 0, and gives the cache.
    static std::int64_t GetValueForAppsflyerGlobal(std::string_view name, std::int64_t& cache);
    std::int64_t CachedGoldSpentGlobal = 0;
    std::int64_t CachedGoldEarnedGlobal = 0;
    std::int64_t CachedBoostersEarnedGlobal = 0;
    std::int64_t CachedPlayerLevelReachedGlobal = 0;

    std::int64_t Score() const;
    int MaxLevel() const;
    /// While nothing is counted, the words of the campaign levels behind the player.
    std::int64_t GetTotalWordsFound() const;
    std::int64_t GetTotalBonusWordsFound() const;
    std::int64_t TotalWordsFound() const { return GetTotalWordsFound(); }
    std::int64_t TotalBonusWordsFound() const { return GetTotalBonusWordsFound(); }
    int DailyPuzzlesCompleted() const;
    std::int64_t DailyStarsReached() const;
    int AmountStickersUnlocked() const;

private:
    void SendMarketingFlag(const std::string& name, bool PlayerStatistics::* flag);

    const PlayerModel& _player;
    std::shared_ptr<bool> _document = std::make_shared<bool>(); // new with each parse: older answers don't count
    std::int64_t _totalWordsFound = 0;
    std::int64_t _goldSpent = 0;
    std::int64_t _goldEarned = 0;
    std::int64_t _boostersEarned = 0;
};

} // namespace Lexmoor
