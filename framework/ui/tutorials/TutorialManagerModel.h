/*
 * Holds a player's tutorial progress in two independent members: marking a tutorial as completed
 * does not clear its checkpoint, so the caller has to do both, as TutorialManager does.
 */
#pragma once

#include "framework/core/collections/EngineSerializedDictionary.h"
#include "framework/ui/tutorials/ITutorialManagerModel.h"

#include <vector>

namespace Brindle::Tutorial {

/// Progress that data assets and templates can hold.
class TutorialManagerModel : public ITutorialManagerModel {
public:
    bool HasCompletedTutorial(const std::string& name) const override;
    void AddCompletedTutorial(const std::string& name) override;
    // True if the name was in the list.
    bool RemoveCompletedTutorial(const std::string& name) override;
    std::string GetTutorialCheckpoint(const std::string& name) const override;
    void SetTutorialCheckpoint(const std::string& name, const std::string& checkpoint) override;

    void VisitFields(FieldVisitor& fields);

private:
    std::vector<std::string> _completedTutorials;
    // From tutorial name to step name; an empty value counts as no checkpoint.
    Collections::EngineSerializedDictionary<std::string, std::string> _tutorialCheckpoints;
};

} // namespace Brindle::Tutorial
