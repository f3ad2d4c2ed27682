#pragma once

#include "game/board/screen/BoardNeighbours.h"

#include "engine/animation/Tween.h"

namespace Lexmoor {

class CounterComponent;
class WordRowFeature;

/// The button beside the wheel that opens WordRow: with the number of words to guess, or the time until the next one.
class WordRowWidgetController : public Component, public IBoardWidget {
public:
    static constexpr const char* kTemplate = "word_row/WordRowWidget";

    void Init(BaseBoardController& board) override;
    void OnLevelIntroCompleted() override;
    void OnPressed();

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;

private:
    void UpdateVisibility();
    void UpdateData();
    Routine FollowWords();
    void PlayArrow();

    Ref<Image> _icon;
    Ref<SceneObject> _badge;
    Ref<Text> _amount;
    Ref<CounterComponent> _time;
    Ref<SceneObject> _arrow;

    WordRowFeature* _feature = nullptr;
    Ref<BaseBoardController> _board;
    std::string _shownIcon;
    int _shownWords = 0;
    bool _isLevelThere = false;
};

} // namespace Lexmoor
