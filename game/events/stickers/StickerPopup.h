#pragma once

#include "game/events/stickers/Stickers.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class RewardsWidget;
class UIGrayscaleController;

/// A sticker from near: what it asks for, or what there is to know about its place. One that is ready opens here.
class StickerPopup : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "DailyPuzzles/StickerPopup";

    void Init(const StickerModel& sticker, int index, Callback<> onClose);
    void Close();
    void CloseScreen() override { Close(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void SetLockedState();
    void SetUnlockedState();
    void Unlock(int index);
    void OnUnlocked(int index);

    Ref<LocalizedTextBase> _placeName;
    Ref<Image> _picture;
    Ref<UIGrayscaleController> _gray;
    Ref<CanvasGroup> _lockedContainer;
    Ref<LocalizedTextBase> _unlockText;
    Ref<RewardsWidget> _reward;
    Ref<CanvasGroup> _unlockedContainer;
    Ref<LocalizedTextBase> _curiosityText;
    float _fadeDuration = 1;

    const StickerModel* _sticker = nullptr;
    Callback<> _onClose;
};

} // namespace Lexmoor
