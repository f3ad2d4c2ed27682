/*
 * Drives the screens of a key-catching event: a popup that announces a run, a button on the board
 * and a popup that spells out a proverb. The button follows the feature's Changed signal and opens
 * the proverb popup through the board scene. That popup copies the running event in Init, waits
 * for its opening animation and then plays the unseen keys, with letters and bar timed to finish
 * together. One callback then reports the points as shown and grants the prize if the quote is
 * complete. The flags _isShowingKeys and _isOver keep the end of the run from cutting that
 * sequence short.
 */
#include "game/collections/catch_the_key/CatchTheKeyScreens.h"

#include "game/board/combos/ComboController.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/map/page/SagaMapPage.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/effects/TravelElementUI.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Seconds between two launches. It also sets the length of the fade, so three keys give 3 * 0.15 =
// 0.45 seconds.
constexpr float kBetweenKeys = 0.15f;
// Seconds from the first launch until the letters begin to fade in.
constexpr float kKeyFlight = 0.5f;
/// Of the larger distance to fly.
constexpr float kSpread = 0.3f;

} // namespace

// --- The start -------------------------------------------------------------------------------------------------------

void CatchTheKeyStartPopupController::Init(const CatchTheKeyEventModel& event) {
    TextureLoadManager::LoadTexture(event.Skin.StartPopupBg, *_background);
    TextureLoadManager::LoadTexture(event.Skin.StartPopupImage, *_picture);
    _title->SetTextKey(event.Skin.StartPopupTitle);
    _description->SetTextKey(event.Skin.StartPopupDescription);
    _counter->SetUpWithDuration(event.Duration, true, CounterComponent::DisplayType::OFFERS);
}

// CloseScreen forwards here, so closing the popup leads to the next level just as the button does.
// The popup is popped only in the callback handed to PlayNextLevel.
void CatchTheKeyStartPopupController::OnButtonPlay() {
    Audio::Play("btn_close");
    SagaMapPage::PlayNextLevel(Bind(this, [this] { PopPopup(*this); }));
}

void CatchTheKeyStartPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("picture", _picture);
    fields.Required("title", _title);
    fields.Required("description", _description);
    fields.Required("counter", _counter);
    fields.Operation<&CatchTheKeyStartPopupController::OnButtonPlay>("OnButtonPlay", this);
}

// --- The button ------------------------------------------------------------------------------------------------------

void CatchTheKeyButtonController::Init(BaseBoardController& board) {
    // Must be set before UpdateState runs, which reaches the combo's score through it.
    _board = &board;
    Service<CatchTheKeyFeature>().Changed.Add(Bind<&CatchTheKeyButtonController::UpdateState>(this));
    UpdateState();
}

void CatchTheKeyButtonController::UpdateState() {
    const auto& feature = Service<CatchTheKeyFeature>();
    // Null while the feature is locked or no run is on; both cases hide the button.
    const CatchTheKeyEventModel* event = feature.IsUnlocked() ? feature.RunningEvent() : nullptr;
    Object().SetActive(event);
    // The opposite of the button's own state, so that either the score or the button is shown.
    _board->BoardScene().ComboController().SetScoreShown(!event);
    if (!event)
        return;
    // The exchange stores the new name and hands back the old one, so the texture is loaded only
    // when the name differs. Changed may come often with the same icon.
    if (const std::string& icon = event->Skin.ObjectVisual; std::exchange(_shownIcon, icon) != icon)
        TextureLoadManager::LoadTexture(icon, *_icon);
    // A prize can be due without unseen points, so both are asked.
    _badge->SetActive(feature.UnseenPoints() > 0 || feature.IsPrizeDue());
}

void CatchTheKeyButtonController::ShowEventPopup() {
    if (_board->WinAnimationPlaying() || !Service<CatchTheKeyFeature>().RunningEvent())
        return;
    // The popup is created through callbacks, so the run is checked again once the screen exists.
    // Init dereferences the running event and must not be reached without one. The scene's
    // onCreated is called in both cases, before the popup is filled or popped.
    _board->BoardScene().TryAddExternalPopup([this](ScreenCallback onCreated) {
        Audio::Play("btn_main");
        PushPopup(CatchTheKeyEventPopupController::kTemplate, Bind(this, [this, onCreated](UIScreen& screen) {
                      auto& popup = *screen.Get<CatchTheKeyEventPopupController>();
                      onCreated(screen);
                      if (Service<CatchTheKeyFeature>().RunningEvent())
                          popup.Init(Object(), Object().Name());
                      else // it has ended since the tap
                          PopPopup(popup);
                  }));
        return true;
    });
}

void CatchTheKeyButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("badge", _badge);
    fields.Operation<&CatchTheKeyButtonController::ShowEventPopup>("ShowEventPopup", this);
}

// --- The proverb -----------------------------------------------------------------------------------------------------

void CatchTheKeyEventPopupController::Init(SceneObject& from, const std::string& source) {
    InOutAnimatedPopupController::Init(&from);
    _feature = &Service<CatchTheKeyFeature>();
    // A copy, so the texts, colour and target stay usable if the run ends while the popup is open.
    // A run must be on when Init is called.
    _event = *_feature->RunningEvent();
    TextureLoadManager::LoadTexture(_event.Skin.ObjectVisual, *_keyIcon);
    TextureLoadManager::LoadTexture(_event.BackgroundId, *_background);
    ShowRewardIcon();
    // If time runs out while keys are being shown, only the flag is set here, and the settling
    // callback or the closing of the reward closes the popup later.
    _counter->OnTimeEnded.Add(Bind(this, [this] {
        _isOver = true;
        if (!_isShowingKeys)
            Close();
    }));
    // At least one second, so a run that ends just now still gives the counter a positive
    // duration.
    _counter->SetUpWithDuration(std::max<std::int64_t>(_feature->RemainingRunningTime(), 1), true,
                                CounterComponent::DisplayType::OFFERS);

    // The text key seeds the order of the letters, while the translated text supplies them.
    _sentence.emplace(_event.Sentence, LocalizeTextKey(_event.Sentence).Localize(), _feature->IgnoredSymbols());
    // The whole sentence decides from which side it runs: blanks alone don't tell.
    Locale::TextLabelExtensions::Set(*_sentenceText, _sentence->GetFullText());
    _author->SetTextKey(_event.Author);
    for (Text* text : {_sentenceText.Get(), _author->Get<Text>()})
        text->SetColor(_event.TextColor);
    _points = _feature->Points();
    // With 7 points of which 2 are unseen, 5 count as seen: the bar starts at 5 and the letters of
    // the last two start transparent.
    _seenPoints = _points - _feature->UnseenPoints();
    ShowSentence(0);
    _bar->Init(_seenPoints, _feature->MaxPoints());
    _feature->TrackMainScreenOpen(source);
}

void CatchTheKeyEventPopupController::ShowSentence(float alpha) {
    // Kept because the fade reads its starting value from here.
    _alpha = alpha;
    _sentenceText->SetText(_sentence->GetText(_points, _event.ObjectsToComplete, _seenPoints, alpha, _event.TextColor));
}

void CatchTheKeyEventPopupController::ShowRewardIcon() {
    const auto& boxes = Service<RewardsAssetManager>();
    const std::string& box = _event.Skin.RewardVisualId;
    TextureLoadManager::LoadTexture(_feature->IsPaid() ? boxes.GetRewardBoxOpenedIconById(box)
                                                       : boxes.GetRewardBoxClosedIconById(box),
                                    *_rewardIcon);
}

void CatchTheKeyEventPopupController::OnInAnimationCompleted() {
    if (!_feature->RunningEvent())
        return;
    if (_feature->UnseenPoints() < 1) {
        if (_feature->IsPrizeDue()) // the table asks for fewer keys than when they were counted
            GiveReward();
        return;
    }
    // Read again, since more keys may have been caught between Init and the end of the opening
    // animation.
    _points = _feature->Points();
    const int keys = _feature->UnseenPoints();
    // Three keys leave at 0, 0.15 and 0.3 seconds. The fade starts at 0.5 and lasts 0.45, so it
    // ends at 0.95, just when the bar's animation of 0.45 + 0.5 does.
    const float flying = static_cast<float>(keys) * kBetweenKeys;
    for (int i = 0; i < keys; ++i)
        Sequence(this).Wait(static_cast<float>(i) * kBetweenKeys).Call([this] { LaunchKey(); });
    const auto fade =
        Tween::Value([this] { return _alpha; }, [this](float alpha) { ShowSentence(alpha); }, 1.0f, flying);
    Sequence(this).Wait(kKeyFlight).Append(fade);

    // What was shown is settled in the same moment in which its reward is granted, even if the run is over by then.
    // Further keys may have landed meanwhile.
    _isShowingKeys = true;
    const auto settle = Bind(this, [this] {
        _isShowingKeys = false;
        // Capped at the target, because the sentence reveals its last letter only when the points
        // equal it.
        _points = std::min(_feature->OnShowedPoints(), _event.ObjectsToComplete);
        _bar->SetValue(_points);
        ShowSentence(1);
        // The reward goes before closing: if the run is over as well, OnRewardClosed closes the
        // popup afterwards.
        if (_points == _event.ObjectsToComplete && !_feature->IsPaid())
            GiveReward();
        else if (_isOver)
            Close();
    });
    _bar->SetValueAnimated(_points, settle, flying + kKeyFlight);
}

void CatchTheKeyEventPopupController::LaunchKey() {
    const Vector3 start = _keyIcon->GetTransform().Position(), end = _background->GetTransform().Position();
    // Keys scatter around the background's position in proportion to the flight. For a way of 200
    // across and 500 down the spread is 150, so each axis is shifted by up to 150 either way.
    const float spread = kSpread * std::max(std::abs(end.x - start.x), std::abs(end.y - start.y));
    auto& key = *_travelTemplate->Instantiate(&Object()).Get<TravelingElementUIExtension>();
    key.GetTransform().SetPosition(start);
    key.Setup(_keyIcon->Object());
    key.TravelTo(end + Vector3{Random::Shared().Range(-spread, spread), Random::Shared().Range(-spread, spread), 0});
}

void CatchTheKeyEventPopupController::GiveReward() {
    // Noted before the animation starts, so the feature knows of the prize by the time
    // OnRewardClosed asks IsPaid for the icon.
    _feature->NotePrize();
    RewardsAnimationConfig box(_event.Reward, _event.Skin.RewardVisualId, "catch_the_key", std::to_string(_event.Id),
                               Bind<&CatchTheKeyEventPopupController::OnRewardClosed>(this));
    box.TidTitle = _event.Skin.StartPopupTitle;
    box.TidDescription = {};
    Service<IRewardsAnimationManager>().GiveReward(box);
}

void CatchTheKeyEventPopupController::OnRewardClosed() {
    // Loaded again because the choice between closed and opened box depends on IsPaid, which may
    // have changed since Init.
    ShowRewardIcon();
    if (_isOver)
        Close();
}

void CatchTheKeyEventPopupController::OnInfoPressed() {
    Audio::Play("btn_main");
    _feature->ShowTutorial();
}

void CatchTheKeyEventPopupController::VisitFields(FieldVisitor& fields) {
    // The base registers its own fields first. The strings below are the names by which fields are
    // bound and can differ from the members, as "sentence" does for _sentenceText.
    InOutAnimatedPopupController::VisitFields(fields);
    fields.Required("keyIcon", _keyIcon);
    fields.Required("rewardIcon", _rewardIcon);
    fields.Required("background", _background);
    fields.Required("sentence", _sentenceText);
    fields.Required("author", _author);
    fields.Required("counter", _counter);
    fields.Required("bar", _bar);
    fields.Required("travelTemplate", _travelTemplate);
    fields.Operation<&CatchTheKeyEventPopupController::OnInfoPressed>("OnInfoPressed", this);
}

} // namespace Lexmoor
