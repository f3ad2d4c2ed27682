/*
 * Carries a bubble with one power-up across the board and lets the player pop it in exchange for a
 * rewarded video. Init ties it to the scene, OnUpdate moves it, and a tap leads to the info popup
 * or straight to the video. The paths share _state: Moving travels, Standby waits for the popup or
 * the video, and Popped is final. The popup answers through PopupClosed, the video through its
 * approval callback or its error event.
 */
#include "game/features/bubble/HintBubbleController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/events/EventSkins.h"
#include "game/features/bubble/HintBubbleFeature.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

#include <cmath>

namespace Lexmoor {
namespace {

// How long the splash stays before the bubble's object is destroyed.
constexpr float kBurstSeconds = 1;

} // namespace

// UsePowerUp treats whatever is neither hint nor super hint as the select power-up, so a type
// added here needs a branch there too.
bool HintBubbleController::Supports(ResourceType type) {
    using enum ResourceType;
    return type == POWER_UP_HINT || type == POWER_UP_SELECT || type == POWER_UP_SUPER_HINT;
}

void HintBubbleController::Init(BoardSceneController& scene, ResourceType resource) {
    _scene = &scene;
    _feature = &Service<HintBubbleFeature>();
    _resource = resource;
    LXResourcesUtils::ShowResourceInImage(*_icon, LXResourcesUtils::ResourceTypeToName(resource));
    _popEffect->SetActive(false);
    if (const std::string& dressed = Service<IEventsSkinsModel>().CurrentSkinData().HintBubbleImage; !dressed.empty())
        TextureLoadManager::LoadTexture(dressed, *_skin);
    BaseBoardController& board = scene.Board();
    // Any of these four ends bursts the bubble. Several may fire for one level; Burst ignores the
    // repeats.
    for (Event<>* end : {&board.OnLevelSuccessBeforeAnimations, &board.OnLevelFailedBeforeAnimations,
                         &scene.ExitBoardSequenceStart, &board.OnClose})
        _subscriptions.push_back(end->Subscribe(Bind<&HintBubbleController::Burst>(this)));
    // Puts the bubble at its starting edge at once, so it does not first appear where the template
    // has it. The scene and the feature must be set by now.
    OnUpdate();
    Track("hint_bubble.spawn");
}

void HintBubbleController::OnUpdate() {
    if (!_scene || _state != State::Moving)
        return;
    // The share of the way covered, from 0 to 1. With a travel time of 20 seconds, a frame of 0.05
    // seconds adds 0.0025.
    _travelled += Clock::Current().DeltaTime() / static_cast<float>(_feature->TravelTimeSeconds());
    const Transform& board = Object().Parent()->GetTransform();
    // Half of both widths, so the bubble starts and ends just outside the board. A board of 1000
    // and a bubble of 200 give 600, and x runs from -600 to 600.
    const float reach = (board.Width() + GetTransform().Width()) / 2;
    const float unit = board.ToLocal({1, 0, 0}).x - board.ToLocal({}).x; // of the world, in which the curve is given
    const float x = -reach + 2 * reach * std::min(_travelled, 1.0f);
    // Dividing x by the unit turns it into world length for the sine, and multiplying turns the
    // height back into board units. With a unit of 100 and a radius of 0.5, the bubble swings at
    // most 50 either way.
    const float y = _feature->TravelCurveRadius() * std::sin(_feature->TravelCurveFrequency() * x / unit) * unit;
    GetTransform().SetLocalPosition({x, y, 0});
    if (_travelled < 1)
        return;
    // Set before the listeners are told, so a tap can no longer start anything on a bubble about
    // to be destroyed.
    _state = State::Popped;
    Track("hint_bubble.travel_end");
    TravelEnd();
    Object().Destroy();
}

void HintBubbleController::TryPop() {
    // Further taps do nothing while the popup or the video is open. Standby also stops OnUpdate,
    // so the distance covered is kept.
    if (_state != State::Moving)
        return;
    _state = State::Standby;
    // Until the feature knows of an earlier pop, the player gets the explanation first.
    if (_feature->BubblePoppedBefore())
        PlayVideo();
    else
        ShowInfo();
}

void HintBubbleController::ShowInfo() {
    PushPopup<HintBubbleInfoPopupController>(HintBubbleInfoPopupController::kTemplate,
                                             Bind(this, [this](HintBubbleInfoPopupController& popup) {
                                                 popup.Init(_resource);
                                                 popup.PopupClosed.Add(Bind(this, [this](bool wantsVideo) {
                                                     // The level may have ended behind the popup and
                                                     // burst the bubble. The answer then comes too late
                                                     // and must not set it moving again.
                                                     if (_state != State::Standby)
                                                         return;
                                                     if (wantsVideo)
                                                         PlayVideo();
                                                     else
                                                         _state = State::Moving;
                                                 }));
                                             }));
}

// --- The video -------------------------------------------------------------------------------------------------------

void HintBubbleController::PlayVideo() {
    if (!_feature->IsVideoAvailable())
        return OnVideoFailure();
    // The player gets what was promised, whatever becomes of the bubble meanwhile.
    Videos().OnRewardApproved = [bubble = Ref(this), resource = _resource,
                                 category = _scene->Board().Handlers().LevelTrackingHandler->LevelType] {
        Videos().OnRewardApproved = {};
        const ResourcePool reward{{LXResourcesUtils::ResourceTypeToName(resource), 1}};
        LXResourcesUtils::GiveReward(Service<PlayerModel>(), reward, category, "hint_bubble",
                                     bubble ? &bubble->_scene->Board() : nullptr);
        // Reported even when the bubble is already gone, because the reward was given all the
        // same.
        Service<HintBubbleFeature>().OnPopped();
        if (bubble)
            bubble->OnVideoSuccess();
    };
    // Subscribed before playback starts, so an error raised at once is not missed.
    _videoFailed = Videos().OnError.Subscribe(Bind<&HintBubbleController::OnVideoFailure>(this));
    Videos().PlayRewardedVideo(AdsSource::HintBubble);
}

void HintBubbleController::OnVideoSuccess() {
    _videoFailed.Reset();
    // Marks the bubble as popped and looks at what it was before. The reward has been given by
    // now, so a bubble that had already burst skips only the immediate use of the power-up.
    if (std::exchange(_state, State::Popped) == State::Popped)
        return; // the level is over
    UsePowerUp();
    Track("hint_bubble.pop");
    Popped();
    Burst();
}

void HintBubbleController::OnVideoFailure() {
    _videoFailed.Reset();
    // The popup follows the placement's state, so it can open without a video and enable its
    // button once the load requested below succeeds.
    ShowInfo();
    Videos().LoadRewardedVideo(AdsSource::HintBubble);
}

void HintBubbleController::UsePowerUp() {
    if (_resource == ResourceType::POWER_UP_HINT)
        _scene->HintPowerUp(&Object());
    else if (_resource == ResourceType::POWER_UP_SUPER_HINT)
        _scene->SuperHintPowerUp(&Object());
    else if (!_scene->IsPicking()) // else the tile that is picked next takes it
        _scene->SelectLetterPowerUp();
}

void HintBubbleController::Burst() {
    // Checks the visuals and not _state, because OnVideoSuccess has already set Popped when it
    // calls here. A second call finds them hidden and leaves the running splash alone.
    if (!_visuals->IsActive())
        return;
    _state = State::Popped;
    Audio::Play("btn_main");
    _visuals->SetActive(false);
    Get<Image>()->SetRaycastTarget(false); // taps reach the tile below the splash
    _popEffect->SetActive(true);
    Sequence(this).Wait(kBurstSeconds).Call([this] { Object().Destroy(); });
}

void HintBubbleController::OnDestroy() { ObjectDestroyed(); }

// Takes the level's type and the game's details from the board, so it may only be called after
// Init has set the scene.
void HintBubbleController::Track(const std::string& event) const {
    AttrDic fields;
    fields.SetValue("resource", LXResourcesUtils::ResourceTypeToName(_resource));
    fields.SetValue("category", _scene->Board().Handlers().LevelTrackingHandler->LevelType);
    fields.SetValue("subcategory", "hint_bubble");
    _scene->Board().FillGameTrackingInformation(fields);
    TrackEvent(event, "hint_bubble", fields);
}

void HintBubbleController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("skin", _skin);
    fields.Required("visuals", _visuals);
    fields.Required("popEffect", _popEffect);
    fields.Operation<&HintBubbleController::TryPop>("TryPop", this);
}

// --- The popup -------------------------------------------------------------------------------------------------------

void HintBubbleInfoPopupController::Init(ResourceType resource) {
    LXResourcesUtils::ShowResourceInImage(*_icon, LXResourcesUtils::ResourceTypeToName(resource));
    // Without a placement there is nothing to follow, and the popup keeps the state found by the
    // Refresh below.
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(AdsSource::HintBubble))
        _placementChanged = placement->StateChanged.Subscribe(
            Bind(this, [this](AdPlacement&, PlacementState, PlacementState) { Refresh(); }));
    Refresh();
}

// A single answer drives the spinner, the button, the gray parts and both texts, so they cannot
// contradict each other. Runs once from Init and again on each change of the placement.
void HintBubbleInfoPopupController::Refresh() {
    const bool hasVideo = Service<HintBubbleFeature>().IsVideoAvailable();
    _loading->SetActive(!hasVideo);
    _watchButton->SetInteractable(hasVideo);
    for (const auto& part : _grayParts)
        part->SetChildrenGrayMaterialEnabled(!hasVideo);
    _title->SetTextKey(hasVideo ? "tid_hint_bubble_popup_title_default" : "tid_hint_bubble_popup_title_error");
    _description->SetTextKey(hasVideo ? "tid_hint_bubble_popup_desc_default" : "tid_hint_bubble_popup_desc_error");
}

void HintBubbleInfoPopupController::Close(bool wantsVideo) {
    // Only the first call gets through, so the listeners hear one answer even if the player taps
    // twice.
    if (std::exchange(_isClosed, true))
        return;
    Audio::Play("btn_close");
    // The popup leaves the stack before the answer goes out, because the bubble may react by
    // pushing a new info popup when the video is unavailable.
    PopPopup(*this);
    PopupClosed(wantsVideo);
}

void HintBubbleInfoPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("title", _title);
    fields.Required("description", _description);
    fields.Required("watchButton", _watchButton);
    fields.Required("loading", _loading);
    fields.Field("grayParts", _grayParts);
    fields.Operation<&HintBubbleInfoPopupController::Watch>("Watch", this);
    fields.Operation<&HintBubbleInfoPopupController::CloseScreen>("Close", this);
}

} // namespace Lexmoor
