/*
 * Leads the player to the wheels' popup, through a button or through a popup that comes up on its
 * own. The button recomputes itself when the player's resources change or a new day begins, and
 * settles on one state that decides the badge, the video sign and the idle motion. A golden spin
 * goes before free ones in that choice. The small classes at the end hand out the button's
 * template for the map, the board and the end of a level, or null where it is switched off.
 */
#include "game/extras/wheel/SpinningWheelButtonController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/extras/wheel/SpinningWheelPopupController.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/dates/WallClock.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {
namespace {

using enum SpinningWheelVisualState;

constexpr float kWobble = 18;
constexpr float kNudge = 6;
constexpr float kHop = 0.2f;
constexpr float kMotionSeconds = 1.2f;
constexpr float kIdlePause = 4;

/// Opens once a session, when a spin waits.
class SpinningWheelPopupInserter : public PopupInserter {
public:
    explicit SpinningWheelPopupInserter(bool fastPlay) : _fastPlay(fastPlay) {}

private:
    bool IsNotReady() override { return !Service<SpinningWheelManager>().CanAutoSurfaceFreeSpinWheelPopup(_fastPlay); }

    void DisplayImpl() override {
        // The inserter may be gone before the popup is there.
        PushPopup(SpinningWheelPopupController::kTemplate, [self = Ref(this), fastPlay = _fastPlay](UIScreen& screen) {
            // The last argument marks a first show, which keeps the popup from spinning by itself.
            screen.Get<SpinningWheelPopupController>()->Init(SpinningWheelTrackingOpenSource::DailyTicket, fastPlay,
                                                             true);
            if (self)
                self->OnPopupCreated(screen);
        });
        // Written when the popup is asked for, not when it has arrived, so the mark is already
        // there while the popup is still loading.
        auto& saved = Service<SpinningWheelPlayerModel>();
        saved.LastAutomaticOpenSpinningWheelTimestamp = DateUtils::NowLocalTimestamp();
        saved.AutoOpenedThisSession = true;
    }

    bool _fastPlay;
};

bool IsButtonShown() {
    // A ticket of either kind or one finished tutorial is enough: a player without tickets who has
    // finished the free wheel's tutorial still sees the button.
    const auto& wheels = Service<SpinningWheelManager>();
    const auto& player = Service<PlayerModel>();
    return Service<SpinningWheelModel>().FreeSpinningButtonEnabled &&
           (LXResourcesUtils::GetResource(player, ResourceType::VIP_SPINNING_WHEEL_TICKET) > 0 ||
            LXResourcesUtils::GetResource(player, ResourceType::SPINNING_WHEEL_TICKET) > 0 ||
            wheels.IsPremiumWheelTutorialCompleted() || wheels.IsFreeWheelTutorialCompleted());
}

} // namespace

void SpinningWheelButtonController::OnCreate() {
    _button->Object().SetName("wheel_button"); // tutorials point at it
    // The same update hides and shows the button, so a first ticket can bring a hidden one back.
    const auto update = Bind<&SpinningWheelButtonController::UpdateStateVisible>(this);
    _subscriptions.push_back(Service<PlayerModel>().Resources().Modified.Subscribe(update));
    Service<WallClock>().OnNewDay.Add(update); // there are videos again
    UpdateStateVisible();
}

void SpinningWheelButtonController::UpdateStateVisible() {
    Object().SetActive(IsButtonShown());
    if (!Object().IsActive())
        return;
    auto& wheels = Service<SpinningWheelManager>();
    const auto free = GetVisualState(wheels.ActiveTheme());
    const bool isPremium = IsPremiumSpinAvailable();
    // The golden look also serves when nothing free is left and a golden wheel exists. The state
    // stays NO_MORE_SPINS then, so the badge is hidden. Without either theme the pointer is null
    // and the icon keeps its picture.
    const auto theme =
        isPremium || (free == NO_MORE_SPINS && wheels.VipTheme()) ? wheels.VipTheme() : wheels.ActiveTheme();
    if (theme && !theme->AssetWheelButtonIcon.empty())
        TextureLoadManager::LoadTexture(theme->AssetWheelButtonIcon, *_icon);
    // With 2 golden tickets and 3 free spins the button says 2, as the free ones are not added.
    // Without a golden spin, 1 ticket and 2 videos make 3.
    _state = isPremium ? READY_TO_PREMIUM_SPIN : free;
    _badge->SetActive(_state != NO_MORE_SPINS);
    _videoSign->SetActive(_state == WATCH_AD_TO_SPIN);
    if (isPremium)
        _quantity->SetLocalizedTextKey(LocalizeTextKey("vip_wheel_button_quantity_text")
                                           .AddParamValue(LXResourcesUtils::GetResource(
                                               Service<PlayerModel>(), ResourceType::VIP_SPINNING_WHEEL_TICKET)));
    else
        _quantity->SetTextValue(FreeSpinsLeft());
}

void SpinningWheelButtonController::OnAnimationFinished() {
    // A loop that still runs is kept, since a second one would move the same icon at the same
    // time.
    if (Object().IsActiveInHierarchy() && _idle.IsOver())
        _idle = StartRoutine(PlayIdleAnimation());
}

Routine SpinningWheelButtonController::PlayIdleAnimation() {
    // IdleMotion is asked anew in each round, so a changed state shows from the next motion on. A
    // round takes at least 1.2 + 4 = 5.2 seconds.
    while (true) {
        co_await IdleMotion();
        co_await Seconds(kIdlePause);
        // While the input counts as left alone, the next motion waits.
        co_await Until([] { return !Input::IsLeftAlone(); });
    }
}

/// The more there is to win, the livelier.
Tween SpinningWheelButtonController::IdleMotion() const {
    // A golden spin turns and swells the icon together, a free one just turns it, and a video
    // moves its sign instead. The other states get a turn of 6 in place of 18.
    switch (_state) {
    case READY_TO_PREMIUM_SPIN:
        return Sequence()
            .Append(Tween::PunchRotation(_icon, kWobble, kMotionSeconds))
            .Join(Tween::PunchScale(_icon, {kHop, kHop, 0}, kMotionSeconds, 4));
    case READY_TO_SPIN:
        return Tween::PunchRotation(_icon, kWobble, kMotionSeconds);
    case WATCH_AD_TO_SPIN:
        return Tween::PunchScale(_videoSign, {kHop, kHop, 0}, kMotionSeconds, 4);
    default:
        return Tween::PunchRotation(_icon, kNudge, kMotionSeconds, 4);
    }
}

void SpinningWheelButtonController::OnClick() {
    Audio::Play("btn_main");
    // The source is copied into the callback, which then does not need the button. Both flags are
    // false, so the popup may spin by itself if its settings allow that.
    PushAlone(SpinningWheelPopupController::kTemplate,
              UI::WithComponent<SpinningWheelPopupController>(
                  [source = _openSource](SpinningWheelPopupController& popup) { popup.Init(source, false, false); }));
}

void SpinningWheelButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("icon", _icon);
    fields.Required("badge", _badge);
    fields.Required("videoSign", _videoSign);
    fields.Required("quantity", _quantity);
    // SagaMap unless the template or SetEndLevelSource says otherwise.
    fields.Field("openSource", _openSource);
    fields.Operation<&SpinningWheelButtonController::OnClick>("Open", this);
}

// --- Places ----------------------------------------------------------------------------------------------------------

std::shared_ptr<Template> WheelButtonOnMap::MapWidget() const {
    return Resources::Require<Template>("SpinningWheel/map-button");
}

std::shared_ptr<Template> WheelButtonOnBoard::BoardWidget(const BaseBoardController& board) const {
    // The switch comes from the board's own globals, so it can differ between boards.
    return board.Globals().GetGlobal<bool>("show_spinning_wheel_on_board")
               ? Resources::Require<Template>("SpinningWheel/board-button")
               : nullptr;
}

std::shared_ptr<Template> WheelButtonAfterLevel::EndLevelWidget(const BaseBoardController&) const {
    // The map's template again; SetEndLevelSource is what tells the two places apart in tracking.
    return Service<SpinningWheelModel>().ShowButtonAtEndLevel ? Resources::Require<Template>("SpinningWheel/map-button")
                                                              : nullptr;
}

std::shared_ptr<PopupInserter> WheelPopups::CreateInserter(AutoPopup kind, bool fastPlay) {
    return kind == AutoPopup::SpinningWheel ? std::make_shared<SpinningWheelPopupInserter>(fastPlay) : nullptr;
}

} // namespace Lexmoor
