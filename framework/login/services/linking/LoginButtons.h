#pragma once

// What a provider derives its login button from, so that any screen can show one without code of its own. `T` is the
// provider's login service: an `ILoginStatus`, which may not be bound at all.

#include "framework/core/logging/Error.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Asset.h"
#include "engine/base/Fields.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Engine {
class Sprite;
}

namespace Brindle::Login {

class ILoginStatus {
public:
    virtual ~ILoginStatus() = default;

    virtual bool IsAvailable() const = 0;
    virtual bool IsConnected() const = 0;
    virtual bool IsConnecting() const = 0;
    /// Raised when any of the three changes.
    virtual Event<>& StateChangeEvent() = 0;
};

enum class LoginState { Unavailable, Login, Connecting, LoggedIn };
LoginState StateOf(const ILoginStatus* provider);

enum class UnavailableAction { Destroy, Inactive };
ENUM_NAMES(UnavailableAction, Destroy, Inactive)

/// Takes the button away where the provider isn't available.
template <class T>
class LoginButtonAvailability : public Component {
public:
    void OnStart() override {
        if (StateOf(FindService<T>()) != LoginState::Unavailable)
            return;
        if (_unavailableAction == UnavailableAction::Destroy)
            Object().Destroy();
        else
            Object().SetActive(false);
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("unavailableAction", _unavailableAction); }

private:
    UnavailableAction _unavailableAction = UnavailableAction::Destroy;
};

/// What a login button says in each state.
struct LoginButtonTexts {
    Locale::LocalizeTextKey UnavailableKey{};
    Locale::LocalizeTextKey LogInKey{};
    Locale::LocalizeTextKey ConnectingKey{};
    Locale::LocalizeTextKey LogOutKey{};

    std::string TextFor(LoginState state) const;
    void VisitFields(FieldVisitor& fields);
};

/// Keeps the label and the button of its object in step with the provider.
template <class T>
class LoginButtonState : public Component, public LoginButtonTexts {
public:
    explicit LoginButtonState(LoginButtonTexts texts = {}) : LoginButtonTexts(std::move(texts)) {}

    void OnStart() override {
        T* provider = FindService<T>();
        const auto show = [this, provider] { Show(StateOf(provider)); };
        show();
        if (provider)
            _changes = provider->StateChangeEvent().Subscribe(show);
        if (auto* texts = FindService<Locale::ILocalizationManager>())
            _languageChanged = texts->LanguageDataLoaded().Subscribe(show);
    }
    void VisitFields(FieldVisitor& fields) override { LoginButtonTexts::VisitFields(fields); }

protected:
    virtual std::string GetLabelForState(LoginState state) const { return TextFor(state); }
    virtual bool ShouldEnableButton(LoginState state) const {
        return state == LoginState::Login || state == LoginState::LoggedIn;
    }

private:
    void Show(LoginState state) {
        if (Text* label = Object().template GetInChildren<Text>())
            Locale::TextLabelExtensions::Set(*label, GetLabelForState(state));
        if (Button* button = Object().template Get<Button>())
            button->SetInteractable(ShouldEnableButton(state));
    }

    Subscription _changes;
    Subscription _languageChanged;
};

/// A data asset whose operation a button calls.
template <class T>
class LoginController : public DataAsset {
public:
    virtual void Login() = 0;

protected:
    static T* ThirdPartyLoginService() { return FindService<T>(); }
    /// A failure is no error of the program: most often the player has closed the dialog.
    static void DefaultCallback(const ErrorPtr& error) {
        Log::b(ShortTypeName<T>() + " login error: " + (error ? error->ToString() : ""));
    }
};

template <class T>
class LoginLogoutController : public LoginController<T> {
public:
    virtual void Logout() = 0;

    void SwitchConnection() {
        const LoginState state = StateOf(this->ThirdPartyLoginService());
        if (state == LoginState::LoggedIn)
            Logout();
        else if (state == LoginState::Login)
            this->Login();
    }
};

enum class LoginButtonLook { White, WhiteWithBlackBorder, Black };
ENUM_NAMES(LoginButtonLook, White, WhiteWithBlackBorder, Black)

/// Gives a button, which has images called "Background" and "Border", one of the looks that providers ask for.
class LoginButtonStyle : public Component {
public:
    void ApplyStyle();

    void OnStart() override { ApplyStyle(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    LoginButtonLook _style = LoginButtonLook::White;
    bool _roundedCorners = false;
    std::shared_ptr<Sprite> _circleSprite;
};

} // namespace Brindle::Login
