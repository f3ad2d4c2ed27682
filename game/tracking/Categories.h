/*
 * Holds the fixed strings that events carry as category and subcategory, in one place so that
 * senders and comparisons agree on the spelling. The values go out as event data, so changing one
 * splits it from what was sent before, while renaming a constant alters nothing outside the code.
 * Some do a second job: `TrackingManager` compares a level's type with the map category and uses
 * the gRPC subcategory as a JSON key. Being inline constexpr, they can be included in many source
 * files without clashing definitions.
 */
#pragma once

// Why resources changed hands, as economy events tell it. Some also name a kind of level.

namespace Lexmoor::Tracking {

inline constexpr char CategoryAdminPanel[] = "admin_panel";
// Also the level type that `MarketingTrackLevelStart` requires, so a new value here must match
// what callers put in `LevelTrackingData::LevelType`, or the marketing flag stops being sent.
inline constexpr char CategoryMap[] = "map";
inline constexpr char CategoryInfiniteContent[] = "infinite_content";
inline constexpr char CategoryRepeatLevel[] = "repeat_level";
inline constexpr char CategoryPayOrVideoPopup[] = "pay_or_video_popup";
inline constexpr char CategoryDailyPuzzle[] = "daily_puzzle";
inline constexpr char CategoryMultiplayer[] = "multiplayer";
inline constexpr char CategoryEvent[] = "event";
inline constexpr char CategoryBonusWords[] = "bonus_words";
inline constexpr char CategoryFireflies[] = "fireflies";
inline constexpr char CategoryCuriosities[] = "curiosities";
inline constexpr char CategoryStore[] = "store";
// A separate value from "repeat_old_daily_puzzle" below; the two are not interchangeable.
inline constexpr char CategoryRepeatDailyPuzzle[] = "repeat_daily_puzzle";
inline constexpr char CategoryRepeatOldDailyPuzzle[] = "repeat_old_daily_puzzle";
inline constexpr char CategoryRepeatWordRow[] = "repeat_wordrow";
inline constexpr char CategoryDailyReward[] = "daily_reward";
inline constexpr char CategoryInviteSingle[] = "invite_single_reward";
inline constexpr char CategoryInviteMulti[] = "invite_multi_reward";
inline constexpr char CategoryAchievements[] = "achievements";
inline constexpr char CategorySpinningWheel[] = "spinning_wheel";
inline constexpr char CategorySubscription[] = "subscription";
inline constexpr char CategoryRewardPopupSpot[] = "reward_popup_spot";
inline constexpr char CategoryDailyGrammarChallenge[] = "daily_grammar_challenge";
// This and the next four lack the Category prefix but sit among the categories, before the
// subcategories begin.
inline constexpr char RemoveAdsTemporarilyRewarded[] = "remove_ads_temporarily_rewarded";
inline constexpr char RemoveAdsTemporarilySurvey[] = "remove_ads_temporarily_survey";
inline constexpr char TemporarilyResourceLoad[] = "temporarily_resource_load";
inline constexpr char TemporarilyResourceInGame[] = "temporarily_resource_in_game";
inline constexpr char TemporarilyResourceOnBackground[] = "temporarily_resource_on_background";
inline constexpr char CategoryTrivia[] = "trivia";
inline constexpr char CategoryBonusGameChoice[] = "bonus_game_choice";
// Distinct from "daily_grammar_challenge" above, although one value is the beginning of the other,
// so match whole strings and not prefixes.
inline constexpr char CategoryDailyGrammar[] = "daily_grammar";
inline constexpr char CategoryBingo[] = "bingo";
inline constexpr char CategoryDoubleReward[] = "double_reward";
inline constexpr char CategoryStoreFreePopup[] = "store_free_popup";
// The value ends in "_milestone", which the constant's name does not show.
inline constexpr char CategoryFeedRediz[] = "feed_rediz_milestone";
inline constexpr char CategoryRepeatFeature[] = "repeat_feature";
inline constexpr char CategoryCatchTheKey[] = "catch_the_key";
inline constexpr char CategoryWordRow[] = "wordrow";
inline constexpr char CategoryFeatureRemoval[] = "feature_removal";
inline constexpr char CategoryMapDelayedChest[] = "map_delayed_chest";
inline constexpr char CategoryError[] = "error";
inline constexpr char CategoryTransaction[] = "transaction";
inline constexpr char CategoryPlayer[] = "player";
inline constexpr char CategoryPopup[] = "popup";
inline constexpr char CategoryOffer[] = "offer";
inline constexpr char CategoryShop[] = "shop";

inline constexpr char SubcategoryBooster[] = "booster";
inline constexpr char SubcategoryLevelCompleteReward[] = "level_complete_reward";
// The values of this one and the next name the kind of level and leave out the "Repeat" of the
// constants.
inline constexpr char SubcategoryRepeatBomb[] = "bomb_level";
inline constexpr char SubcategoryRepeatTime[] = "time_level";
inline constexpr char SubcategoryChest[] = "chest";
inline constexpr char SubcategoryMilestone[] = "milestone";
inline constexpr char SubcategoryMonthMilestone[] = "month_milestone";
inline constexpr char SubcategorySurvey[] = "survey";
// Used as the key under "error" in `TrackSocialServiceError`, so its value shapes that event.
inline constexpr char SubcategoryGrpc[] = "grpc";

} // namespace Lexmoor::Tracking
