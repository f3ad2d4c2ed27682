#pragma once

// What the player has done in the guessing game, and how many of its words may be guessed now. All times are seconds on
// the clock of the feature's schedule.

#include "game/Forward.h"

#include "framework/core/attributes/AttrDic.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Lexmoor {

/// Of the word that is being guessed.
struct WordRowCurrentLevelProgress {
    /// The accepted guesses, one for each used row.
    std::vector<std::string> Tries;
    /// Letters that hints have told of, one in each text.
    std::vector<std::string> HintedLetters;
    /// How often rows were added.
    int Retries = 0;
};

/// In one puzzle language.
struct WordRowLanguageProgress {
    std::string Language = {};
    int LevelsAvailable = 0;
    /// Of the running cooldown; 0 when none runs.
    std::int64_t CooldownStartTs = 0;
    /// Words guessed.
    int MilestoneProgress = 0;
    /// Words played, guessed or not.
    int CurrentLevelIndex = 0;
    WordRowCurrentLevelProgress CurrentLevelProgress = {};

    void FinishCurrentLevel(bool success, std::int64_t now);

    static WordRowLanguageProgress Parse(const AttrDic& data);
    AttrDic Serialize() const;
};

/// How new words come: one after each cooldown, up to the maximum.
struct WordRowStock {
    int MaximumLevels = 0;
    std::int64_t LevelCooldown = 0;
    /// With it, cooldowns are counted from there, and not from when a word was played.
    std::optional<std::int64_t> FixedStart = {};

    /// 0 when none runs.
    std::int64_t CooldownStart(const WordRowLanguageProgress& progress) const;
    /// Adds the words that have come by `now`.
    void Refill(WordRowLanguageProgress& progress, std::int64_t now) const;

private:
    std::int64_t PeriodsIn(std::int64_t seconds) const { return LevelCooldown == 0 ? 0 : seconds / LevelCooldown; }
};

} // namespace Lexmoor
