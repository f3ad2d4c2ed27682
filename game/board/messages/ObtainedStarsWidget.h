#pragma once

#include "game/board/Forward.h"

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <string>

namespace Lexmoor {

/// A banner that slides up and counts the stars of a world.
class ObtainedStarsWidget : public Component {
public:
    void Init(int level, bool isDailyPuzzle);
    void UpdateLabel();
    /// Counts one, and leaves after a while.
    void StarObtained();
    void AppearAnimation();
    void DisappearAnimation();
    SceneObject* StarContainer() const { return _starContainer; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowStar(bool isFull);

    Ref<SceneObject> _mainContainer;
    Ref<SceneObject> _positionGuide;
    Ref<SceneObject> _starContainer;
    Ref<SceneObject> _starIcon;
    Ref<SceneObject> _emptyStarIcon;
    Ref<Text> _textLabel;

    std::string _city;
    int _obtainedStars = 0;
    Vector2 _closedPosition;
    Vector2 _openPosition;
};

} // namespace Lexmoor
