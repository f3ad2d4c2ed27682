/*
 * Builds the records that describe the look of shop cells and offer popups, each from one row of
 * the configuration, and colours graphics from the lists read there. The constructors take values
 * from the row alone and judge none of them; whether a popup's items exist is checked by
 * StoreModel. ConfiguredGradient works apart from the rows: it is used when drawing and keeps
 * state from one call to the next.
 */
#include "game/store/catalogue/StoreVisuals.h"

#include "game/ui/parts/ColorParser.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include "engine/ui/canvas/Graphic.h"

namespace Lexmoor {
namespace {

// Gives one colour for each element, in the list's order, which matters because Apply takes the
// first two.
std::vector<Color> ColorsOf(const Attr& list) {
    std::vector<Color> colors;
    for (const Attr& element : list.AsList())
        ColorParser::DeserializeColor(element, colors.emplace_back());
    return colors;
}

// Keys count from 1 and slots from 0: "decoration_1" goes to slot 0 and "decoration_5" to slot 4.
// Each key has its fixed slot, so a gap in the numbers moves nothing.
DecorationList DecorationsOf(const AttrDic& row) {
    DecorationList decorations;
    for (size_t i = 0; i < decorations.size(); ++i)
        decorations[i] = DownloadableUiAsset::GetAsset(row, "decoration_" + std::to_string(i + 1));
    return decorations;
}

} // namespace

// Reads from the same row as the cell or popup that contains it, hence the prefixes that keep its
// keys apart from theirs.
ExtraRewardFlagData::ExtraRewardFlagData(const AttrDic& row)
    : Reward(row.GetValue("extra_reward").ToString()), FlagAsset(UiAsset::GetAsset(row, "extra_reward_flag")),
      IconAsset(UiAsset::GetAsset(row, "extra_reward_icon")),
      AmountAsset(TextUiAsset::GetAsset(row, "extra_reward_amount")),
      FreeAsset(TextUiAsset::GetAsset(row, "extra_reward_free")), FlagColor(ColorsOf(row["flag_color"])) {}

StoreTemplateData::StoreTemplateData(const AttrDic& row)
    : Id(row.GetValue("id").ToString()), IsLarge(row.GetValue("is_large").ToBool()),
      Sparks(row.GetValue("show_sparks").ToBool()), BackgroundName(row.GetValue("background_name").ToString()),
      TitleTid(row.GetValue("title_tid").ToString()), TopBackgroundColor(ColorsOf(row["top_bg_color"])),
      TopBackgroundAsset(UiAsset::GetAsset(row, "top_bg")), RewardsAsset(UiAsset::GetAsset(row, "reward")),
      BestValueAsset(UiAsset::GetAsset(row, "best_value_badge")), NewAsset(UiAsset::GetAsset(row, "new_badge")),
      DiscountAsset(UiAsset::GetAsset(row, "discount_badge")), TimerAsset(UiAsset::GetAsset(row, "timer")),
      IconAsset(UiAsset::GetAsset(row, "icon")), TitleAsset(TextUiAsset::GetAsset(row, "title")),
      PriceAsset(TextUiAsset::GetAsset(row, "price")), PriceCrossedAsset(TextUiAsset::GetAsset(row, "price_crossed")),
      DecoAsset(DownloadableUiAsset::GetAsset(row, "deco_1")), ExtraRewardFlagData(row) {}

TimedOfferPopupDisplayData::TimedOfferPopupDisplayData(const AttrDic& row)
    : Id(row.GetValue("id").ToString()), Background(row.GetValue("background").ToString()),
      ShowLight(row.GetValue("show_light").ToBool()), Sparks(row.GetValue("show_sparks").ToBool()),
      Image(UiAsset::GetAsset(row, "image")), Title(TextUiAsset::GetAsset(row, "title")),
      Subtitle(TextUiAsset::GetAsset(row, "subtitle")), CloseButton(UiAsset::GetAsset(row, "close_button")),
      Discount(TextUiAsset::GetAsset(row, "discount")), InfoButton(UiAsset::GetAsset(row, "info_button")),
      Decorations(DecorationsOf(row)), ExtraRewardFlagData(row) {}

// Also built by FireflyOffer from a row put together in code, so a renamed key must change there
// as well.
MultiPackPopupData::MultiPackPopupData(const AttrDic& row)
    : Id(row.GetValue("id").ToString()), ItemIds(row["item_ids"].AsList().ToList<int>()),
      Background(row.GetValue("background").ToString()), ShowLight(row.GetValue("show_light").ToBool()),
      Sparks(row.GetValue("show_sparks").ToBool()), Image(DownloadableUiAsset::GetAsset(row, "image")),
      TitleTid(row.GetValue("title_tid").ToString()), SubtitleTid(row.GetValue("subtitle_tid").ToString()),
      DescriptionTid(row.GetValue("description_tid").ToString()), Title(TextUiAsset::GetAsset(row, "title")),
      Subtitle(TextUiAsset::GetAsset(row, "subtitle")), Description(TextUiAsset::GetAsset(row, "description")),
      CloseButton(UiAsset::GetAsset(row, "close_button")), ProductsArea(UiAsset::GetAsset(row, "products_area")),
      Decorations(DecorationsOf(row)) {}

// Uses the first two colours and ignores others: red, blue, green gives red to blue, and red alone
// gives red to red. Keep one object for each graphic, as the remembered colour belongs to the
// first one it was applied to.
void ConfiguredGradient::Apply(Graphic& graphic, const std::vector<Color>& colors) {
    // Must be read before the first SetColor. On a later call the graphic may already be white,
    // and its own colour couldn't be brought back for an empty list.
    if (!_ownColor)
        _ownColor = graphic.GetColor();
    graphic.SetColor(colors.empty() ? *_ownColor : kWhite); // which takes every colour as it is
    graphic.SetGradient(colors.empty() ? colors : std::vector{colors.front(), colors[colors.size() > 1 ? 1 : 0]});
}

} // namespace Lexmoor
