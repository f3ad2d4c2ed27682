#pragma once

#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// What support asks a player for: their id, which fills the first label's text, and the game's version.
void ShowIdentity(LocalizedTextBase& userIdLabel, Text& versionLabel);

class ISocialConnectButton;

/// Says who plays which version. The popup's switches and buttons each work by themselves.
class SettingsPopupController : public Component {
public:
    /// As the back key does: the screen below may be hidden, and is shown again.
    void Close();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void OnShow();

    Ref<ISocialConnectButton> _facebookButton;
    Color _loginHintColor;
    Color _noLoginHintColor;
    Ref<LocalizedTextBase> _userIdLabel;
    Ref<Text> _versionInfoLabel;
};

} // namespace Lexmoor
