/*
 * Shows players in the duels' screens: one component fills in a name, a tint and a picture, the
 * other spins a column of images and brings it to rest on one sprite. The roulette needs Init
 * before Launch, since Init measures the images and notes their sprites. OnUpdate then moves them
 * every frame. Stabilize and Stop do not halt the reel: they leave a sprite waiting, which the
 * next image to wrap round puts on and carries to the resting place.
 */
#include "game/duels/portraits/Portraits.h"

#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/ui/parts/ShownName.h"

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

constexpr const char* kRouletteSfx = "sfx_mp_queue";
constexpr const char* kStabilizeSfx = "sfx_stinger_positive_01";

} // namespace

// --- The portrait ----------------------------------------------------------------------------------------------------

void MultiplayerPortraitController::Init(const SocialData& player, const Color& color, SpriteLoaded onSpriteLoaded) {
    for (const Ref<Image>& image : _toColorize)
        image->SetColor(color);
    if (_name)
        ShowName(*_name, player.Name);

    // Read only once, before any player's picture has replaced it; a portrait used again starts
    // from the template's sprite and not from the last player's.
    if (!_originSprite)
        _originSprite = _userPortrait->GetSprite();
    AvatarHelper::CancelLoadUserAvatar(*_userPortrait);
    _userPortrait->SetSprite(*_originSprite);
    const auto onLoaded = Bind(this, [this, onSpriteLoaded](const ErrorPtr& error) {
        if (!error)
            _userPortrait->Object().SetActive(true);
        onSpriteLoaded(error ? nullptr : _userPortrait->GetSprite());
    });
    if (!AvatarHelper::LoadRankingAvatar(*_userPortrait, player, onLoaded))
        onSpriteLoaded(nullptr);
}

void MultiplayerPortraitController::VisitFields(FieldVisitor& fields) {
    fields.Field("name", _name);
    fields.Field("toColorize", _toColorize);
    fields.Required("picture", _userPortrait);
}

// --- The roulette ----------------------------------------------------------------------------------------------------

void RouletteController::Init() {
    // A second run would note sprites that a spin has since put on the images.
    if (!_initialSprites.empty())
        return;
    for (const Ref<Image>& image : _images)
        _initialSprites.push_back(image->GetSprite());
    const Transform& first = _images.at(0)->GetTransform();
    // Takes the sign of the speed: a height of 100 with a speed of -400 becomes -100, so the
    // images line up on the side they come from.
    _height = std::copysign(first.Height(), _speed);
    _endPosition = first.LocalPosition().y;
    for (const Ref<Image>& image : _images)
        image->Object().SetActive(false);
    _images[0]->SetSprite(_initialImage->GetSprite());
}

void RouletteController::Launch() {
    _stabilizing.reset();
    _stabilizingSprite = nullptr;
    // With a height of 0 the wrapping loop in OnUpdate could never get an image back over the
    // limit.
    _isSpinning = _speed != 0 && _height != 0;
    for (size_t i = 0; i < _images.size(); ++i) {
        Place(i, _endPosition + static_cast<float>(i) * _height);
        _images[i]->Object().SetActive(true);
    }
    Audio::Play(kRouletteSfx);
}

void RouletteController::Stabilize(std::shared_ptr<Sprite> sprite) {
    _stabilizingSprite = sprite ? std::move(sprite) : _initialImage->GetSprite();
    Audio::Stop(kRouletteSfx);
    Audio::Play(kStabilizeSfx);
}

void RouletteController::Stop() {
    _stabilizingSprite = _initialImage->GetSprite();
    Audio::Stop(kRouletteSfx);
}

void RouletteController::OnUpdate() {
    if (!_isSpinning)
        return;
    // Say three images of height 100, resting place 0, speed 400 and a frame of 0.05 seconds: the
    // step is 20 and the limit -100. An image at -90 moves to -110, has passed the limit and wraps
    // by 300 to 190.
    const float step = _speed * Clock::Current().DeltaTime(), limit = _endPosition - _height;
    for (size_t i = 0; i < _images.size(); ++i) {
        float y = _images[i]->GetTransform().LocalPosition().y - step;
        while (HasPassed(y, limit)) {
            y += _height * static_cast<float>(_images.size());
            if (_stabilizingSprite)
                _stabilizing = i;
            _images[i]->SetSprite(_stabilizingSprite ? std::exchange(_stabilizingSprite, nullptr) : _initialSprites[i]);
        }
        Place(i, y);
    }
    // Looks one step ahead to avoid overshooting: at 10 with a step of 20 the image would next be
    // at -10, so it is set on 0 now.
    if (_stabilizing && HasPassed(_images[*_stabilizing]->GetTransform().LocalPosition().y - step, _endPosition))
        SettleOn(*_stabilizing);
}

void RouletteController::SettleOn(size_t index) {
    for (size_t i = 0; i < _images.size(); ++i) {
        Place(i, _endPosition);
        _images[i]->Object().SetActive(i == index);
    }
    _stabilizing.reset();
    _isSpinning = false;
}

bool RouletteController::HasPassed(float place, float mark) const { return _speed > 0 ? place < mark : place > mark; }

void RouletteController::Place(size_t index, float y) const {
    Transform& place = _images[index]->GetTransform();
    const Vector3 position = place.LocalPosition();
    place.SetLocalPosition({position.x, y, position.z});
}

// The spinning sound would otherwise outlast a screen that closes in mid-spin.
void RouletteController::OnDisable() { Audio::Stop(kRouletteSfx); }

void RouletteController::VisitFields(FieldVisitor& fields) {
    fields.Required("images", _images);
    fields.Required("initialImage", _initialImage);
    fields.Field("speed", _speed);
}

} // namespace Lexmoor
