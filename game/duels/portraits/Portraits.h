#pragma once

// How players look in the duels' screens.

#include "game/contracts/social/SocialData.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Engine {
class Image;
class Sprite;
class Text;
} // namespace Engine

namespace Lexmoor {

/// A name, a tinted frame and a picture. "duels/portraits/portrait" is one.
class MultiplayerPortraitController : public Component {
public:
    using SpriteLoaded = Callback<const std::shared_ptr<Sprite>&>;

    /// Calls back with the picture, or with none for a player without one.
    void Init(const SocialData& player, const Color& color, SpriteLoaded onSpriteLoaded = {});

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _name;
    std::vector<Ref<Image>> _toColorize;
    Ref<Image> _userPortrait;
    /// The template's, as soon as somebody has been shown.
    std::optional<std::shared_ptr<Sprite>> _originSprite;
};

/// A reel of faces that spins while an opponent is sought, and settles on the one that was found.
class RouletteController : public Component {
public:
    void Init();
    void Launch();
    /// Without a picture, on the resting one.
    void Stabilize(std::shared_ptr<Sprite> sprite);
    void Stop();

    void VisitFields(FieldVisitor& fields) override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void SettleOn(size_t index);
    bool HasPassed(float place, float mark) const;
    void Place(size_t index, float y) const;

    std::vector<Ref<Image>> _images;
    Ref<Image> _initialImage;
    /// Units in a second; its sign is the direction.
    float _speed = 400;

    std::vector<std::shared_ptr<Sprite>> _initialSprites;
    /// Of an image; below 0 when the reel runs upwards.
    float _height = 0;
    float _endPosition = 0;
    std::shared_ptr<Sprite> _stabilizingSprite;
    std::optional<size_t> _stabilizing;
    bool _isSpinning = false;
};

} // namespace Lexmoor
