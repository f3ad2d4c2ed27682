/*
 * Keeps count of the words a player may guess, and saves and loads that progress. Finishing a word
 * takes one from the stock and starts a cooldown if none runs; Refill later turns the elapsed time
 * into new words. Both write CooldownStartTs, where 0 means that no cooldown is stored.
 */
#include "game/minigames/word_row/WordRowProgress.h"

#include "framework/core/attributes/AttrList.h"

#include <algorithm>

namespace Lexmoor {

void WordRowLanguageProgress::FinishCurrentLevel(bool success, std::int64_t now) {
    MilestoneProgress += success;
    ++CurrentLevelIndex;
    CurrentLevelProgress = {};
    --LevelsAvailable;
    // A cooldown that already runs is left alone, so playing a second word doesn't push back the
    // next one.
    if (CooldownStartTs == 0)
        CooldownStartTs = now;
}

WordRowLanguageProgress WordRowLanguageProgress::Parse(const AttrDic& data) {
    const AttrDic level = data["current_level_progress"].AsDic();
    return {.Language = data.GetValue("language").ToString(),
            .LevelsAvailable = std::max(data.GetValue("levels_available").ToInt(), 0), // earlier versions went below
            .CooldownStartTs = data.GetValue("cooldown_start_ts").ToLong(),
            .MilestoneProgress = data.GetValue("milestone_progress").ToInt(),
            .CurrentLevelIndex = data.GetValue("current_level_index").ToInt(),
            .CurrentLevelProgress = {.Tries = level["tries"].AsList().ToList<std::string>(),
                                     .HintedLetters = level["hinted_letters"].AsList().ToList<std::string>(),
                                     .Retries = level.GetValue("retries").ToInt()}};
}

// The keys must match those in Parse, or the saved values are not found again.
AttrDic WordRowLanguageProgress::Serialize() const {
    AttrDic level;
    level.SetValue("retries", CurrentLevelProgress.Retries);
    level.Set("tries", AttrList::Of(CurrentLevelProgress.Tries));
    level.Set("hinted_letters", AttrList::Of(CurrentLevelProgress.HintedLetters));

    AttrDic data;
    data.SetValue("language", Language);
    data.SetValue("levels_available", LevelsAvailable);
    data.SetValue("cooldown_start_ts", CooldownStartTs);
    data.SetValue("milestone_progress", MilestoneProgress);
    data.SetValue("current_level_index", CurrentLevelIndex);
    data.Set("current_level_progress", level);
    return data;
}

std::int64_t WordRowStock::CooldownStart(const WordRowLanguageProgress& progress) const {
    const std::int64_t stored = progress.CooldownStartTs;
    if (progress.LevelsAvailable >= MaximumLevels)
        return 0;
    // Rounds the stored time down to the fixed rhythm: from a start of 1000 with a cooldown of
    // 100, a stored 1250 gives 1200.
    return FixedStart ? *FixedStart + PeriodsIn(stored - *FixedStart) * LevelCooldown : stored;
}

void WordRowStock::Refill(WordRowLanguageProgress& progress, std::int64_t now) const {
    if (progress.LevelsAvailable >= MaximumLevels)
        return;
    progress.CooldownStartTs = std::min(progress.CooldownStartTs, now); // a later moment is a wrong clock's
    const std::int64_t start = CooldownStart(progress), periods = PeriodsIn(now - start);
    // Added and capped in 64 bits before the cast to int, since a stored start of 0 can make the
    // number of periods huge.
    const std::int64_t levels = std::min<std::int64_t>(progress.LevelsAvailable + periods, MaximumLevels);
    if (levels == progress.LevelsAvailable)
        return;
    progress.LevelsAvailable = static_cast<int>(levels);
    // The part of a period already waited is kept: from 1200 with a cooldown of 100, at 1430 two
    // words come and the new start is 1400. A full stock stores 0, so the next finished word
    // starts a fresh cooldown.
    progress.CooldownStartTs = levels == MaximumLevels ? 0 : start + LevelCooldown * periods;
}

} // namespace Lexmoor
