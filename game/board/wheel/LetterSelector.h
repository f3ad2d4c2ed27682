#pragma once

// The wheel: the finger joins its letters, and the word is judged when it is lifted.

#include "game/board/wheel/LetterBox.h"
#include "game/board/wheel/WheelGesture.h"

#include "engine/ui/input/Handlers.h"

namespace Lexmoor {

class LineDrawer;

class LetterSelector : public Component, public IPointerDownHandler {
public:
    Event<> OnInputStart;
    /// It ended without a word.
    Event<> OnInputDropped;
    Event<> LettersCreated;
    Event<> LettersDestroyed;

    /// The wheel takes no input until it is enabled.
    void Init(const LevelModel& level, BaseBoardController& board);
    /// Whether a finger may begin a word. One that is under way is still written to its end.
    bool Enabled() const { return _takesInput; }
    void SetInputEnabled(bool isEnabled);
    /// Looks switched off: it will be a while before it takes input again.
    void ShowHeld(bool isHeld);
    /// The finger is down.
    bool IsListening() const { return _isListening; }
    /// Forgets the letters that it has selected.
    void DropSwipe();

    void Shuffle();
    /// One box for each letter; the others close ranks.
    void RemoveLetters(const std::vector<std::string>& letters);

    /// From the top, counter-clockwise.
    const std::vector<Ref<LetterBox>>& LetterBoxes() const { return _letterBoxes; }
    /// The first with this letter, or none.
    LetterBox* FindLetterBox(const std::string& letter) const;
    WordPreview& Preview() const;
    /// Plate, letters, cover and preview, from the back to the front.
    std::vector<SceneObject*> SwipeParts() const;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnPointerDown(PointerData& pointer) override;

private:
    void ShowColors(const LevelModel& level);
    void CreateLetters(const std::vector<std::string>& letters);
    WheelLayout Layout(size_t letterCount) const;
    void MoveLettersToTheirPlaces();

    Vector2 OnWheel(Vector2 pixel) const;
    void Follow(const Touch& finger);
    void SetListening(bool isListening);
    void ShowCover();
    void OnSelected(size_t index);
    void OnDeselected(size_t index);
    /// Has the word judged. With fewer letters than these nobody has written one.
    void EndInput(size_t fewestLetters);
    void ClearSelectedLetters(bool cleanPreview);
    void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word);

    Ref<SceneObject> _letters;
    std::shared_ptr<Template> _letterTemplate;
    Ref<LineDrawer> _lineDrawer;
    Ref<WordPreview> _wordPreview;
    Ref<Image> _background;
    /// Covers the wheel while it takes no input and no finger is on it.
    Ref<SceneObject> _cover;
    Ref<SceneObject> _shade;
    std::vector<Ref<Button>> _shuffleButtons;
    std::shared_ptr<Sprite> _normalBackground;
    std::shared_ptr<Sprite> _bombBackground;
    Color _backgroundColor = kWhite;
    Color _bombBackgroundColor = kBlack;
    LetterColors _bombColors{kWhite, kWhite, {0.22f, 0.76f, 0.26f, 1}};
    /// In radii of a letter.
    float _reach = 1;

    Ref<BaseBoardController> _board;
    LetterColors _colors;
    std::vector<Ref<LetterBox>> _letterBoxes;
    WheelGesture _gesture;
    bool _takesInput = false;
    bool _isListening = false;
    float _overtime = 0;                       // for the word that is under way while the wheel takes no new one
    int _finger = 0;                           // that writes the word
    std::optional<std::string> _submittedWord; // while it is judged
    Tween _moving;
    Subscription _validated;
};

/// On the wheel's container, which has a canvas group.
class LetterSelectorAnimator : public Component {
public:
    void PlayIntroAnim(float duration);
    void PlayOutAnim(float duration);

    void OnCreate() override { GetTransform().SetLocalScale(0); }

private:
    Tween _motion;
};

} // namespace Lexmoor
