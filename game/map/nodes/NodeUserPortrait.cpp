/*
 * Shows who stands at a level: the player, a friend, or a made-up user whose photo the map
 * modifier supplies. Init wipes what the pin showed before, then asks the modifier, which answers
 * through ShowPlayer or ShowOtherPlayer, and writes the name last. Subscriptions held by the
 * controller keep the pin up to date until the next Init drops them. The animator lifts the pin
 * above its node, and for the player's own it also runs the hop and sizes it by its place on the
 * screen.
 */
#include "game/map/nodes/NodeUserPortrait.h"

#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/map/menu/MenuParts.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/parts/ShownName.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {

// The modifier comes by value, because the FriendsMoved handler passes the member itself back in.
// Without a modifier the pin stays hidden, as Clear left it.
void NodeUserPortraitController::Init(int levelNumber, std::shared_ptr<IMapModifier> mapModifier) {
    Clear();
    _levelNumber = levelNumber;
    _mapModifier = std::move(mapModifier);
    std::string name;
    if (_mapModifier) {
        const std::string& language = Service<PlayerModel>().CampaignLanguage();
        // Level and modifier must be stored by now, since both callbacks read them.
        _mapModifier->DoIfPlayer(levelNumber, language, Bind<&NodeUserPortraitController::ShowPlayer>(this),
                                 Bind<&NodeUserPortraitController::ShowOtherPlayer>(this));
        // Whether the object is active tells if one of the callbacks has shown somebody, so this
        // check has to come after them.
        if (_showUserName && HasValidLevel() && Object().IsActive())
            name = _mapModifier->GetUserName(levelNumber, language, false);
    }
    _userName->Object().Parent()->SetActive(!name.empty());
    ShowName(*_userName, name);
}

void NodeUserPortraitController::Clear() {
    // Read on the first call, before an avatar can have replaced it; later calls put this sprite
    // back.
    if (!_defaultPhoto)
        _defaultPhoto = _photo->GetSprite();
    // Comes before the default photo is set, or an avatar still loading could cover it.
    CancelUserImage();
    Hide();
    _button->SetEnabled(false);
    _photo->SetSprite(_defaultPhoto);
    _isShowingFakeUser = false;
    // A pin that was the player's would otherwise go on loading the player's avatar over whoever
    // stands here next.
    _playerImageChanged.Reset();
    _loggedIn.Reset();
    _friendsMoved.Reset();
    // A running tween would overwrite the scale set below.
    _scaling.Kill();
    GetTransform().SetAnchoredPosition({});
    GetTransform().SetLocalScale(1);
}

void NodeUserPortraitController::ShowPlayer() {
    Show();
    const auto showAvatar = [this] { LoadAvatar(Service<PlayerModel>().AvatarId); };
    _playerImageChanged = AvatarHelper::OnPlayerImageChange().Subscribe(showAvatar);
    // The subscription reports changes; this call loads the avatar that the player has already.
    showAvatar();
    _animator->Init(true);
    _button->SetEnabled(true);
}

// A made-up user is tried only if the modifier shows no friends or the player has none. With
// friends to show, a level where none of them stands stays empty.
void NodeUserPortraitController::ShowOtherPlayer() {
    const std::string& language = Service<PlayerModel>().CampaignLanguage();
    auto& users = Service<IGameSocialUserManager>();
    // Subscribed before anybody is looked for, so that an empty level also gets its pin when a
    // friend moves there.
    _friendsMoved = users.FriendsMoved.Subscribe(Bind(this, [this] { Init(_levelNumber, _mapModifier); }));
    if (_mapModifier->ShowsFriends() && Service<IFriendsManager>().HasFriends()) {
        if (const SocialData* other = users.TryGetSocialData(_levelNumber, language)) {
            Show();
            LoadAvatar(other->AvatarId);
        }
    } else if (_mapModifier->TryDisplayFakeUser(_levelNumber, language, *_photo)) {
        // The modifier has been given the photo to fill, so no avatar is loaded here. Logging in
        // takes the made-up user away again.
        Show();
        _isShowingFakeUser = true;
        _loggedIn = Service<IFacebookConnectionController>().LoggedIn.Subscribe(
            Bind<&NodeUserPortraitController::HideFakeUser>(this));
    }
    // Runs even if nobody is shown, which stops the hop of a pin that was the player's.
    _animator->Init(false);
}

void NodeUserPortraitController::LoadAvatar(const std::string& avatarId) {
    // For the invalid number and the daily puzzle the photo stays as it is.
    if (HasValidLevel())
        AvatarHelper::LoadAvatar(*_photo, avatarId, FindService<IGameSocialUserManager>(), _levelNumber,
                                 Service<PlayerModel>().CampaignLanguage());
}

Tween NodeUserPortraitController::ScaleTo(float scale, float seconds) {
    // One tween at a time may scale the pin; the stored handle also lets Clear stop it.
    _scaling.Kill();
    return _scaling = Tween::ScaleTo(Object(), scale, seconds);
}

void NodeUserPortraitController::HideFakeUser() {
    // Does nothing unless a made-up user is on show, so a friend or the player is never hidden by
    // it.
    if (std::exchange(_isShowingFakeUser, false))
        Hide();
}

void NodeUserPortraitController::CancelUserImage() { AvatarHelper::CancelLoadUserAvatar(*_photo); }

void NodeUserPortraitController::GoToAvatarSection() {
    PortraitMenuControl* menu = PortraitMenuControl::Find();
    PortraitPageVanityShop* cosmetics = menu ? menu->GetVanityShop() : nullptr;
    // If the event map can't be left, nothing is changed. The shop gets its section before the
    // menu turns to it.
    if (cosmetics && menu->LeaveEventMap()) {
        cosmetics->ShowCollectionNextTime = true;
        cosmetics->OnMenuChange(VanityMenuSection::Avatar);
        menu->GoTo(ItemIdentifier::VanityShop);
    }
}

bool NodeUserPortraitController::HasValidLevel() const {
    return _levelNumber != LevelModel::kInvalidLevelNumber && _levelNumber != LevelModel::kDailyPuzzleLevelNumber;
}

void NodeUserPortraitController::VisitFields(FieldVisitor& fields) {
    fields.Required("animator", _animator);
    fields.Required("photo", _photo);
    fields.Required("userName", _userName);
    fields.Required("button", _button);
    fields.Field("showUserName", _showUserName);
    fields.Operation<&NodeUserPortraitController::GoToAvatarSection>("GoToAvatarSection", this);
}

void NodeUserPortraitAnimator::Init(bool isPlayer) {
    constexpr float kHop = 20, kMoveDuration = 0.3f, kWaitDuration = 1;
    // The old loop would go on moving the container after it is placed below.
    _jump.Kill();
    SetEnabled(isPlayer); // the others need no frames
    Transform& container = _container->GetTransform();
    container.SetLocalScale(isPlayer ? _playerScale : 1);
    // With _bottom at 0 the player's pin rests at 50 and hops to 70, while the others rest at 20.
    const float bottom = _bottom + (isPlayer ? 50 : 20);
    container.SetAnchoredPosition({0, bottom});
    if (isPlayer && _animatePlayer)
        _jump = Sequence(this)
                    .Append(Tween::MoveAnchoredYTo(_container, bottom + kHop, kMoveDuration).SetEase(Ease::OutBack))
                    .Append(Tween::MoveAnchoredYTo(_container, bottom, kMoveDuration).SetEase(Ease::OutBounce))
                    .Wait(kWaitDuration)
                    .Call([this] {
                        // Asked at the end of a round, 1.6 seconds after its start, so the pin
                        // pauses at rest and not in mid-air. OnUpdate sets it going again.
                        if (Input::IsLeftAlone())
                            _jump.Pause();
                    })
                    .SetLoops(kForever)
                    .SetId("UserPortraitJump");
}

void NodeUserPortraitAnimator::OnUpdate() {
    if (!Input::IsLeftAlone())
        _jump.Play();
    const Screen& screen = Screen::Current();
    // Turns the position into -1 at the left edge, 0 in the middle and 1 at the right edge. The
    // clamp holds pins beyond the edges at the edge's value.
    const float fromMiddle =
        std::clamp(screen.ToPixel(GetTransform().Position()).x / screen.Width() * 2 - 1, -1.0f, 1.0f);
    // With a player scale of 1.3 the pin has 1.3 in the middle, 1.225 halfway to an edge (1.3 -
    // 0.3 * 0.25) and 1 at the edge. Squaring makes both sides alike.
    _container->GetTransform().SetLocalScale(_playerScale - (_playerScale - 1) * fromMiddle * fromMiddle);
}

void NodeUserPortraitAnimator::VisitFields(FieldVisitor& fields) {
    fields.Required("container", _container);
    fields.Field("animatePlayer", _animatePlayer);
    fields.Field("playerScale", _playerScale);
    fields.Field("bottom", _bottom);
}

} // namespace Lexmoor
