/*
 * Plays the opponent in a duel: it weighs the open words, draws one from a weighted list and sets
 * the time on its own clock at which to play it. `Update` runs that clock and hands the word over,
 * while `OnWordFound` must hear of found words, or the bot would hold on to one that is gone. The
 * pace manager answers `OnAiReady` by shortening the time just set, measured by the player's own
 * word times. Both classes meet in `_aiPlayTime`.
 */
#include "game/duels/match/MultiplayerBotController.h"

#include "game/board/words/WordBoard.h"
#include "game/model/levels/LevelModel.h"

#include "framework/core/collections/WeightedList.h"

namespace Lexmoor {
namespace {

// Word lengths at which shortness counts in full, and not at all.
constexpr int kMinWordLength = 3;
constexpr int kMaxWordLength = 8;
/// The length of a word that takes as long as was drawn.
constexpr float kUsualWordLength = 8;

bool Covers(const WordData& word, GridPosition position) {
    for (int letter = 0; letter < word.Length(); ++letter)
        if (word.PositionOf(letter) == position)
            return true;
    return false;
}

} // namespace

MultiplayerBotController::MultiplayerBotController(const WordBoard& board, const MultiplayerGlobals& rules,
                                                   const PlayerMultiplayerModel::BotPace& pace, std::int32_t seed)
    : _board(board), _rules(rules), _allowTimeBoost(pace.AllowTimeBoost), _minTime(pace.MinTimer),
      _maxTime(pace.MaxTimer), _random(seed) {}

void MultiplayerBotController::ComputeNextAiMove() {
    Collections::WeightedList<const WordData*> choices;
    // Stays null when no open word weighs more than zero; the old move and time are then kept, and
    // `OnAiReady` isn't raised.
    const WordData* best = nullptr;
    double bestWeight = 0;
    for (const WordData* word : _board.OpenWords()) {
        const double weight = ComputeWeightForWord(*word);
        choices.Add(word, weight);
        if (weight > bestWeight) {
            best = word;
            bestWeight = weight;
        }
    }
    if (!best)
        return;
    // The best word gets a second entry, so that its weights add up to the multiplied one: weight
    // 4 and multiplier 3 give 4 + 8 = 12.
    choices.Add(best, bestWeight * (_rules.AiBestChoiceMultiplier - 1));
    _nextAiMove = choices.Get();

    float time = _random.Range(_minTime, _maxTime);
    if (_allowTimeBoost) {
        // The length cancels out, which leaves the unknown letters divided by eight: six letters
        // with two known give 6/8 * 4/6 = 0.5, half the time drawn.
        const auto length = static_cast<float>(_nextAiMove->Length());
        const auto known = static_cast<float>(CountKnownTiles(*_nextAiMove));
        time *= length / kUsualWordLength * (1 - known / length);
    }
    // The clock runs on when someone else takes the word, so a time of 4 drawn at second 9 becomes
    // 9 and is due at once. It has to be set before the event, whose listener shortens it.
    _aiPlayTime = std::max(time, _timer);
    OnAiReady();
}

double MultiplayerBotController::ComputeWeightForWord(const WordData& word) const {
    const int length = word.Length();
    const double known = static_cast<double>(CountKnownTiles(word)) / length;
    // One at three letters or fewer, zero at eight or more; five letters give 1 - 2/5 = 0.6.
    const double shortness =
        1 - static_cast<double>(std::clamp(length, kMinWordLength, kMaxWordLength) - kMinWordLength) /
                (kMaxWordLength - kMinWordLength);
    return _rules.AiBaseWordImportanceKey + _rules.AiKnownLettersImportance * known +
           _rules.AiWordLengthImportanceKey * shortness +
           (IsFirstLetterKnown(word) ? _rules.AiFirstLetterImportance : 0);
}

// Goes by letters and not by found words, so a tile that two of them share counts once.
int MultiplayerBotController::CountKnownTiles(const WordData& word) const {
    int known = 0;
    for (int letter = 0; letter < word.Length(); ++letter)
        known += std::ranges::any_of(_board.Level().Words(), [&](const WordData& other) {
            return &other != &word && _board.IsLevelWordAlreadyFoundOrReplaced(other.Word) &&
                   Covers(other, word.PositionOf(letter));
        });
    return known;
}

bool MultiplayerBotController::IsFirstLetterKnown(const WordData& word) const {
    return std::ranges::any_of(_board.Level().Words(), [&](const WordData& other) {
        return _board.IsLevelWordAlreadyFoundOrReplaced(other.Word) && Covers(other, word.PositionOf(0));
    });
}

void MultiplayerBotController::Update(float seconds, const Callback<const WordData&>& play) {
    _timer += seconds;
    if (!_nextAiMove || _timer < _aiPlayTime || _board.RemainingWords() == 0)
        return;
    play(*_nextAiMove);
    _timer = 0; // not before `play`: the next word takes at least as long
}

void MultiplayerBotController::OnWordFound(const WordData& word) {
    if (&word == _nextAiMove)
        ComputeNextAiMove();
}

void MultiplayerBotController::ModifyAiTime(float newAiPlayTime, float modificationStrength) {
    // With 10 set, 6 asked for and strength 0.5, the result is 8. Strength 1 takes the new time as
    // it is, 0 keeps the old one.
    PlayNoLaterThan(newAiPlayTime * modificationStrength + (1 - modificationStrength) * _aiPlayTime);
}

void MultiplayerBotController::AccelerateBot(float acceleration) {
    // Later words are drawn from the changed range too, and calls multiply: two at 0.9 leave 0.81
    // of it.
    _minTime *= acceleration;
    _maxTime *= acceleration;
    PlayNoLaterThan(_aiPlayTime * acceleration);
}

void MultiplayerBotController::PlayNoLaterThan(float time) {
    if (time <= _aiPlayTime)
        _aiPlayTime = std::max(time, _timer);
}

// --- The bot's pace --------------------------------------------------------------------------------------------------

MultiPlayerFunManager::MultiPlayerFunManager(MultiplayerBotController& bot, const MultiplayerGlobals& rules,
                                             int defeatCount)
    : _bot(bot), _rules(rules), _defeatCount(defeatCount) {
    bot.OnAiReady.Add(Bind<&MultiPlayerFunManager::OnAiReady>(this));
}

void MultiPlayerFunManager::OnHumanPlayerFoundWord() {
    _wordTimes.push_back(static_cast<int>(std::exchange(_sinceWord, 0.0f)));
    // One time is used per turn of the bot. Further ones stay on the list for later turns, which
    // take the newest first.
    if (!_isTurnPaced)
        PaceWithLastWord();
}

void MultiPlayerFunManager::OnAiReady() {
    _isTurnPaced = false;
    if (!_wordTimes.empty())
        PaceWithLastWord();
}

void MultiPlayerFunManager::PaceWithLastWord() {
    const int time = _wordTimes.back();
    _wordTimes.pop_back();
    // Also keeps the divisor below from being zero. Two defeats at a threshold of five give a
    // strength of 1 - 2/5 = 0.6.
    if (_defeatCount >= _rules.FunDeactivateThreshold)
        return;
    _isTurnPaced = true;
    const float factor = Random::Shared().Range(_rules.FunTimeFactorMin, _rules.FunTimeFactorMax);
    _bot.ModifyAiTime(factor * static_cast<float>(time),
                      1 - static_cast<float>(_defeatCount) / static_cast<float>(_rules.FunDeactivateThreshold));
}

void MultiPlayerFunManager::Update(float seconds) {
    _sinceWord += seconds;
    _accelerationTimer += seconds;
    // A long frame can hold several steps: with an interval of 10, a timer at 23 accelerates twice
    // and keeps 3. An interval of zero would loop forever, so it turns this off.
    while (_rules.FunAccelerateBotTimer > 0 && _accelerationTimer >= _rules.FunAccelerateBotTimer) {
        _accelerationTimer -= _rules.FunAccelerateBotTimer;
        _bot.AccelerateBot(_rules.FunAccelerateBotValue);
    }
}

} // namespace Lexmoor
