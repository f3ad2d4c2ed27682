#pragma once

// The player's name, avatar and statistics, and the button that leads there.

#include "game/ui/Forward.h"
#include "game/ui/parts/ShownName.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

/// "Words found . . . . . 120". Either label may be left out.
class StatController : public Component {
public:
    /// The key's text ends with its parameter, the dots.
    void SetValue(const std::string& key, std::int64_t value);
    /// Cuts the dots where the number begins.
    void UpdateGeometry();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _localizedText;
    Ref<Text> _amountText;
};

class ProfilePopupController : public Component {
public:
    static constexpr const char* kTemplate = "ProfilePopup";

    void OnEditProfileClick();
    void Close();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void ShowPlayer();
    void ShowStatistics();

    Ref<Image> _profileImage;
    Ref<Text> _playerName;
    Ref<StatController> _score, _actualLevel, _wordsFound, _bonusWordsFound, _comboStreaks;
    Ref<StatController> _booster1, _booster2, _booster3, _booster4;
    Ref<StatController> _dailyPuzzleCompleted, _starsReached, _amountStickers;
    Ref<SceneObject> _dailyPuzzleLock;
};

class ProfileButtonController : public Component {
public:
    void OnPressButton();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void ShowPicture();
    void ShowName();

    Ref<Image> _profileImage;
    Ref<Text> _playerName;         // may be none
    Ref<LocalizedTextBase> _score; // may be none
    Subscription _playerImageChanged;
    Subscription _languageChanged;
};

} // namespace Lexmoor
