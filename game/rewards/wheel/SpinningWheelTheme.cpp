/*
 * Fills a wheel's theme from one configuration row and answers which picture or gradient a given
 * pie gets. Gaps in the row are settled while reading it, so the getters have little left to
 * check. The asset methods all work on the names that DownloadableTextures gathers: they ask for
 * the files, check that they have arrived, and load their bundles into memory.
 */
#include "game/rewards/wheel/SpinningWheelTheme.h"

#include "game/model/config/ConfigValues.h"

#include "framework/content/bundles/AssetBundleList.h"
#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Service.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/World.h"

namespace Lexmoor {
namespace {

/// The names in the list `key`; without any, the one under `singleKey`.
std::vector<std::string> Names(const AttrDic& row, std::string_view key, std::string_view singleKey) {
    auto names = row[key].AsList().ToList<std::string>();
    // The list wins over the single name. The result is never empty, since even a blank single
    // name goes in, and InTurn divides by its size.
    if (names.empty())
        names.push_back(row.GetValue(singleKey).ToString());
    return names;
}

std::vector<VerticalGradientColor> Gradients(const AttrDic& row, std::string_view key) {
    std::vector<VerticalGradientColor> gradients;
    for (const Attr& colors : row[key].AsList())
        gradients.emplace_back(colors);
    return gradients;
}

std::optional<std::int64_t> Timestamp(const AttrDic& row, std::string_view key) {
    const auto value = row.GetValue(key);
    // The text is tested, not the number, so a written 0 remains a time. A blank one becomes
    // nullopt, with which IsRunning stays false.
    return value.ToString().empty() ? std::nullopt : std::optional(value.ToLong());
}

// `all` must hold something, or the remainder divides by zero. A negative index counts as 0; with
// 3 entries, index 7 gives 7 % 3 = 1. The reference points into `all` and lasts no longer than it
// does.
template <class T>
const T& InTurn(const std::vector<T>& all, int index) {
    return all[static_cast<size_t>(std::max(index, 0)) % all.size()];
}

} // namespace

SpinningWheelTheme::SpinningWheelTheme(const AttrDic& row) {
    const auto text = [&](std::string_view key) { return row.GetValue(key).ToString(); };
    // Where GetColor yields nothing, opaque white is used.
    const auto color = [&](std::string_view key) {
        return ColorHelper::GetColor(row, key).value_or(Color{1, 1, 1, 1});
    };

    Id = row.GetValue("id").ToInt();
    Cost = text("cost");
    RewardsId = text("rewards");
    TitleTid = text("title_tid");
    AssetScreenBackground = text("screen_background");
    AssetWheelSelector = text("selector");
    AssetWheelCenter = text("wheel_center");
    AssetWheelDecorationTopLeft = text("decoration_top_left");
    AssetWheelDecorationBottomRight = text("decoration_bottom_right");
    AssetWheelDecorationBasic = text("decoration_basic");
    AssetWheelDecorationUnderWheel = text("decoration_under_wheel");
    AssetWheelTabBackground = text("tab_background");
    AssetWheelTabIcon = text("tab_icon");
    AssetWheelButtonIcon = text("button_icon");
    AssetWheelPieNormals = Names(row, "pie_normal_multiple", "pie_normal");
    AssetWheelPieSpecials = Names(row, "pie_special_multiple", "pie_special");
    // Names leaves one blank entry when the row has no specials. Dropping it lets
    // GetAssetPieSpecial turn to the normal pictures. The normals keep theirs, as they have
    // nothing to fall back on.
    if (AssetWheelPieSpecials.size() == 1 && AssetWheelPieSpecials.front().empty())
        AssetWheelPieSpecials.clear();
    TsStart = Timestamp(row, "start_timestamp");
    TsFinish = Timestamp(row, "end_timestamp");
    BackgroundInnerCircleColor = color("inner_circle_color");
    BackgroundInnerCircleStrokeColor = color("inner_circle_stroke");
    // Stays unset unless the row holds a list here.
    if (const Attr gradient = row["outer_circle_gradient"]; gradient.IsList())
        BackgroundOuterCircleGradient.emplace(gradient);
    BackgroundOuterCircleStrokeColor = color("outer_circle_stroke");
    PieNormalGradients = Gradients(row, "pie_normal_colors");
    PieSpecialGradients = Gradients(row, "pie_special_colors");
}

const std::string& SpinningWheelTheme::GetAssetPieNormal(int pieIndex) const {
    return InTurn(AssetWheelPieNormals, pieIndex);
}

const std::string& SpinningWheelTheme::GetAssetPieSpecial(int pieIndex) const {
    // With 2 normals and no specials, pie 3 gets normal 3 % 2 = 1.
    return AssetWheelPieSpecials.empty() ? GetAssetPieNormal(pieIndex) : InTurn(AssetWheelPieSpecials, pieIndex);
}

// Null when there are no gradients of this kind; unlike the pictures, specials don't borrow the
// normal ones. The pointer leads into the theme's own vector, so it must not outlive the theme.
const VerticalGradientColor* SpinningWheelTheme::GetPieGradient(bool isSpecial, int pieIndex) const {
    const auto& gradients = isSpecial ? PieSpecialGradients : PieNormalGradients;
    return gradients.empty() ? nullptr : &InTurn(gradients, pieIndex);
}

std::vector<std::string> SpinningWheelTheme::DownloadableTextures() const {
    std::vector<std::string> names{AssetScreenBackground,
                                   AssetWheelSelector,
                                   AssetWheelCenter,
                                   AssetWheelDecorationTopLeft,
                                   AssetWheelDecorationBottomRight,
                                   AssetWheelDecorationBasic,
                                   AssetWheelDecorationUnderWheel,
                                   AssetWheelTabBackground,
                                   AssetWheelTabIcon,
                                   AssetWheelButtonIcon};
    names.insert(names.end(), AssetWheelPieNormals.begin(), AssetWheelPieNormals.end());
    names.insert(names.end(), AssetWheelPieSpecials.begin(), AssetWheelPieSpecials.end());
    // A theme may leave pictures out, and their blank names must not be requested as files.
    std::erase_if(names, [](const std::string& name) { return StringUtils::Trim(name).empty(); });
    return names;
}

bool SpinningWheelTheme::AreAllAssetsDownloaded() const {
    const auto& bundles = Service<AssetBundleManager>();
    // True also for a theme that names no pictures.
    return std::ranges::all_of(DownloadableTextures(),
                               [&](const std::string& name) { return bundles.IsPngDownloaded(name); });
}

// Only starts the downloads; AreAllAssetsDownloaded has to be asked for the outcome.
void SpinningWheelTheme::PreDownloadAssets() const {
    auto& bundles = Service<AssetBundleManager>();
    for (const std::string& name : DownloadableTextures())
        bundles.DownloadPngAsyncRequestAndForget(name);
}

void SpinningWheelTheme::PreLoadAssets() const {
    auto& bundles = Service<AssetBundleManager>();
    for (const std::string& name : DownloadableTextures())
        if (const std::string bundle = AssetBundlesClient::BundleNameOf(name, "_png");
            !bundles.IsAssetBundleLoaded(bundle))
            World::Current().StartRoutine(bundles.LoadAssetAsyncRequest(bundle, name, typeid(Sprite), {}));
}

} // namespace Lexmoor
