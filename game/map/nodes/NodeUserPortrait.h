#pragma once

// The pin over a level at which somebody stands: the player, a friend, or a made-up player.

#include "game/modes/LevelStrategies.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class Sprite;
class Text;
} // namespace Engine

namespace Lexmoor {

/// The player's own pin hops, and is largest in the middle of the screen.
class NodeUserPortraitAnimator : public Component {
public:
    void Init(bool isPlayer);

    void VisitFields(FieldVisitor& fields) override;
    void OnUpdate() override;
    void OnEnable() override { _jump.Play(); }
    void OnDisable() override { _jump.Pause(); }

private:
    Ref<SceneObject> _container;
    bool _animatePlayer = true;
    float _playerScale = 1.3f;
    float _bottom = 0;

    Tween _jump;
};

class NodeUserPortraitController : public Component {
public:
    /// Also puts the pin back on its node.
    void Init(int levelNumber, std::shared_ptr<IMapModifier> mapModifier);
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    Tween ScaleTo(float scale, float seconds);
    void HideFakeUser();
    void CancelUserImage();
    void GoToAvatarSection();

    void VisitFields(FieldVisitor& fields) override;

private:
    void Clear();
    void ShowPlayer();
    void ShowOtherPlayer();
    void LoadAvatar(const std::string& avatarId);
    bool HasValidLevel() const;

    Ref<NodeUserPortraitAnimator> _animator;
    Ref<Image> _photo;
    Ref<Text> _userName;
    Ref<Button> _button; // the player's own leads to the avatars
    bool _showUserName = false;

    std::shared_ptr<Sprite> _defaultPhoto;
    std::shared_ptr<IMapModifier> _mapModifier;
    int _levelNumber = -1;
    bool _isShowingFakeUser = false;
    Tween _scaling;
    Subscription _playerImageChanged;
    Subscription _loggedIn;
    Subscription _friendsMoved;
};

} // namespace Lexmoor
