// A tile away from the saga's board: in the shop, in a duel, in a row of the guessing game.

#include "game/board/tiles/Tile.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

// Seconds for the duel's fades, both of the borders and of the right half.
constexpr float kDuelFade = 0.3f;
/// Stands for the colours that the worlds give a tile without a picture.
constexpr Color kAnyWorldsColor{0.48f, 0.38f, 0.66f, 1};

// Starts from zero whatever alpha the image had, so an alpha set just before the call doesn't
// last.
void FadeIn(Image& image) {
    image.Object().SetActive(true);
    Tween::FadeTo(image, 1, kDuelFade).From(0.0f);
}

enum class Half { Left, Right };

// Cuts by the size of the whole texture, not by the sprite's own rectangle. For a texture of 200
// by 100, the right half is the rectangle at x 100, 100 wide and 100 high. The image must already
// have a sprite.
std::shared_ptr<Sprite> HalfOf(const Image& image, Half half) {
    const auto& texture = image.GetSprite()->GetTexture();
    const Vector2 size = texture->Size() * Vector2{0.5f, 1};
    return std::make_shared<Sprite>(texture, Rect{half == Half::Right ? size.x : 0, 0, size.x, size.y},
                                    Vector2{0.5f, 0.5f});
}

} // namespace

void Tile::InitForShowingCustomTile(const CustomTile& item, std::optional<Color> shadow, bool padlock) {
    SetSize(std::min(GetTransform().Width(), GetTransform().Height()));
    SetLetter("W");
    // The sample takes no touches itself, so they reach what lies behind it.
    Group().SetBlocksRaycasts(false);
    _filled->Object().SetActive(true);
    if (padlock)
        return ShowLockedSample(item, shadow);

    ApplyCustomImages(item);
    if (item.ImageFilled.empty())
        _filled->SetColor(kAnyWorldsColor);
    _background->Object().SetActive(false);
    _letter->Init(item);
    _letter->ShowFilled();
    // A shadow shows the shape alone: the letter is hidden, and the tint is set last because it
    // must replace the colour given above.
    _letter->Object().SetActive(!shadow);
    if (shadow)
        _filled->SetColor(*shadow);
}

// The two images swap roles here: `_filled` carries the padlock, and `_background` the tile's
// picture, which alone takes the shadow's tint. The letter stays visible, in tinted colours.
void Tile::ShowLockedSample(const CustomTile& item, const std::optional<Color>& shadow) {
    const Color tint = shadow.value_or(kWhite);
    TextureLoadManager::LoadTexture("world_node_padlock_icon", *_filled, {.FromResources = true});
    _filled->SetColor(kWhite);
    _filled->Object().MoveToFront();
    // The anchors span 0.4 of the tile each way, from 0.7 to 1.1 and from -0.1 to 0.3, so the
    // padlock sits in a corner and juts out by a tenth.
    _filled->GetTransform().SetAnchors({0.7f, -0.1f}, {1.1f, 0.3f});

    _background->Object().SetActive(true);
    if (!item.ImageFilled.empty())
        TextureLoadManager::LoadTexture(item.ImageFilled, *_background);
    _background->SetKeepsAspect(true);
    _background->SetColor(tint);

    _letter->Init(item.LetterFilledColor.Tint(tint), kWhite);
    _letter->ShowFilled();
    _letter->Object().SetActive(true);
}

void Tile::OverrideVisuals(const std::shared_ptr<Sprite>& sprite, const Color& letterColor, float customScale) {
    // A load that finished later would put its picture over the sprite set below.
    TextureLoadManager::CancelLoad(*_filled); // of the player's own tiles
    TextureLoadManager::CancelLoad(*_background);
    _filled->SetSprite(sprite);
    _background->SetSprite(sprite);
    _background->GetTransform().SetLocalScale(customScale);
    _letter->OverrideColors(letterColor);
}

void Tile::ShowFilled(const Color& color, const CustomTile* customTile, size_t playerIndex) {
    StopHighlight();
    _background->Object().SetActive(false);
    _filled->Object().SetActive(true);
    // A picture keeps its own colours under white. Without one, the default sprite is tinted with
    // the player's colour.
    if (customTile && !customTile->ImageFilled.empty()) {
        _letter->Init(*customTile);
        _letter->ShowFilled();
        TextureLoadManager::LoadTexture(customTile->ImageFilled, *_filled);
        _filled->SetColor(kWhite);
    } else {
        TextureLoadManager::CancelLoad(*_filled);
        _filled->SetSprite(_defaultFilledSprite);
        _filled->SetColor(color);
    }
    // `at` throws when the tile has no border for this player, so the index must fit both lists.
    FadeIn(*_bordersLeft.at(playerIndex));
    FadeIn(*_bordersRight.at(playerIndex));
}

// Meant to follow `ShowFilled`, whose left border it leaves alone. If player 0 filled the tile and
// player 1 comes next, the right border of 0 fades out and that of 1 fades in, while the left one
// still shows 0.
void Tile::ShowSemiFilled(const Color& color, const CustomTile* customTile, size_t playerIndex) {
    if (_semiFilledRight) {
        if (customTile && !customTile->ImageFilled.empty())
            ShowHalvesOf(customTile->ImageFilled);
        else
            _semiFilledRight->SetColor(color);
        FadeIn(*_semiFilledRight);
    }

    for (size_t player = 0; player < _bordersRight.size(); ++player)
        if (player != playerIndex)
            Tween::FadeTo(_bordersRight[player], 0, kDuelFade);
    FadeIn(*_bordersRight.at(playerIndex));
}

/// The picture's right half, beside the left one of what filled the tile.
void Tile::ShowHalvesOf(const std::string& picture) {
    _semiFilledRight->Object().SetActive(true);
    // The load puts the whole picture on the image, so it can be cut only once that has succeeded.
    TextureLoadManager::LoadTexture(
        picture, *_semiFilledRight,
        {.OnSuccess = Bind(this, [this] { _semiFilledRight->SetSprite(HalfOf(*_semiFilledRight, Half::Right)); })});
    // With the same picture on both sides, the full one stays underneath and the right half simply
    // covers its part.
    if (!_semiFilledLeft || _filled->GetSprite()->GetTexture()->Name() == picture)
        return;
    // The left half copies sprite and colour from `_filled`, so this must come before `_filled` is
    // hidden. Full alpha keeps it solid even if the source is faded.
    _semiFilledLeft->SetSprite(HalfOf(*_filled, Half::Left));
    _semiFilledLeft->SetColor(_filled->GetColor().WithAlpha(1));
    _semiFilledLeft->Object().SetActive(true);
    _filled->Object().SetActive(false);
}

void Tile::SetWordSelectedBackgroundVisible(bool isVisible) {
    _background->Object().SetActive(!isVisible);
    _wordSelectedBackground->SetActive(isVisible);
}

void Tile::SetWaitingForInputVisible(bool isVisible) { _waitingForInput->SetActive(isVisible); }

} // namespace Lexmoor
