#pragma once

// How far the player is with their goals. A goal is open, then completed, then claimed.

#include "game/model/goals/GoalTypes.h"

#include <map>

namespace Lexmoor {

class GoalException : public Exception {
public:
    GoalException(const char* type, std::string goalId, const char* message);

    std::string GoalId;
};

struct GoalNotCompletedException : GoalException {
    explicit GoalNotCompletedException(std::string goalId);
};
struct GoalAlreadyClaimedException : GoalException {
    explicit GoalAlreadyClaimedException(std::string goalId);
};
struct GoalNotFoundException : GoalException {
    explicit GoalNotFoundException(std::string goalId);
};

class GoalModel {
public:
    GoalModel(std::string id, bool completed, bool claimed, GoalTypePtr type,
              std::vector<int> repetitionsValidated = {});

    std::string Id;
    bool Claimed;
    GoalTypePtr TypeModel;
    /// A counter for each condition.
    std::vector<int> RepetitionsValidated;

    bool Completed() const { return _completed; }
    void CheckCompleted();
    void OnRepetitionValidated(int repetitionIndex);
    /// Grants the reward; refused for an open goal and the second time.
    bool Claim(PlayerModel& playerModel, const std::string& achievementId);
    /// Opens it again; the counters stay.
    void ClearProgress();

private:
    bool _completed;
};
using GoalPtr = std::shared_ptr<GoalModel>;

class GoalsModel {
public:
    GoalsModel() = default;
    GoalsModel(const GoalsModel&) = delete;
    virtual ~GoalsModel() = default;

    Event<GoalModel&> GoalCompleted;
    Event<GoalModel&> GoalClaimed;

    /// Begins to count when the player is initialized. Without types or a processor nothing is counted.
    GoalsModel& Init(std::vector<GoalPtr> goals, std::shared_ptr<GoalsTypeModel> goalsConfig,
                     IScriptEventProcessor* processor, PlayerModel& playerModel);
    virtual void Initialize(PlayerModel& playerModel);
    /// Stops listening; its owner calls it while the processor is still there.
    virtual void Dispose() { Cleanup(); }

    const std::vector<GoalPtr>& Goals() const { return _goals; }
    GoalPtr GetGoalById(std::string_view goalId) const;
    /// The first that is not both completed and claimed.
    GoalPtr GetCurrentGoal() const;
    /// From 0 to 1.
    static float GetGoalProgress(const GoalModel* goalModel);
    void ClaimGoal(const std::string& goalId, const std::string& achievementId);

protected:
    virtual void OnGoalMatched(const GoalTypePtr& goalType, int goalIndex, const Attr& eventData);
    virtual void CheckGoalProgressUpdate(IModelCondition&, GoalModel&) {}
    virtual void CheckGoalCompleted(GoalModel& goal);
    virtual void NotifyGoalClaimed(GoalModel& goalModel) { GoalClaimed(goalModel); }
    virtual void NotifyGoalCompleted(GoalModel& goal) { GoalCompleted(goal); }

    GoalPtr ObtainGoalModel(const GoalTypePtr& type);
    /// Counts a repetition of each condition that the player meets; whether that completes the goal.
    bool ValidateGoalCompletion(const GoalTypePtr& type);
    void RegisterGoalConditions(const GoalTypePtr& type);
    void UnregisterGoalConditions(const GoalTypeModel& type);
    PlayerModel* Player() const { return _player; }

private:
    void Cleanup();

    std::vector<GoalPtr> _goals;
    std::shared_ptr<GoalsTypeModel> _types;
    IScriptEventProcessor* _processor = nullptr;
    PlayerModel* _player = nullptr;
    Subscription _playerInitialized;
    std::map<const IModelCondition*, IScriptEventProcessor::Handler> _handlers;
};

/// A list of {"id", "completed", "claimed", "repetitions_validated"}.
class GoalsModelParser {
public:
    /// Goals that the types no longer have are dropped; of two with one id the first counts.
    static std::vector<GoalPtr> Parse(const Attr& data, const GoalsTypeModel& types);
    static AttrList Serialize(const GoalsModel& goals);
};

} // namespace Lexmoor
