#pragma once

// What a run of the feeding event shows: the rest of its row in the table.

#include "game/ui/loading/SkeletalLoader.h"

#include "framework/core/attributes/AttrDic.h"

#include <array>
#include <string>
#include <vector>

namespace Lexmoor {

/// Pictures that ship with the game, for sessions without a server.
namespace RedizFeatureDefaultAsset {

inline constexpr const char* IMAGE_RUG = "rediz_event_rug";
inline constexpr const char* IMAGE_PROGRESSBAR_BG = "rediz_event_progress_bar_bg";
inline constexpr const char* IMAGE_CHECKMARK = "rediz_event_checkmark";
inline constexpr const char* IMAGE_PROGRESS_OVAL = "rediz_progress_oval_1";
inline constexpr const char* IMAGE_FOOD_CONTAINER = "rediz_event_food_container_1";
inline constexpr const char* ICON_CURRENCY_128 = "rediz_event_icon_fish_128";
inline constexpr std::array IMAGE_PROGRESS_DECOS{"rediz_event_stage_1", "shop_icon_gold03", "rediz_event_stage_1",
                                                 "shop_icon_gold12", "rediz_event_stage_1"};

} // namespace RedizFeatureDefaultAsset

/// Lists "per age" have three entries: kitten, young cat, grown cat.
struct RedizEvent {
    using Names = std::vector<std::string>;

    RedizEvent() = default;
    explicit RedizEvent(const AttrDic& row);

    Names MilestoneIds;
    Names CollectionMilestoneIds;
    /// Asks for the collection's milestones, whose rewards are tiles.
    bool CollectionIsActive = false;

    // The cat, per age.
    std::array<SkeletalAssetData, 3> AnimationsAssets;
    SkeletalAssetData AnimationDefaultAsset;
    std::vector<float> AnimationsScale;
    std::array<Names, 3> SoundsAnimationIds;
    Names Icons128;
    Names CardCatsAssets;
    std::string HiddenCat;

    /// From empty to full.
    Names FoodContainersAsset;
    // Along the event's bar, one for each milestone.
    Names ProgressDecorationsAsset;
    Names ProgressBarOvalsAsset;
    std::string CurrencyIcon64;
    std::string CurrencyIcon128;
    std::string CheckmarkAsset;
    std::string MilestoneProgressBarFillAsset;
    std::string ProgressBarBackgroundAsset;
    std::string RugDecoAsset;
    std::string BackgroundAsset;

    std::string TutorialMainTitleTid;
    Names TidTutorialTitles, TidTutorialDescriptions, TutorialImages;
    Names TidTutorialCollectionTitles, TidTutorialCollectionDescriptions, TutorialCollectionImages;

    // The collection.
    std::string CollectionPlatformAsset;
    std::string CollectionMilestoneIconAsset;
    std::string CollectionRegularEmptyAsset;
    std::string CollectionPremiumEmptyAsset;
    std::string CardCollectionRewardIcon;
    AttrDic CardCollectionAsset;

    /// What the run waits for. The collection's lesson fetches its pictures when it opens.
    Names DownloadableTextures() const;
};

} // namespace Lexmoor
