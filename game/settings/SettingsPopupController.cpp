/*
 * Fills two labels with the player's id and the app's version when the popup's screen is shown, in
 * a colour that tells an offline session from an online one. OnCreate hooks OnShow to the screen's
 * Show event, so the values are read afresh at each showing. Close goes through the manager of the
 * back button.
 */
#include "game/settings/SettingsPopupController.h"

#include "game/contracts/Session.h"
#include "game/contracts/social/ISocialConnectButton.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/BackButtonManager.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void ShowIdentity(LocalizedTextBase& userIdLabel, Text& versionLabel) {
    LocalizeTextKey userId = userIdLabel.GetLocalizedTextKey();
    // Clearing first keeps a single id in the text: the key comes from the label itself and may
    // still hold the parameter of an earlier showing.
    userIdLabel.SetLocalizedTextKey(userId.ClearParams().AddParamText(Service<IPlayerData>().Id()));
    auto& app = Service<Hardware::IAppInfo>();
    // A short version of 1.2 with version 34 reads "v1.2(34)".
    versionLabel.SetText("v" + app.ShortVersion() + "(" + app.Version() + ")");
}

void SettingsPopupController::OnCreate() {
    Get<UIScreen>()->Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
}

void SettingsPopupController::OnShow() {
    const bool isOffline = IsSessionOffline();
    const Color color = isOffline ? _noLoginHintColor : _loginHintColor;

    ShowIdentity(*_userIdLabel, *_versionInfoLabel);
    _userIdLabel->Get<Text>()->SetColor(color);
    _versionInfoLabel->SetColor(color);

    // Optional, unlike the two labels: a layout may do without this button.
    if (_facebookButton)
        _facebookButton->OpenSource = SocialActionSource::Settings;
}

void SettingsPopupController::Close() { Service<BackButtonManager>().BackButtonPressed(); }

void SettingsPopupController::VisitFields(FieldVisitor& fields) {
    fields.Field("facebookButton", _facebookButton);
    fields.Field("loginHintColor", _loginHintColor);
    fields.Field("noLoginHintColor", _noLoginHintColor);
    fields.Required("userIdLabel", _userIdLabel);
    fields.Required("versionInfoLabel", _versionInfoLabel);
    fields.Operation<&SettingsPopupController::Close>("Close", this);
}

} // namespace Lexmoor
