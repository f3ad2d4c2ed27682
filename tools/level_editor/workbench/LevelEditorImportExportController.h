#pragma once

// Moves levels between the workbench, the language's table and the service, and runs the passes over ranges of levels.
// The table is downloaded when it is first needed. Long actions go on in `Advance`, one at a time.

#include "tools/level_editor/generation/LevelGenerationDriver.h"
#include "tools/level_editor/levels/LevelValidation.h"
#include "tools/level_editor/service/ConfigManagerWriter.h"
#include "tools/level_editor/workbench/Job.h"
#include "tools/level_editor/workbench/Workbench.h"

#include <map>

namespace Lexmoor::LevelEditor {

class LevelEditorImportExportController {
public:
    LevelEditorImportExportController(Workbench& levelEditor, Network::IHttpClient& client, ServiceSettings settings,
                                      DifficultyHelper difficulties);

    // What the fields hold. A range ends before `ToLevel`.
    std::string BoardId;
    std::string FromLevel;
    std::string ToLevel;
    std::string Branch;
    /// Where exports and reports are written.
    std::filesystem::path OutputFolder = ".";

    /// Runs an action of the designer's, unless another is still under way. Its error goes to the log.
    void Run(const std::function<void()>& action);
    bool IsBusy() const { return !_job.IsOver() || _writer.IsWaiting(); }
    /// Does one frame's share of what is under way.
    void Advance();
    const Job::Progress& Progress() const { return _job.GetProgress(); }
    const std::optional<SectionData>& Table() const { return _writer.Table; }
    bool OffersRedoGrid() const { return _offersRedoGrid; }

    // The service.
    void OnLanguageChanged(int languageId);
    /// False the first time that levels, or the board, are not saved: the log then says which.
    bool MayDropChanges();
    /// The table in memory stays: that is how a draft is published.
    void SetBranch();
    /// Takes the token from the line that was pasted into the log.
    void LoginConfigManager();
    /// The first press for another branch than the table's only says so.
    void SaveAllLevels();

    // The level in the id field.
    void LoadBoard();
    void LoadNextLevel() { StepToLevel(1); }
    void LoadPreviousLevel() { StepToLevel(-1); }
    void UpdateLevel();
    /// Into the log and onto the clipboard.
    void ExportBoard();
    /// From the log.
    void ImportBoard();
    /// Another word set each time.
    void GenerateBoardKeepingRules();
    void RandomizeCollectibles();

    // Many levels (LevelRangePasses.cpp).
    void ExportAllBoards();
    void ExportRangeBoards();
    void FindWrongWords();
    /// These two repair the range's boards that hold invalid words, and set how long later generations search.
    void UpdateLanguage() { LaunchLanguageUpdate({250, 100, 0.1f}); }
    void UpdateLanguageFast() { LaunchLanguageUpdate({8, 2, 5.0f}); }
    /// Makes the range's levels anew, in the table as it was last saved, and saves it.
    void DoUpdateLanguage();
    void TransformAllLevelsToUncrossed();

private:
    using Action = std::function<void()>;

    struct Changes {
        std::vector<LevelData> Levels;
        std::optional<Workbench::Board> Board;

        bool operator==(const Changes&) const = default;
    };

    void Log(const std::string& message) const;
    void CheckIfLevelsAreDownloaded(Action onLevelsDownloaded);
    void DownloadAllLevelsAsyncAndExecute(Action onFinish);
    void DoLoadBoard();
    void StepToLevel(int step);
    bool IsTableFromAnotherBranch() const;
    /// Writes the grid into the table, unless it was loaded from another level than the id field names.
    void TrySaveCurrentLevel();
    bool WouldLoseChanges() const;
    /// Then the log says why.
    bool RefusesToLoseChanges() const;
    void StoreLevel(int level);
    void ValidateAndUpload();
    void ValidateForUpload(LevelData& level, WheelOwners& owners);

    /// Plans a pass once the table is there; the level in the id field is loaded again after it.
    void RunPass(Action plan, bool mayDropBoard = false);
    void ReloadBoard();
    void ExportBoardsToFile(int firstLevel, int endLevel);
    void LaunchLanguageUpdate(TriesSettings tries);
    /// For the range's levels, up to the table's last but one.
    void ForEachLevelOfRange(void (LevelEditorImportExportController::*change)(int level));
    void RedoLevelKeepingLayout(int level);
    void UncrossLevel(int level);
    void PlanUpdatePass(int firstLevel, int endLevel);

    Workbench& _levelEditor;
    ConfigManagerWriter _writer;
    LevelGenerationDriver _driver;
    Job _job;
    std::map<int, GeneratedLevelDataCollection> _generatedLevelData;
    std::optional<int> _shownLevel;             // the one that the grid was loaded from
    Workbench::Board _knownBoard;               // as the table had it when it was loaded or written
    std::optional<std::string> _replacedBranch; // the one that the designer has been warned about
    Changes _changesToDrop;                     // those that the designer has been warned about
    bool _reloadsAfterJob = false;
    bool _offersRedoGrid = false;
};

} // namespace Lexmoor::LevelEditor
