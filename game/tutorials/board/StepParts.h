#pragma once

// What the board's tutorials show things with.

#include "game/board/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace Lexmoor {

/// Holds parts of the board in front of a tutorial's shade, each in a copy of its parent's rectangle: so its anchors
/// and motions mean what they did, also when the window changes.
class Spotlight : public Component {
public:
    /// In front of what was lifted before. One that is here already stays as it is.
    void Lift(SceneObject& object);
    void Lift(const std::vector<Ref<Tile>>& tiles);
    void Lift(const LetterSelector& wheel);
    /// What somebody else has moved or destroyed meanwhile is left alone.
    void PutAllBack();

    void OnLateUpdate() override;

private:
    struct Lifted {
        Ref<SceneObject> Object;
        Ref<SceneObject> Parent;
        size_t SiblingIndex;
        Ref<SceneObject> StandIn;

        void FollowParent() const;
    };

    std::vector<Lifted> _lifted;
};

/// Lies on its target, with an arrow that swings.
class TutorialPointer : public Component {
public:
    /// Hidden while the target is.
    void PointAt(SceneObject* target);
    void StartArrow();
    void StopArrow();

    void VisitFields(FieldVisitor& fields) override;
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    Ref<Image> _arrow;
    Vector2 _movement{0, 36};
    float _duration = 1;
    float _delay = 0.2f;

    Ref<SceneObject> _target;
    Tween _start;
};

/// Dashes from letter to letter of a word on the wheel.
class WordGuide : public Component {
public:
    /// In place of the former word's. Gives the letters' places, in its own space.
    std::vector<Vector2> Draw(const LetterSelector& wheel, const std::string& word);
    /// On the last dash, if there is one.
    void AddArrowhead();

    /// Where the dashes between two letters lie; they keep a step away from both.
    static std::vector<Vector2> DashesBetween(Vector2 from, Vector2 to, float step);

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<Vector2> PathOf(const LetterSelector& wheel, const std::string& word) const;

    Ref<SceneObject> _lineTemplate;
    std::vector<Ref<SceneObject>> _lines;
};

} // namespace Lexmoor
