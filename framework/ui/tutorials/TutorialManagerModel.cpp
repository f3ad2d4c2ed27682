/*
 * Stores completed tutorials as a list of names and checkpoints as a dictionary from tutorial name
 * to step name, and offers both as fields.
 */
#include "framework/ui/tutorials/TutorialManagerModel.h"

namespace Brindle::Tutorial {

bool TutorialManagerModel::HasCompletedTutorial(const std::string& name) const {
    return std::ranges::find(_completedTutorials, name) != _completedTutorials.end();
}

// Adding a name that is already there changes nothing.
void TutorialManagerModel::AddCompletedTutorial(const std::string& name) {
    if (!HasCompletedTutorial(name))
        _completedTutorials.push_back(name);
}

bool TutorialManagerModel::RemoveCompletedTutorial(const std::string& name) {
    return std::erase(_completedTutorials, name) > 0;
}

// A tutorial without an entry gives an empty string, which the manager takes as no checkpoint.
std::string TutorialManagerModel::GetTutorialCheckpoint(const std::string& name) const {
    std::string checkpoint;
    _tutorialCheckpoints.TryGetValue(name, checkpoint);
    return checkpoint;
}

// Clearing is done by setting an empty checkpoint, not by removing the entry.
void TutorialManagerModel::SetTutorialCheckpoint(const std::string& name, const std::string& checkpoint) {
    _tutorialCheckpoints.Set(name, checkpoint);
}

void TutorialManagerModel::VisitFields(FieldVisitor& fields) {
    fields.Field("completedTutorials", _completedTutorials);
    fields.Field("tutorialCheckpoints", _tutorialCheckpoints);
}

} // namespace Brindle::Tutorial
