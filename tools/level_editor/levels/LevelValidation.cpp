#include "tools/level_editor/levels/LevelValidation.h"

#include "tools/level_editor/levels/Collectible.h"

#include "framework/core/utils/Format.h"

#include "engine/base/Console.h"
#include "engine/base/Random.h"

#include <algorithm>

namespace Lexmoor::LevelEditor {

void ValidateLevel(LevelData& levelData, Random& random, const LogLine& log) {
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
    if (OrderLetters(masterWord) != OrderLetters(layout.Wheel))
        layout.Wheel = masterWord;
    if (layout.Wheel.size() > kMaxWordSize)
        Console::Error(Format("Master word for level {0} has more than 8 letters", levelData.LevelId));
}

void ValidateCollectibles(LevelData& levelData, Random& random) {
    const LetterGrid& board = levelData.Data->Board;
    std::vector<Cell> free = board.FilledCells();
    Collectibles placed;
    for (const Cell cell : board.FindCoinsCells()) {
        placed.push_back({CollectibleType::Gold, cell});
        std::erase(free, cell);
    }
    for (Collectible& collectible : LoadAllCollectibles(levelData.Collectibles)) {
        if (collectible.Type == CollectibleType::Gold || free.empty())
            continue;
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
        const Letters shown = Random(levelData.LevelId).Shuffled(wheel); // as the game does
        const Letters around = shown + shown, back(around.rbegin(), around.rend());
        return std::ranges::any_of(levelData.Data->Board.Runs(1), [&](const CrossWord& run) {
            return run.Word.size() == wheel.size() &&
                   (around.find(run.Word) != Letters::npos || back.find(run.Word) != Letters::npos);
        });
    };
    for (size_t i = 1; wheel.size() >= kLarge && i < wheel.size() && spellsWord(); ++i)
        std::swap(wheel[0], wheel[i]);
}

bool CheckGrid(const LevelLayoutData& layout) {
    return std::ranges::all_of(layout.Board.Runs(1),
                               [&](const CrossWord& run) { return CanBeGeneratedBy(run.Word, layout.Wheel); });
}

} // namespace Lexmoor::LevelEditor
