/*
 * Fills a row with an achievement or a daily goal and keeps it up to date. New data replaces the
 * subscriptions to the old, and each claim or completion that is followed leads to a full refresh.
 * A refresh writes the texts and the icon, then passes the same data to the timer, the guide
 * button and the other parts of the cell. The timer and the guide button keep copies, because they
 * go on working between refreshes, and hide when the data has nothing for them.
 */
#include "game/rewards/screen/AchievementsListCellController.h"

#include "game/contracts/tutorials/Tutorials.h"
#include "game/model/utils/LXUtils.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/screen/CellParts.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/GameNotification.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Carries over the distance from now, so a constant offset between the two clocks cancels out.
// With the server at 1000, a local time 90.7 seconds ahead becomes 1090. Rounding is downwards, so
// half a second ago becomes 999.
std::int64_t ToServerTime(const DateTime& local) {
    return DateUtils::NowServerTimestamp() +
           std::chrono::floor<std::chrono::seconds>(local - DateUtils::NowLocal()).count();
}

void Explain(const char* titleKey, const char* descriptionKey) {
    ConfirmationPopupController::SpawnNotice(titleKey, descriptionKey, "achievement_cooldown_got_it_btn");
}

} // namespace

// Runs at each refresh of the cell and again when an achievement's countdown ends. The old
// subscription goes first, so that an earlier countdown can't set off another Init.
void AchievementsListCellTimerController::Init(const AchievementsListCellData& data) {
    _data = data;
    const auto end = EndTimestamp();
    _ended.Reset();
    Object().SetActive(end.has_value());
    if (!end)
        return;
    _counter->SetUp(static_cast<double>(*end), true, CounterComponent::DisplayType::OFFERS);
    // Only an end that is still ahead is followed; otherwise a counter that reports its end at
    // once could call Init over and over. The copy is needed because Init assigns its parameter to
    // _data.
    if (data.Achievement && *end > DateUtils::NowServerTimestamp())
        _ended = _counter->OnTimeEnded.Subscribe([this] { Init(AchievementsListCellData(_data)); });
}

// The result is in server time, or empty when there is nothing to count down to. A daily goal that
// waits to be claimed gets no countdown.
std::optional<std::int64_t> AchievementsListCellTimerController::EndTimestamp() const {
    if (const GoalProgress* goal = _data.DailyProgress(); goal && !goal->IsToClaim())
        return ToServerTime(goal->EndTime());
    if (const AchievementPtr& achievement = _data.Achievement) {
        if (achievement->IsDailyAchievement)
            return ToServerTime(achievement->EndDateTime());
        // This timestamp is used as it is, while the ends given as local times are converted
        // first.
        if (achievement->IsTimeframed() && achievement->IsWithinTimeframe())
            return achievement->EndTimestamp;
    }
    return std::nullopt;
}

// Daily goals have no explanation, so a tap on their timer does nothing.
void AchievementsListCellTimerController::OnTimerClick() {
    if (!_data.Achievement)
        return;
    if (_data.Achievement->IsDailyAchievement)
        Explain("achievement_daily_popup_title", "achievement_daily_popup_description");
    else // the blanks belong to the keys
        Explain(" achievement_temporal_popup_title", "  achievement_temporal_popup_description");
}

void AchievementsListCellTimerController::VisitFields(FieldVisitor& fields) {
    fields.Required("counter", _counter);
    fields.Operation<&AchievementsListCellTimerController::OnTimerClick>("OnTimerClick", this);
}

// The old guide is let go before anything else, so a cell that now shows something without a guide
// no longer reacts to it.
void AchievementGuideButtonController::Init(const AchievementsListCellData& data) {
    _data = data;
    _stateChanged.Reset();
    const bool hasGuide = data.ProgressVisualType() == AchievementsProgressVisualType::CallToActionButton;
    Object().SetActive(hasGuide);
    if (!hasGuide)
        return;

    // Stays off until the new picture has loaded, so that the one from earlier data isn't seen.
    // Without a picture it remains off.
    _icon->SetEnabled(false);
    if (const std::string& picture = data.Achievement->GuideButtonModel.IconImage; !picture.empty())
        TextureLoadManager::LoadTexture(picture, *_icon,
                                        {.OnSuccess = Bind(this, [this] { _icon->SetEnabled(true); })});
    // An achievement shown with a call to action button must have a guide for its type, as the
    // result is dereferenced unchecked. Subscribing comes before DefineInitialState, so that a
    // state announced there reaches ApplyState.
    AchievementGuide& guide = *Service<AchievementsGuideManager>().GuideOf(data.Achievement->Type());
    _stateChanged = guide.UpdateGuideState.Subscribe(Bind<&AchievementGuideButtonController::ApplyState>(this));
    guide.DefineInitialState();
}

void AchievementGuideButtonController::OnClick() { Service<AchievementsGuideManager>().StartGuide(*_data.Achievement); }

void AchievementGuideButtonController::ApplyState(AchievementGuide::State state, const std::string& notificationKey) {
    using enum AchievementGuide::State;
    _state = state;
    _loadingView->SetActive(state == LOADING);
    _disabledView->SetActive(state == COOLDOWN);
    // The button can be tapped during a cooldown too, and OnClick then calls StartGuide just as in
    // the ready state.
    _button->SetInteractable(state == READY_TO_ACTIVATE || state == COOLDOWN);

    const AchievementGuideButtonModel& model = _data.Achievement->GuideButtonModel;
    const auto [current, required] = _data.Amounts();
    switch (state) {
    case READY_TO_ACTIVATE:
        // For example "3/10" with 3 of 10 done.
        _label->SetTextValue(Format("{0}/{1}", current, required));
        break;
    case LOADING:
        _label->SetTextKey(model.ButtonLoadingKey);
        break;
    case COOLDOWN:
        ShowCooldown();
        break;
    case INACTIVE:
        _label->SetTextKey(model.ButtonInactiveKey);
        break;
    }
    if (!notificationKey.empty() && _notificationSpawner)
        _notificationSpawner->ShowNotification(LocalizeTextKey(notificationKey));
}

// Time adds up only during a cooldown. With frames of 0.4 seconds the sum reaches 1.2 on the
// third, which rewrites the label and starts again from 0. The remainder is dropped without harm,
// as the time left is read from the achievement.
void AchievementGuideButtonController::OnUpdate() {
    if (_state == AchievementGuide::State::COOLDOWN && (_sinceUpdate += Clock::Current().DeltaTime()) > 1)
        ShowCooldown();
}

void AchievementGuideButtonController::ShowCooldown() {
    _sinceUpdate = 0;
    // A cooldown that has just run out can give a negative number, which is shown as 0.
    const std::int64_t seconds = std::max<std::int64_t>(_data.Achievement->InProgressCooldownSecondsLeft(), 0);
    _label->SetTextValue(LocalizeTextKey("achievement_guide_button_cooldown").Localize() + " " +
                         LXUtils::GetLocalizedTime(seconds, true));
}

void AchievementGuideButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("label", _label);
    fields.Required("icon", _icon);
    fields.Required("loadingView", _loadingView);
    fields.Required("disabledView", _disabledView);
    // The one optional field here, which is why ApplyState tests it before use.
    fields.Field("notificationSpawner", _notificationSpawner);
    fields.Operation<&AchievementGuideButtonController::OnClick>("OnClick", this);
}

void AchievementsListCellController::UpdateData(AchievementsListCellData data) {
    _data = std::move(data);
    FollowData();
    Refresh();
}

// Clearing first stops a reused cell from refreshing for the data it showed before. The tutorial's
// signal is followed for both kinds of data.
void AchievementsListCellController::FollowData() {
    _subscriptions.clear();
    auto& dailyGoals = Service<DailyGoalManager>();
    if (_data.Achievement) {
        const Callback<GoalModel&> refresh = Bind(this, [this](GoalModel&) { Refresh(); });
        _subscriptions.push_back(_data.Achievement->GoalClaimed.Subscribe(refresh));
        _subscriptions.push_back(_data.Achievement->GoalCompleted.Subscribe(refresh));
    } else if (auto* goals = dailyGoals.Progress()) {
        _subscriptions.push_back(
            goals->OnDailyGoalClaimed.Subscribe(Bind<&AchievementsListCellController::Refresh>(this)));
    }
    _subscriptions.push_back(dailyGoals.OnTutorialStepComplete.Subscribe(Bind(this, [this] {
        if (auto* highlight = Get<ITutorialHighlight>())
            highlight->CleanUp();
    })));
}

// Without an achievement the daily goal must be set, since its definition is read unchecked.
void AchievementsListCellController::Refresh() {
    if (_data.Achievement)
        ShowAchievementTexts();
    else
        ShowDailyGoalTexts();
    ShowIcon(_data.Achievement ? _data.Achievement->Icon : _data.DailyGoal->Icon);
    _timer->Init(_data);
    _guideButton->Init(_data);
    // Inactive parts are included, because a part that was hidden for earlier data may have to
    // show again.
    for (auto* part : Object().GetAllInChildren<IAchievementsCellPart>(Search::WithInactive))
        part->Show(_data);
}

void AchievementsListCellController::ShowAchievementTexts() {
    const AchievementModel& achievement = *_data.Achievement;
    SetTitle(LocalizeTextKey(achievement.TidTitle).AddParamKey(achievement.RankKey()));
    // Without a current goal there is no amount to fill in, so the description is emptied rather
    // than left from earlier data.
    if (const AchievementCondition* goal = achievement.GetCurrentGoalProgress())
        _description->SetLocalizedTextKey(
            LocalizeTextKey(achievement.TidDescription).AddParamValue(goal->AmountRequired()));
    else
        _description->SetTextValue("");
    _goalCount->SetText(Format("{0}/{1}", achievement.GetGoalsClaimedNum(), achievement.GoalsTotal()));
    // The count, such as "2/5", is left out for achievements that are daily or bound to a
    // timeframe.
    _goalCount->Object().SetActive(!achievement.IsTimeframed() && !achievement.IsDailyAchievement);
}

void AchievementsListCellController::ShowDailyGoalTexts() {
    const DailyGoalDataModel& definition = *_data.DailyGoal;
    SetTitle(LocalizeTextKey(definition.TidTitle));
    _goalCount->Object().SetActive(false);

    const GoalProgress* goal = _data.DailyProgress();
    if (!goal) {
        _description->SetTextValue("");
    } else if (goal->IsReached()) {
        _description->SetTextKey("dailygoals_goal_completed");
    } else {
        LocalizeTextKey description(definition.Desc);
        description.AddParamValue(definition.Require);
        // The order of the values matters: the required number first, then the word length. A goal
        // of 3 words with 5 letters passes 3 and then 5.
        if (definition.Type == DailyGoalType::COMPLETE_X_LETTERS_WORD)
            description.AddParamValue(definition.ExtraData_WordLength);
        _description->SetLocalizedTextKey(description);
    }
}

void AchievementsListCellController::SetTitle(const LocalizeTextKey& title) { _title->SetLocalizedTextKey(title); }

// The default icon stands in until the picture has loaded, and stays if the load doesn't succeed.
// The cell's own image is hidden by its alpha, so its object stays active meanwhile.
void AchievementsListCellController::ShowIcon(const std::string& picture) {
    const auto showOwn = [this](bool isOwn) {
        _defaultIcon->Object().SetActive(!isOwn);
        _icon->SetAlpha(isOwn ? 1 : 0);
    };
    showOwn(false);
    TextureLoadManager::LoadTexture("achievement_default_icon", *_defaultIcon);
    // A load for earlier data may still be running, and would otherwise put its picture on this
    // row.
    if (picture.empty())
        TextureLoadManager::CancelLoad(*_icon);
    else
        TextureLoadManager::LoadTexture(picture, *_icon, {.OnSuccess = Bind(this, [showOwn] { showOwn(true); })});
}

void AchievementsListCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("defaultIcon", _defaultIcon);
    fields.Required("icon", _icon);
    fields.Required("guideButton", _guideButton);
    fields.Required("description", _description);
    fields.Required("goalCount", _goalCount);
    fields.Required("title", _title);
    fields.Required("timer", _timer);
}

} // namespace Lexmoor
