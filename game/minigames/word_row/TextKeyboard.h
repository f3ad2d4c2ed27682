#pragma once

// The word input in place of the wheel: a guess is typed into a row of tiles, erased and sent.

#include "game/board/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/input/Handlers.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

namespace Engine {
class InputField;
}

namespace Lexmoor {

/// The row that shows the guess.
class IWordRowPreview {
public:
    virtual ~IWordRowPreview() = default;

    virtual bool IsInAnimation() const = 0;
    virtual void AddLetterAtPos(const std::string& letter, int index) = 0;
    /// This tile waits for the next letter.
    virtual void SelectTileAtPos(int index) = 0;
    virtual void RemoveLastLetter() = 0;
    /// The letter that the tile shows already; empty for none.
    virtual std::string CheckPreviewTileIsActive(int index) const = 0;
};

struct KeyboardKeyConfiguration {
    bool IsFunctionKey = false;
    std::string Id;
    std::shared_ptr<Sprite> Picture;
    /// The id unless given.
    std::string Label;

    void VisitFields(FieldVisitor& fields);
};

/// A row of keys.
struct KeyboardLayout {
    std::vector<KeyboardKeyConfiguration> Keys;

    void VisitFields(FieldVisitor& fields);
};

/// A page of rows.
struct KeyboardConfiguration {
    /// The puzzle language that it belongs to. Pages without one serve all languages that have none of their own.
    std::string Language;
    std::vector<KeyboardLayout> Layouts;

    void VisitFields(FieldVisitor& fields);
};

struct KeyboardKeyPressResponse {
    std::string Id;
    std::string Label;
};

class TextKeyboardKeyButton : public Component,
                              public IPointerEnterHandler,
                              public IPointerExitHandler,
                              public IPointerDownHandler,
                              public IPointerUpHandler,
                              public IPointerClickHandler {
public:
    void Show(const KeyboardKeyConfiguration& key, float fontSize);
    /// Space, send, backspace, shift and symbols.
    bool IsSpecialKey() const;
    void OverrideVisuals(const Color& letterColor, std::shared_ptr<Sprite> background,
                         std::shared_ptr<Sprite> pressedBackground);
    void SetInputEnabled(bool isEnabled) { _isInputBlocked = !isEnabled; }
    void OnClick_KeyButton();

    void VisitFields(FieldVisitor& fields) override;
    void OnPointerEnter(PointerData& pointer) override;
    void OnPointerExit(PointerData&) override { SetPressed(false); }
    void OnPointerDown(PointerData&) override;
    void OnPointerUp(PointerData&) override { SetPressed(false); }
    void OnPointerClick(PointerData&) override { OnClick_KeyButton(); }

private:
    void SetPressed(bool isPressed);

    Ref<Image> _background;
    Ref<Image> _picture;
    Ref<Text> _label;
    Ref<Image> _pressedBackground;
    Ref<Text> _pressedLabel;
    std::string _id;
    bool _isInputBlocked = false;
};

class TextKeyboard : public Component {
public:
    enum class KeyboardState { ONE, TWO, THREE, FOUR };

    /// The newest one: an earlier one is destroyed.
    static TextKeyboard* Instance();

    /// The keys have other letters now.
    Event<> PageShown;

    virtual void Init(BaseBoardController& board);
    void SetPreview(IWordRowPreview* preview) { _preview = preview; }
    /// A new guess, as long as this word.
    void SetCurrentWord(const std::string& word);
    bool AreAllLettersFilled() const;

    void OnClick_KeyButton(const KeyboardKeyPressResponse& response);
    /// Gives the place for the next letter; -1 when the row is full.
    int AddLetter(const std::string& letter);
    void TryAddLetter(const std::string& letter);
    void ValidateWord();

    /// Of the page that is shown, by id.
    const std::map<std::string, Ref<TextKeyboardKeyButton>>& KeyButtons() const { return _keyButtons; }
    SceneObject* AboveKeyboardContainer() const { return _aboveKeyboardContainer; }

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnEnable() override { ShowPage(_state); }
    /// The computer's keys press those on the screen.
    void OnUpdate() override;

private:
    void Press(const std::string& id) const;
    void ChooseLanguage(const std::string& language);
    void ShowPage(KeyboardState state);
    static void ShowRow(SceneObject& row, size_t keys);
    void Put(const std::string& letter, int index);
    void Erase();

    std::vector<KeyboardConfiguration> _pages;
    /// Each with its first key, of which the others are made.
    std::vector<Ref<SceneObject>> _rows;
    float _fontSize = 50;
    Ref<IWordRowPreview> _preview;
    Ref<SceneObject> _aboveKeyboardContainer;
    Ref<InputField> _inputField;

    KeyboardState _state = KeyboardState::ONE;
    std::map<std::string, Ref<TextKeyboardKeyButton>> _keyButtons;
    /// Typed on the computer's keys while a guess is still being revealed.
    std::deque<std::string> _waiting;
    std::vector<std::string> _typed;
    int _cursor = 0;
    Ref<BaseBoardController> _board;
};

} // namespace Lexmoor
