/*
 * Keeps two sections of the player's saved document: finished tutorials with a checkpoint by
 * tutorial name, and the ids of visited popups. The adding methods search their list first, so a
 * repeated call changes nothing. Each Parse replaces what was held, and each Serialize writes the
 * keys that its Parse reads.
 */
#include "game/tutorials/progress/TutorialProgress.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"

#include <algorithm>

namespace Lexmoor {

bool TutorialPlayerModel::HasCompletedTutorial(const std::string& name) const {
    return std::ranges::count(_completedTutorials, name) > 0;
}

void TutorialPlayerModel::AddCompletedTutorial(const std::string& name) {
    if (!HasCompletedTutorial(name))
        _completedTutorials.push_back(name);
}

bool TutorialPlayerModel::RemoveCompletedTutorial(const std::string& name) {
    const auto found = std::ranges::find(_completedTutorials, name);
    if (found == _completedTutorials.end())
        return false;
    // Takes out the first match only and keeps the order of the rest.
    _completedTutorials.erase(found);
    return true;
}

std::string TutorialPlayerModel::GetTutorialCheckpoint(const std::string& name) const {
    // An unknown tutorial and one with a blank checkpoint both give "". The lookup uses `at`
    // because operator[] would insert and cannot be called on a const map.
    return _tutorialCheckpoints.contains(name) ? _tutorialCheckpoints.at(name) : "";
}

void TutorialPlayerModel::SetTutorialCheckpoint(const std::string& name, const std::string& checkpoint) {
    _tutorialCheckpoints[name] = checkpoint;
}

void TutorialPlayerModel::Reset() {
    _completedTutorials.clear();
    _tutorialCheckpoints.clear();
}

void TutorialPlayerModel::Parse(const AttrDic& document) {
    // Checkpoints are set one by one below, so without this those of an earlier document would
    // survive.
    Reset();
    const AttrDic data = document["tutorial"].AsDic();
    _completedTutorials = data["finished_tutorials"].AsList().ToList<std::string>();
    // An "active_tutorial" of "A" with a "last_checkpoint" of "B" becomes the entry A -> B.
    // Serialize writes only the newer key.
    if (!data.ContainsKey("tutorial_checkpoints")) // from the days when only one tutorial could be under way
        SetTutorialCheckpoint(data.GetValue("active_tutorial").ToString(), data.GetValue("last_checkpoint").ToString());
    for (const auto& [name, checkpoint] : data["tutorial_checkpoints"].AsDic())
        SetTutorialCheckpoint(std::string(name), checkpoint.AsValue().ToString());
}

void TutorialPlayerModel::Serialize(AttrDic& document) const {
    AttrDic checkpoints;
    for (const auto& [name, checkpoint] : _tutorialCheckpoints)
        checkpoints.SetValue(name, checkpoint);
    AttrDic data;
    data.Set("finished_tutorials", AttrList::Of(_completedTutorials));
    data.Set("tutorial_checkpoints", checkpoints);
    document.Set("tutorial", data);
}

bool TutorialPopupsHistoryModel::HasVisitedPopup(const std::string& id) const {
    return std::ranges::count(_visited, id) > 0;
}

void TutorialPopupsHistoryModel::VisitPopup(const std::string& id) {
    if (!HasVisitedPopup(id))
        _visited.push_back(id);
}

void TutorialPopupsHistoryModel::Parse(const AttrDic& document) {
    // Must come before the loop, or ids from an earlier Parse would be reported as duplicates.
    _visited.clear();
    for (const Attr& entry : document["tutorial_popups_history"].AsDic()["visited_tutorial_popups"].AsList()) {
        const std::string id = entry.AsDic().GetValue("id").ToString();
        // The ids "a", "", "a" leave just "a": the blank one is dropped silently, the repeated one
        // is logged.
        if (HasVisitedPopup(id))
            Log::e("Error: Duplicated popup id in history: " + id);
        else if (!id.empty())
            _visited.push_back(id);
    }
}

void TutorialPopupsHistoryModel::Serialize(AttrDic& document) const {
    AttrList visited;
    for (const std::string& id : _visited) {
        // Each id gets a dictionary of its own, the shape in which Parse looks for it.
        AttrDic entry;
        entry.SetValue("id", id);
        visited.Add(entry);
    }
    AttrDic data;
    data.Set("visited_tutorial_popups", visited);
    document.Set("tutorial_popups_history", data);
}

} // namespace Lexmoor
