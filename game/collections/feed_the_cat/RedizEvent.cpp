/*
 * Reads the look and the milestone ids of one feeding run from its table row and lists the
 * textures that the run needs. The constructor goes through three small readers, for one text, a
 * list of texts and a figure, so a column's type shows in the reader that is used.
 * DownloadableTextures then gathers names from the fields filled there.
 */
#include "game/collections/feed_the_cat/RedizEvent.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/IReadFollower.h"

namespace Lexmoor {
namespace {

/// The places on the cat's bar.
constexpr size_t kMostMeals = 5;

} // namespace

RedizEvent::RedizEvent(const AttrDic& row) {
    // The readers hold the row by reference and are used only within this constructor.
    const auto text = [&row](const char* key) { return row.GetValue(key).ToString(); };
    const auto texts = [&row](const char* key) { return row[key].AsList().ToList<std::string>(); };
    const auto figure = [&row](const char* key) { return SkeletalAssetData(row[key].AsDic()); };

    MilestoneIds = texts("milestones");
    // Surplus ids are reported but stay in the list: with seven ids, those at index 5 and 6 are
    // noted.
    for (size_t i = kMostMeals; i < MilestoneIds.size(); ++i)
        NoteMisread(MilestoneIds[i], "meal with a place on the cat's bar, which has five");
    CollectionMilestoneIds = texts("collection_milestones");
    // The switch alone isn't enough: without any collection milestones the run falls back to the
    // usual ones.
    CollectionIsActive = row.GetValue("collection_is_active").ToBool() && !CollectionMilestoneIds.empty();

    // The order is the age index: 0 kid, 1 teen, 2 adult. RedizFeature lays costumes over these
    // entries by the same index, and the sounds below follow the same order.
    AnimationsAssets = {figure("animation_kid"), figure("animation_teen"), figure("animation_adult")};
    AnimationDefaultAsset = figure("animation_default");
    AnimationsScale = row["animation_scale"].AsList().ToList<float>();
    SoundsAnimationIds = {texts("sounds_kid"), texts("sounds_teen"), texts("sounds_adult")};
    Icons128 = texts("icon_128");
    CardCatsAssets = texts("card_cats");
    HiddenCat = text("hidden_cat");

    FoodContainersAsset = texts("food_containers");
    ProgressDecorationsAsset = texts("progress_decos");
    ProgressBarOvalsAsset = texts("progress_bar_ovals");
    CurrencyIcon64 = text("currency_icon_64");
    CurrencyIcon128 = text("currency_icon_128");
    CheckmarkAsset = text("checkmark");
    MilestoneProgressBarFillAsset = text("milestone_progress_fill");
    ProgressBarBackgroundAsset = text("progress_bar_bg");
    RugDecoAsset = text("rug_deco");
    BackgroundAsset = text("background");

    TutorialMainTitleTid = text("tutorial_title_tid");
    TidTutorialTitles = texts("tutorial_titles_tid");
    TidTutorialDescriptions = texts("tutorial_desc_tid");
    TutorialImages = texts("tutorial_images");
    TidTutorialCollectionTitles = texts("tutorial_collection_titles_tid");
    TidTutorialCollectionDescriptions = texts("tutorial_collection_desc_tid");
    TutorialCollectionImages = texts("tutorial_collection_images");

    CollectionPlatformAsset = text("collection_platform_image");
    CollectionMilestoneIconAsset = text("collection_milestone_icon");
    CollectionRegularEmptyAsset = text("collection_regular_empty_image");
    CollectionPremiumEmptyAsset = text("collection_premium_empty_image");
    CardCollectionRewardIcon = text("card_collection_reward_icon");
    CardCollectionAsset = row["card_collection_reward_asset"].AsDic();
}

// Returns copies, so the result outlives the event. Single names come first, then whole lists.
// Names go in as they stand, without a filter for blank or repeated ones, and figures and sounds
// are left out. A new texture field has to be added here as well to be part of the result.
RedizEvent::Names RedizEvent::DownloadableTextures() const {
    Names all{CurrencyIcon128,
              CurrencyIcon64,
              CheckmarkAsset,
              MilestoneProgressBarFillAsset,
              ProgressBarBackgroundAsset,
              RugDecoAsset,
              BackgroundAsset,
              HiddenCat,
              CollectionPlatformAsset,
              CollectionMilestoneIconAsset,
              CollectionPremiumEmptyAsset,
              CollectionRegularEmptyAsset,
              CardCollectionRewardIcon};
    for (const Names* list : {&CardCatsAssets, &Icons128, &FoodContainersAsset, &ProgressDecorationsAsset,
                              &TutorialImages, &ProgressBarOvalsAsset})
        all.insert(all.end(), list->begin(), list->end());
    return all;
}

} // namespace Lexmoor
