/*
 * Puts a portrait, a picture, a reward box with a countdown, or an error text on the plain dialog.
 * Each spawn function hands a template and the caller's callback to `PushPopup`; the callback then
 * fills the popup through setters that can be chained. `VisitFields` ties the members to names in
 * the template: the setters test what is read with `Field` for null, but use what is read with
 * `Required` directly. Portraits, bundle pictures and reward boxes may arrive after their setter
 * has returned, so those setters only start the work.
 */
#include "game/ui/popups/ConfirmationVariants.h"

#include "game/contracts/social/SocialData.h"
#include "game/ui/Avatars.h"
#include "game/ui/RewardBoxes.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/ShownName.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

using ScreenTemplate = std::shared_ptr<Template>;

ScreenTemplate Load(const char* path) { return Resources::Require<Template>(path); }

} // namespace

ScreenTemplate ConfirmationAvatarPopupController::LoadTemplate() { return Load("ConfirmationAvatarPopup"); }
ScreenTemplate ConfirmationAvatarPopupController::LoadNeutralTemplate() {
    return Load("NeutralConfirmationAvatarPopup");
}
void ConfirmationAvatarPopupController::SpawnPopup(Callback<ConfirmationAvatarPopupController&> onCreated) {
    PushPopup<ConfirmationAvatarPopupController>(LoadTemplate(), onCreated);
}

// The name is set at once, the portrait object is switched on only when its load ends without an
// error. With no loader service the name still shows and the portrait object stays as it was.
ConfirmationAvatarPopupController& ConfirmationAvatarPopupController::SetAvatar(const SocialData& socialData) {
    if (_name)
        ShowName(*_name, socialData.Name);
    // The callback keeps its own copy of the reference instead of `this`, because the popup may be
    // gone by the time the load ends. That is what the test of `portrait` is for.
    if (auto* avatars = FindService<IAvatarLoader>())
        avatars->LoadRankingAvatar(*_userPortrait, socialData, [portrait = _userPortrait](const ErrorPtr& error) {
            if (portrait && ErrorHandling::Error::IsNullOrEmpty(error))
                portrait->Object().SetActive(true);
        });
    return *this;
}

void ConfirmationAvatarPopupController::VisitFields(FieldVisitor& fields) {
    ConfirmationPopupController::VisitFields(fields);
    fields.Field("name", _name);
    fields.Required("userPortrait", _userPortrait);
}

ScreenTemplate ConfirmationImagePopupController::LoadTemplate() { return Load("ConfirmationImagePopup"); }
void ConfirmationImagePopupController::SpawnPopup(Callback<ConfirmationImagePopupController&> onCreated) {
    PushPopup<ConfirmationImagePopupController>(LoadTemplate(), onCreated);
}

ConfirmationImagePopupController& ConfirmationImagePopupController::SetSprite(std::shared_ptr<Sprite> sprite) {
    if (sprite) {
        // Cancelled first, or a bundle picture still on its way could arrive later and replace
        // this sprite. With a null sprite nothing is cancelled, so a running load goes on.
        TextureLoadManager::CancelLoad(*_image);
        _image->SetSprite(std::move(sprite));
        _image->SetEnabled(true);
    }
    return *this;
}

ConfirmationImagePopupController& ConfirmationImagePopupController::SetSprite(const std::string& path) {
    // A path that gives no sprite ends in the null test of the other overload, so the old picture
    // stays.
    return SetSprite(Resources::Load<Sprite>(path));
}

ConfirmationImagePopupController&
ConfirmationImagePopupController::SetSpriteFromBundle(const std::string& assetBundleImage) {
    // `ShowSpinner` before `::` names a type: the lookup there skips functions, so the inherited
    // `ShowSpinner(bool)` does not get in the way.
    TextureLoadManager::LoadTexture(assetBundleImage, *_image, {.Spinner = ShowSpinner::TRUE});
    return *this;
}

void ConfirmationImagePopupController::VisitFields(FieldVisitor& fields) {
    ConfirmationPopupController::VisitFields(fields);
    fields.Required("image", _image);
}

ScreenTemplate ConfirmationRewardPopupController::LoadTemplate() { return Load("ConfirmationRewardPopup"); }
ScreenTemplate ConfirmationRewardPopupController::LoadAdTemplate() { return Load("ConfirmationRewardAdPopup"); }
void ConfirmationRewardPopupController::SpawnPopup(Callback<ConfirmationRewardPopupController&> onCreated) {
    PushPopup<ConfirmationRewardPopupController>(LoadTemplate(), onCreated);
}
void ConfirmationRewardPopupController::SpawnAdPopup(Callback<ConfirmationRewardPopupController&> onCreated) {
    PushPopup<ConfirmationRewardPopupController>(LoadAdTemplate(), onCreated);
}

ConfirmationRewardPopupController&
ConfirmationRewardPopupController::SetRewardVisualId(const std::string& rewardVisualId) {
    if (_skeletalController) {
        // Added before `Init`, so a load that ends within that call is heard too.
        _skeletalController->SkeletalAnimationLoaded.Add(Bind<&ConfirmationRewardPopupController::OnBoxLoaded>(this));
        _skeletalController->Init(rewardVisualId, false, true);
    }
    return *this;
}

// Reached only through the event, so `_skeletalController` was there when the handler was added.
// The handler takes itself off again; for this to work, `Bind` must be given the same method and
// object as in `SetRewardVisualId`. The idle animation follows 0.2 seconds later.
void ConfirmationRewardPopupController::OnBoxLoaded() {
    _skeletalController->SetScale(0.5f);
    _skeletalController->SkeletalAnimationLoaded.Remove(Bind<&ConfirmationRewardPopupController::OnBoxLoaded>(this));
    Sequence(this).Wait(0.2f).Call([this] { _skeletalController->PlayIdleOnce(); });
}

ConfirmationRewardPopupController& ConfirmationRewardPopupController::HideTimer() {
    if (_timer)
        _timer->Object().SetActive(false);
    return *this;
}

ConfirmationRewardPopupController& ConfirmationRewardPopupController::SetupTimerWithDuration(std::int64_t duration,
                                                                                             bool closeOnEnd) {
    // With no timer in the template `closeOnEnd` has no effect either, and the popup waits for the
    // player.
    if (!_timer)
        return *this;
    // Added before the countdown is set up, so a duration that is already over can still close the
    // popup.
    if (closeOnEnd)
        _timer->OnTimeEnded.Add(Bind<&ConfirmationRewardPopupController::Close>(this));
    _timer->SetUpWithDuration(duration, true, CounterComponent::DisplayType::SHORT);
    return *this;
}

void ConfirmationRewardPopupController::VisitFields(FieldVisitor& fields) {
    ConfirmationPopupController::VisitFields(fields);
    fields.Required("panel", _panel);
    fields.Field("skeletalController", _skeletalController);
    fields.Field("timer", _timer);
}

ScreenTemplate NiceErrorPopupController::LoadTemplate() { return Load("NiceErrorPopup"); }
void NiceErrorPopupController::SpawnPopup(Callback<NiceErrorPopupController&> onCreated) {
    PushPopup<NiceErrorPopupController>(LoadTemplate(), onCreated);
}

NiceErrorPopupController& NiceErrorPopupController::Init(const ErrorHandling::Error& error, Callback<> onClosePopup) {
    return Show(error.ToString(), onClosePopup);
}

// The player reads fixed connection texts. The error itself goes to the debug label, where there
// is one, and to the log.
NiceErrorPopupController& NiceErrorPopupController::Show(const std::string& error, const Callback<>& onClosePopup) {
    if (_buttonExtraInfo)
        _buttonExtraInfo->SetActive(false);
    // The texts come first, because setting them puts the popup back to one plain closing button.
    // The same callback serves confirm and cancel, so the caller hears of either answer. The chain
    // goes on as the plain dialog, which is why `*this` is returned separately.
    SetTitleAndDescription("connection_error_title", "connection_error_desc")
        .SetConfirmationCallback(onClosePopup, "connection_error_button")
        .SetCancelCallback(onClosePopup);
    if (_debugLabel)
        _debugLabel->SetPlainText(error);
    Log::e("NiceErrorPopup: " + error);
    return *this;
}

void NiceErrorPopupController::ToggleDebugInfo() {
    // Asks for the state in the hierarchy, not the object's own: under a hidden parent it counts
    // as hidden, and the toggle switches it on.
    if (_debugObject)
        _debugObject->SetActive(!_debugObject->IsActiveInHierarchy());
}

void NiceErrorPopupController::VisitFields(FieldVisitor& fields) {
    ConfirmationPopupController::VisitFields(fields);
    fields.Field("buttonExtraInfo", _buttonExtraInfo);
    fields.Field("debugObject", _debugObject);
    fields.Field("debugLabel", _debugLabel);
    fields.Operation<&NiceErrorPopupController::ToggleDebugInfo>("ToggleDebugInfo", this);
}

} // namespace Lexmoor
