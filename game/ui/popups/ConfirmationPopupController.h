#pragma once

// The game's dialog: a title, a description, one or two buttons.
//
//     ConfirmationPopupController::SpawnPopup(Bind(this, [this](ConfirmationPopupController& popup) {
//         popup.SetTitleAndDescription("quit_title", "quit_description")
//             .SetConfirmationCallback(Bind<&Board::Quit>(this), "quit");
//     }));
//
// Where there is only one answer, the back key gives it. Else it removes the dialog without its cancel action or
// `OnClose`: who waits for an answer also hears `UIScreen::Remove`. ConfirmationVariants.h has the ones with a
// portrait, a picture or a reward box.

#include "game/ui/BackButtonManager.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

class ConfirmationPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* StandardOkButton = "alert_ok";
    static constexpr const char* StandardCancelButton = "rate_button_cancel";
    static constexpr const char* OfflinePopupTitle = "event_offline_popup_title";
    static constexpr const char* OfflinePopupDescription = "event_offline_popup_description_restart";
    static constexpr const char* OfflinePopupRestartButton = "event_offline_popup_restart_button";
    static constexpr const char* kTemplate = "ConfirmationPopup";
    static constexpr const char* kAdTemplate = "ConfirmationPopupAdButton";

    static std::shared_ptr<Template> LoadTemplate();
    static std::shared_ptr<Template> LoadAdTemplate();
    static void SpawnPopup(Callback<ConfirmationPopupController&> onCreated);
    static void SpawnAdPopup(Callback<ConfirmationPopupController&> onCreated);
    /// Says something; its one button only closes it, and nothing but the player does.
    static void SpawnNotice(const std::string& titleTid, const std::string& descTid,
                            const std::string& confirmTid = {});

    /// Raised when one of the popup's own buttons closes it.
    Event<> OnClose;

    // After one of these two, the popup has one button, which closes it. A "tid" is a text's key.
    ConfirmationPopupController& SetTitleAndDescription(const std::string& titleTid, const std::string& descTid,
                                                        const std::vector<std::string>& paramsDesc = {});
    ConfirmationPopupController& SetTitleAndDescriptionValues(const std::string& titleValue,
                                                              const std::string& descValue);
    // Without an action, these two hide the close button.
    ConfirmationPopupController& SetConfirmationCallback(Callback<> onConfirm, const std::string& confirmTid = {});
    ConfirmationPopupController& SetSecondActionConfirmationCallback(Callback<> onConfirm,
                                                                     const std::string& confirmTid = {});
    ConfirmationPopupController& SetConfirmButtonTextValue(const std::string& confirmText);
    ConfirmationPopupController& SetSecondConfirmButtonTextValue(const std::string& confirmText);
    ConfirmationPopupController& SetCancelCallback(Callback<> onCancel);
    ConfirmationPopupController& SetCancelTid(const std::string& tid);
    ConfirmationPopupController& ShowSpinner(bool show);
    ConfirmationPopupController& HideCloseButton();
    ConfirmationPopupController& SetRedConfirmButton();
    /// Neither a level's end nor a tapped banner takes it away.
    ConfirmationPopupController& StayUntilAnswered();
    /// For a question whose first button gives something up: the second becomes the strong one.
    ConfirmationPopupController& StressSecondButton();
    /// Says that something needs the network, and offers to restart the game.
    ConfirmationPopupController& SetOfflineWithRestartContent(std::string restartSource);

    // The buttons.
    void Close();
    virtual void Confirm();
    void ConfirmSecondAction();

    void CloseScreen() override;
    bool MustBeAnswered() const override { return _mustBeAnswered; }
    void VisitFields(FieldVisitor& fields) override;

private:
    bool HasOneAnswer() const;
    void ShowButtons(int count);
    void SetConfirmText(const LocalizeTextKey& text);
    void CloseAfter(Callback<> action);

    Ref<LocalizedTextBase> _confirmButtonText;
    Ref<LocalizedTextBase> _confirmButtonTextSmall;
    Ref<LocalizedTextBase> _confirmSecondButtonText;
    Ref<LocalizedTextBase> _titleText;
    Ref<LocalizedTextBase> _descText;
    Ref<LocalizedTextBase> _closeText;
    Ref<SceneObject> _closeTextButton; // shows once it has a text
    Ref<SceneObject> _oneButtonContainer;
    Ref<SceneObject> _twoButtonContainer;
    Ref<Button> _closeButton;
    Ref<Button> _confirmButton;
    Ref<Button> _confirmCostButton;
    Color _buttonRed{0.79f, 0.33f, 0.42f, 1};
    Ref<SceneObject> _spinner;

    bool _closeOnConfirm = false;
    bool _mustBeAnswered = false;
    bool _isClosing = false;
    Callback<> _onCancel;
    Callback<> _onConfirm;
    Callback<> _onSecondActionConfirm;
};

/// Asks before something is given up. It closes before its action runs.
class ConfirmationPopupRedQuitButton : public Component {
public:
    static constexpr const char* KStandardOkButton = "alert_ok";
    static constexpr const char* KStandardRejectButton = "quit";

    static std::shared_ptr<Template> LoadTemplate();
    static void SpawnPopup(Callback<ConfirmationPopupRedQuitButton&> onCreated);

    Event<> OnClose;

    ConfirmationPopupRedQuitButton& SetTitleAndDescription(const std::string& titleTid, const std::string& descTid,
                                                           const std::vector<std::string>& paramsDesc = {});
    ConfirmationPopupRedQuitButton& SetConfirmationCallbackAndButton(Callback<> onConfirm,
                                                                     const std::string& confirmTid = {});
    /// The red one.
    ConfirmationPopupRedQuitButton& SetRejectionCallbackAndButton(Callback<> onReject,
                                                                  const std::string& rejectTid = {});

    void Confirm() { CloseThen(_onConfirm); }
    void Reject() { CloseThen(_onReject); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void CloseThen(const Callback<>& action);

    Ref<LocalizedTextBase> _confirmButtonText;
    Ref<LocalizedTextBase> _rejectButtonText;
    Ref<LocalizedTextBase> _titleText;
    Ref<LocalizedTextBase> _descText;
    Callback<> _onConfirm;
    Callback<> _onReject;
    bool _isClosing = false;
};

} // namespace Lexmoor
