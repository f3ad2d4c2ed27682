// The controller's actions on many levels. They work on the table's rows, never by way of the grid.

#include "tools/level_editor/workbench/LevelEditorImportExportController.h"
#include "tools/level_editor/workbench/Workbench.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <chrono>

namespace Lexmoor::LevelEditor {

// `plan` queues the pass's steps once the table is there. If it throws, `_reloadsAfterJob` is not
// set and the grid stays as it is.
void LevelEditorImportExportController::RunPass(Action plan, bool mayDropBoard) {
    // Loading the level again would drop what the designer has changed in it.
    if (_shownLevel && _shownLevel == ParseNumber<int>(BoardId))
        TrySaveCurrentLevel();
    // Decided here, after the attempt to save: changes that are still on the grid then keep
    // `Advance` from loading the level over them, unless the caller allows that.
    CheckIfLevelsAreDownloaded([this, plan, reloads = mayDropBoard || !WouldLoseChanges()] {
        plan();
        _reloadsAfterJob = reloads;
        _job.Then([] {}); // Even an empty pass ends in `Advance`.
    });
}

void LevelEditorImportExportController::ReloadBoard() {
    // Parses without throwing, since the field may well be empty or hold no number after a pass
    // over a range.
    if (const auto level = ParseNumber<int>(BoardId); level && Table() && Table()->HasLevel(*level))
        return DoLoadBoard();
    _shownLevel.reset(); // the table may hold another board by now
    // The board stays on the grid but counts as unchanged from now on.
    _knownBoard = _levelEditor.BoardOnGrid();
}

void LevelEditorImportExportController::ExportAllBoards() { ExportBoardsToFile(1, std::numeric_limits<int>::max()); }

void LevelEditorImportExportController::ExportRangeBoards() { ExportBoardsToFile(ToInt(FromLevel), ToInt(ToLevel)); }

void LevelEditorImportExportController::ExportBoardsToFile(int firstLevel, int endLevel) {
    RunPass([=, this] {
        const auto lines = std::make_shared<std::string>();
        // The end is exclusive, hence the `+ 1`. With 40 levels, a range from 0 to 9999 becomes 1
        // to 41 and exports levels 1 to 40.
        _job.ForEach(std::max(firstLevel, 1), std::min(endLevel, Table()->Count() + 1), [this, lines](int level) {
            if (const LevelData& row = Table()->Level(level); row.HasBoard())
                *lines +=
                    ExportLine(row.Data->Board, LoadAllCollectibles(row.Collectibles), _levelEditor.Dictionary()) +
                    "\n";
        });
        // Queued behind the range, so `lines` is complete when it runs. Levels are counted by the
        // line break added for each board; rows without a board add none.
        _job.Then([this, lines] {
            WriteWholeFile(OutputFolder / "exported_levels.txt", *lines);
            Log(Format("{0} levels are in exported_levels.txt", std::ranges::count(*lines, '\n')));
        });
    });
}

void LevelEditorImportExportController::FindWrongWords() {
    RunPass([this] {
        _job.ForEach(1, Table()->Count() + 1, [this](int level) {
            if (const LevelData& row = Table()->Level(level); row.HasBoard())
                for (const CrossWord& invalid : BoardScan(row.Data->Board, _levelEditor.Dictionary()).InvalidCrossWords)
                    Log(Format("Level {0} has te invalid word '{1}'", level, ToText(invalid.Word)));
        });
    });
}

void LevelEditorImportExportController::ForEachLevelOfRange(void (LevelEditorImportExportController::*change)(int)) {
    // Both fields are read before the download, so a bad number throws here and nothing is queued.
    RunPass([this, change, firstLevel = ToInt(FromLevel), endLevel = ToInt(ToLevel)] {
        // The end is exclusive and capped at the count itself: with 40 levels and 99 in the field,
        // the field is set to 40 and the pass ends with level 39.
        const int end = std::min(endLevel, Table()->Count());
        ToLevel = std::to_string(end);
        _job.ForEach(std::max(firstLevel, 1), end, std::bind_front(change, this));
    });
}

void LevelEditorImportExportController::LaunchLanguageUpdate(TriesSettings tries) {
    ForEachLevelOfRange(&LevelEditorImportExportController::RedoLevelKeepingLayout);
    // Set after the launch, so that a bad range field throws first and leaves the earlier
    // settings. The queued steps run later, in `Advance`.
    _driver.Tries = tries;
    _offersRedoGrid = true;
}

// Looks for other words for the same places, and changes the row only once a full set is found.
// Special modes, rows without a board and valid boards are left as they are.
void LevelEditorImportExportController::RedoLevelKeepingLayout(int level) {
    LevelData& row = _writer.Table->Level(level);
    if (row.IsSpecialMode())
        return Log(SpecialModeText(row, level));
    const WordFreqDictionary& dictionary = _levelEditor.Dictionary();
    if (!row.HasBoard())
        return;
    const BoardScan scan(row.Data->Board, dictionary);
    if (scan.IsValidBoard())
        return;

    // The places of the invalid words are to be filled, too.
    const CrossWords places = row.Data->Board.Runs(2);
    // The longer of the longest run on the board and the master word of the valid words. With a
    // run of 5 letters and a master word of 6, the master word is taken; on a tie, the run.
    const Letters masterWord = std::ranges::max(
        {std::ranges::max(places, {}, &CrossWord::Length).Word, FindMasterWord(WordsOf(scan.ValidCrossWords))}, {},
        &Letters::size);
    // Outside these lengths no search is made, and the level is reported as failed.
    const bool hasMasterWords = masterWord.size() >= kMinWordSize && masterWord.size() <= kMaxWordSize;
    const auto words = hasMasterWords
                           ? BoardLayoutGenerator::GetNewLayout(masterWord, places, dictionary, _levelEditor.Draws())
                           : std::nullopt;
    if (!words)
        return Log(Format("Fail to generate another board for level {0}", level));
    LetterGrid grid(row.Data->Board.Rows(), row.Data->Board.Columns()); // a letter of no word goes
    grid.FillBoardCells(*words);
    // The grid has the old board's size, so the row's collectibles still match its cells before
    // they are shifted to the cropped board's corner.
    row.Collectibles = CroppedCollectibles(grid, LoadAllCollectibles(row.Collectibles));
    row.Data = {FindMasterWord(WordsOf(*words)), grid.Cropped()};
    Log(Format("Update level {0}", level));
}

void LevelEditorImportExportController::TransformAllLevelsToUncrossed() {
    ForEachLevelOfRange(&LevelEditorImportExportController::UncrossLevel);
}

void LevelEditorImportExportController::UncrossLevel(int level) {
    LevelData& row = _writer.Table->Level(level);
    const auto words = row.HasBoard() ? row.Data->Board.GetWordsFromBoard() : std::vector<Letters>();
    const CrossWords placed = UncrossWordGenerator::Generate(words, _levelEditor.Layout);
    // With nothing placed, the row keeps its board.
    if (placed.empty())
        return;
    // Besides choosing when to report, this keeps the unsigned difference below from wrapping.
    if (placed.size() < words.size())
        Log(Format("Level {0} has lost {1} word/s", level, words.size() - placed.size()));
    LetterGrid grid(_levelEditor.Layout.Rows, _levelEditor.Layout.Columns);
    grid.FillBoardCells(placed);
    row.Data = {FindMasterWord(WordsOf(placed)), grid.Cropped()};
}

void LevelEditorImportExportController::DoUpdateLanguage() {
    if (!MayDropChanges())
        return;
    CheckIfLevelsAreDownloaded([this, firstLevel = ToInt(FromLevel), endLevel = ToInt(ToLevel)] {
        // Has to come before `SetTable`, which changes the writer's table: the reference is taken
        // from the levels as they are now.
        _driver.SetReference(Table());
        _writer.SetTable(_levelEditor.Dictionary().Language());
        // The board may be dropped because `MayDropChanges` has already asked about it.
        RunPass([=, this] { PlanUpdatePass(firstLevel, endLevel); }, true);
    });
}

void LevelEditorImportExportController::PlanUpdatePass(int firstLevel, int endLevel) {
    using namespace std::chrono;
    // Takes the milliseconds within the current second, so the seed is one of 0 to 999.
    _levelEditor.Draws().Seed(
        static_cast<int>(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() % 1000));
    _driver.Begin(*Table());
    // `endLevel` is exclusive, so one past the last campaign level is still allowed.
    if (endLevel > kCampaignLevels + 1) {
        Log(Format("The campaign has {0} levels: the map has no place for more", kCampaignLevels));
        endLevel = kCampaignLevels + 1;
    }
    _driver.FreeMasterWords(firstLevel, endLevel);

    const auto report = std::make_shared<std::string>();
    _job.ForEach(std::max(firstLevel, 1), endLevel, [this, report](int level) {
        *report += _driver.GenerateLevel(*_writer.Table, level, _levelEditor.Layout).GenerateReportString() + "\n";
    });
    // Validation adds its steps to the job that is still running. The board is thus loaded again
    // only after the validation and the wait for the service.
    _job.Then([this, report] {
        // An empty range leaves the report of an earlier pass in place.
        if (!report->empty())
            WriteWholeFile(OutputFolder / "generation_report.txt", *report);
        ValidateAndUpload();
    });
}

} // namespace Lexmoor::LevelEditor
