#pragma once

#include "game/ui/parts/ColorParser.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Lexmoor {

/// How a wheel looks, what a spin of it costs, and which reward list lies on it. Pictures are named as in bundles.
struct SpinningWheelTheme {
    explicit SpinningWheelTheme(const AttrDic& row);

    int Id = 0;
    /// The ticket: "ticket", "vip_wheel_ticket" or "trivia_ticket".
    std::string Cost;
    std::string RewardsId;
    std::string TitleTid;

    std::string AssetScreenBackground;
    std::string AssetWheelSelector;
    std::string AssetWheelCenter;
    std::string AssetWheelDecorationTopLeft;
    std::string AssetWheelDecorationBottomRight;
    std::string AssetWheelDecorationBasic;
    std::string AssetWheelDecorationUnderWheel;
    std::string AssetWheelTabBackground;
    std::string AssetWheelTabIcon;
    std::string AssetWheelButtonIcon;
    std::vector<std::string> AssetWheelPieNormals;
    std::vector<std::string> AssetWheelPieSpecials;

    Color BackgroundInnerCircleColor;
    Color BackgroundInnerCircleStrokeColor;
    std::optional<VerticalGradientColor> BackgroundOuterCircleGradient;
    Color BackgroundOuterCircleStrokeColor;
    std::vector<VerticalGradientColor> PieNormalGradients;
    std::vector<VerticalGradientColor> PieSpecialGradients;

    /// In server seconds.
    std::optional<std::int64_t> TsStart, TsFinish;

    /// Strictly inside its window; never without one.
    bool IsRunning(std::int64_t now) const { return TsStart && TsFinish && *TsStart < now && now < *TsFinish; }

    // The pies take turns with what there is.
    const std::string& GetAssetPieNormal(int pieIndex) const;
    const std::string& GetAssetPieSpecial(int pieIndex) const;
    const VerticalGradientColor* GetPieGradient(bool isSpecial, int pieIndex) const;

    std::vector<std::string> DownloadableTextures() const;
    bool AreAllAssetsDownloaded() const;
    void PreDownloadAssets() const;
    /// Into memory.
    void PreLoadAssets() const;
};

} // namespace Lexmoor
