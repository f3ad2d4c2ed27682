#pragma once

#include "game/profile/ProfileTrackingManager.h"
#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class InputField;
class LayoutElement;
} // namespace Engine

namespace Lexmoor {

class ISocialConnectButton;

/// Where the player types a name. Avatars are chosen among the cosmetics, to which it leads once they are open.
class EditProfilePopupController : public Component {
public:
    static constexpr const char* kTemplate = "EditProfilePopup";

    /// `atEndAction` follows a saved name, in place of the screen that the source stands for.
    void Init(PlayerNameEditionSource source, Callback<> atEndAction = {});

    void ChangeName();
    void GoToVanityCollection();
    void Close();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void OnShow();
    void OfferName();
    void RefreshFacebookButton();
    void GoOn();

    Ref<InputField> _inputField;
    Ref<LocalizedTextBase> _errorText;
    Ref<LocalizedTextBase> _titleText;
    Ref<SceneObject> _editNameBackground;
    Ref<ISocialConnectButton> _facebookButton;
    Ref<SceneObject> _collectionButton;
    Ref<SceneObject> _portrait;
    Ref<LayoutElement> _portraitRow;
    Ref<Image> _profileImage;

    Callback<> _atEndAction;
    PlayerNameEditionSource _editionSource = PlayerNameEditionSource::Unknown;
    bool _firstTime = false;
    std::string _offeredName;
    Subscription _playerImageChanged;
};

} // namespace Lexmoor
