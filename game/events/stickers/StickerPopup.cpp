/*
 * Shows a single sticker with one of two containers: cost and reward while it is locked, the
 * description once it is open. Init picks the look from StateOfSticker. A ready sticker fades from
 * the first container to the second, and only when the fade is over is it recorded as unlocked and
 * its reward given. Closing tells the caller, then removes the popup.
 */
#include "game/events/stickers/StickerPopup.h"

#include "game/model/player/PlayerModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceWidgets.h"

#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void StickerPopup::Init(const StickerModel& sticker, int index, Callback<> onClose) {
    // Only a pointer is kept, and OnUnlocked reads it after the fade, so the sticker must outlive
    // the popup.
    _sticker = &sticker;
    _onClose = std::move(onClose);
    _placeName->SetTextValue(ToUpper(LocalizeTextKey(sticker.Title()).Localize()));
    TextureLoadManager::LoadTexture(sticker.TextureId, *_picture);
    switch (StateOfSticker(Service<PlayerModel>(), sticker, index)) {
    case StickerState::Locked:
        return SetLockedState();
    case StickerState::Unlocked:
        return SetUnlockedState();
    case StickerState::Ready:
        return Unlock(index);
    }
}

void StickerPopup::SetLockedState() {
    _lockedContainer->Object().SetActive(true);
    _unlockedContainer->Object().SetActive(false);
    _gray->SetGrayMaterialEnabled(true);
    _unlockText->SetLocalizedTextKey(
        LocalizeTextKey("curiosities_unlock").AddParamText(std::to_string(_sticker->Cost)));
    // The widget gets a copy, so nothing it does to the pool reaches the shared sticker.
    ResourcePool reward = _sticker->Reward;
    _reward->Init(reward); // its pieces are drawn when it is given
}

void StickerPopup::SetUnlockedState() {
    _lockedContainer->Object().SetActive(false);
    _unlockedContainer->Object().SetActive(true);
    _gray->SetGrayMaterialEnabled(false);
    _curiosityText->SetTextKey(_sticker->Description());
}

void StickerPopup::Unlock(int index) {
    // Both looks are filled in first, the locked one with cost and reward, the open one with its
    // description and the colored picture. The second call hides the locked container, so it is
    // switched on again, while the other starts transparent.
    SetLockedState();
    SetUnlockedState();
    _lockedContainer->Object().SetActive(true);
    _unlockedContainer->SetAlpha(0);
    Audio::Play("btn_main");
    Audio::Play("btn_star_on");
    // The steps run one after the other: with a fade duration of 1, the old container is gone
    // after one second, the new one is there after two, and then OnUnlocked runs.
    Sequence(this)
        .Append(Tween::FadeTo(_lockedContainer, 0, _fadeDuration))
        .Append(Tween::FadeTo(_unlockedContainer, 1, _fadeDuration))
        .Call([this, index] { OnUnlocked(index); })
        .SetId("TransitionToAnimalUnlock");
}

void StickerPopup::OnUnlocked(int index) {
    // The container is already transparent; switching it off leaves the same objects active as
    // SetUnlockedState does.
    _lockedContainer->Object().SetActive(false);
    Service<PlayerModel>().SetLastStickerUnlocked(index);
    RewardsAnimationConfig config(_sticker->Reward, "1", Tracking::CategoryCuriosities, _sticker->Id);
    config.OpenBoxAutomatically = true;
    Service<IRewardsAnimationManager>().GiveReward(config);
}

void StickerPopup::Close() {
    Audio::Play("btn_close");
    // The callback runs while the popup still exists. Popping comes last, so no member is touched
    // after it.
    _onClose();
    PopPopup(*this);
}

void StickerPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("placeName", _placeName);
    fields.Required("picture", _picture);
    fields.Required("gray", _gray);
    fields.Required("lockedContainer", _lockedContainer);
    fields.Required("unlockText", _unlockText);
    fields.Required("reward", _reward);
    fields.Required("unlockedContainer", _unlockedContainer);
    fields.Required("curiosityText", _curiosityText);
    fields.Field("fadeDuration", _fadeDuration);
    fields.Operation<&StickerPopup::Close>("Close", this);
}

} // namespace Lexmoor
