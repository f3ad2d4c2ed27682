/*
 * Shows cosmetics in a UI image, each kind in its own way, and works out the corner colours of
 * tile letters. A tile builds a small scene object from a template, items with a thumbnail load
 * that picture, and an avatar loads either its own picture or the player's social photo through
 * AvatarHelper. Pictures may arrive later, so the avatar's overload with a delegate reports
 * success as a null error.
 */
#include "game/cosmetics/items/CustomItems.h"

#include "game/contracts/social/Social.h"
#include "game/cosmetics/VanityManager.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

constexpr Color kOpaque{1, 1, 1, 1};

} // namespace

TileGradientColor::TileGradientColor(const AttrDic& row, std::string_view gradientKey,
                                     std::string_view defaultSingleKey) {
    const Color single = ColorHelper::GetColor(row, defaultSingleKey).value_or(kOpaque);
    // A value that isn't a list counts as an empty one, so the single colour fills the four
    // corners.
    const AttrList corners = row[gradientKey].IsList() ? row[gradientKey].AsList() : AttrList();
    const auto corner = [&](int index) {
        return ColorHelper::GetColor(corners.Get<std::string>(index)).value_or(single);
    };
    // The list runs top left, top right, bottom left, bottom right. With two entries the top
    // corners take them and the bottom ones take the single colour.
    TopLeft = corner(0);
    TopRight = corner(1);
    BotLeft = corner(2);
    BotRight = corner(3);
}

TileGradientColor TileGradientColor::Tint(Color color) const {
    // Works on a copy, so the item's own colours survive being shown in shadow.
    TileGradientColor tinted = *this;
    for (Color* corner : {&tinted.TopLeft, &tinted.TopRight, &tinted.BotLeft, &tinted.BotRight})
        *corner = *corner * color;
    return tinted;
}

void TileGradientColor::OverrideColor(Color color) { TopLeft = TopRight = BotLeft = BotRight = color; }

void CustomTile::ShowItemInImage(Engine::Image& image, bool showShadow) const {
    const auto& cosmetics = Service<VanityManager>();
    // The padlock needs everything at once: the caller asks for it, the tile is unlocked by
    // pieces, it is still locked, and the config turns the effect on.
    const bool padlock = showShadow && UnlockType == UnlockTypes::UnlockByPieces && !cosmetics.IsUnlocked(this) &&
                         cosmetics.Config.TilePieceShadow();
    std::optional<Color> shadow;
    // With 5 pieces needed, 0 gives the full shadow, 3 the partial one and 5 none. In that last
    // case the padlock still shows until the tile is unlocked.
    if (const auto pieces = Service<IPlayerResources>().Resources()[PieceId()]; padlock && pieces < UnlockIntValue())
        shadow = pieces > 0 ? kPartialShadowColor : kFullShadowColor;

    SceneObject& tile = Resources::Require<Template>("Tile")->Instantiate(&image.Object());
    tile.GetTransform().Stretch();
    if (auto* preview = tile.Get<ICustomTilePreview>())
        preview->InitForShowingCustomTile(*this, shadow, padlock);
    // The tile is drawn by the new child object, so the image itself is made fully transparent and
    // serves only as its frame.
    image.SetColor({0, 0, 0, 0});
}

void ThumbnailVanityItem::ShowItemInImage(Engine::Image& image, bool) const {
    image.SetKeepsAspect(true);
    image.SetColor(kOpaque);
    // Without a thumbnail a gift icon stands in, so the slot doesn't stay blank.
    if (ImageThumbnail.empty())
        image.SetSprite(Resources::Load<Sprite>("icons/gift"));
    else
        TextureLoadManager::LoadTexture(ImageThumbnail, image);
}

std::shared_ptr<CustomAvatar> CustomAvatar::CreateFBAvatar() {
    auto avatar = std::make_shared<CustomAvatar>();
    avatar->NameTid = "avatar_own_picture";
    avatar->IsFacebookAvatar = true;
    return avatar;
}

void CustomAvatar::ShowItemInImage(Engine::Image& image, bool) const { ShowItemInImage(image, ErrorDelegate()); }

// The parameter's type is written Engine::Image because inside this class the name Image means the
// string member.
void CustomAvatar::ShowItemInImage(Engine::Image& image, ErrorDelegate onDone) const {
    // An empty delegate is replaced by one that does nothing, so the branches below can call it
    // unchecked.
    if (!onDone)
        onDone = [](const ErrorPtr&) {};
    if (IsFacebookAvatar) {
        const auto show = [&image, onDone](const ErrorPtr& error) {
            // On failure the colour and the enabled state stay untouched, and only the error is
            // passed on.
            if (!error) {
                image.SetColor(kOpaque);
                image.SetEnabled(true);
            }
            onDone(error);
        };
        AvatarHelper::LoadAvatar(image, Service<IGameSocialUserManager>(), Bind(&image, show));
    } else if (!Image.empty()) {
        image.SetColor(kOpaque);
        TextureLoadManager::LoadTexture(Image, image,
                                        {.Spinner = ShowSpinner::TRUE,
                                         .OnSuccess = [onDone] { onDone(nullptr); },
                                         .OnError = [onDone] { onDone(std::make_shared<Error>()); }});
    } else {
        // An avatar with neither a photo nor a picture name reports an error at once.
        onDone(std::make_shared<Error>());
    }
}

void CustomAvatar::LoadAvatarTexture(Callback<const std::shared_ptr<Texture>&> onLoaded) const {
    // With an empty picture name the callback is dropped without being called.
    if (!Image.empty())
        BundleDownloader<Texture>(Image, "_png", std::move(onLoaded), {}, true);
}

} // namespace Lexmoor
