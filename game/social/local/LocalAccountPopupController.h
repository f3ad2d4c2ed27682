#pragma once

// The dialog of the providers that the local server plays. It says what it stands in for, and asks for no password.

#include "game/ui/BackButtonManager.h"
#include "game/ui/Forward.h"

#include "engine/base/Task.h"
#include "engine/scene/Component.h"

namespace Engine {
class InputField;
}

namespace Lexmoor {

class LocalProvider;

class LocalAccountPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "LocalAccountPopup";

    /// `done` hears once whether the player has signed in, however the dialog ends.
    static void Open(LocalProvider& provider, std::function<void(bool)> done);
    /// The account's key, to be written down.
    static void ShowKey(LocalProvider& provider);

    // The buttons.
    void ChooseNewAccount() { Ask(true); }
    void ChooseKey() { Ask(false); }
    void Continue();
    void Submit();
    void Copy();
    /// Not while the server is being asked: its answer may be a new account, whose key must be seen.
    void CloseScreen() override;

    void OnDestroy() override { Finish(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void Init(LocalProvider& provider, std::function<void(bool)> done);
    void ShowOnly(const Ref<SceneObject>& page);
    void Ask(bool isNew);
    Task<> SignIn(std::string name, std::string key);
    void ShowError(const LocalizeTextKey& text);
    void ShowAccountKey();
    void Finish();

    Ref<LocalizedTextBase> _title;
    Ref<SceneObject> _choice;
    Ref<SceneObject> _continueButton;
    Ref<LocalizedTextBase> _continueLabel;
    Ref<SceneObject> _entry;
    Ref<LocalizedTextBase> _question;
    Ref<InputField> _field;
    Ref<LocalizedTextBase> _error;
    Ref<SceneObject> _keyPage;
    Ref<Text> _keyText;
    Ref<SceneObject> _waiting;

    LocalProvider* _provider = nullptr;
    std::function<void(bool)> _done;
    bool _isNew = false;
    bool _isSignedIn = false;
    BackButtonLock _backKey;
};

/// Shows the key of the connected account.
class ShowKeyButtonController : public Component {
public:
    void ShowCircleKey();
    void ShowGamesKey();

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
