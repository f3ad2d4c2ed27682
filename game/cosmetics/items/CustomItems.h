#pragma once

// The kinds of cosmetics. Pictures are named as bundles name them; an empty name means the game's own look.

#include "game/cosmetics/items/TileGradientColor.h"
#include "game/cosmetics/items/VanityItem.h"

#include "framework/core/logging/Error.h"

#include "engine/graphics/Forward.h"

namespace Lexmoor {

class SkeletalAssetData;

class CustomTile : public VanityItem {
public:
    static constexpr ItemType kType = ItemType::Tile;
    static constexpr Color kFullShadowColor{0.1f, 0.1f, 0.1f, 1};
    static constexpr Color kPartialShadowColor{0.6f, 0.6f, 0.6f, 1};

    ItemType Type() const override { return kType; }
    void ShowItemInImage(Engine::Image& image, bool showShadow) const override;

    std::string ImageBackground;
    std::string ImageFilled;
    TileGradientColor LetterFilledColor;
    std::optional<Color> LetterColorHinted;
};

/// A component on the root of the template "Tile".
class ICustomTilePreview {
public:
    virtual ~ICustomTilePreview() = default;

    virtual void InitForShowingCustomTile(const CustomTile& item, std::optional<Color> shadow, bool padlock) = 0;
};

/// Shows itself by a small picture.
class ThumbnailVanityItem : public VanityItem {
public:
    void ShowItemInImage(Engine::Image& image, bool showShadow) const override;

    std::string ImageThumbnail;
};

class CustomBackground : public ThumbnailVanityItem {
public:
    static constexpr ItemType kType = ItemType::Background;
    ItemType Type() const override { return kType; }

    std::string Image;
    std::string Particles;
};

class CustomWheel : public ThumbnailVanityItem {
public:
    static constexpr ItemType kType = ItemType::Wheel;
    ItemType Type() const override { return kType; }

    std::string ImageWheel;
    std::optional<Color> LetterColor;
    std::optional<Color> PreviewColor;
    std::optional<Color> PreviewLetterColor;
};

class CustomAvatar : public VanityItem {
public:
    static constexpr ItemType kType = ItemType::Avatar;

    /// Stands for the player's picture in the social network. No table holds it.
    static std::shared_ptr<CustomAvatar> CreateFBAvatar();

    ItemType Type() const override { return kType; }
    void ShowItemInImage(Engine::Image& image, bool showShadow) const override;
    /// Without a picture to load nothing is called.
    void ShowItemInImage(Engine::Image& image, ErrorDelegate onDone) const;
    /// Only from a bundle that is in memory: calls back at once, or never.
    void LoadAvatarTexture(Callback<const std::shared_ptr<Texture>&> onLoaded) const;

    std::string Image;
    bool IsFacebookAvatar = false;
};

// A costume's figures are none where its row names none.

class CustomCostumePiggy : public ThumbnailVanityItem {
public:
    static constexpr ItemType kType = ItemType::CostumePiggy;
    ItemType Type() const override { return kType; }

    std::shared_ptr<const SkeletalAssetData> AssetData;
};

class CustomCostumeSquirrel : public ThumbnailVanityItem {
public:
    static constexpr ItemType kType = ItemType::CostumeSquirrel;
    ItemType Type() const override { return kType; }

    std::shared_ptr<const SkeletalAssetData> AssetData;
};

class CustomCostumeRediz : public ThumbnailVanityItem {
public:
    static constexpr ItemType kType = ItemType::CostumeRediz;
    ItemType Type() const override { return kType; }

    /// Kid, teen, adult.
    std::array<std::shared_ptr<const SkeletalAssetData>, 3> AnimationsAssets;
    std::vector<std::string> CardCatsAssets;
    Attr ProgressDecorationsAsset;
};

} // namespace Lexmoor
