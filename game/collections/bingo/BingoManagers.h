#pragma once

// The rules of the bingo: balls are collected until the cage is full, then drawn one by one; the player marks their
// numbers on one card or two, and wins with the first card that is full.

#include "game/model/resources/ResourcePool.h"

#include "engine/base/Event.h"

#include <optional>
#include <string>
#include <vector>

namespace Lexmoor {

/// What the table says.
struct BingoRules {
    int BallsToStartBingo = 0;
    int MaxNumberOfBingoCards = 0;
    int NumbersPerBingoCard = 0;
    /// Balls and cards have the numbers from 1 to this.
    int HighestNumber = 0;
    /// From so many balls on the cage looks full.
    int CageViewFullFrom = 0;
    /// What each bingo after the first takes: "free" or "video".
    std::vector<std::string> FeatureRepetitions;
    /// By the same index; may be shorter.
    std::vector<ResourcePool> FeatureRepetitionsCosts;
};

/// What is saved with the player. Everything else of a bingo comes from the seeds.
struct BingoProgress {
    int BallsAmount = 0;
    /// In this run of the event.
    int AmountOfBingoIterationsDone = 0;
    /// 0 is none.
    std::int32_t CardsSeed = 0;
    std::int32_t BallsSeed = 0;
    // Places in the list of cards.
    std::vector<int> SelectedCardsIds;
    std::vector<int> PurchasedCardsIds;
    /// The next bingo is open.
    bool CanRepeat = false;

    bool operator==(const BingoProgress&) const = default;
    void GenerateCardsSeed();
    void GenerateBallsSeed();
    /// The bingo is over; the balls that are left stay.
    void ClearBingoProgress(bool success);
    /// A new event.
    void ClearAll();
};

class BingoCardsManager {
public:
    static constexpr int MaxCardsSelected = 2;
    /// The screen has no more places.
    static constexpr int MaxCards = 4;
    using Card = std::vector<int>;

    BingoCardsManager(const BingoRules& rules, BingoProgress& progress) : _rules(rules), _progress(progress) {}

    Event<> CardsGenerated;
    Event<> CardsSelectionUpdate;
    /// A card is full: its id.
    Event<int> CardSelectionCompleted;
    /// The bingo is won, then it has been cleared away.
    Event<> BingoSuccess;
    Event<> BingoPostSuccess;

    bool CardsHaveBeenDrawn() const { return !_cards.empty(); }
    /// Made anew from the seed where there are none.
    const std::vector<Card>& CardsList();
    void GenerateCards();

    bool AnyCardsSelected() const { return !_progress.SelectedCardsIds.empty(); }
    bool CardAlreadySelected(int cardId) const;
    bool CardAlreadyBought(int cardId) const;
    /// Every selected card was paid for.
    bool SelectedAndPurchasedIsTheSame() const;
    /// Ignored beyond two cards.
    void SelectCard(int cardId);
    void DeselectCard(int cardId);
    /// For a card that has been paid.
    void AddPurchasedCard(int cardId);

    /// A ball of this number has come out.
    void NewBingoNumber(int number);
    bool IsDiscovered(int number) const;
    /// On this card, by the player.
    bool IsMarked(int number, int cardId) const;
    /// The selected card whose numbers have all come out; none while there is none.
    std::optional<int> AllNumbersDiscoveredInAtLeastOneCard();
    /// The player has marked all of them, on all selected cards.
    bool AllNumbersSelected();
    void SelectedNumber(int number, int cardId);

    void ClearAll();

private:
    int CardsToMake() const;

    const BingoRules& _rules;
    BingoProgress& _progress;
    std::vector<Card> _cards;
    std::vector<int> _discovered;
    /// By card.
    std::vector<std::vector<int>> _marks;
};

class BingoBallsManager {
public:
    /// Seconds from one ball to the next.
    float NextBallDrawDelay = 2;

    BingoBallsManager(const BingoRules& rules, BingoProgress& progress, BingoCardsManager& cards);

    Event<> BallsForBingoDrawn;
    Event<> BallsAmountUpdate;

    int BallsAmount() const { return _progress.BallsAmount; }
    bool IsCageFull() const { return BallsAmount() >= _rules.BallsToStartBingo; }
    bool BallsHaveBeenDrawn() const { return !_ballsDrawn.empty(); }
    bool CanStartBingo() const;
    bool BingoIsInProgress() const;
    /// The player has paid for a card or for another round, and can play it.
    bool IsPaidFor() const;
    bool AllBingosCompleted() const;
    /// The next bingo takes a video, or its price.
    bool IsWatchAdToPlay() const;
    ResourcePool RepetitionCost() const;
    /// Empty, filling or full.
    int CageAssetIndex() const;

    /// A ball from the board.
    void RewardBall();
    /// The same seed always gives the same order.
    void DrawBalls();
    std::optional<int> TryToGetNextBall() const;
    std::optional<int> TryToConsumeBall();
    void AddExtraBalls(int amount);
    /// The bingo ends without a win.
    void QuitBingoWithoutSuccess();
    void ClearAll();
    /// Balls and cards, which the seeds bring back; the progress stays.
    void Forget();

private:
    size_t NextRepetition() const;
    void OnBingoSuccess();

    const BingoRules& _rules;
    BingoProgress& _progress;
    BingoCardsManager& _cards;
    /// In their order, without those that are out.
    std::vector<int> _ballsDrawn;
};

} // namespace Lexmoor
