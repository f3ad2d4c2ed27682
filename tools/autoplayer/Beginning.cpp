/*
 * Writes the save file of a player who starts at a chosen level. The user in the game's content is
 * the base; accepted terms, progress in one language, finished tutorials and an empty wheel record
 * are set over it. The result goes to local_user.json in the given folder.
 */
#include "tools/autoplayer/Beginning.h"

#include "game/model/utils/Documents.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

namespace Lexmoor::Autoplay {
namespace {

struct Tutorial {
    const char* Name;
    int Level; // where a player meets it
};

constexpr Tutorial kBoardTutorials[] = {
    {"FIRST_HAND_TUTORIAL", 1},
    {"HINT_BOOSTER", 3},
    {"BONUS_WORD", 5},
    {"SELECT_HINT_BOOSTER", 8},
    {"COINS_WORD", 10},
    {"LIGHTNING_BOOSTER", 12},
    {"SOCIAL_HELP", 15},
    {"DEFINITION_BOOSTER", 18},
    {"SQUIRREL", 22},
    {"BOMB", 27},
    {"BOMB_DISSOLVE_FAILED", 27},
};
constexpr Tutorial kMenuTutorials[] = {
    {"saga_map_tutorial", 7},
    {"achievements_popup_intro_tutorial", 10},
    {"dailygoal_complete_open_popup_tutorial", 11},
    {"shop_tutorial", 19},
    {"free_wheel_intro_tutorial", 20},
    {"vanity_tutorial", 26},
    {"social_screen_tutorial", 31},
    {"event_screen_tutorial", 35},
    {"piggy_bank_tutorial", 37},
    {"multiplayer_tutorial", 48},
    {"collections_tutorial", 64},
    {"premium_wheel_intro_tutorial", 80},
};

// The comparison is strict, since the tutorial of the starting level itself is still to come. At
// level 10 the board list gives the four names up to SELECT_HINT_BOOSTER, and COINS_WORD is left
// for the player to meet.
AttrList NamesBefore(int level, std::span<const Tutorial> tutorials) {
    std::vector<std::string> names;
    for (const Tutorial& tutorial : tutorials)
        if (tutorial.Level < level)
            names.emplace_back(tutorial.Name);
    return AttrList::Of(names);
}

/// Of the campaign: the endless run behind it draws from all levels up to that one.
int LastLevel(const AttrDic& config, const std::string& language) {
    for (const Attr& row : config["infinite_content"].AsDic()["infinite_content"].AsList())
        if (row.AsDic().GetValue("language").ToString() == language)
            return row.AsDic().GetValue("max_level").ToInt();
    // Without the last level no progress can be split, so a language that has no row ends the
    // start here.
    throw ArgumentException("The content has no endless run in '" + language + "'.");
}

} // namespace

void BeginAt(int level, const std::string& language, const std::filesystem::path& folder,
             const std::filesystem::path& assets) {
    const auto gameData = ReadWholeFile(assets / "game.json");
    if (!gameData)
        throw FileNotFoundException("The game's content is not in '" + assets.string() + "'.");
    const AttrDic data = Documents::FromJson(*gameData).AsDic();
    const AttrDic globals = data["config"].AsDic()["globals"].AsDic()["globals"].AsDic();
    AttrDic player = data["user"].AsDic();
    player.Set("gdpr_version", globals["gdpr_version"]); // the terms that they have accepted
    AttrDic progress;
    // Levels past the first one after the campaign count as endless ones. If the campaign ends at
    // 100, level 105 gives 4 endless levels and a stored level of 101; level 101 gives 0 and 101.
    // At 100 the difference is -1, which max turns into 0, and the level stays 100.
    const int endless = std::max(0, level - LastLevel(data["config"].AsDic(), language) - 1);
    progress.SetValue("level", level - endless);
    progress.SetValue("completed_random_levels", endless);
    progress.SetValue("next_random_level_index", endless);
    player.Set("language_progression", Documents::Wrap(language, progress));
    player.Set("triggered_tutorials_completed", NamesBefore(level, kBoardTutorials));
    // Menu tutorials are kept one step deeper than those of the board, under their own key.
    player.Set("tutorial", Documents::Wrap("finished_tutorials", NamesBefore(level, kMenuTutorials)));
    player.Set("free_spinning_wheel", Documents::FromJson("{}")); // its ticket was last given long ago
    WriteWholeFile(folder / "local_user.json", Documents::ToJson(player));
}

} // namespace Lexmoor::Autoplay
