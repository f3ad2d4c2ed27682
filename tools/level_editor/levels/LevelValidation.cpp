/*
 * Brings a level's data into shape in place and reports which rules a level breaks. ValidateLevel
 * logs an oversized board, then sets the wheel from the board's words, then rebuilds the
 * collectibles from the board's cells. BrokenRules and CheckGrid read the level without changing
 * it, while MixWheel reorders the wheel's letters and leaves the board alone.
 * WheelsOutsideCampaign works on packaged files instead of one level and keys its result by
 * ordered letters, so that wheels can be compared whatever order their letters stand in.
 */
#include "tools/level_editor/levels/LevelValidation.h"

#include "tools/level_editor/levels/Collectible.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/utils/Format.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <set>

namespace Lexmoor::LevelEditor {
namespace {

// Signed, to match what std::ssize returns in the comparison in BrokenRules.
constexpr std::ptrdiff_t kMostWords = 12;

/// Without the word that lies apart.
bool HangsTogether(const LetterGrid& board) {
    const std::vector<Cell> cells = board.FilledCells();
    std::set<Cell> left(cells.begin(), cells.end());
    // Coin cells belong to the word that crosses nothing, so they must not count as a second
    // island.
    for (const Cell coin : board.FindCoinsCells())
        left.erase(coin);
    // A board that is empty, or has nothing but coin cells, does not count as hanging together.
    if (left.empty())
        return false;
    std::vector<Cell> open{left.extract(left.begin()).value()};
    // A flood fill from one cell. The list grows while it is walked, so the loop goes by index:
    // push_back may move the elements and would break iterators. Erasing a neighbour from the set
    // yields 1 just once, so no cell is queued twice.
    for (std::size_t i = 0; i < open.size(); ++i)
        for (const Cell step : {Cell{0, 1}, Cell{1, 0}, Cell{0, -1}, Cell{-1, 0}})
            if (left.erase(open[i] + step))
                open.push_back(open[i] + step);
    return left.empty();
}

} // namespace

void ValidateLevel(LevelData& levelData, Random& random, const LogLine& log) {
    // The checks below dereference levelData.Data, so this has to come first.
    if (!levelData.HasBoard())
        return;
    ValidateBoardSize(levelData, log);
    ValidateMasterWord(levelData);
    ValidateCollectibles(levelData, random);
}

void ValidateBoardSize(const LevelData& levelData, const LogLine& log) {
    if (levelData.Data->Board.Rows() > kMaxBoardSize)
        log(Format("Level {0} has more than 11 rows", levelData.LevelId));
}

void ValidateMasterWord(LevelData& levelData) {
    LevelLayoutData& layout = *levelData.Data;
    const Letters masterWord = FindMasterWord(WordsOf(layout.Board.Runs(1)));
    // Compares the letters regardless of order. If the words need "CAT" and the wheel holds "TCA",
    // the wheel stays as it is, which keeps an order that MixWheel chose.
    if (OrderLetters(masterWord) != OrderLetters(layout.Wheel))
        layout.Wheel = masterWord;
    // This is a message and nothing more: the long wheel stays in the level.
    if (layout.Wheel.size() > kMaxWordSize)
        Console::Error(Format("Master word for level {0} has more than 8 letters", levelData.LevelId));
}

void ValidateCollectibles(LevelData& levelData, Random& random) {
    const LetterGrid& board = levelData.Data->Board;
    // The letter cells that nothing has taken yet. Each placement below removes its cell, which
    // keeps two collectibles off the same letter.
    std::vector<Cell> free = board.FilledCells();
    Collectibles placed;
    for (const Cell cell : board.FindCoinsCells()) {
        placed.push_back({CollectibleType::Gold, cell});
        std::erase(free, cell);
    }
    for (Collectible& collectible : LoadAllCollectibles(levelData.Collectibles)) {
        // Old gold is dropped because the loop above has laid it afresh. Once the letters run out,
        // the remaining collectibles are dropped too.
        if (collectible.Type == CollectibleType::Gold || free.empty())
            continue;
        // A collectible keeps its place if that is still free. Of two on the same cell, the first
        // stays and the second moves to a random free letter.
        if (std::ranges::find(free, collectible.Position) == free.end())
            collectible.Position = random.Pick(free);
        std::erase(free, collectible.Position);
        placed.push_back(std::move(collectible));
    }
    levelData.Collectibles = WriteCollectibles(placed);
}

void MixWheel(LevelData& levelData) {
    constexpr size_t kLarge = 5;
    Letters& wheel = levelData.Data->Wheel;
    const auto spellsWord = [&] {
        // Seeding with the level's id gives the same shuffle on each call, so the answer changes
        // only when the wheel does.
        const Letters shown = Random(levelData.LevelId).Shuffled(wheel); // as the game does
        // Writing the circle twice turns each rotation into a plain substring: "TCA" becomes
        // "TCATCA", which contains "CAT". The reversed copy covers reading the other way round.
        const Letters around = shown + shown, back(around.rbegin(), around.rend());
        return std::ranges::any_of(levelData.Data->Board.Runs(1), [&](const CrossWord& run) {
            return run.Word.size() == wheel.size() &&
                   (around.find(run.Word) != Letters::npos || back.find(run.Word) != Letters::npos);
        });
    };
    // Swaps build on one another and stop at the first order that hides the word. A wheel of five
    // gets at most four swaps, a smaller one none. The letters themselves never change, so the
    // wheel still spells the same words.
    for (size_t i = 1; wheel.size() >= kLarge && i < wheel.size() && spellsWord(); ++i)
        std::swap(wheel[0], wheel[i]);
}

bool CheckGrid(const LevelLayoutData& layout) {
    // A board without runs passes, since all_of holds for an empty range.
    return std::ranges::all_of(layout.Board.Runs(1),
                               [&](const CrossWord& run) { return CanBeGeneratedBy(run.Word, layout.Wheel); });
}

std::vector<std::string> BrokenRules(const LevelData& levelData, const WordFreqDictionary& dictionary) {
    const auto& [wheel, board] = *levelData.Data;
    std::vector<std::string> broken;
    // Collects faults instead of returning at the first, so the caller gets the whole list at
    // once.
    const auto require = [&](bool isSo, std::string fault) {
        if (!isSo)
            broken.push_back(std::move(fault));
    };
    std::set<Letters> words;
    for (const Letters& word : WordsOf(board.Runs(2))) {
        require(dictionary.Contains(word), Format("'{0}' is no board word", ToText(word)));
        require(CanBeGeneratedBy(word, wheel), Format("the wheel can't spell '{0}'", ToText(word)));
        // The insert fails for a word already in the set, so this both fills the set and finds
        // repeats.
        require(words.insert(word).second, Format("'{0}' stands on the board twice", ToText(word)));
    }
    // With no words on the board any_of is false, so an empty board is reported here as well.
    require(std::ranges::any_of(words, [&](const Letters& word) { return word.size() == wheel.size(); }),
            "no word takes all letters of the wheel");
    require(std::ssize(words) <= kMostWords, Format("the board has more than {0} words", kMostWords));
    require(board.FitsInto({kMaxBoardSize, kMaxBoardSize}),
            Format("the board has more than {0} rows or columns", kMaxBoardSize));
    require(board == board.Cropped(), "the board has an empty edge");
    // One word can't use more letters than the wheel has: seven coin cells with a wheel of five
    // must come from more than one word.
    require(board.FindCoinsCells().size() <= wheel.size() && HangsTogether(board),
            "only one word may lie apart from the others");
    for (const Collectible& collectible : LoadAllCollectibles(levelData.Collectibles)) {
        const bool isBag = collectible.Type == CollectibleType::Bag;
        // The need for tries binds bombs and bags; gold and other types pass with none.
        require(collectible.Tries >= 1 || (!isBag && collectible.Type != CollectibleType::Bomb),
                "a bomb or bag has no tries");
        require(!isBag || (collectible.Bag == BagType::Gold && collectible.RewardQuantity > 0), "a bag has no gold");
    }
    return broken;
}

WheelOwners WheelsOutsideCampaign(const LanguageConfig& language) {
    const std::filesystem::path& assets = Application::Current().packagedFolder;
    WheelOwners owners;
    // emplace keeps the first owner of a set of letters, so with the order of calls below a daily
    // puzzle's name wins over a duel's, and both win over an event's.
    const auto add = [&owners](std::string_view kind, const SectionData& levels) {
        for (const LevelData& level : levels.Data)
            if (level.HasBoard())
                owners.emplace(OrderLetters(level.Data->Wheel), Format("{0} {1}", kind, level.LevelId));
    };
    // A language without one of these files just adds no owners for that kind.
    for (const auto& [tab, kind] : {std::pair("daily_puzzles", "daily puzzle"), std::pair("multiplayer", "duel level")})
        if (const auto rows =
                ReadWholeFile(assets / Format("levels/{0}_{1}_bundle_data.json", language.TableName(), tab)))
            add(kind, SectionData::FromRows(*rows));
    // A missing file is read as an empty object. The token is not const because operator[] then
    // inserts null for each absent key, and null has no items to loop over.
    auto events = Json::ParseToken(
        ReadWholeFile(assets / Format("events/levels/config/levels_{0}.json", language.Code)).value_or("{}"));
    for (const auto& [event, rows] : events["config"]["events_levels_v2"].items())
        add("event " + event + ", level", SectionData::FromRows(rows.dump()));
    return owners;
}

} // namespace Lexmoor::LevelEditor
