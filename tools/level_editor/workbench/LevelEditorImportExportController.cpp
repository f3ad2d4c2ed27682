/*
 * Carries out the designer's actions on the level in the id field and on the whole table. An
 * action that needs the table passes through `CheckIfLevelsAreDownloaded`, which runs it at once
 * or after download and parsing; longer work is queued in `_job`, which `Advance` works off frame
 * by frame. `_shownLevel` and `_knownBoard` tie the grid to the table: loading or storing a level
 * sets both, and a filled grid that differs from `_knownBoard` counts as changed. Errors end in
 * the log, whether thrown in `Run` or in a queued step.
 */
#include "tools/level_editor/workbench/LevelEditorImportExportController.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Exception.h"
#include "engine/base/Preferences.h"
#include "engine/ui/input/Clipboard.h"

#include <chrono>

namespace Lexmoor::LevelEditor {
namespace {

const std::string kConfigBranch = "ConfigBranch";
// Looked at between steps, so a single long step can still overrun it.
constexpr auto kWorkPerFrame = std::chrono::milliseconds(10);

} // namespace

LevelEditorImportExportController::LevelEditorImportExportController(Workbench& levelEditor,
                                                                     Network::IHttpClient& client,
                                                                     ServiceSettings settings,
                                                                     DifficultyHelper difficulties)
    : Branch(Preferences::GetText(kConfigBranch).value_or("master")), _levelEditor(levelEditor),
      _writer(client, std::move(settings)),
      _driver(levelEditor.Dictionary(), std::move(difficulties), levelEditor.Draws(),
              [this](const std::string& line) { Log(line); }) {
    // The writer is built from the settings alone; later edits of the field reach it through
    // `SetBranch`.
    _writer.Branch = Branch;
}

void LevelEditorImportExportController::Log(const std::string& message) const { _levelEditor.AppendLogText(message); }

// Catches what the action throws at once. Steps that it queues run after this has returned, so
// `Advance` needs its own catch.
void LevelEditorImportExportController::Run(const Action& action) {
    if (IsBusy())
        return Log("Wait until the running operation has ended");
    try {
        action();
    } catch (...) {
        Log(MessageOf(std::current_exception()));
    }
}

void LevelEditorImportExportController::Advance() {
    const auto frameEnd = std::chrono::steady_clock::now() + kWorkPerFrame;
    try {
        // `Step` takes the front of the queue, so `IsOver` has to be asked first. A false from
        // `Step` ends the frame early, which lets the screen show a new range's progress before
        // its first number is worked on.
        while (!_job.IsOver() && _job.Step() && std::chrono::steady_clock::now() < frameEnd)
            ;
    } catch (...) {
        Log(MessageOf(std::current_exception()));
    }
    // Also after an error: the grid must not keep a board that the pass has replaced.
    if (!IsBusy() && std::exchange(_reloadsAfterJob, false))
        Run([this] { ReloadBoard(); });
}

void LevelEditorImportExportController::OnLanguageChanged(int languageId) {
    _driver.SetReference(std::nullopt);
    _generatedLevelData.clear();
    _shownLevel.reset();
    BoardId.clear(); // The grid stays, and must not be saved into the other language's table by accident.
    _writer.SetTable(WordFreqDictionary::LanguagesConfig()[languageId]);
    // The board left on the grid now counts as unchanged. Even when an id is typed,
    // `TrySaveCurrentLevel` passes it over until it is edited.
    _knownBoard = _levelEditor.BoardOnGrid();
    _levelEditor.LoadLanguage(languageId); // may fail
}

// Gathers the unsaved rows and the changed board by content, and agrees only if there are none or
// they equal those of the last warning. If level 4 is unsaved, the first call warns and the second
// returns true; if level 4 was edited in between, the contents differ and the warning comes again.
bool LevelEditorImportExportController::MayDropChanges() {
    Changes changes;
    std::vector<std::string> names;
    for (int level = 1; Table() && level <= Table()->Count(); ++level)
        if (!_writer.IsSaved(level)) {
            changes.Levels.push_back(Table()->Level(level));
            names.push_back(Format("level {0}", level));
        }
    if (WouldLoseChanges()) {
        changes.Board = _levelEditor.BoardOnGrid();
        names.emplace_back("the board on the grid");
    }
    if (names.empty() || changes == _changesToDrop)
        return true;
    _changesToDrop = std::move(changes);
    Log(Format("Not saved: {0}. Once more drops this", Collections::Join(names, ", ")));
    return false;
}

void LevelEditorImportExportController::SetBranch() {
    _writer.Branch = Branch;
    // Forgets the earlier warning, so that `SaveAllLevels` warns anew for a table from another
    // branch.
    _replacedBranch.reset();
    Preferences::SetText(kConfigBranch, Branch);
    if (IsTableFromAnotherBranch())
        Log(Format("The levels in memory come from the branch '{0}'", _writer.TableBranch));
}

bool LevelEditorImportExportController::IsTableFromAnotherBranch() const {
    return Table() && _writer.TableBranch != _writer.Branch;
}

void LevelEditorImportExportController::LoginConfigManager() {
    // Empties the log in the same move, so the pasted line doesn't stay on the screen.
    const std::string pasted = std::exchange(_levelEditor.LogText, "");
    const auto pieces = StringUtils::Split(pasted, ' ');
    if (pieces.size() <= 7 || pieces[7].empty())
        return Log("Wrong token, copy string from " + _writer.Settings.TokenPage);
    // The token is the eighth piece less its last character: an eighth piece `xyz;` gives `xyz`.
    // The check above keeps both the index and the length in range.
    _writer.Settings.Token = pieces[7].substr(0, pieces[7].size() - 1);
    Log("New token saved");
}

// The action may run before this returns or many frames later. Callers therefore read numbers from
// the fields beforehand, which also reports a bad number before a download starts.
void LevelEditorImportExportController::CheckIfLevelsAreDownloaded(Action onLevelsDownloaded) {
    if (_writer.Table)
        onLevelsDownloaded();
    else
        DownloadAllLevelsAsyncAndExecute(std::move(onLevelsDownloaded));
}

void LevelEditorImportExportController::DownloadAllLevelsAsyncAndExecute(Action onFinish) {
    _levelEditor.LogText = "Start Downloading Levels...";
    _writer.GetAllLevelsJsonAsync([this, onFinish](const std::string& errorMessage) {
        if (!errorMessage.empty())
            return Log(errorMessage);
        Log("Levels Downloaded. Start Deserializing Levels...");
        // Parsing and `onFinish` share one queued step, so an error in either reaches the catch in
        // `Advance`. Steps that `onFinish` adds go to the end of the queue.
        _job.Then([this, onFinish] {
            _writer.ReadTable();
            Log(Format("Levels Deserialized: {0}", _writer.Table->Count()));
            onFinish();
        });
    });
}

void LevelEditorImportExportController::SaveAllLevels() {
    // The exchange notes the target branch while comparing it with the one warned about. With a
    // table from `master` and the target `draft`, the first press stores `draft` and stops; the
    // second finds it there and goes on. For a table of the same branch the exchange is skipped.
    if (IsTableFromAnotherBranch() && std::exchange(_replacedBranch, _writer.Branch) != _writer.Branch)
        return Log(Format("These levels come from the branch '{0}'. Save once more to replace those of '{1}'",
                          _writer.TableBranch, _writer.Branch));
    if (BoardId.empty() || !_levelEditor.HasGeneratedBoard())
        return ValidateAndUpload();
    CheckIfLevelsAreDownloaded([this] {
        TrySaveCurrentLevel();
        ValidateAndUpload();
    });
}

void LevelEditorImportExportController::ValidateAndUpload() {
    Log("Validating levels before saving...");
    // Shared by the queued steps, which outlive this call. It starts with the wheels outside the
    // campaign, so a level that repeats one of those is reported too.
    const auto owners = std::make_shared<WheelOwners>(WheelsOutsideCampaign(_levelEditor.Dictionary().Language()));
    // Counts rows from 0, not levels from 1. Without a table the range is empty and `ForEach`
    // queues nothing.
    _job.ForEach(0, Table() ? Table()->Count() : 0, [this, owners](int index) {
        LevelData& level = _writer.Table->Data[index];
        try {
            ValidateForUpload(level, *owners);
        } catch (...) {
            // Leaving the step with an error clears the job, and with it the save queued below:
            // one level that fails validation stops the whole upload.
            throw InvalidDataException(Format("Level {0}: {1}", level.LevelId, MessageOf(std::current_exception())));
        }
    });
    _job.Then([this] {
        Log("Saving levels...");
        _writer.SaveLevels([this](const std::string& errorMessage) {
            Log(errorMessage.empty() ? "All Levels Saved!" : errorMessage);
        });
    });
}

// What `ValidateLevel` throws stops the upload, while broken rules and repeated wheels are merely
// logged.
void LevelEditorImportExportController::ValidateForUpload(LevelData& level, WheelOwners& owners) {
    ValidateLevel(level, _levelEditor.Draws(), [this](const std::string& line) { Log(line); });
    if (!level.HasBoard())
        return;
    if (level.KeepLettersOrder != "true")
        MixWheel(level);
    for (const std::string& fault : BrokenRules(level, _levelEditor.Dictionary()))
        Log(Format("Level {0}: {1}", level.LevelId, fault));
    // The key is the ordered letters, so wheels that differ in order alone collide. `emplace`
    // keeps the entry that is there, so later levels are reported against the first owner.
    const auto [owner, isFree] = owners.emplace(OrderLetters(level.Data->Wheel), Format("level {0}", level.LevelId));
    if (!isFree)
        Log(Format("Level {0}: its wheel has the letters of {1}", level.LevelId, owner->second));
}

void LevelEditorImportExportController::LoadBoard() {
    ToInt(BoardId); // No download for a field without a number.
    CheckIfLevelsAreDownloaded([this] { DoLoadBoard(); });
}

void LevelEditorImportExportController::DoLoadBoard() {
    const int level = ToInt(BoardId);
    const LevelData& row = Table()->Level(level);
    // `Show` empties the grid before it can fail on a board that doesn't fit. With no level shown,
    // `TrySaveCurrentLevel` can't write that empty grid over the row.
    _shownLevel.reset();
    _levelEditor.Show(row.Data ? row.Data->Board : LetterGrid(), row.Collectibles);
    _shownLevel = level;
    // Read back from the grid instead of the row, so that a difference made by showing it doesn't
    // count as an edit.
    _knownBoard = _levelEditor.BoardOnGrid();
}

// An empty grid never counts as a change, even if the known board had letters.
bool LevelEditorImportExportController::WouldLoseChanges() const {
    return !_levelEditor.Grid().FilledCells().empty() && _levelEditor.BoardOnGrid() != _knownBoard;
}

bool LevelEditorImportExportController::RefusesToLoseChanges() const {
    if (WouldLoseChanges())
        Log("No level has the changes on the grid: \"Update\" keeps them, \"Load\" drops them");
    return WouldLoseChanges();
}

void LevelEditorImportExportController::StepToLevel(int step) {
    const int from = BoardId.empty() ? 0 : ToInt(BoardId);
    TrySaveCurrentLevel();
    if (RefusesToLoseChanges())
        return;
    CheckIfLevelsAreDownloaded([this, from, step] {
        const int count = Table()->Count();
        // Wraps at both ends: with 50 levels, forward from 50 gives 1 and back from 1 gives 50. An
        // empty field counts as 0, so forward gives 1 and back gives 50.
        BoardId = std::to_string(step > 0 ? (from >= count ? 1 : from + 1) : (from <= 1 ? count : from - 1));
        DoLoadBoard();
    });
}

void LevelEditorImportExportController::TrySaveCurrentLevel() {
    if (!Table() || BoardId.empty() || !_levelEditor.HasGeneratedBoard() || (!_shownLevel && !WouldLoseChanges()))
        return;
    // A board loaded from level 12 isn't written while the field says 15. A changed board that was
    // loaded from no level goes to the level in the field.
    if (const int level = ToInt(BoardId); !_shownLevel || _shownLevel == level)
        StoreLevel(level);
    else
        Log(Format("The board on the grid is level {0}: \"Update\" makes it level {1}", *_shownLevel, level));
}

void LevelEditorImportExportController::UpdateLevel() {
    // Doesn't ask `_shownLevel`: a board loaded from level 12 is copied to level 15 if the field
    // says so, and the grid counts as level 15 from then on.
    CheckIfLevelsAreDownloaded([this, level = ToInt(BoardId)] {
        StoreLevel(level);
        Log(Format("Updated board {0}", BoardId));
    });
}

void LevelEditorImportExportController::StoreLevel(int level) {
    if (level > kCampaignLevels)
        throw InvalidOperationException(
            Format("The campaign has {0} levels: the map has no place for level {1}", kCampaignLevels, level));
    // Must be asked before `_knownBoard` is set below, after which the grid counts as unchanged.
    const bool isRedesigned = WouldLoseChanges();
    LevelLayoutData layout = _levelEditor.GetCurrentLevelLayoutData();
    if (layout.Wheel.empty())
        throw InvalidOperationException("The grid has no word");
    // Some levels show their letters in the row's order: merely looking at a level must not change that.
    if (Table()->HasLevel(level))
        if (const auto& old = Table()->Level(level).Data; old && OrderLetters(old->Wheel) == OrderLetters(layout.Wheel))
            layout.Wheel = old->Wheel;
    LevelData& row = _writer.Table->UpdateLevel(level, std::move(layout));
    row.Collectibles = _levelEditor.GetCurrentCollectibles();
    ValidateCollectibles(row, _levelEditor.Draws());
    // Validation may have altered the collectibles in the row; the grid is then shown anew so that
    // both agree.
    if (row.Collectibles != _levelEditor.GetCurrentCollectibles())
        _levelEditor.Show(row.Data->Board, row.Collectibles);
    if (row.KeepLettersOrder != "true")
        MixWheel(row);
    if (isRedesigned)
        _driver.UpdateReference(level, row);
    _shownLevel = level;
    // Comes after the possible `Show` above, so that it records what the grid holds in the end.
    _knownBoard = _levelEditor.BoardOnGrid();
    _levelEditor.NoteBoard();
}

void LevelEditorImportExportController::ExportBoard() {
    _levelEditor.CheckLettersUsed();
    _levelEditor.LogText = ExportLine(_levelEditor.Grid(), _levelEditor.Collectibles.All(), _levelEditor.Dictionary());
    Clipboard::Current().write(_levelEditor.LogText);
}

// Takes the text from its start to the last `}` before the first `%`. In a line from `ExportLine`
// that is the layout alone; the collectibles behind it are not imported. Without a `%`, the last
// `}` of the whole text is the end.
void LevelEditorImportExportController::ImportBoard() {
    const std::string& pasted = _levelEditor.LogText;
    if (pasted.find("board") == std::string::npos)
        return;
    // The log may have said something since.
    const std::string layout = pasted.substr(0, pasted.rfind('}', pasted.find('%')) + 1);
    // What lies outside the grid is left out.
    const LetterGrid board = LevelLayoutData::FromJson(layout).Board;
    // The question is appended behind the pasted text, so a second press still finds the layout in
    // front.
    if (!_levelEditor.MayReplaceBoard())
        return;
    _levelEditor.Show(board.Placed(_levelEditor.Layout.Rows, _levelEditor.Layout.Columns), "");
}

void LevelEditorImportExportController::GenerateBoardKeepingRules() {
    if (BoardId.empty() || !_levelEditor.MayReplaceBoard())
        return;
    CheckIfLevelsAreDownloaded([this, level = ToInt(BoardId)] {
        // Creates an empty entry for a new level. Elements of a `std::map` stay in place, so the
        // queued step can hold this reference as long as the entry exists.
        GeneratedLevelDataCollection& hadAlready = _generatedLevelData[level];
        if (Table()->HasLevel(level)) { // else it is to be the next one
            DoLoadBoard();
            hadAlready.AddIfNeeded(WordsOf(_levelEditor.Scan().ValidCrossWords));
        }
        if (!_driver.HasReference())
            _driver.SetReference(Table());
        _driver.Begin(*Table());
        // A range of one level. Going through `ForEach` lets the screen be drawn before the
        // generation starts.
        _job.ForEach(level, level + 1, [this, &hadAlready](int theLevel) {
            const auto grid = _driver.GenerateLevel(*_writer.Table, theLevel, _levelEditor.Layout, &hadAlready);
            if (!grid.Layout)
                return;
            DoLoadBoard();
            Log(Format(Culture::Invariant(), "difficulty : {0}", grid.BoardValue));
        });
    });
}

void LevelEditorImportExportController::RandomizeCollectibles() {
    if (BoardId.empty())
        return;
    CheckIfLevelsAreDownloaded([this, level = ToInt(BoardId)] {
        // The driver changes the row, not the grid, and the row is loaded again at the end. Edits
        // on the grid have to be in the row first, or the action stops.
        TrySaveCurrentLevel();
        if (RefusesToLoseChanges())
            return;
        if (!_writer.Table->Level(level).HasBoard())
            return Log(Format("Level {0} has no board", level));
        if (!_driver.RandomizeCollectibles(_writer.Table->Level(level)))
            return Log("There is no reference level before a level has been generated");
        DoLoadBoard();
    });
}

} // namespace Lexmoor::LevelEditor
