/*
 * Turns taps on the screen keys and presses on the computer's keyboard into a guess and sends it
 * to the board. Computer keys are queued in OnUpdate and replayed as taps on the matching buttons,
 * so both go through OnClick_KeyButton, which picks between a page change, a letter, an erase and
 * a send. The guess lives in _typed and _cursor and is mirrored to the preview if there is one.
 * SetCurrentWord has to size the row before letters can be added.
 */
#include "game/minigames/word_row/TextKeyboard.h"

#include "game/board/level/BaseBoardController.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/input/EventData.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {
namespace {

constexpr const char* kBlank = " ";

Ref<TextKeyboard> activeKeyboard;

// Shift keys work in pairs: shift1 leads to TWO and shift2 back to ONE, shift3 to FOUR and shift4
// back to THREE. For any other id there is no page, and the click goes on as a letter.
std::optional<TextKeyboard::KeyboardState> PageOfKey(const std::string& id) {
    using enum TextKeyboard::KeyboardState;
    if (id == "shift2" || id == "symbols2")
        return ONE;
    if (id == "shift1")
        return TWO;
    if (id == "shift4" || id == "symbols1")
        return THREE;
    if (id == "shift3")
        return FOUR;
    return std::nullopt;
}

} // namespace

void KeyboardKeyConfiguration::VisitFields(FieldVisitor& fields) {
    fields.Field("isfunctionKey", IsFunctionKey);
    fields.Field("id", Id);
    fields.Field("sprite", Picture);
    fields.Field("label", Label);
}

void KeyboardLayout::VisitFields(FieldVisitor& fields) { fields.Field("keys", Keys); }

void KeyboardConfiguration::VisitFields(FieldVisitor& fields) {
    fields.Field("language", Language);
    fields.Field("layouts", Layouts);
}

void TextKeyboardKeyButton::Show(const KeyboardKeyConfiguration& key, float fontSize) {
    _id = key.Id;
    Object().SetName(key.Id);
    const bool showsPicture = key.IsFunctionKey && key.Picture;
    _picture->Object().SetActive(showsPicture);
    _picture->SetSprite(key.Picture);
    _label->Object().SetActive(!showsPicture);
    _label->SetFontSize(fontSize);
    // The text is set even when the picture hides it, because a click reports the label's text
    // along with the id.
    const std::string& label = key.Label.empty() ? key.Id : key.Label;
    _label->SetText(label);
    _pressedLabel->SetText(label);
}

bool TextKeyboardKeyButton::IsSpecialKey() const { return CountCharacters(_id) > 1; }

void TextKeyboardKeyButton::OverrideVisuals(const Color& letterColor, std::shared_ptr<Sprite> background,
                                            std::shared_ptr<Sprite> pressedBackground) {
    _background->SetSprite(std::move(background));
    _pressedBackground->SetSprite(std::move(pressedBackground));
    _label->SetColor(letterColor);
    _pressedLabel->SetColor(letterColor);
}

void TextKeyboardKeyButton::OnClick_KeyButton() {
    if (TextKeyboard* keyboard = TextKeyboard::Instance(); keyboard && !_isInputBlocked)
        keyboard->OnClick_KeyButton({_id, _label->GetText()});
}

// A mouse that only hovers presses nothing.
void TextKeyboardKeyButton::OnPointerEnter(PointerData& pointer) { SetPressed(pointer.isHeld); }

void TextKeyboardKeyButton::OnPointerDown(PointerData&) {
    Audio::Play("btn_close");
    SetPressed(true);
}

void TextKeyboardKeyButton::SetPressed(bool isPressed) {
    _pressedBackground->Object().SetActive(isPressed && !IsSpecialKey());
}

void TextKeyboardKeyButton::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("picture", _picture);
    fields.Required("label", _label);
    fields.Required("pressedBackground", _pressedBackground);
    fields.Required("pressedLabel", _pressedLabel);
}

TextKeyboard* TextKeyboard::Instance() { return activeKeyboard; }

void TextKeyboard::OnCreate() {
    if (activeKeyboard)
        activeKeyboard->Object().Destroy();
    activeKeyboard = this;
    ChooseLanguage(Service<PlayerModel>().CampaignLanguage());
}

void TextKeyboard::OnUpdate() {
    for (const KeyPress& press : Input::Frame().keys) {
        // A character with a key of its own on the shown page stays as it is; any other loses its
        // accent and is split again, as that may give more than one character. Without a key for
        // it, "é" becomes "É" and then "E".
        for (const std::string& letter : SplitCharacters(ToUpper(press.text))) // answers have no accents
            std::ranges::copy(_keyButtons.contains(letter) ? std::vector{letter}
                                                           : SplitCharacters(ToUpper(WithoutAccents(letter))),
                              std::back_inserter(_waiting));
        if (press.key == Key::Backspace)
            _waiting.push_back("backspace");
        if (press.key == Key::Enter && !press.isRepeat)
            _waiting.push_back("send");
    }
    // The animation is asked about before each press, because a send earlier in the queue can
    // start one; the rest then waits for a later frame.
    while (!_waiting.empty() && !(_preview && _preview->IsInAnimation())) {
        Press(_waiting.front());
        _waiting.pop_front();
    }
}

void TextKeyboard::Press(const std::string& id) const {
    const auto key = _keyButtons.find(id);
    EventSystem* events = EventSystem::Current();
    if (events && key != _keyButtons.end())
        events->Tap(key->second->Object());
}

void TextKeyboard::ChooseLanguage(const std::string& language) {
    // Either the language has pages of its own and all others go, or the common ones are kept; the
    // two are never mixed.
    const bool hasOwnPages = std::ranges::count(_pages, language, &KeyboardConfiguration::Language) > 0;
    std::erase_if(_pages, [&](const auto& page) { return page.Language != (hasOwnPages ? language : ""); });
}

void TextKeyboard::Init(BaseBoardController& board) {
    _board = &board;
    _waiting.clear();
}

void TextKeyboard::SetCurrentWord(const std::string& word) {
    _cursor = 0;
    _typed.assign(CountCharacters(word), kBlank);
}

// The cursor rests on the last place both when that place is next and when the row is full, so its
// letter is checked too. A row of no length counts as full, which keeps TryAddLetter from adding
// to it.
bool TextKeyboard::AreAllLettersFilled() const {
    return _typed.empty() || (_cursor == std::ssize(_typed) - 1 && _typed.back() != kBlank);
}

void TextKeyboard::OnClick_KeyButton(const KeyboardKeyPressResponse& response) {
    if (_preview && _preview->IsInAnimation())
        return;
    if (response.Id == "space") {
        if (_inputField)
            _inputField->SetText(_inputField->GetText() + kBlank);
    } else if (response.Id == "send") {
        ValidateWord();
    } else if (response.Id == "backspace") {
        Erase();
    } else if (const auto page = PageOfKey(response.Id)) {
        ShowPage(*page);
    } else {
        TryAddLetter(response.Label);
    }
}

// Places the letter, then looks from the cursor onward, round the end to the start, for the first
// empty place. Letters that the preview shows already are copied into _typed, so the guess
// includes them and the cursor skips them. Without a preview, a first letter in a row of five is
// met again at step 0, and step 1 gives 1. If place 4 was the last gap, the cursor stays there and
// the result is -1.
int TextKeyboard::AddLetter(const std::string& letter) {
    Put(letter, _cursor);
    const int count = static_cast<int>(_typed.size());
    for (int step = 0; step < count; ++step) {
        const int index = (_cursor + step) % count;
        const std::string shown = _preview                  ? _preview->CheckPreviewTileIsActive(index)
                                  : _typed[index] == kBlank ? ""
                                                            : _typed[index];
        if (!shown.empty()) {
            Put(shown, index);
            continue;
        }
        _cursor = index;
        if (_preview)
            _preview->SelectTileAtPos(index);
        return index;
    }
    return -1;
}

void TextKeyboard::TryAddLetter(const std::string& letter) {
    if (!AreAllLettersFilled())
        AddLetter(letter);
}

void TextKeyboard::Put(const std::string& letter, int index) {
    _typed.at(index) = FirstCharacters(letter, 1);
    if (_preview)
        _preview->AddLetterAtPos(letter, index);
}

void TextKeyboard::Erase() {
    if (_cursor < 1)
        return;
    if (_preview)
        _preview->RemoveLastLetter();
    // Asked before the place is blanked, as that would change the answer. In a full row of five
    // the cursor is on the last letter, so place 4 is emptied and the cursor stays. With three
    // letters typed it is on the empty place 3, so it steps back to 2 and empties that.
    const bool wasFilled = AreAllLettersFilled();
    _typed[_cursor] = kBlank;
    if (!wasFilled)
        _typed[--_cursor] = kBlank;
}

void TextKeyboard::ValidateWord() {
    std::string word = Collections::Join(_typed, "");
    // Cuts only trailing blanks, so "CAT" in a row of five goes out as three characters, while a
    // gap in the middle stays. If all are blank, npos + 1 is 0, the whole text goes and nothing is
    // sent.
    word.erase(word.find_last_not_of(kBlank) + 1);
    if (!word.empty())
        _board->ValidateWords({word}, true);
}

void TextKeyboard::ShowPage(KeyboardState state) {
    const auto page = static_cast<size_t>(state);
    if (page >= _pages.size())
        return;
    _state = state;
    // Buttons are reused from page to page, so none may stay listed under its old id.
    _keyButtons.clear();
    const auto& layouts = _pages[page].Layouts;
    for (const Ref<SceneObject>& row : _rows)
        ShowRow(*row, 0); // the last page may have had more
    for (size_t row = 0; row < layouts.size(); ++row) {
        ShowRow(*_rows.at(row), layouts[row].Keys.size());
        for (size_t place = 0; place < layouts[row].Keys.size(); ++place) {
            const KeyboardKeyConfiguration& key = layouts[row].Keys[place];
            const Ref<TextKeyboardKeyButton> button = _rows.at(row)->Child(place).Get<TextKeyboardKeyButton>();
            button->Show(key, _fontSize);
            _keyButtons[key.Id] = button;
        }
    }
    PageShown();
}

// Rows only grow: missing keys are cloned from the first child, and surplus ones are switched off
// and kept for a fuller page. A row of ten asked for seven hides three.
void TextKeyboard::ShowRow(SceneObject& row, size_t keys) {
    while (row.ChildCount() < keys)
        row.Child(0).Clone(&row);
    for (size_t place = 0; place < row.ChildCount(); ++place)
        row.Child(place).SetActive(place < keys);
}

void TextKeyboard::VisitFields(FieldVisitor& fields) {
    fields.Required("pages", _pages);
    fields.Required("rows", _rows);
    fields.Field("fontSize", _fontSize);
    fields.Field("preview", _preview);
    fields.Field("aboveKeyboardContainer", _aboveKeyboardContainer);
    fields.Field("inputField", _inputField);
}

} // namespace Lexmoor
