/*
 * Keeps the rules of a bingo: which numbers are on the cards, in what order balls come, and when a
 * card is full. Cards and ball order are shuffled from seeds in the progress, while drawn and
 * marked numbers are held in the managers. A consumed ball goes from the balls manager to the
 * cards manager as a drawn number; SelectedNumber then marks it and, on a full card, raises the
 * events that end the round. Both managers change the same progress, so the order of clearing and
 * raising events matters.
 */
#include "game/collections/bingo/BingoManagers.h"

#include "game/features/core/FeatureRepetition.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/EnumUtils.h"

#include "engine/base/Random.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace Lexmoor {
namespace {

// Zero stands for "not drawn yet". A seed that exists is kept, and a zero that comes up by chance
// is drawn again.
void DrawSeed(std::int32_t& seed) {
    using Limits = std::numeric_limits<std::int32_t>;
    while (seed == 0)
        seed = Random::Shared().Range(Limits::min() + 1, Limits::max()); // the lowest one means "no seed"
}

bool Contains(const std::vector<int>& list, int value) { return std::ranges::count(list, value) > 0; }

bool ContainsAll(const std::vector<int>& list, const std::vector<int>& values) {
    return std::ranges::all_of(values, [&list](int value) { return Contains(list, value); });
}

// Gives 1 to highest, so 4 makes 1, 2, 3, 4. Zero or less gives an empty list.
std::vector<int> NumbersUpTo(int highest) {
    std::vector<int> numbers(static_cast<size_t>(std::max(highest, 0)));
    std::iota(numbers.begin(), numbers.end(), 1);
    return numbers;
}

} // namespace

// --- What is saved ---------------------------------------------------------------------------------------------------

void BingoProgress::GenerateCardsSeed() { DrawSeed(CardsSeed); }
void BingoProgress::GenerateBallsSeed() { DrawSeed(BallsSeed); }

// Ends one round, not the event: the ball amount and the count of finished rounds stay. Success
// also takes away CanRepeat; quitting leaves it.
void BingoProgress::ClearBingoProgress(bool success) {
    CardsSeed = BallsSeed = 0;
    SelectedCardsIds.clear();
    PurchasedCardsIds.clear();
    if (success)
        CanRepeat = false;
}

void BingoProgress::ClearAll() {
    *this = {};
    // Has to follow the reset, which would overwrite it.
    CanRepeat = true;
}

// --- Cards -----------------------------------------------------------------------------------------------------------

const std::vector<BingoCardsManager::Card>& BingoCardsManager::CardsList() {
    // Cards are made on first use, and a filled list means they exist. Making them also empties
    // the drawn and marked numbers.
    if (!_cards.empty())
        return _cards;
    ClearAll();
    _progress.GenerateCardsSeed();
    std::vector<int> numbers = NumbersUpTo(std::max(_rules.HighestNumber, 1));
    // At least one number exists, so the subtraction can't wrap below zero. With 20 numbers and 30
    // asked per card, a card gets 19.
    const auto count = std::min(static_cast<size_t>(_rules.NumbersPerBingoCard), numbers.size() - 1);
    for (int i = CardsToMake(); i > 0; --i) {
        // Each card comes from a further shuffle; its first number is on none.
        Collections::Shuffle(numbers, _progress.CardsSeed);
        _cards.emplace_back(numbers.begin() + 1, numbers.begin() + 1 + static_cast<std::ptrdiff_t>(count));
    }
    // One list of marks per card, under the same index. The methods below rely on both having the
    // same length.
    _marks.resize(_cards.size());
    return _cards;
}

/// Cards that the player has chosen or bought stay, whatever the table says by now.
int BingoCardsManager::CardsToMake() const {
    int count = std::clamp(_rules.MaxNumberOfBingoCards, 1, MaxCards);
    // Ids are indexes into the cards, so id 3 needs four cards even if the table says two.
    for (const auto* ids : {&_progress.SelectedCardsIds, &_progress.PurchasedCardsIds})
        for (const int id : *ids)
            count = std::max(count, id + 1);
    return count;
}

void BingoCardsManager::GenerateCards() {
    // Without this, CardsList would hand back the old cards. The event comes last, so that
    // listeners find the new ones.
    _cards.clear();
    CardsList();
    CardsGenerated();
}

bool BingoCardsManager::CardAlreadySelected(int cardId) const { return Contains(_progress.SelectedCardsIds, cardId); }
bool BingoCardsManager::CardAlreadyBought(int cardId) const { return Contains(_progress.PurchasedCardsIds, cardId); }

bool BingoCardsManager::SelectedAndPurchasedIsTheSame() const {
    // Asks whether the selected cards have been bought, not the reverse: selected 0 with bought 0
    // and 1 is true, and so is an empty selection.
    return ContainsAll(_progress.PurchasedCardsIds, _progress.SelectedCardsIds);
}

void BingoCardsManager::SelectCard(int cardId) {
    if (_progress.SelectedCardsIds.size() >= MaxCardsSelected || CardAlreadySelected(cardId))
        return;
    _progress.SelectedCardsIds.push_back(cardId);
    CardsSelectionUpdate();
}

void BingoCardsManager::DeselectCard(int cardId) {
    if (std::erase(_progress.SelectedCardsIds, cardId))
        CardsSelectionUpdate();
}

void BingoCardsManager::AddPurchasedCard(int cardId) {
    // Recorded before the selection, whose event may make listeners ask whether the card is
    // bought. If the selection is full, the card stays bought but unselected.
    _progress.PurchasedCardsIds.push_back(cardId);
    SelectCard(cardId);
}

void BingoCardsManager::NewBingoNumber(int number) {
    --_progress.BallsAmount;
    _discovered.push_back(number);
}

bool BingoCardsManager::IsDiscovered(int number) const { return Contains(_discovered, number); }

bool BingoCardsManager::IsMarked(int number, int cardId) const {
    const auto index = static_cast<size_t>(cardId);
    // A negative id turns into a huge index and fails the range check, giving false.
    return index < _marks.size() && Contains(_marks[index], number);
}

std::optional<int> BingoCardsManager::AllNumbersDiscoveredInAtLeastOneCard() {
    // Goes by drawn numbers, marked or not, and gives the first such card in the order of
    // selection. The range check calls CardsList, which makes the cards if there are none yet.
    for (const int id : _progress.SelectedCardsIds)
        if (const auto index = static_cast<size_t>(id);
            index < CardsList().size() && ContainsAll(_discovered, CardsList()[index]))
            return id;
    return {};
}

bool BingoCardsManager::AllNumbersSelected() {
    // Looks at marks, and wants them complete on the whole selection, not on one card. With
    // nothing selected it is true.
    return std::ranges::all_of(_progress.SelectedCardsIds, [this](int id) {
        const auto index = static_cast<size_t>(id);
        return index < CardsList().size() && ContainsAll(_marks[index], CardsList()[index]);
    });
}

void BingoCardsManager::SelectedNumber(int number, int cardId) {
    const auto index = static_cast<size_t>(cardId);
    if (index >= _cards.size() || Contains(_marks[index], number))
        return;
    _marks[index].push_back(number);
    if (!ContainsAll(_marks[index], _cards[index]))
        return;
    // The order counts: listeners of the first two events still find the cards, while those of
    // BingoPostSuccess find the round cleared and its progress updated.
    CardSelectionCompleted(cardId);
    BingoSuccess();
    ClearAll();
    BingoPostSuccess();
}

void BingoCardsManager::ClearAll() {
    _cards.clear();
    _discovered.clear();
    _marks.clear();
}

// --- Balls -----------------------------------------------------------------------------------------------------------

BingoBallsManager::BingoBallsManager(const BingoRules& rules, BingoProgress& progress, BingoCardsManager& cards)
    : _rules(rules), _progress(progress), _cards(cards) {
    // The handler holds this object's address, so it must stay in place as long as the cards can
    // raise the event.
    _cards.BingoSuccess.Add([this] { OnBingoSuccess(); });
}

bool BingoBallsManager::CanStartBingo() const {
    // The last test asks whether there is such a card, so card id 0 counts as well.
    return IsCageFull() || BallsHaveBeenDrawn() || _cards.AllNumbersDiscoveredInAtLeastOneCard();
}

bool BingoBallsManager::BingoIsInProgress() const {
    // A ball seed in the progress also counts, unless the selected cards are fully marked.
    return BallsHaveBeenDrawn() || (_progress.BallsSeed && !_cards.AllNumbersSelected());
}

bool BingoBallsManager::IsPaidFor() const {
    // Counts as paid after at least one finished round, if the next costs a video and CanRepeat is
    // set. Success resets CanRepeat, so one payment doesn't cover two rounds.
    const bool isRoundPaid = _progress.AmountOfBingoIterationsDone > 0 && _progress.CanRepeat && IsWatchAdToPlay();
    return IsCageFull() && (isRoundPaid || !_progress.PurchasedCardsIds.empty());
}

bool BingoBallsManager::AllBingosCompleted() const {
    // The first bingo needs no entry in the list: three repetitions make four bingos.
    return _progress.AmountOfBingoIterationsDone > std::ssize(_rules.FeatureRepetitions);
}

size_t BingoBallsManager::NextRepetition() const {
    const int last = static_cast<int>(_rules.FeatureRepetitions.size()) - 1;
    // One finished round gives index 0, two give 1, and past the end the last entry repeats. An
    // empty list also gives 0, so callers must compare the result with the size.
    return static_cast<size_t>(std::max(std::min(_progress.AmountOfBingoIterationsDone - 1, last), 0));
}

bool BingoBallsManager::IsWatchAdToPlay() const {
    return NextRepetition() < _rules.FeatureRepetitions.size() &&
           _rules.FeatureRepetitions[NextRepetition()] ==
               EnumUtils::GetDescription(FeatureRepetitionCostType::VIDEO_AD);
}

ResourcePool BingoBallsManager::RepetitionCost() const {
    // The index is limited by the other list, so this one may be shorter; the cost is then empty.
    return NextRepetition() < _rules.FeatureRepetitionsCosts.size() ? _rules.FeatureRepetitionsCosts[NextRepetition()]
                                                                    : ResourcePool();
}

int BingoBallsManager::CageAssetIndex() const {
    // If CageViewFullFrom is 20, then 0 balls give 0, 1 to 19 give 1, and 20 or more give 2.
    return BallsAmount() == 0 ? 0 : BallsAmount() < _rules.CageViewFullFrom ? 1 : 2;
}

void BingoBallsManager::RewardBall() {
    // Balls stop coming once a bingo can start, and no event is raised for them.
    if (CanStartBingo())
        return;
    ++_progress.BallsAmount;
    BallsAmountUpdate();
}

void BingoBallsManager::DrawBalls() {
    _progress.GenerateBallsSeed();
    // Holds the whole order of numbers, not just as many as the player has balls, so extra balls
    // simply go on along it.
    _ballsDrawn = NumbersUpTo(_rules.HighestNumber);
    Collections::Shuffle(_ballsDrawn, _progress.BallsSeed);
    BallsForBingoDrawn();
}

std::optional<int> BingoBallsManager::TryToGetNextBall() const {
    return _ballsDrawn.empty() ? std::nullopt : std::optional(_ballsDrawn.front());
}

std::optional<int> BingoBallsManager::TryToConsumeBall() {
    const auto ball = TryToGetNextBall();
    if (!ball)
        return {};
    _cards.NewBingoNumber(*ball);
    _ballsDrawn.erase(_ballsDrawn.begin());
    // Raised after both the amount and the list have changed. With 7, 12, 3 in line and 5 balls,
    // this gives 7 and leaves 12, 3 and 4 balls.
    BallsAmountUpdate();
    return ball;
}

void BingoBallsManager::AddExtraBalls(int amount) {
    // Sets the amount instead of adding to it; the screen calls this when the balls have run out.
    _progress.BallsAmount = amount;
    BallsAmountUpdate();
}

void BingoBallsManager::QuitBingoWithoutSuccess() {
    // No event is raised here, so the caller has to refresh what it shows.
    Forget();
    _progress.ClearBingoProgress(false);
}

void BingoBallsManager::ClearAll() {
    Forget();
    _progress.ClearAll();
}

void BingoBallsManager::Forget() {
    _ballsDrawn.clear();
    _cards.ClearAll();
}

// Runs inside SelectedNumber, which clears the cards itself right afterwards, so just the ball
// order is dropped here.
void BingoBallsManager::OnBingoSuccess() {
    _ballsDrawn.clear();
    ++_progress.AmountOfBingoIterationsDone;
    _progress.ClearBingoProgress(true);
    BallsAmountUpdate();
}

} // namespace Lexmoor
