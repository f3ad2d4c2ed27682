/*
 * Shows a menu button as open or locked and plays its unlocking once that is due.
 * `GameTypeButtonImpl` answers for the feature and `GameTypeButtonVisualsController` draws the
 * answers. `OnClick`, `SetUnlockTid` and `OnEnable` all pass through `Init`, which links the two
 * on its first run and subscribes to whatever should refresh the button. Each refresh ends in the
 * controller's `UpdateVisualState`, which sets the look at once or leaves the change to the
 * `Unlock` routine.
 */
#include "game/ui/buttons/GameTypeButton.h"

#include "game/model/dates/WallClock.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/loading/SkeletalAnimationController.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/effects/Figure.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Lexmoor {
namespace {

constexpr float kDelayUnlockTime = 1;

// Accepts null, for parts that a button may lack.
void Show(SceneObject* object, bool isShown) {
    if (object)
        object->SetActive(isShown);
}

} // namespace

void GameTypeButtonImpl::Init() {
    // The flag is set before the work, so an `InitImpl` that calls `UpdateVisualState` doesn't
    // start `Init` over again.
    if (std::exchange(_initialized, true))
        return;
    _visualStateController = Get<GameTypeButtonVisualsController>();
    _visualStateController->Init(*this);
    // Drops handlers added earlier, leaving `OnClick` as the one answer to a tap.
    _visualStateController->Button()->clicked.RemoveAll();
    _visualStateController->Button()->clicked.Add(Bind<&GameTypeButtonImpl::OnClick>(this));
    if (auto* screen = Object().GetInParents<UIScreen>())
        for (auto* isBack : {&screen->Shown, &screen->Uncovered})
            isBack->Add(Bind(this, [this](UIScreen&) { UpdateVisualState(); }));
    Service<WallClock>().OnNewDay.Add(Bind<&GameTypeButtonImpl::UpdateVisualState>(this));
    // Comes last, so the derived class finds the controller ready.
    InitImpl();
}

void GameTypeButtonImpl::OnClick() {
    Init();
    OnClickImpl();
}

void GameTypeButtonImpl::SetUnlockTid(const std::string& tid, int value) {
    Init();
    _visualStateController->SetUnlockTid(tid, value);
}

void GameTypeButtonImpl::OnEnable() { UpdateVisualState(); }

void GameTypeButtonImpl::UpdateVisualState() {
    Init();
    _visualStateController->UpdateVisualState();
}

void GameTypeButtonVisualsController::Init(GameTypeButtonImpl& buttonImpl) {
    _buttonImpl = &buttonImpl;
    _visualComponents.clear();
    // Inactive parts are collected too, since `SetLook` may switch them on later. Layout elements
    // count as visible parts, so that a hidden button can give up its place in the layout.
    for (Component* part : Object().GetAllInChildren<Component>(Search::WithInactive))
        if (part->To<Image>() || part->To<Figure>() || part->To<LayoutElement>())
            _visualComponents.push_back(part);
}

void GameTypeButtonVisualsController::UpdateVisualState() {
    if (!_buttonImpl)
        return;
    const bool isOpen = _buttonImpl->IsGameTypeActive() && _buttonImpl->IsGameTypeUnlocked();
    // An object that isn't active gets the open look right away; the animation stays due for a
    // later refresh.
    const bool opensNow = isOpen && _buttonImpl->MustDisplayUnlockAnimation() && Object().IsActiveInHierarchy();
    // While the opening is due the button still looks locked and can't be tapped. It is visible
    // even with `_hideWhenLocked`, because the feature itself is open by then.
    SetLook(isOpen && !opensNow);
    SetVisible(isOpen || !_hideWhenLocked);
    if (!opensNow)
        _unlocking.Stop();
    else if (_unlocking.IsOver())
        _unlocking = StartRoutine(Unlock());
}

Routine GameTypeButtonVisualsController::Unlock() {
    co_await Seconds(kDelayUnlockTime);
    // Where it can be seen. A lesson may point at the button, and would wait for it.
    co_await Until([screen = Ref(Object().GetInParents<UIScreen>())] {
        // A button outside any screen doesn't wait.
        return !screen || UI::Screens().TopScreen() == screen || Service<Tutorial::ITutorialManager>().HasActive();
    });
    Audio::Play("sfx_region_unlocked");
    if (_unlockSkeletal) {
        _unlockSkeletal->SkeletalObject().SetActive(true);
        co_await _unlockSkeletal->Play("GameTypeButton::Unlock").DoAnimation("opening").WaitForCompletion();
    }
    // Cleared only after the animation, so an opening that is stopped halfway is still due at the
    // next refresh.
    _buttonImpl->SetMustDisplayUnlockAnimation(false);
    // Set directly: with the flag cleared, `UpdateVisualState` would reach `_unlocking.Stop()`
    // while this routine is still running.
    SetLook(true);
    SetVisible(true);
}

void GameTypeButtonVisualsController::SetLook(bool active) {
    _button->SetInteractable(active);
    Show(_alertIcon, active && _buttonImpl->MustDisplayAlertIcon());
    // A locked button counts as 0, which hides the number: 3 shows "3" when open and nothing when
    // locked.
    const int number = active ? _buttonImpl->MustDisplayAlertNumber() : 0;
    Show(_alertNumberIcon, number > 0);
    if (_alertNumberText && number > 0)
        Locale::TextLabelExtensions::Set(*_alertNumberText, std::to_string(number));
    // The skeleton doubles as the lock of the inactive look, and `Unlock` then plays its opening.
    if (_unlockSkeletal)
        _unlockSkeletal->SkeletalObject().SetActive(!active);

    if (_buttonImage) {
        // Without a sprite for this state the present one stays, and the color alone tells the
        // states apart.
        if (const auto& sprite = active ? _enabledButtonSprite : _disabledButtonSprite)
            _buttonImage->SetSprite(sprite);
        _buttonImage->SetColor(active ? _enabledVisualColor : _disabledVisualColor);
    }
    for (const Ref<Text>& text : _texts)
        text->SetColor(active ? _enabledTextColor : _disabledTextColor);
    for (SceneObject* object : _visibleObjectsWhenEnabled)
        Show(object, active);
    for (SceneObject* object : _visibleObjectsWhenDisabled)
        Show(object, !active);
}

// Switches parts off rather than the object, which must stay active: `UpdateVisualState` starts an
// opening only on an active object.
void GameTypeButtonVisualsController::SetVisible(bool visible) {
    for (Component* part : _visualComponents)
        if (part)
            part->SetEnabled(visible);
}

void GameTypeButtonVisualsController::SetUnlockTid(const std::string& tid, int minLevel) {
    if (!_unlockText)
        return;
    // The level is compared at the time of this call only. With `minLevel` 12, a player at level 9
    // sees the text with "12" filled in, and at 12 the text is hidden.
    if (Service<IPlayerData>().Level() >= minLevel)
        _unlockText->Object().SetActive(false);
    else
        _unlockText->SetLocalizedTextKey(LocalizeTextKey(tid).AddParamText(std::to_string(minLevel)));
}

void GameTypeButtonVisualsController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("hideWhenLocked", _hideWhenLocked);
    // Only the button must be there. The other single parts may be left empty, so their uses check
    // for null.
    fields.Required("button", _button);
    fields.Field("buttonImage", _buttonImage);
    fields.Field("texts", _texts);
    fields.Field("visibleObjectsWhenEnabled", _visibleObjectsWhenEnabled);
    fields.Field("visibleObjectsWhenDisabled", _visibleObjectsWhenDisabled);
    fields.Field("alertIcon", _alertIcon);
    fields.Field("alertNumberIcon", _alertNumberIcon);
    fields.Field("alertNumberText", _alertNumberText);
    fields.Field("unlockSkeletal", _unlockSkeletal);
    fields.Field("unlockText", _unlockText);
    fields.Field("enabledVisualColor", _enabledVisualColor);
    fields.Field("disabledVisualColor", _disabledVisualColor);
    fields.Field("enabledTextColor", _enabledTextColor);
    fields.Field("disabledTextColor", _disabledTextColor);
    fields.Field("enabledButtonSprite", _enabledButtonSprite);
    fields.Field("disabledButtonSprite", _disabledButtonSprite);
}

} // namespace Lexmoor
