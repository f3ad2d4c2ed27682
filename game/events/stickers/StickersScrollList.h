#pragma once

#include "game/events/stickers/Stickers.h"
#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

class UIGrayscaleController;

/// One sticker of the row.
class StickerController : public Component {
public:
    void UpdateView(const StickerModel& sticker, int index);
    void OnStickerClicked();

    void VisitFields(FieldVisitor& fields) override;

private:
    void PlayReadyAnimation();

    Ref<LocalizedTextBase> _name;
    Ref<Text> _starCount;
    Ref<SceneObject> _lockMark;
    // The footers. One of them shows.
    Ref<SceneObject> _locked;
    Ref<SceneObject> _ready;
    Ref<SceneObject> _unlocked;
    Ref<Image> _picture;
    Ref<UIGrayscaleController> _gray;
    Ref<SceneObject> _readyFx;

    const StickerModel* _sticker = nullptr;
    int _index = 0;
    Tween _readyAnimation;
};

/// All stickers side by side, and how many are open.
class StickersScrollList : public RecyclingList {
public:
    void UpdateView();

    void VisitFields(FieldVisitor& fields) override;
    /// The next sticker stands in the middle.
    void OnStart() override;

private:
    void Fill(SceneObject& row, int index) override;

    Ref<LocalizedTextBase> _title;
};

} // namespace Lexmoor
