/*
 * Counts the player's progress towards goals, first from the player's state and then from events,
 * and loads and saves that progress. `Init` stores what it is given and waits for the player;
 * `Initialize` then checks each goal that is not completed and registers handlers for those still
 * open. A matching event reaches `OnGoalMatched`, which raises one counter and, once the goal is
 * completed, drops its handlers. Claiming is a separate step that grants the reward.
 */
#include "game/model/goals/GoalsModel.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Format.h"

namespace Lexmoor {

// The base is built first and only reads `goalId`, so the move into the member comes after its
// last use.
GoalException::GoalException(const char* type, std::string goalId, const char* message)
    : Exception(Format("{0} - Error in goal \"{1}\": {2}", type, goalId, message)), GoalId(std::move(goalId)) {}

GoalNotCompletedException::GoalNotCompletedException(std::string goalId)
    : GoalException("GoalNotCompletedException", std::move(goalId), "Tried to claim an uncompleted goal") {}

GoalAlreadyClaimedException::GoalAlreadyClaimedException(std::string goalId)
    : GoalException("GoalAlreadyClaimedException", std::move(goalId), "Tried to claim an already claimed goal") {}

GoalNotFoundException::GoalNotFoundException(std::string goalId)
    : GoalException("GoalNotFoundException", std::move(goalId), "Goal not found") {}

GoalModel::GoalModel(std::string id, bool completed, bool claimed, GoalTypePtr type,
                     std::vector<int> repetitionsValidated)
    : Id(std::move(id)), Claimed(claimed), TypeModel(std::move(type)),
      RepetitionsValidated(std::move(repetitionsValidated)), _completed(completed) {
    // Saved counters may be fewer than the conditions now configured, and the missing ones start
    // at 0. A longer list is not cut: 1 saved for 3 conditions gives 3 counters, 4 saved stay 4.
    // The other methods rely on there being a counter for each condition.
    RepetitionsValidated.resize(std::max(RepetitionsValidated.size(), TypeModel->Conditions.size()));
    // A goal saved as open is completed here when its counters already suffice, for instance after
    // a requirement was lowered. No event is raised for that.
    CheckCompleted();
}

// Sets the flag but never clears it, so a goal saved as completed stays so even if its
// requirements have grown. One short counter keeps the goal open: 2 of 3 returns early. Without
// conditions the goal is completed at once.
void GoalModel::CheckCompleted() {
    for (size_t i = 0; i < TypeModel->Conditions.size(); ++i)
        if (const int required = TypeModel->Conditions[i]->RequiredRepetitions();
            required != 0 && RepetitionsValidated.at(i) < required)
            return;
    _completed = true;
}

void GoalModel::OnRepetitionValidated(int repetitionIndex) {
    // Checked against the conditions and not the counters, since the counter list may be longer.
    if (repetitionIndex < 0 || repetitionIndex >= std::ssize(TypeModel->Conditions))
        throw Exception(
            Format("Out of bounds trying to validate the condition {0} of the goal {1}", repetitionIndex, Id));
    ++RepetitionsValidated.at(repetitionIndex);
    CheckCompleted();
}

bool GoalModel::Claim(PlayerModel& playerModel, const std::string& achievementId) {
    if (!_completed)
        throw GoalNotCompletedException(Id);
    if (Claimed)
        throw GoalAlreadyClaimedException(Id);
    // Set before the reward is given, so a second claim made while it is being granted throws
    // instead of granting twice.
    Claimed = true;
    if (TypeModel->Reward)
        LXResourcesUtils::GiveReward(playerModel, TypeModel->Reward->Resources(), "achievements",
                                     achievementId + " " + Id);
    return true;
}

void GoalModel::ClearProgress() {
    Claimed = _completed = false;
    if (!TypeModel->Conditions.empty())
        TypeModel->Conditions.front()->ClearSavedProgress();
}

GoalsModel& GoalsModel::Init(std::vector<GoalPtr> goals, std::shared_ptr<GoalsTypeModel> goalsConfig,
                             IScriptEventProcessor* processor, PlayerModel& playerModel) {
    // Must come before `_processor` is replaced, as the old handlers have to be unregistered where
    // they were registered.
    Cleanup();
    _goals = std::move(goals);
    _types = std::move(goalsConfig);
    _processor = processor;
    _player = &playerModel;
    _playerInitialized = playerModel.Initialized.Subscribe(Bind<&GoalsModel::Initialize>(this));
    return *this;
}

void GoalsModel::Cleanup() {
    _playerInitialized.Reset();
    _player = nullptr;
    _goals.clear();
    // The map is emptied before the loop, which then runs over its own copy. `_processor` is not
    // null if there are handlers, because `Initialize` registers none without it.
    for (const auto& [condition, handler] : std::exchange(_handlers, {}))
        _processor->UnregisterHandler(handler);
}

void GoalsModel::Initialize(PlayerModel&) {
    // Once only: another run would count the conditions that the player meets a second time.
    _playerInitialized.Reset();
    if (!_types || !_processor)
        return;
    for (const GoalTypePtr& type : *_types) {
        const GoalPtr goal = GetGoalById(type->Id);
        // The order matters: a completed goal is not counted again, and handlers are registered
        // only if the check against the player's state leaves the goal open.
        if (!(goal && goal->Completed()) && !ValidateGoalCompletion(type))
            RegisterGoalConditions(type);
    }
}

GoalPtr GoalsModel::GetGoalById(std::string_view goalId) const {
    const auto found = std::ranges::find(_goals, goalId, &GoalModel::Id);
    return found == _goals.end() ? nullptr : *found;
}

// A completed goal stays current until it is claimed. Only goals that have a model are looked at,
// so null can also mean that the remaining ones have not been begun.
GoalPtr GoalsModel::GetCurrentGoal() const {
    for (const GoalPtr& goal : _goals)
        if (!goal->Completed() || !goal->Claimed)
            return goal;
    return nullptr;
}

float GoalsModel::GetGoalProgress(const GoalModel* goalModel) {
    if (!goalModel || goalModel->Completed())
        return goalModel ? 1 : 0;
    // Counters of 1 and 2 for requirements of 2 and 3 give 3 / 5 = 0.6. A counter can pass its
    // requirement while another condition is still open, so 5 and 0 for 2 and 1 would give 5 / 3
    // without the cap. Requirements that sum to 0 would divide by zero.
    float done = 0, required = 0;
    for (size_t i = 0; i < goalModel->TypeModel->Conditions.size(); ++i) {
        done += static_cast<float>(goalModel->RepetitionsValidated.at(i));
        required += static_cast<float>(goalModel->TypeModel->Conditions[i]->RequiredRepetitions());
    }
    return required > 0 ? std::min(done / required, 1.f) : 0;
}

void GoalsModel::ClaimGoal(const std::string& goalId, const std::string& achievementId) {
    // This copy of the pointer keeps the goal alive while the reward is granted and listeners run.
    const GoalPtr goal = GetGoalById(goalId);
    if (!goal)
        throw GoalNotFoundException(goalId);
    if (goal->Claim(*_player, achievementId))
        NotifyGoalClaimed(*goal);
}

// A goal gets its model on the first condition met or event matched. From then on it is in
// `_goals` and is saved with the others.
GoalPtr GoalsModel::ObtainGoalModel(const GoalTypePtr& type) {
    if (GoalPtr goal = GetGoalById(type->Id))
        return goal;
    return _goals.emplace_back(std::make_shared<GoalModel>(type->Id, false, false, type));
}

bool GoalsModel::ValidateGoalCompletion(const GoalTypePtr& type) {
    GoalPtr goal;
    for (int i = 0; i < std::ssize(type->Conditions); ++i)
        if (type->Conditions[i]->ValidateModel(*_player)) {
            // Obtained only here, so that a goal with no condition met gets no model. Completion
            // is checked after the loop, so it is announced once even if several conditions are
            // met.
            goal = ObtainGoalModel(type);
            goal->OnRepetitionValidated(i);
        }
    if (goal)
        CheckGoalCompleted(*goal);
    return goal && goal->Completed();
}

void GoalsModel::RegisterGoalConditions(const GoalTypePtr& type) {
    for (int i = 0; i < std::ssize(type->Conditions); ++i) {
        const IScriptEventProcessor::Handler handler = [this, type, i](const std::string&, const Attr& arguments) {
            OnGoalMatched(GoalTypePtr(type), i, arguments); // a copy: this handler may go meanwhile
        };
        // The map keeps the handler because unregistering needs it again. A condition that is
        // already in the map is not registered a second time.
        if (_handlers.emplace(type->Conditions[i].get(), handler).second)
            _processor->RegisterHandler(type->Conditions[i], handler);
    }
}

void GoalsModel::UnregisterGoalConditions(const GoalTypeModel& type) {
    for (const auto& condition : type.Conditions)
        if (const auto registered = _handlers.extract(condition.get()))
            _processor->UnregisterHandler(registered.mapped());
}

void GoalsModel::OnGoalMatched(const GoalTypePtr& goalType, int goalIndex, const Attr& eventData) {
    const GoalPtr goal = ObtainGoalModel(goalType);
    if (goal->Completed()) // by another condition of the same event
        return;
    IModelCondition& condition = *goalType->Conditions.at(goalIndex);
    if (condition.ValidateEvent(*_player, eventData)) {
        goal->OnRepetitionValidated(goalIndex);
        CheckGoalCompleted(*goal);
        if (goal->Completed())
            UnregisterGoalConditions(*goalType);
    }
    // Runs for events that did not count as well. `condition` is still valid after unregistering,
    // because the caller's copy of the type owns it.
    CheckGoalProgressUpdate(condition, *goal);
}

// Announces a completed goal on each call, not just on the change. Callers must therefore pass one
// that was open before: `OnGoalMatched` returns early for completed goals and `Initialize` skips
// them.
void GoalsModel::CheckGoalCompleted(GoalModel& goal) {
    if (goal.Completed())
        NotifyGoalCompleted(goal);
}

std::vector<GoalPtr> GoalsModelParser::Parse(const Attr& data, const GoalsTypeModel& types) {
    std::vector<GoalPtr> goals;
    for (const Attr& entry : data.AsList()) {
        const AttrDic goal = entry.AsDic();
        const GoalTypePtr type = types.GetGoalById(goal.GetValue("id").ToString());
        if (type && std::ranges::count(goals, type->Id, &GoalModel::Id) == 0)
            goals.push_back(std::make_shared<GoalModel>(type->Id, goal.GetValue("completed").ToBool(),
                                                        goal.GetValue("claimed").ToBool(), type,
                                                        goal["repetitions_validated"].AsList().ToList<int>()));
    }
    return goals;
}

// The keys must stay the same as those that `Parse` reads. Goals without a model are not written.
AttrList GoalsModelParser::Serialize(const GoalsModel& goals) {
    AttrList list;
    for (const GoalPtr& goal : goals.Goals()) {
        AttrList counters;
        for (const int counter : goal->RepetitionsValidated)
            counters.AddValue(counter);
        AttrDic data;
        data.SetValue("id", goal->Id);
        data.SetValue("completed", goal->Completed());
        data.SetValue("claimed", goal->Claimed);
        data.Set("repetitions_validated", counters);
        list.Add(data);
    }
    return list;
}

} // namespace Lexmoor
