#pragma once

// The game's own popup for its terms, "UserAgreementPopup".

#include "game/Forward.h"
#include "game/ui/BackButtonManager.h"

#include "framework/login/services/legal/UserAgreementViews.h"

#include "engine/base/Event.h"

namespace Engine {
class Template;
}

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class BaseUserAgreementViewControllerWords : public Login::UserAgreement::BaseUserAgreementViewController {
public:
    using AcceptUserAgreementDelegate = Callback<int, Callback<bool>>;

    static std::shared_ptr<Template> LoadTemplate();

    /// Gets the age, and what to call when that is dealt with.
    AcceptUserAgreementDelegate AcceptUserAgreementCallback;
    virtual void SetSkippable(bool skippable) = 0;
};

class UserAgreementViewControllerWords : public BaseUserAgreementViewControllerWords, public ICloseScreen {
public:
    void SetSkippable(bool skippable) override;
    /// As a view of the agreement step it gives way to a copy of itself among the screens.
    void Init(const Login::UserAgreement::PopupThemeConfig& theme) override;
    /// Adds the configuration's words about the advertising id, where it has some.
    void ShowAdIdentifierExplanation();
    void CloseScreen() override;

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    bool LiesOverScreens() const override { return false; }
    void MakeRoom(float height);
    void UpdateAge(float share);
    void Accept();
    void Leave();
    void LeaveWhen(const CancellationToken& cancelled);

    Ref<Button> _closeButton;
    Ref<Button> _acceptButton;
    Ref<Button> _privacyPolicyButton;
    Ref<Button> _termsOfServiceButton;
    Ref<Button> _userAgreementButton;
    // The age's slider and text may be missing, or their object switched off.
    Ref<Slider> _ageSlider;
    Ref<Locale::LocalizedTextBase> _yearsOld;
    Ref<Locale::LocalizedTextBase> _mainText;
    Ref<Locale::LocalizedTextBase> _adIdentifierText;
    Ref<SceneObject> _background;
    Ref<SceneObject> _pages; // holds the three links

    int _age = 0;
    bool _isAnswered = false;
    BackButtonLock _backKey;
    Subscription _cancellation;
};

} // namespace Lexmoor
