/*
 * Shows the sticker collection as a recycling row and opens a popup for the sticker that is
 * clicked. The list writes its title and tells its base class how many rows there are; Fill then
 * hands a sticker and its index to the row's controller, which draws it according to the player's
 * progress. The popup receives a callback that refreshes the whole list on closing, so a sticker
 * unlocked there looks open here too.
 */
#include "game/events/stickers/StickersScrollList.h"

#include "game/events/stickers/StickerPopup.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

const std::vector<StickerModel>& Stickers() { return Service<StickersModelCollection>().StickersCollection(); }

} // namespace

// A sticker -----------------------------------------------------------------------------------------------------------

void StickerController::UpdateView(const StickerModel& sticker, int index) {
    // Rows are reused for other stickers, so every part is set for every state, and nothing may be
    // left over from the sticker shown before. Pointer and index are kept for the click.
    _sticker = &sticker;
    _index = index;
    const auto& player = Service<PlayerModel>();
    const StickerState state = StateOfSticker(player, sticker, index);
    _name->SetTextKey(sticker.Title());
    _starCount->SetText(std::to_string(sticker.Cost));
    TextureLoadManager::ReplaceTexture(sticker.TextureId, *_picture);
    _locked->SetActive(state == StickerState::Locked);
    _ready->SetActive(state == StickerState::Ready);
    _unlocked->SetActive(state == StickerState::Unlocked);
    // The lock mark goes by another rule than the footers: it stays on a ready sticker too,
    // because that one opens only in the popup.
    _lockMark->SetActive(state != StickerState::Unlocked);
    _gray->SetGrayMaterialEnabled(state == StickerState::Locked);
    _readyFx->SetActive(state == StickerState::Ready && player.Settings.VisualEffectsEnabled);

    // Stops the shaking that an earlier sticker or state may have left on this row. A shake can be
    // cut off away from its center, so the picture is put back as well.
    std::exchange(_readyAnimation, {}).Kill();
    _picture->GetTransform().SetAnchoredPosition({});
    if (state == StickerState::Ready)
        PlayReadyAnimation();
}

void StickerController::PlayReadyAnimation() {
    // Rests for one second and shakes for one, over and over. The handle is kept so that
    // UpdateView can end it.
    _readyAnimation = Sequence(this)
                          .Wait(1)
                          .Append(Tween::ShakePosition(_picture, {10, 10}, 1))
                          .SetLoops(kForever)
                          .RestWhenLeftAlone()
                          .SetId("StickerReadyToClaim");
}

void StickerController::OnStickerClicked() {
    Audio::Play("btn_close");
    // Holds the list and not this row, which may show another sticker by the time the popup
    // closes. The list is tested then, as there may be none.
    const auto refresh = [list = Ref(Object().GetInParents<StickersScrollList>())] {
        if (list)
            list->UpdateView();
    };
    // Sticker and index are captured as they are now, so a later reuse of the row can't change
    // what the popup shows.
    PushPopup<StickerPopup>(StickerPopup::kTemplate, [&sticker = *_sticker, index = _index, refresh](
                                                         StickerPopup& popup) { popup.Init(sticker, index, refresh); });
}

void StickerController::VisitFields(FieldVisitor& fields) {
    fields.Required("name", _name);
    fields.Required("starCount", _starCount);
    fields.Required("lockMark", _lockMark);
    fields.Required("locked", _locked);
    fields.Required("ready", _ready);
    fields.Required("unlocked", _unlocked);
    fields.Required("picture", _picture);
    fields.Required("gray", _gray);
    fields.Required("readyFx", _readyFx);
    fields.Operation<&StickerController::OnStickerClicked>("OnStickerClicked", this);
}

// The row -------------------------------------------------------------------------------------------------------------

void StickersScrollList::OnStart() {
    RecyclingList::OnStart();
    UpdateView();
    // The jump comes after UpdateView, which sets the number of rows it moves among.
    JumpTo(Service<PlayerModel>().NextStickerToUnlock, 0.5f, 0.5f);
}

void StickersScrollList::UpdateView() {
    // The index of the next sticker is also the number of open ones: at 3, the stickers 0, 1 and 2
    // are open.
    const int open = Service<PlayerModel>().NextStickerToUnlock, all = static_cast<int>(Stickers().size());
    _title->SetLocalizedTextKey(LocalizeTextKey("curiosity_collection_title")
                                    .AddParamText(std::to_string(open))
                                    .AddParamText(std::to_string(all)));
    Reset(all);
}

void StickersScrollList::Fill(SceneObject& row, int index) {
    // The index must lie within the collection, as at() throws otherwise. UpdateView keeps to this
    // by passing the collection's size to Reset.
    row.Get<StickerController>()->UpdateView(Stickers().at(index), index);
}

void StickersScrollList::VisitFields(FieldVisitor& fields) {
    // The base class has fields of its own, which would stay unvisited without this call.
    RecyclingList::VisitFields(fields);
    fields.Required("title", _title);
}

} // namespace Lexmoor
