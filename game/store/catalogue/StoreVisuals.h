#pragma once

// How the configuration draws the shop's cells and the popups of offers. An element without a layout is not shown.

#include "game/ui/loading/UiAsset.h"

#include <array>
#include <vector>

namespace Lexmoor {

/// Makes one resource of a reward stand out.
struct ExtraRewardFlagData {
    std::string Reward;
    std::optional<UiAsset> FlagAsset;
    std::optional<UiAsset> IconAsset;
    std::optional<TextUiAsset> AmountAsset;
    std::optional<TextUiAsset> FreeAsset;
    std::vector<Color> FlagColor;

    explicit ExtraRewardFlagData(const AttrDic& row);
};

/// A cell of the shop.
struct StoreTemplateData {
    std::string Id;
    /// Has a row of its own.
    bool IsLarge = false;
    bool Sparks = false;
    std::string BackgroundName;
    std::string TitleTid;
    std::vector<Color> TopBackgroundColor;
    std::optional<UiAsset> TopBackgroundAsset;
    std::optional<UiAsset> RewardsAsset;
    std::optional<UiAsset> BestValueAsset;
    std::optional<UiAsset> NewAsset;
    std::optional<UiAsset> DiscountAsset;
    std::optional<UiAsset> TimerAsset;
    std::optional<UiAsset> IconAsset;
    std::optional<TextUiAsset> TitleAsset;
    std::optional<TextUiAsset> PriceAsset;
    std::optional<TextUiAsset> PriceCrossedAsset;
    std::optional<DownloadableUiAsset> DecoAsset;
    Lexmoor::ExtraRewardFlagData ExtraRewardFlagData;

    explicit StoreTemplateData(const AttrDic& row);
};

using DecorationList = std::array<std::optional<DownloadableUiAsset>, 5>;

/// The popup of an offer.
struct TimedOfferPopupDisplayData {
    std::string Id;
    std::string Background;
    bool ShowLight = false;
    bool Sparks = false;
    std::optional<UiAsset> Image;
    std::optional<TextUiAsset> Title;
    std::optional<TextUiAsset> Subtitle;
    std::optional<UiAsset> CloseButton;
    std::optional<TextUiAsset> Discount;
    std::optional<UiAsset> InfoButton;
    DecorationList Decorations;
    Lexmoor::ExtraRewardFlagData ExtraRewardFlagData;

    explicit TimedOfferPopupDisplayData(const AttrDic& row);
};

/// A popup that offers several items side by side.
struct MultiPackPopupData {
    std::string Id;
    std::vector<int> ItemIds;
    std::string Background;
    bool ShowLight = false;
    bool Sparks = false;
    std::optional<DownloadableUiAsset> Image;
    std::string TitleTid;
    std::string SubtitleTid;
    std::string DescriptionTid;
    std::optional<TextUiAsset> Title;
    std::optional<TextUiAsset> Subtitle;
    std::optional<TextUiAsset> Description;
    std::optional<UiAsset> CloseButton;
    std::optional<UiAsset> ProductsArea;
    DecorationList Decorations;

    explicit MultiPackPopupData(const AttrDic& row);
};

/// Colours a graphic from the first colour down to the second. One fills it all; with none it is as in its template.
class ConfiguredGradient {
public:
    void Apply(Graphic& graphic, const std::vector<Color>& colors);

private:
    std::optional<Color> _ownColor;
};

} // namespace Lexmoor
