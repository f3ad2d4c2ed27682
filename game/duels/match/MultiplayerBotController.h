#pragma once

// A simulated opponent: which word it goes for, and how long that takes. It sees the board's words, and no screen.

#include "game/duels/model/PlayerMultiplayerModel.h"

#include "engine/base/Random.h"

namespace Lexmoor {

class WordBoard;

class MultiplayerBotController {
public:
    MultiplayerBotController(const WordBoard& board, const MultiplayerGlobals& rules,
                             const PlayerMultiplayerModel::BotPace& pace, std::int32_t seed);

    /// Raised when the bot has chosen its next word.
    Event<> OnAiReady;

    void ComputeNextAiMove();
    /// Plays its word when the time has come.
    void Update(float seconds, const Callback<const WordData&>& play);
    /// A word was found, by whomever. The bot turns to another one if this was its next.
    void OnWordFound(const WordData& word);

    // These only ever bring the bot's next word closer.
    void ModifyAiTime(float newAiPlayTime, float modificationStrength);
    void AccelerateBot(float acceleration);

    const WordData* NextAiMove() const { return _nextAiMove; }
    /// On the bot's clock, which begins anew with each of its words.
    float AiPlayTime() const { return _aiPlayTime; }
    double ComputeWeightForWord(const WordData& word) const;

private:
    int CountKnownTiles(const WordData& word) const;
    bool IsFirstLetterKnown(const WordData& word) const;
    void PlayNoLaterThan(float time);

    const WordBoard& _board;
    const MultiplayerGlobals& _rules;
    bool _allowTimeBoost;
    float _minTime;
    float _maxTime;
    Random _random;

    const WordData* _nextAiMove = nullptr;
    float _aiPlayTime = 0;
    float _timer = 0;
};

/// Lets a bot keep the pace of a player who hasn't lost much yet, and hurries it as the match goes on.
class MultiPlayerFunManager {
public:
    MultiPlayerFunManager(MultiplayerBotController& bot, const MultiplayerGlobals& rules, int defeatCount);

    void OnIntroEnded() { _sinceWord = 0; }
    void OnHumanPlayerFoundWord();
    void Update(float seconds);

private:
    void OnAiReady();
    void PaceWithLastWord();

    MultiplayerBotController& _bot;
    const MultiplayerGlobals& _rules;
    int _defeatCount;
    /// Seconds that the player needed for words; the newest last.
    std::vector<int> _wordTimes;
    float _sinceWord = 0;
    float _accelerationTimer = 0;
    bool _isTurnPaced = false;
};

} // namespace Lexmoor
