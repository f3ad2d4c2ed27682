#pragma once

// What the player has been taught in the menus. The board's tutorials are in
// `PlayerModel::TriggeredTutorialsCompleted`.

#include "game/contracts/tutorials/Tutorials.h"
#include "game/model/Sections.h"

#include "framework/ui/tutorials/ITutorialManagerModel.h"

#include <map>
#include <string>
#include <vector>

namespace Lexmoor {

class TutorialPlayerModel : public Object,
                            public IPlayerSection,
                            public Tutorial::ITutorialManagerModel,
                            public Tutorial::ITutorialManagerModelSource {
public:
    bool HasCompletedTutorial(const std::string& name) const override;
    void AddCompletedTutorial(const std::string& name) override;
    bool RemoveCompletedTutorial(const std::string& name) override;
    std::string GetTutorialCheckpoint(const std::string& name) const override;
    void SetTutorialCheckpoint(const std::string& name, const std::string& checkpoint) override;
    void Reset();

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    ITutorialManagerModel* TutorialManagerModel() override { return this; }

private:
    std::vector<std::string> _completedTutorials;
    std::map<std::string, std::string> _tutorialCheckpoints;
};

/// Whoever shows a popup only once records it first, so that it stays away even if it is closed at once.
class TutorialPopupsHistoryModel : public Object, public IPlayerSection, public ITutorialPopupsHistory {
public:
    bool HasVisitedPopup(const std::string& id) const override;
    void VisitPopup(const std::string& id) override;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;

private:
    std::vector<std::string> _visited;
};

} // namespace Lexmoor
