#pragma once

#include "game/board/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"

#include <string>

namespace Lexmoor {

class PulseButtonEffect;

struct LetterColors {
    Color NormalText;
    Color SelectedText;
    Color SelectedBackground;
};

/// A letter on the wheel. Its object is named as the letter.
class LetterBox : public Component {
public:
    const std::string& Letter() const;
    void SetLetter(const std::string& letter);
    const LetterColors& Colors() const { return _colors; }
    void SetColors(const LetterColors& colors);
    Text& Label() const;
    /// Fits the letter into its room on the wheel, up to a size that still looks like a letter.
    void ScaleToSize(Vector2 size);
    /// How far from its centre a finger is on it, in the units of its parent.
    float Radius() const;

    bool IsSelected() const { return _selectionMark->IsActive(); }
    void Select();
    void Deselect();
    /// A selected letter nods at a word, or shakes its head.
    void ReactTo(WordValidationResult result);

    /// Where it stands, or will when it has moved.
    Vector2 Place() const { return _place; }
    void SetPlace(Vector2 localPosition);
    Tween MoveTo(Vector2 localPosition);
    /// Shrinks away in a puff.
    Tween Remove();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _label;
    Ref<SceneObject> _selectionMark;
    Ref<Image> _selectedBackground;
    Ref<PulseButtonEffect> _pulse;
    std::shared_ptr<Template> _explosionFx;
    float _largestSize = 200;

    LetterColors _colors;
    Vector2 _place;
    Tween _reaction;
};

} // namespace Lexmoor
