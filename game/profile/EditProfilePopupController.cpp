/*
 * Lets the player type a name, checks it, saves it and moves on to whatever asked for it. Init()
 * sets the source and an optional action, OnCreate() attaches the handlers, and OnShow() fills the
 * popup each time it is shown. ChangeName() is the way to a saved name and ends in GoOn(), which
 * picks between the next screen and closing. The name last put on offer is remembered, so that a
 * later Facebook connection replaces only text that the player has not touched.
 */
#include "game/profile/EditProfilePopupController.h"

#include "game/contracts/social/ISocialConnectButton.h"
#include "game/cosmetics/VanityManager.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/map/menu/MenuParts.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/player/UserNameUtils.h"
#include "game/profile/ProfilePopupController.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Lexmoor {
namespace {

/// The screen that was waiting for a name; none where the popup just closes.
const char* ScreenAfter(PlayerNameEditionSource source) {
    // FromPlayerProfile has no case here and gets nullptr: the profile popup already lies beneath,
    // so closing is enough to return to it.
    switch (source) {
    case PlayerNameEditionSource::FromMultiplayer:
        return "MultiplayerLobby";
    case PlayerNameEditionSource::FromPlayerProfileFirstTime:
        return ProfilePopupController::kTemplate;
    case PlayerNameEditionSource::FromRankings:
        return "RankingsPopup";
    default:
        return nullptr;
    }
}

/// One that is longer than what can be saved is offered in its short form.
std::string OfferedName() {
    const auto& player = Service<PlayerModel>();
    return UserNameUtils::ValidInputName(player.FullName()) ? TypedName(player.FullName()) : player.Name();
}

} // namespace

void EditProfilePopupController::Init(PlayerNameEditionSource source, Callback<> atEndAction) {
    _editionSource = source;
    _atEndAction = std::move(atEndAction);
}

void EditProfilePopupController::OnCreate() {
    Get<UIScreen>()->Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
    // A screen that takes no input yet can't be typed into.
    Get<UIScreen>()->Shown.Add(Bind(this, [this](UIScreen&) {
        if (_firstTime)
            _inputField->StartTyping();
    }));
    _playerImageChanged =
        AvatarHelper::OnPlayerImageChange().Subscribe([this] { AvatarHelper::LoadPlayerAvatar(*_profileImage); });
    // An Arabic name runs from the right.
    _inputField->changed.Add(
        Bind(this, [this](const std::string& name) { Locale::TextLabelExtensions::Set(*_inputField->Label(), name); }));
    if (_facebookButton) {
        _facebookButton->OpenSource = SocialActionSource::Profile;
        _facebookButton->ConnectionChanged.Add(Bind(this, [this] {
            // If the field still holds the offer, it is replaced with a fresh one; anything else
            // was typed by the player and stays.
            if (_inputField->GetText() == _offeredName) // the account brings a name of its own
                OfferName();
            RefreshFacebookButton();
        }));
    }
}

void EditProfilePopupController::OnShow() {
    _errorText->SetLocalizedTextKey(UserNameUtils::LengthRule());
    _errorText->Object().SetActive(false);

    // A saved name that fails the input rule means that the player has yet to choose one. This
    // must be settled before OfferName() below, which takes a different path for a first name.
    _firstTime = !UserNameUtils::ValidInputName(Service<PlayerModel>().Name());
    _titleText->SetTextKey(_firstTime ? "edit_profile_new_title" : "edit_profile_edit_title");
    _editNameBackground->SetActive(!_firstTime);
    AvatarHelper::LoadPlayerAvatar(*_profileImage);
    // The row's height is scaled along with the portrait: one that is 200 high gets a row of 100
    // on a tablet, and of 200 elsewhere.
    const float scale = LXRenderUtils::IsTablet() ? 0.5f : 1;
    _portrait->GetTransform().SetLocalScale(scale);
    _portraitRow->SetPreferredHeight(_portrait->GetTransform().Height() * scale);
    _collectionButton->SetActive(Service<VanityFeatureStatus>().Active());
    OfferName();
    RefreshFacebookButton();
}

// There are three outcomes: a player with a name gets it back, a first-timer connected to Facebook
// gets the short form of the account's name, and a first-timer without a connection finds the
// field as it was.
void EditProfilePopupController::OfferName() {
    const auto& player = Service<PlayerModel>();
    if (!_firstTime) {
        _inputField->Label()->SetColor(kWhite);
        _inputField->SetText(OfferedName());
    } else if (Service<IFacebookConnectionController>().IsConnected()) {
        _inputField->SetText(UserNameUtils::GetShortDisplayName(Service<IGameSocialUserManager>().GetUserName(
            player.HighestLevelNotCompleted(), player.CampaignLanguage(), true)));
    }
    // Read back from the field, not taken from the strings above, so that it also holds when
    // nothing was offered and matches what the field itself reports in the later comparison.
    _offeredName = _inputField->GetText();
}

void EditProfilePopupController::RefreshFacebookButton() {
    if (_facebookButton)
        _facebookButton->SetShown(!Service<IFacebookConnectionController>().IsConnected());
}

void EditProfilePopupController::ChangeName() {
    const std::string& name = _inputField->GetText();
    // An invalid name changes nothing in the model: the rule is shown, the field takes input again
    // and the popup stays open.
    if (!UserNameUtils::ValidInputName(name)) {
        _errorText->Object().SetActive(true);
        return _inputField->StartTyping();
    }

    auto& player = Service<PlayerModel>();
    // Copies of the old values, taken before the calls below can change the player, to be compared
    // afterwards.
    const std::string oldAvatar = player.AvatarId, oldName = player.FullName();
    // Must be worked out before SetName(), because OfferedName() reads the player's current name.
    const bool isNewName = name != OfferedName();
    // If the field holds just the typed form of the present full name, the full name itself is put
    // back, so confirming without an edit doesn't replace it with its typed form.
    player.SetName(name == TypedName(oldName) ? oldName : name);
    Service<IGameSaver>().SaveGame();
    Service<IGameSocialUserManager>().SaveSocialData();
    AvatarHelper::UpdatePlayerImage();

    auto& tracking = Service<IProfileTrackingManager>();
    if (player.AvatarId != oldAvatar)
        tracking.TrackPlayerAvatarSetting(_editionSource, player.AvatarId);
    if (isNewName)
        tracking.TrackPlayerNameSetting(_editionSource, _firstTime);
    GoOn();
}

void EditProfilePopupController::GoOn() {
    const char* next = ScreenAfter(_editionSource);
    // An action given to Init() wins over the source's screen, so that screen opens only when
    // there is no action.
    if (next && !_atEndAction) {
        UI::UIScreenManagerExtension::ReplaceShowNewTopScreenFirst(UI::Screens(), Resources::Require<Template>(next),
                                                                   true, true, true);
        return;
    }
    Close();
    // The action is taken out of the field before it runs, so it can't be started a second time
    // from here.
    std::exchange(_atEndAction, {})();
}

void EditProfilePopupController::GoToVanityCollection() {
    auto* menu = PortraitMenuControl::Find();
    // If the return to the menu doesn't succeed, the popup is left as it is and no shop is opened.
    if (!Service<BackButtonManager>().ReturnTo(menu))
        return;
    menu->GoToImmediateAllowSame(ItemIdentifier::VanityShop);
    menu->GetVanityShop()->ShowCollectionNextTime = true;
    menu->GetVanityShop()->OnMenuChange(VanityMenuSection::Avatar);
}

void EditProfilePopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void EditProfilePopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("inputField", _inputField);
    fields.Required("errorText", _errorText);
    fields.Required("titleText", _titleText);
    fields.Required("editNameBackground", _editNameBackground);
    // The one field that may be missing, which is why the code tests _facebookButton before each
    // use.
    fields.Field("facebookButton", _facebookButton);
    fields.Required("collectionButton", _collectionButton);
    fields.Required("portrait", _portrait);
    fields.Required("portraitRow", _portraitRow);
    fields.Required("profileImage", _profileImage);
    fields.Operation<&EditProfilePopupController::ChangeName>("ChangeName", this);
    fields.Operation<&EditProfilePopupController::GoToVanityCollection>("GoToVanityCollection", this);
    fields.Operation<&EditProfilePopupController::Close>("Close", this);
}

} // namespace Lexmoor
