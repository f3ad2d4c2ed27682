/*
 * Turns the bingo tables into rules and the look of a run, stores the player's progress, and ties
 * the card and ball managers to rewards, saving and tracking. The constructor wires the managers'
 * events: a new schedule clears the balls, a full card pays out, and a counted bingo is saved. The
 * managers are handed the same rules and progress that the configuration and the save data fill
 * here. What the screen, the event card and the end-of-level icon show is derived from that state
 * at each call and not stored.
 */
#include "game/collections/bingo/BingoFeature.h"

#include "game/collections/bingo/BingoMainScreenController.h"
#include "game/contracts/Session.h"
#include "game/contracts/features/Features.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/parts/ColorParser.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

constexpr int kNumbersPerColour = 10;
/// Each is seen to fly.
constexpr int kMostExtraBalls = 100;
// Upper limit for the highest number that the table can set, see SetConfig.
constexpr int kMostNumbers = 1000;
/// Each is an object.
constexpr int kMostNumbersOnCard = 30;

using Names = std::vector<std::string>;

Names NamesOf(const AttrDic& row, const char* key) { return row[key].AsList().ToList<std::string>(); }

/// "bingo_ball_blue_default" and its four brothers, in the order of the numbers.
Names Coloured(const std::string& start, const std::string& end) {
    Names names;
    for (const char* colour : {"blue", "green", "purple", "red", "yellow"})
        names.push_back(start + colour + end);
    return names;
}

// The counterpart of SplitIds: the ids 3, 0 and 7 become "3,0,7", and an empty list becomes an
// empty text.
std::string JoinIds(const std::vector<int>& ids) {
    std::string text;
    for (const int id : ids)
        text += (text.empty() ? "" : ",") + std::to_string(id);
    return text;
}

/// Without those that no card can have, and each once.
std::vector<int> SplitIds(const std::string& text) {
    // The order of the text is kept, and a repeated id counts at its first place. Given
    // "2,x,2,-1", the x doesn't parse, the second 2 is a duplicate and -1 is out of range, so just
    // 2 is left.
    std::vector<int> ids;
    for (const std::string_view piece : StringUtils::Split(text, ','))
        if (const auto id = ParseNumber<int>(piece);
            id && *id >= 0 && *id < BingoCardsManager::MaxCards && std::ranges::count(ids, *id) == 0)
            ids.push_back(*id);
    return ids;
}

/// The first for a place beyond the list.
template <class T>
const T& AtOrFirst(const std::vector<T>& list, int index) {
    // Static, because a reference to it is returned and has to outlive the call. In a list of
    // three, index 2 gives the last entry and index 3 the first. A negative index turns into a
    // huge unsigned one and so gives the first as well.
    static const T none{};
    return list.empty() ? none : list[static_cast<size_t>(index) < list.size() ? static_cast<size_t>(index) : 0];
}

} // namespace

// --- Its table and its runs ------------------------------------------------------------------------------------------

const BingoLook& BingoLook::Packaged() {
    // Built at the first call and kept until the program ends, so references into it stay valid.
    // RewardsAssets isn't filled and adds nothing to All().
    static const BingoLook look = [] {
        BingoLook packaged;
        packaged.BackgroundAsset = "bingo_bg_default";
        packaged.BallIconAsset = "bingo_currency_ball_red_128_default";
        packaged.CardSelectedBackgroundAsset = "bingo_selected_card_bg_default";
        packaged.CardBackgroundAsset = "bingo_card_bg_default";
        packaged.SquareSelectedAsset = "bingo_square_cleared_default";
        packaged.CounterBackgroundAsset = "bingo_ball_counter_bg";
        packaged.BingoSuccessAsset = "bingo_text_bingo_default";
        packaged.BingoGameplayBackgroundAsset = "bingo_background_gradient";
        packaged.CurrencyIcons128 = Coloured("bingo_currency_ball_", "_128_default");
        packaged.BallsIcons = Coloured("bingo_ball_", "_default");
        packaged.SquaresIdleAssets = Coloured("bingo_square_", "_idle_default");
        packaged.SquaresActiveAssets = Coloured("bingo_square_", "_active_default");
        packaged.EventScreenCardCage = {"bingo_event_card_cage_empty_default", "bingo_event_card_cage_half_default",
                                        "bingo_event_card_cage_full_default"};
        packaged.CageAssets = {"bingo_cage_empty_default", "bingo_cage_filling_default", "bingo_cage_full_default"};
        packaged.CageWidgetAssets = {"bingo_widget_empty_default", "bingo_widget_half_default",
                                     "bingo_widget_full_default"};
        return packaged;
    }();
    return look;
}

BingoLook::BingoLook(const AttrDic& row)
    : BackgroundAsset(row.GetValue("event_background").ToString()), BallIconAsset(row.GetValue("ball_icon").ToString()),
      CardSelectedBackgroundAsset(row.GetValue("card_selected_bg").ToString()),
      CardBackgroundAsset(row.GetValue("card_bg").ToString()),
      SquareSelectedAsset(row.GetValue("square_selected").ToString()),
      CounterBackgroundAsset(row.GetValue("counter_bg").ToString()),
      BingoSuccessAsset(row.GetValue("bingo_success_image").ToString()),
      BingoGameplayBackgroundAsset(row.GetValue("gameplay_white_background").ToString()),
      CurrencyIcons128(NamesOf(row, "currency_icons_128")), BallsIcons(NamesOf(row, "balls_icons")),
      SquaresIdleAssets(NamesOf(row, "bingo_card_squares_idle")),
      SquaresActiveAssets(NamesOf(row, "bingo_card_squares_active")),
      EventScreenCardCage(NamesOf(row, "card_cage_images")), CageAssets(NamesOf(row, "cage_assets")),
      CageWidgetAssets(NamesOf(row, "cage_widget_assets")), RewardsAssets(NamesOf(row, "rewards_images")) {}

// Numbers count from 1, hence the subtraction: 1 to 10 take the first entry and 11 to 20 the
// second. Past the end the list starts over, so with five colours 51 takes the first again.
const std::string& BingoLook::OfNumber(const Names& list, int number) {
    static const std::string none;
    return list.empty() ? none : list[static_cast<size_t>((number - 1) / kNumbersPerColour) % list.size()];
}

// Wraps round where AtOrFirst falls back to the start: index 4 in a list of three gives the second
// entry here.
const std::string& BingoLook::OfCage(const Names& list, int cageIndex) {
    static const std::string none;
    return list.empty() ? none : list[static_cast<size_t>(cageIndex) % list.size()];
}

const std::string& BingoLook::OfFullCage(const Names& list) {
    static const std::string none;
    // Takes the last entry whatever the length, so the list needn't have exactly three cages.
    return list.empty() ? none : list.back();
}

BingoLook::Names BingoLook::All() const {
    Names all{BackgroundAsset,     CardSelectedBackgroundAsset, CardBackgroundAsset,
              SquareSelectedAsset, CounterBackgroundAsset,      BallIconAsset,
              BingoSuccessAsset,   BingoGameplayBackgroundAsset};
    // Pointers, because a braced list of the vectors themselves would copy each of them.
    for (const Names* list : {&CurrencyIcons128, &BallsIcons, &EventScreenCardCage, &CageAssets, &SquaresIdleAssets,
                              &SquaresActiveAssets, &RewardsAssets, &CageWidgetAssets})
        all.insert(all.end(), list->begin(), list->end());
    return all;
}

// The number of extra balls is capped as it is read: a row that says 250 yields 100.
BingoEvent::BingoEvent(const AttrDic& row)
    : Look(row), BackgroundVFXTemplateId(row.GetValue("background_vfx").ToString()),
      FrontVFXTemplateId(row.GetValue("front_vfx").ToString()),
      AmountOfExtraBalls(std::min(row.GetValue("extra_balls_to_buy").ToInt(), kMostExtraBalls)),
      CostExtraBalls(ResourcePoolParser::Parse(row["extra_balls_cost"])),
      ExtraCardCost(ResourcePoolParser::Parse(row["extra_card_cost"])),
      RewardsVisualsIds(NamesOf(row, "rewards_visual_ids")) {
    ColorParser::DeserializeColor(row["main_vfx_color"], VFXMainColor);
    // The new entry is added before its colour is read into it, so the list has one entry for each
    // in the table and the groups of ten numbers keep their places.
    for (const Attr& color : row["vfx_colors"].AsList())
        ColorParser::DeserializeColor(color, VFXColors.emplace_back());
    // The position in this list is the number of bingos already done, so the order of the table
    // decides which bingo gives what.
    for (const Attr& reward : row["rewards"].AsList())
        Rewards.push_back(ResourcePoolParser::Parse(reward));
}

// Groups the numbers in the same way as BingoLook::OfNumber, so a ball's effects match its picture
// as long as both lists have the same order and length. Without colours the effects are white.
Color BingoEvent::ColorOf(int number) const {
    return VFXColors.empty() ? kWhite
                             : VFXColors[static_cast<size_t>((number - 1) / kNumbersPerColour) % VFXColors.size()];
}

void BingoFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    LogMissingKeys(ConfigTableName(), featureConfig, {"repetition"});
    const auto number = [&globals](const char* name) { return RequiredEntry(globals, name).AsValue().ToInt(); };
    // Values that would break a card are pulled into range: 0 numbers on a card become 1, and 45
    // become 30. The highest number is the second entry of its range, so a range of 1 and 75 gives
    // 75.
    _rules = {.BallsToStartBingo = number("balls_to_start_bingo"),
              .MaxNumberOfBingoCards = number("bingo_cards_max"),
              .NumbersPerBingoCard = std::clamp(number("number_per_bingo_card"), 1, kMostNumbersOnCard),
              .HighestNumber =
                  std::clamp(RequiredEntry(globals, "numbers_range_in_balls").AsList().Get<int>(1), 1, kMostNumbers),
              .CageViewFullFrom = number("cage_view_full_balls_from"),
              .FeatureRepetitions = RequiredEntry(globals, "repetitions").AsList().ToList<std::string>(),
              .FeatureRepetitionsCosts = {}};
    // Each table entry adds one element, so a cost keeps the position it has in the table.
    for (const Attr& cost : globals["repetitions_costs"].AsList())
        _rules.FeatureRepetitionsCosts.push_back(ResourcePoolParser::TryParse(cost));
    _boardShare = RequiredEntry(globals, "balls_board_percentage").AsValue().ToValue<float>();
    _boardMinAmount = number("balls_board_min_amount");
    // The base class comes last, so whatever it calls back into finds the rules and the board
    // numbers in place.
    EventFeature::SetConfig(featureConfig, globals);
}

// Don't keep references to names from inside its lists across SetRun: that replaces the whole run,
// and the old list entries go with it.
const BingoLook& BingoFeature::Look() const { return IsSessionOffline() ? BingoLook::Packaged() : _event.Look; }

// The packaged pictures are listed along with the run's own because Look() can switch to them when
// the session is offline, and FillCard uses them while no schedule is running. Names that occur in
// both are listed twice.
std::vector<std::string> BingoFeature::RunPictures() const {
    std::vector<std::string> pictures = BingoLook::Packaged().All();
    const auto own = _event.Look.All();
    pictures.insert(pictures.end(), own.begin(), own.end());
    return pictures;
}

// --- Progress --------------------------------------------------------------------------------------------------------

BingoFeature::BingoFeature() : CollectionTilesModifier(static_cast<const ScheduledFeature&>(*this)) {
    // Without this the balls of the previous run would count towards the new one.
    Schedule.NewScheduleStarted.Add([this](const FeatureSchedule&) { Balls.ClearAll(); });
    Balls.BallsAmountUpdate.Add([this] { UpdateCardState(); });
    Cards.BingoPostSuccess.Add(Bind<&BingoFeature::OnBingoCounted>(this));
    // Subscribed here and not in a screen, so the reward doesn't depend on which screen is open.
    Cards.CardSelectionCompleted.Add([this](int) { OnCardFull(); });
    PopupOpen.Add([this](const std::string& source) {
        AttrDic fields;
        fields.SetValue("source", source);
        fields.SetValue("screen_status", Schedule.IsScheduleInPreview() ? "preview" : "active");
        Track("bingo.main_screen_open", fields);
    });
}

void BingoFeature::CustomParseData(const AttrDic& data) {
    const auto number = [&data](const char* key) { return data.GetValue(key).ToInt(); };
    BingoProgress saved{.BallsAmount = number("balls_amount"),
                        .AmountOfBingoIterationsDone = number("last_amount_of_resets"),
                        .CardsSeed = number("cards_seed"),
                        .BallsSeed = number("balls_seed"),
                        .SelectedCardsIds = SplitIds(data.GetValue("cards_ids_selected").ToString()),
                        .PurchasedCardsIds = SplitIds(data.GetValue("cards_ids_purchased").ToString()),
                        .CanRepeat = data.GetValue("can_repeat").ToBool()};
    // Keeps the ids that come first in the saved text and drops the surplus.
    if (saved.SelectedCardsIds.size() > BingoCardsManager::MaxCardsSelected)
        saved.SelectedCardsIds.resize(BingoCardsManager::MaxCardsSelected);
    // The comparison has to come before the assignment below, which would make both sides equal.
    // It also comes after the ids were filtered and cut, so a save that differs just by rejected
    // ids doesn't count as a change.
    if (saved != _progress) // else a bingo in play has outlived a restart of the game
        Balls.Forget();
    _progress = saved;
}

// The keys have to match those in CustomParseData, since a value written under another name
// wouldn't be found again. Note that "last_amount_of_resets" holds the number of bingos done.
void BingoFeature::CustomSerializeData(AttrDic& data) const {
    data.SetValue("balls_amount", _progress.BallsAmount);
    data.SetValue("last_amount_of_resets", _progress.AmountOfBingoIterationsDone);
    data.SetValue("cards_seed", _progress.CardsSeed);
    data.SetValue("balls_seed", _progress.BallsSeed);
    data.SetValue("cards_ids_selected", JoinIds(_progress.SelectedCardsIds));
    data.SetValue("cards_ids_purchased", JoinIds(_progress.PurchasedCardsIds));
    data.SetValue("can_repeat", _progress.CanRepeat);
}

// This is a plain function that returns the base class's routine, not a coroutine. The state of
// the balls is therefore settled during the call itself, before anyone awaits the result.
Routine BingoFeature::AfterGameWasLoaded() {
    // Balls were out when the game was killed: nobody knows any more which.
    if (!Balls.CanStartBingo())
        Balls.QuitBingoWithoutSuccess();
    else if (Cards.AnyCardsSelected())
        Cards.CardsList(); // the player was choosing, and goes on with the same ones
    return EventFeature::AfterGameWasLoaded();
}

// OnApplicationQuit can end a bingo and so change the progress. If saving came first, that change
// would be missing from the save.
int BingoFeature::ApplicationQuitPriority() const { return IGameSaver::kBeforeSaving; }

/// With a full cage nothing has come out yet: the cards stay as they were chosen and paid.
void BingoFeature::OnApplicationQuit() {
    if (Cards.CardsHaveBeenDrawn() && Balls.BingoIsInProgress() && !Balls.IsCageFull())
        QuitBingo("application_quit");
}

void BingoFeature::QuitBingo(const std::string& source) {
    AttrDic fields;
    fields.SetValue("source", source);
    // Tracked before the bingo is ended, because Track reads the balls and the iteration from the
    // progress and should report them as they stood when the player left.
    Track("bingo.fail", fields);
    Balls.QuitBingoWithoutSuccess();
    UpdateCardState();
}

// The first condition that fits wins, so the order matters. The calls look at the current state
// each time, and nothing is remembered between them.
BingoUIState BingoFeature::VisualState() {
    using enum BingoUIState;
    // Has to come before the checks on progress, which still holds the last event's bingos during
    // a preview and could otherwise report that all are done.
    if (IsAnnounced())
        return PREVIEW;
    if (Balls.AllBingosCompleted())
        return All_BINGOS_DONE;
    // The end of the schedule alone doesn't finish the event: a bingo in progress, drawn balls or
    // a paid game keep the later states reachable.
    if (!Schedule.IsScheduleRunning() && !Balls.BingoIsInProgress() && !IsStillPlayed())
        return BINGO_EVENT_FINISHED;
    if (!Balls.CanStartBingo())
        return COLLECTING_BALLS;
    if (!Cards.CardsHaveBeenDrawn())
        return READY_FOR_BINGO;
    // Drawn cards alone still mean card selection. Play begins to show with the first ball out,
    // and a complete card also counts, whatever BallsHaveBeenDrawn says.
    const bool isPlayed = Balls.BallsHaveBeenDrawn() || Cards.AllNumbersDiscoveredInAtLeastOneCard();
    return Balls.BingoIsInProgress() && isPlayed ? BINGO_GAMEPLAY : CARDS_SELECTION;
}

/// The last event's progress stays until the next one starts.
int BingoFeature::BingosToShow() const { return IsAnnounced() ? 0 : _progress.AmountOfBingoIterationsDone; }

// With three rewards in the table and two bingos done this is the third. After the third bingo it
// is the first again, and it stays the first from then on.
const ResourcePool& BingoFeature::NextReward() const { return AtOrFirst(_event.Rewards, BingosToShow()); }

std::string BingoFeature::NextRewardVisualId() const { return AtOrFirst(_event.RewardsVisualsIds, BingosToShow()); }

/// The reward is the player's from here on, whatever shows it.
void BingoFeature::OnCardFull() {
    Track("bingo.success");
    // Uses the count of finished bingos as its index, as NextReward does for a running event. It
    // must therefore run before the bingo just won is counted, or the player would get the reward
    // of the one after it.
    _wonReward = AtOrFirst(_event.Rewards, _progress.AmountOfBingoIterationsDone);
    _wonRewardVisualId = AtOrFirst(_event.RewardsVisualsIds, _progress.AmountOfBingoIterationsDone);
    // Both calls work on the stored pool, which WonReward() later hands to the animation, so what
    // is shown is what was given.
    Service<IGachaFeature>().PrepareResourcePool(_wonReward);
    Rewarder::GiveReward(&Service<PlayerModel>(), _wonReward, "bingo", {});
}

/// Saved at once: a kill would take a bingo in play along.
void BingoFeature::OnBingoCounted() {
    UpdateCardState();
    Service<IGameSaver>().SaveLocalGameInBackground();
}

bool BingoFeature::PurchaseCard(int cardId) {
    PlayerModel& player = Service<PlayerModel>();
    // The check reads the other way round from its name: a result that counts as true means that
    // something is lacking. Nothing has been paid or changed at this point.
    if (ResourcesCost(_event.ExtraCardCost).CheckEnoughResources(player))
        return false;
    // Paid before the card is added, and no early return lies between the two steps.
    LXResourcesUtils::GiveRewardOrPayCost(player, _event.ExtraCardCost, false, nullptr, "bingo", "card",
                                          std::to_string(cardId));
    Track("bingo.buy_card");
    Cards.AddPurchasedCard(cardId);
    return true;
}

void BingoFeature::Track(const std::string& event, AttrDic fields) const {
    if (!IsGameLoaded())
        return;
    // Set for each event, so callers pass just what is particular to theirs and should leave these
    // three names alone.
    fields.SetValue("time_left", Schedule.RemainingScheduleSeconds());
    fields.SetValue("balls", _progress.BallsAmount);
    fields.SetValue("iteration", _progress.AmountOfBingoIterationsDone);
    TrackEvent(event, "bingo", fields);
}

std::shared_ptr<BaseCollectibleModel> BingoFeature::CreateCollectibleModel(GridPosition position) const {
    return std::make_shared<CollectionItemModel<FeatureBingoCollectible>>(position);
}

// --- Card and screen -------------------------------------------------------------------------------------------------

bool BingoFeature::ShowsEndLevelIcon() const {
    // The check for completed bingos applies to a running schedule and not to a preview, since
    // during a preview the finished bingos can be those of the last event.
    return AreAllAssetsDownloaded() && IsUnlocked() &&
           (Schedule.IsScheduleInPreview() || (Schedule.IsScheduleRunning() && !Balls.AllBingosCompleted()));
}

FeatureCardState BingoFeature::ActiveState() const {
    // Asked before Completed(), so a game that can still be collected isn't hidden behind a
    // finished card.
    if (IsRewardToCollect())
        return FeatureCardState::Collect;
    return Completed() ? FeatureCardState::Finished : FeatureCardState::Running;
}

void BingoFeature::FillCard(EventCard& card) const {
    const bool isOn = Schedule.IsScheduleRunning(); // else the card has the packaged cage, full
    // Index 2 is the last of the three packaged cages, the full one.
    const int cage = isOn ? Balls.CageAssetIndex() : 2;
    card.Title = TidEventTitle();
    card.IconAsset = BingoLook::OfCage((isOn ? Look() : BingoLook::Packaged()).EventScreenCardCage, cage);
    card.ProgressBarCollectable = Look().BallIconAsset;
    card.ProgressBarCurrentAmount = Balls.BallsAmount();
    card.ProgressBarMaxAmount = _rules.BallsToStartBingo;
    // The caller must have set CardState already, because the button depends on it.
    const bool isRunning = card.CardState == FeatureCardState::Running;
    // Play wins when a reward waits or a running card can start a bingo. A running card without
    // balls says start, and what remains, including cards in other states, says collecting.
    if (IsRewardToCollect() || (isRunning && Balls.CanStartBingo()))
        card.Button = "bingo_event_screen_card_button_play";
    else if (isRunning && Balls.BallsAmount() == 0)
        card.Button = "bingo_event_screen_card_button_start";
    else
        card.Button = "bingo_event_screen_card_button_collecting";

    // Cloned because an icon is written into it below, which mustn't alter the layout that the
    // card was given.
    card.Layout = card.Layout.Clone().AsDic();
    // While the event is on, the cage index wraps round the icons: with two icons, index 1 takes
    // the second and index 2 the first. Otherwise the last icon is taken. An empty array leaves
    // the layout's icon as it is.
    if (const AttrList icons = card.Layout["icon_asset_array"].AsList(); icons.Count())
        card.Layout.Set("icon_asset", icons[isOn ? cage % icons.Count() : icons.Count() - 1]);
}

void BingoFeature::OpenMainPopupImpl(bool isFirst) {
    // The flag is captured by value, so the callback doesn't depend on this call still being on
    // the stack.
    PushAlone(BingoMainScreenController::kTemplate,
              UI::WithComponent<BingoMainScreenController>(
                  [isFirst](BingoMainScreenController& screen) { screen.Init(isFirst); }));
}

BingoFeature& Bingo() { return Service<BingoFeature>(); }

} // namespace Lexmoor
