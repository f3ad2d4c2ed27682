/*
 * Runs the event's screen from one stored state: UpdateState asks the feature for it and redraws
 * the cat, the bars, the collection, the texts and the prize, and the main button then acts on
 * that same state. Showing the screen, new points, a repetition and the schedule's events all lead
 * back to UpdateState. A claim blocks it through _isGivingReward until the cat's joy or the reward
 * box is over, and _isLeaving blocks it once the screen is being left. The views in the second
 * half take their progress from the milestone manager at each update.
 */
#include "game/collections/feed_the_cat/RedizPopupController.h"

#include "game/collections/feed_the_cat/RedizFeatureAnimalAnimationController.h"
#include "game/contracts/Session.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/utils/LXUtils.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using enum RedizFeatureVisualState;
namespace Default = RedizFeatureDefaultAsset;

constexpr float kTimeLeftSeconds = 0.5f;
constexpr float kRefreshSeconds = 0.2f;

// Needs a reward that isn't empty, as it reads the first element; further resources in the same
// reward aren't shown.
std::string Plus(const ResourcePool& reward) { return "+" + std::to_string(reward.FirstElement().Amount); }

void ShowPicture(Image& image, const std::string& configured, const char* packaged) {
    TextureLoadManager::LoadOptionalImage(image, configured, ShowSpinner::FALSE, packaged);
}

bool IsWaitingForClaim(RedizFeatureVisualState state) {
    return state == READY_TO_COLLECT || state == READY_TO_COLLECT_INACTIVE;
}

} // namespace

// --- Opening ---------------------------------------------------------------------------------------------------------

void RedizPopupController::Init(bool newEvent) {
    // Comes first, since the title, the pictures and both progress views below are read from the
    // feature.
    _feature = &Service<RedizFeature>();
    _newEvent = newEvent;
    _title->SetTextKey(_feature->TidEventTitle());
    LoadImages();
    _progress->Init(*_feature);
    _milestoneProgress->Init(_feature->Run());
    _feature->Schedule.ScheduleFinished.Add(Bind<&RedizPopupController::OnScheduleFinished>(this));
    _feature->Schedule.SchedulePreviewFinished.Add(Bind<&RedizPopupController::UpdateStateSoon>(this));
    _feature->Milestones.MilestonesReset.Add(Bind(this, [this](int) { UpdateState(); }));
    _feature->Milestones.MilestonesPointsUpdate.Add(Bind<&RedizPopupController::UpdateState>(this));
    // Nothing here asks for the state; the first UpdateState comes with Show.
    Get<UIScreen>()->Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
}

/// Comes again whenever a screen that had hidden this one closes.
void RedizPopupController::OnShow() {
    // Must come before the branch below, which reads _state. While a reward is being given it
    // changes nothing, and Claim then turns the repeated call down.
    UpdateState();
    StartRoutine(Tick()); // shows the time of that state
    // A waiting milestone is claimed without a press. It also goes before the tutorial: _newEvent
    // is left set in that case, so the tutorial comes at a later Show with nothing to claim.
    if (IsWaitingForClaim(_state))
        ButtonClicked();
    else if (std::exchange(_newEvent, false))
        OnInfoPressed();
}

void RedizPopupController::LoadImages() {
    const RedizEvent& event = _feature->Run();
    // Offline, or with no background named, the picture already in the scene stays.
    if (!IsSessionOffline() && !event.BackgroundAsset.empty())
        TextureLoadManager::LoadTexture(event.BackgroundAsset, *_background);
    ShowPicture(*_rug, event.RugDecoAsset, Default::IMAGE_RUG);
}

Routine RedizPopupController::Tick() {
    while (true) {
        ShowTimeLeft();
        co_await Seconds(kTimeLeftSeconds);
    }
}

void RedizPopupController::ShowTimeLeft() {
    const auto& schedule = _feature->Schedule;
    // Goes by the state of the last update, so the preview's time is counted until UpdateState has
    // seen the preview end.
    const std::int64_t left =
        _state == PREVIEW ? schedule.RemainingSchedulePreviewSeconds() : schedule.RemainingScheduleSeconds();
    Locale::TextLabelExtensions::Set(*_timeLeft, LXUtils::GetLocalizedTimeWithTypes(left, 2));
}

// --- What it shows ---------------------------------------------------------------------------------------------------

void RedizPopupController::UpdateState() {
    // A point or a schedule event may arrive in the middle of a claim. Redrawing then would load
    // the cat again, and that replaces the ready handler through which its joy is to start.
    if (_isGivingReward || _isLeaving || !Object().IsActive())
        return;
    // Stored before the rest, because the cat, the texts, the prize and the repeat popup all read
    // it.
    _state = _feature->VisualState();
    const RedizMilestoneManager& milestones = _feature->Milestones;
    RedizFeatureStateComponentController::UpdateAll(Object(), _state, _feature->CollectionModeIsActive());
    _progress->UpdateProgress(milestones);
    _milestoneProgress->UpdateMilestoneProgress(*_feature);
    _collection->UpdateProgress(*_feature);
    LoadCat();
    UpdateTexts();
    ShowPrize();
    // When the next repetition takes a video, its popup opens by itself with this update, without
    // a press of the button.
    TryToOpenRepeatPopup();
}

void RedizPopupController::ShowPrize() {
    const RedizMilestone* next = _feature->Milestones.NextMilestone();
    // In the other states the prize's objects are left as they are.
    if (!IsWaitingForClaim(_state) || !next)
        return;
    const bool hasPrize = !next->Reward.IsEmpty();
    // A milestone without a reward can still be claimed; only its picture and amount are hidden.
    _prize->Object().SetActive(hasPrize);
    _prizeAmount->Object().SetActive(hasPrize);
    if (!hasPrize)
        return;
    LXResourcesUtils::ShowResourceInImage(*_prize, next->Reward.FirstElement().Name, true,
                                          LXResourcesUtils::ResourceIconSize::Big);
    _prizeAmount->SetText(Plus(next->Reward));
}

void RedizPopupController::LoadCat() {
    const RedizEvent& event = _feature->Run();
    // The last cat's progress stays until the next one comes.
    const auto age = static_cast<size_t>(_state == PREVIEW ? 0 : _feature->Milestones.CurrentAnimalIndex());
    // The age runs from 0 to 2 and so fits the three animations of the look. The scales may be
    // fewer, and an age without one is drawn at 1.
    const float scale = age < event.AnimationsScale.size() ? event.AnimationsScale[age] : 1;
    _cat->LoadSkeletonAndSounds(_feature->Look().Animations[age], event.AnimationDefaultAsset,
                                event.SoundsAnimationIds[age], scale);
}

void RedizPopupController::UpdateTexts() {
    const bool isCollection = _feature->CollectionModeIsActive();
    const auto say = [this](const char* title, const char* description) {
        _allMilestonesTitle->SetTextKey(title);
        _allMilestonesDescription->SetTextKey(description);
    };
    switch (_state) {
    case READY_TO_COLLECT:
    case READY_TO_COLLECT_INACTIVE: {
        _buttonText->SetTextKey("rediz_event_button_collect_milestone");
        // The index counts the claimed milestones, so with 2 claimed the one now waiting is number
        // 3.
        const int number = _feature->Milestones.CurrentMilestoneIndex() + 1;
        LocalizeTextKey accomplished("rediz_event_milestone_acomplished");
        _milestoneAccomplished->SetLocalizedTextKey(accomplished.AddParamText(std::to_string(number)));
        _milestoneAccomplished->Object().SetActive(!isCollection);
        break;
    }
    case NOTHING_TO_COLLECT:
        _buttonText->SetTextKey("rediz_event_button_get_more_food");
        break;
    case ALL_MILESTONES_ACHIEVED_PLAY_AGAIN:
        _buttonText->SetTextKey("rediz_event_button_play_again");
        say("rediz_event_play_again_title", "rediz_event_play_again_description");
        break;
    case ALL_MILESTONES_ACHIEVED:
        _buttonText->SetTextKey("rediz_event_button_got_it");
        // A milestone still ahead means that the run ended unfinished, so it is called over, not
        // completed. Only a finished run has separate words for a collection.
        if (_feature->Milestones.NextMilestone())
            say("rediz_event_over_title", "rediz_event_over_description");
        else if (isCollection)
            say("kitty_collection_title", "kitty_collection_complete");
        else
            say("rediz_event_completed_title", "rediz_event_completed_description");
        break;
    // The button's text isn't touched, since a press does nothing in a preview.
    case PREVIEW:
        say("rediz_event_is_coming_title", "rediz_event_is_coming_description");
        break;
    }
}

void RedizPopupController::UpdateStateSoon() {
    // UpdateState checks its flags when the wait is over, so a claim or a farewell that began in
    // those 0.2 seconds is respected.
    Sequence(this).Wait(kRefreshSeconds).Call([this] { UpdateState(); });
}

void RedizPopupController::OnScheduleFinished() {
    const bool isOnTop = UI::Screens().TopScreen() == Get<UIScreen>();
    // The screen stays open when something is still to be claimed or given, or when another screen
    // lies over it. It then only refreshes, which lets a reached milestone be collected after the
    // end.
    if (_feature->Milestones.PendingMilestone() || _isGivingReward || !isOnTop)
        return UpdateStateSoon();
    // Turned off first, so that no press can start anything while the screen closes.
    _mainButton->SetInteractable(false);
    Close();
}

// --- The button ------------------------------------------------------------------------------------------------------

void RedizPopupController::ButtonClicked() {
    // OnShow comes this way too, so a claim that starts by itself has the same sound as a press.
    Audio::Play("btn_main");
    switch (_state) {
    case READY_TO_COLLECT:
    case READY_TO_COLLECT_INACTIVE:
        return Claim();
    case NOTHING_TO_COLLECT:
        return OpenLevel();
    case ALL_MILESTONES_ACHIEVED_PLAY_AGAIN:
        // The popup starts the repetition itself through its callback. Without a popup it begins
        // at once, and the redraw follows from MilestonesReset.
        if (!TryToOpenRepeatPopup())
            _feature->Milestones.Repeat();
        return;
    case ALL_MILESTONES_ACHIEVED:
        return Close();
    case PREVIEW:
        return;
    }
}

void RedizPopupController::Claim() {
    // Sets the flag and tests its old value in one step, so a second call before the joy is over
    // does nothing.
    if (std::exchange(_isGivingReward, true))
        return;
    _mainButton->SetInteractable(false);
    // Off and then on, so that an effect still active from the last claim starts anew.
    _joyFx->SetActive(false);
    _joyFx->SetActive(true);
    // PlayHappy also calls back when its patience runs out, so the button comes back even if the
    // cat never loads.
    _cat->PlayHappy(Bind(this, [this] {
        _mainButton->SetInteractable(true);
        // Must be cleared before the claim, because a listener of MilestoneClaimed may set it
        // again through ShowReward. In that case the update below returns at once, and the box's
        // OnClose does the update and ends the introduction. Without a box both happen here.
        _isGivingReward = false;
        _feature->Milestones.ClaimNextMilestone(); // nothing when another run has begun meanwhile
        UpdateState();
        if (!_isGivingReward)
            _feature->EndIntroduction();
    }));
}

void RedizPopupController::ShowReward(RewardsAnimationConfig box) {
    _isGivingReward = true;
    // Replaces any OnClose the caller had set. The flag is cleared before the update, which would
    // otherwise return without drawing.
    box.OnClose = Bind(this, [this] {
        _isGivingReward = false;
        UpdateState();
        _feature->EndIntroduction();
    });
    box.TidTitle = "reward_rediz_event_title";
    box.OpenBoxAutomatically = true;
    Service<IRewardsAnimationManager>().ShowReward(box);
}

bool RedizPopupController::TryToOpenRepeatPopup() {
    const RedizMilestoneManager& milestones = _feature->Milestones;
    // Reads the stored state, so it is only as fresh as the last UpdateState. True is returned
    // only when a popup was spawned, and ButtonClicked relies on that to decide whether to repeat
    // by itself.
    if (_state != ALL_MILESTONES_ACHIEVED_PLAY_AGAIN || !milestones.IsWatchAdToPlay())
        return false;
    const RedizEvent& event = _feature->Run();
    // Shows the event's own last cat, not the one the player has dressed. The callback holds the
    // feature and not this screen, so the repetition doesn't depend on the screen being there.
    FeatureRepeatPopupController::SpawnPopup(
        {.Model = _feature->RepetitionData().value_or(FeatureRepetitionData()),
         .AdsSource = AdsSource::RepeatRediz,
         .VisualsData = {.ImageAsset = {},
                         .SkeletalAsset = event.AnimationsAssets.back(),
                         .SkeletalDefaultAsset = event.AnimationDefaultAsset,
                         .SkeletalScale = event.AnimationsScale.empty() ? 1 : event.AnimationsScale.back(),
                         .IdleAnimationId = "idle"},
         .PayCost = milestones.RepetitionCost(),
         .Schedule = &_feature->Schedule},
        [feature = _feature] { feature->Milestones.Repeat(); }, {});
    return true;
}

void RedizPopupController::OpenLevel() {
    // Two ways out are handed over: Close also closes the screen, while Leave stops the cat and
    // blocks further updates but closes nothing.
    SagaMapPage::PlayNextLevel(Bind<&RedizPopupController::Close>(this), Bind<&RedizPopupController::Leave>(this));
}

void RedizPopupController::OnInfoPressed() { _feature->ShowTutorial(); }

void RedizPopupController::Leave() {
    // Set before the cat is stopped; from here on no update can load it again.
    _isLeaving = true;
    _cat->KillAnimations();
    Audio::Play("btn_close");
}

void RedizPopupController::Close() {
    // A claim holds the screen open, because the milestone is booked only in the callback after
    // the joy. The other flag keeps a second call from closing twice.
    if (_isLeaving || _isGivingReward)
        return;
    Leave();
    Service<BackButtonManager>().DefaultCloseScreen();
}

void RedizPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("mainButton", _mainButton);
    fields.Required("buttonText", _buttonText);
    fields.Required("timeLeft", _timeLeft);
    fields.Required("title", _title);
    fields.Required("milestoneAccomplished", _milestoneAccomplished);
    fields.Required("allMilestonesTitle", _allMilestonesTitle);
    fields.Required("allMilestonesDescription", _allMilestonesDescription);
    fields.Required("background", _background);
    fields.Required("rug", _rug);
    fields.Required("cat", _cat);
    fields.Required("progress", _progress);
    fields.Required("milestoneProgress", _milestoneProgress);
    fields.Required("collection", _collection);
    fields.Required("prize", _prize);
    fields.Required("prizeAmount", _prizeAmount);
    fields.Required("joyFx", _joyFx);
    fields.Operation<&RedizPopupController::ButtonClicked>("ButtonClicked", this);
    fields.Operation<&RedizPopupController::OnInfoPressed>("OnInfoPressed", this);
    fields.Operation<&RedizPopupController::Close>("Close", this);
}

// --- The event's bar -------------------------------------------------------------------------------------------------

void RedizStepView::Init(const std::string& picture, const std::string& marker, const std::string& checkmark) {
    TextureLoadManager::LoadTexture(picture, *_picture);
    TextureLoadManager::LoadTexture(marker, *_marker);
    TextureLoadManager::LoadTexture(checkmark, *_checkmark);
}

void RedizStepView::UpdateProgress(const ResourcePool& reward, bool isReached, bool isClaimed, bool isGrowth) {
    _amount->SetText(reward.IsEmpty() ? "" : Plus(reward));
    // A claimed step swaps its picture and amount for the checkmark, but a growth step keeps its
    // picture beside it.
    _picture->Object().SetActive(!isClaimed || isGrowth);
    _marker->Object().SetActive(isReached);
    _checkmark->Object().SetActive(isClaimed);
    _amount->Object().SetActive(!isClaimed);
}

void RedizStepView::VisitFields(FieldVisitor& fields) {
    fields.Required("picture", _picture);
    fields.Required("marker", _marker);
    fields.Required("checkmark", _checkmark);
    fields.Required("amount", _amount);
}

void RedizFeatureUIProgressComponentController::Init(const RedizFeature& feature) {
    const RedizEvent& event = feature.Run();
    const auto decorations = feature.Look().ProgressDecorations;
    const bool isOffline = IsSessionOffline();
    // A list shorter than the row of steps repeats its last entry; offline or with an empty list
    // the packaged picture is taken.
    const auto pick = [isOffline](const std::vector<std::string>& list, size_t i, const char* packaged) {
        return isOffline || list.empty() ? packaged : list[std::min(i, list.size() - 1)];
    };
    ShowPicture(*_background, event.ProgressBarBackgroundAsset, Default::IMAGE_PROGRESSBAR_BG);
    for (size_t i = 0; i < _steps.size(); ++i) {
        const auto& packaged = Default::IMAGE_PROGRESS_DECOS;
        _steps[i]->Init(pick(decorations, i, packaged[std::min(i, packaged.size() - 1)]),
                        pick(event.ProgressBarOvalsAsset, i, Default::IMAGE_PROGRESS_OVAL),
                        isOffline ? Default::IMAGE_CHECKMARK : event.CheckmarkAsset);
    }
}

void RedizFeatureUIProgressComponentController::UpdateProgress(const RedizMilestoneManager& manager) {
    const int claimed = manager.CurrentMilestoneIndex(), count = static_cast<int>(manager.Milestones.size());
    for (int i = 0; i < std::ssize(_steps); ++i) {
        RedizStepView& view = *_steps[static_cast<size_t>(i)];
        // Place 0 is the start and milestone n stands at place n, so 3 milestones use places 0 to
        // 3 and hide the rest.
        view.Object().SetActive(i <= count);
        const RedizMilestone step =
            i > 0 && i <= count ? manager.Milestones[static_cast<size_t>(i) - 1] : RedizMilestone();
        // Place 0 has an empty milestone with goal 0: reached from the start, never claimed and
        // without an amount. Even places are growth steps, matching the cat's age, which rises
        // with every second claim.
        view.UpdateProgress(step.Reward, step.Goal <= manager.MilestonePoints, i > 0 && i <= claimed, i % 2 == 0);
    }
    // A milestone reached fills the way to its place; a run may have fewer than there are places.
    const int places = std::max(count, static_cast<int>(_steps.size()) - 1);
    // Each place is worth 100. With 5 steps and 3 milestones the full length is 400, and reaching
    // all three gives 300, which ends the fill at the third milestone's place.
    _bar->Init(CalculateProgressBarVisualProgressValue(manager.MilestonePoints, manager.Milestones), places * 100);
}

int RedizFeatureUIProgressComponentController::CalculateProgressBarVisualProgressValue(
    int points, const std::vector<RedizMilestone>& milestones) {
    float value = 0;
    int previous = 0;
    for (const RedizMilestone& milestone : milestones) {
        // Goals are totals, so the step is the distance from the goal before. With goals 10, 30
        // and 60 and 20 points, the first step takes 10 points and gives 100, the second has 10 of
        // its 20 and gives 50, and the bar stands at 150.
        const int step = milestone.Goal - std::exchange(previous, milestone.Goal);
        if (points < step) {
            value += 100.0f * static_cast<float>(std::max(points, 0)) / static_cast<float>(step);
            break;
        }
        points -= step;
        value += 100;
    }
    return static_cast<int>(std::nearbyint(value));
}

void RedizFeatureUIProgressComponentController::VisitFields(FieldVisitor& fields) {
    fields.Field("steps", _steps);
    fields.Required("background", _background);
    fields.Required("bar", _bar);
}

// --- The milestone in progress ---------------------------------------------------------------------------------------

void RedizFeatureUIMilestoneProgressComponentController::Init(const RedizEvent& event) {
    ShowPicture(*_foodIcon, event.CurrencyIcon128, Default::ICON_CURRENCY_128);
    if (!IsSessionOffline() && !event.MilestoneProgressBarFillAsset.empty())
        TextureLoadManager::LoadOptionalImage(*_fill, event.MilestoneProgressBarFillAsset, ShowSpinner::FALSE, {},
                                              Borders{17, 16, 17, 16}, [fill = _fill] { fill->SetColor(kWhite); });
}

void RedizFeatureUIMilestoneProgressComponentController::UpdateMilestoneProgress(const RedizFeature& feature) {
    const RedizMilestoneManager& manager = feature.Milestones;
    const auto& bowls = feature.Run().FoodContainersAsset;
    const int goal = manager.ActiveMilestoneGoalAmount(), current = manager.ActiveMilestoneCurrentAmount();
    // Counts within the milestone in progress and may pass 100: with goals 10 and 30, 10 claimed
    // and 35 points, 25 of 20 make 125. Rounding up leaves whole numbers, so 30.2 becomes 31 and
    // can't fall between a range that ends at 30 and one that starts at 31.
    const float percent = goal ? std::ceil(100.0f * static_cast<float>(current) / static_cast<float>(goal)) : 100;
    // In each range x is the start and y the length, with both ends included; where two ranges
    // touch, the earlier one wins.
    const auto range = std::ranges::find_if(_foodContainerRanges, [percent](const Vector2& each) {
        return each.x <= percent && percent <= each.x + each.y;
    });
    // A percent outside the ranges, such as 125 when they end at 100, takes bowl 2.
    const auto bowl = range == _foodContainerRanges.end() ? 2 : range - _foodContainerRanges.begin();
    // Extra points are cut off at the goal. With all milestones claimed the goal is 0, and the bar
    // keeps what it showed last.
    if (goal)
        _bar->Init(std::min(current, goal), goal);
    TextureLoadManager::LoadTexture(Collections::AtOrNearest(bowls, bowl), *_foodContainer,
                                    {.DefaultPath = Default::IMAGE_FOOD_CONTAINER});
    ShowNextReward(feature);
}

void RedizFeatureUIMilestoneProgressComponentController::ShowNextReward(const RedizFeature& feature) {
    const RedizMilestone* next = feature.Milestones.NextMilestone();
    const RedizEvent& event = feature.Run();
    const bool isShown = next && !next->Reward.IsEmpty() && !event.ProgressDecorationsAsset.empty();
    _nextReward->Object().SetActive(isShown);
    if (!isShown)
        return;
    // An empty list has been ruled out by isShown; otherwise the unsigned size less 1 would wrap
    // around.
    const size_t last = event.ProgressDecorationsAsset.size() - 1;
    // Entry 0 belongs to the start of the bar, so with 2 claimed the next reward is entry 3, or
    // the last one if the list is shorter.
    const auto index = std::min(static_cast<size_t>(feature.Milestones.CurrentMilestoneIndex()) + 1, last);
    if (LXResourcesUtils::ResourceNameToType(next->Reward.FirstElement().Name) != ResourceType::VANITY_ITEM)
        return ShowPicture(*_nextReward, event.ProgressDecorationsAsset[index], Default::IMAGE_PROGRESS_DECOS.back());
    // Premium is the milestone with the highest goal. A vanity item is shown as the empty slot it
    // will fill in the collection, not by its own picture.
    const bool isPremium = next->Goal == feature.Milestones.Milestones.back().Goal;
    ShowPicture(*_nextReward, isPremium ? event.CollectionPremiumEmptyAsset : event.CollectionRegularEmptyAsset,
                event.CollectionMilestoneIconAsset.c_str());
}

void RedizFeatureUIMilestoneProgressComponentController::VisitFields(FieldVisitor& fields) {
    fields.Field("foodContainerRanges", _foodContainerRanges);
    fields.Required("bar", _bar);
    fields.Required("fill", _fill);
    fields.Required("foodIcon", _foodIcon);
    fields.Required("foodContainer", _foodContainer);
    fields.Required("nextReward", _nextReward);
}

// --- The collection --------------------------------------------------------------------------------------------------

void RedizFeatureUICollectionComponentController::UpdateProgress(const RedizFeature& feature) {
    if (!feature.CollectionModeIsActive())
        return;
    // The items are made at the first update in collection mode; later updates only switch their
    // states.
    if (_items.empty())
        CreateItems(feature);
    const int claimed = feature.Milestones.CurrentMilestoneIndex();
    // Items stand in the order of the milestones, so the first ones are the claimed ones: with 2
    // of 5 claimed, items 0 and 1 are complete and the counter reads 2/5.
    for (int i = 0; i < std::ssize(_items); ++i)
        _items[static_cast<size_t>(i)]->SetState(i < claimed);
    _counter->SetText(std::to_string(claimed) + "/" + std::to_string(feature.Milestones.Milestones.size()));
    // Hidden once no milestone is left to claim.
    _title->SetActive(feature.Milestones.NextMilestone());
}

void RedizFeatureUICollectionComponentController::CreateItems(const RedizFeature& feature) {
    const RedizEvent& event = feature.Run();
    TextureLoadManager::LoadTexture(event.CollectionPlatformAsset, *_background);
    const auto& milestones = feature.Milestones.Milestones;
    for (const RedizMilestone& milestone : milestones) {
        SceneObject& item =
            Resources::Require<Template>(RedizCollectionItemController::kTemplate)->Instantiate(_itemsContainer);
        _items.push_back(item.Get<RedizCollectionItemController>());
        // Compares addresses, so only the last element is premium; the loop must go by reference,
        // as a copy would never match. The reward's first element names the tile, so a
        // collection's milestone needs a reward.
        _items.back()->Init(milestone.Reward.FirstElement().Name, &milestone == &milestones.back(), event);
    }
}

void RedizFeatureUICollectionComponentController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("itemsContainer", _itemsContainer);
    fields.Required("counter", _counter);
    fields.Required("title", _title);
}

void RedizCollectionItemController::Init(const std::string& tileId, bool isPremium, const RedizEvent& event) {
    TextureLoadManager::LoadTexture(isPremium ? "rediz_collection_tick_premium_default" : Default::IMAGE_CHECKMARK,
                                    *_checkmark);
    TextureLoadManager::LoadTexture(isPremium ? event.CollectionPremiumEmptyAsset : event.CollectionRegularEmptyAsset,
                                    *_emptySlot);
    LXResourcesUtils::ShowResourceInImage(*_completedImage, tileId, true, LXResourcesUtils::ResourceIconSize::Big);
    // Begins as an empty slot; UpdateProgress sets the real state right after the items are made.
    SetState(false);
}

// The slot and the tile take turns: exactly one is active, and the checkmark goes with the tile.
void RedizCollectionItemController::SetState(bool completed) {
    _emptySlot->Object().SetActive(!completed);
    _completedImage->Object().SetActive(completed);
    _checkmark->Object().SetActive(completed);
}

void RedizCollectionItemController::VisitFields(FieldVisitor& fields) {
    fields.Required("checkmark", _checkmark);
    fields.Required("emptySlot", _emptySlot);
    fields.Required("completedImage", _completedImage);
}

} // namespace Lexmoor
