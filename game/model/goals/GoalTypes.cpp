/*
 * Builds goals and their conditions from configuration data, and evaluates the two composite
 * conditions: one needs all its children, the other a single one. The goals parser hands each
 * condition entry to its injected parser, and the composite parsers hand their nested entries to
 * their parent, which lets composites nest. Injection and `SetParent` must therefore come before
 * parsing. A composite reports its own repetition count; its children are only asked whether they
 * are met.
 */
#include "game/model/goals/GoalTypes.h"

#include "game/model/resources/Costs.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {

ConditionContainerTypeModel::ConditionContainerTypeModel(int repetitions, std::vector<ModelConditionPtr> conditions)
    : Conditions(std::move(conditions)), _repetitions(repetitions) {
    // Nothing in a container counts how often a child was met, so a child that wants 3 repetitions
    // would pass after the first. The loop reads the member because the parameter has been moved
    // from.
    for (const auto& condition : Conditions)
        if (condition->RequiredRepetitions() > 1)
            throw Exception("Condition container cannot contain conditions with repetitions. "
                            "Set the repetitions in the container itself or use a condition array");
}

bool ConditionContainerTypeModel::Matches(const std::string& name, const Attr& arguments) const {
    // One matching child is enough even for the "and" kind, whose children may be met by different
    // events. Without children nothing matches.
    return std::ranges::any_of(Conditions, [&](const auto& condition) { return condition->Matches(name, arguments); });
}

bool AndConditionTypeModel::ValidateEvent(PlayerModel& playerModel, const Attr& eventData) {
    return ValidateAll([&](IModelCondition& condition) { return condition.ValidateEvent(playerModel, eventData); });
}

bool AndConditionTypeModel::ValidateModel(PlayerModel& playerModel) {
    return ValidateAll([&](IModelCondition& condition) { return condition.ValidateModel(playerModel); });
}

// Goes on past an unmet child, so that later children can still be recorded in this call. The set
// holds bare pointers, which stay valid because `Conditions` is const and owns the children.
bool AndConditionTypeModel::ValidateAll(const std::function<bool(IModelCondition&)>& isMet) {
    bool areAllMet = true;
    for (const auto& condition : Conditions) {
        if (_validated.contains(condition.get()) || isMet(*condition))
            _validated.insert(condition.get());
        else
            areAllMet = false;
    }
    return areAllMet;
}

bool OrConditionTypeModel::ValidateEvent(PlayerModel& playerModel, const Attr& eventData) {
    return std::ranges::any_of(Conditions,
                               [&](const auto& condition) { return condition->ValidateEvent(playerModel, eventData); });
}

bool OrConditionTypeModel::ValidateModel(PlayerModel& playerModel) {
    return std::ranges::any_of(Conditions,
                               [&](const auto& condition) { return condition->ValidateModel(playerModel); });
}

GoalsTypeModel::GoalsTypeModel(std::vector<GoalTypePtr> goals) {
    for (GoalTypePtr& goal : goals) {
        // Searches only the goals accepted so far, so the second holder of an id is the one that
        // throws.
        if (GetGoalById(goal->Id))
            throw ArgumentException("The goal " + goal->Id + " stands twice");
        _goals.push_back(std::move(goal));
    }
}

GoalTypePtr GoalsTypeModel::GetGoalById(std::string_view goalId) const {
    const auto found = std::ranges::find(_goals, goalId, &GoalTypeModel::Id);
    return found == _goals.end() ? nullptr : *found;
}

namespace {

std::vector<ModelConditionPtr> ConditionsOf(const Attr& data, IAttrObjParser<ModelConditionPtr>& parser) {
    std::vector<ModelConditionPtr> conditions;
    // An entry that parses to null is dropped. Progress counters belong to conditions by position,
    // so a dropped entry moves the later ones down by one.
    for (const Attr& entry : data.AsDic()["conditions"].AsList())
        if (auto condition = parser.Parse(entry))
            conditions.push_back(std::move(condition));
    return conditions;
}

} // namespace

int ConditionContainerTypeModelParser::ParseRepetitions(const Attr& data) {
    // A missing key means once. An explicit 0 is kept, and `GoalModel::CheckCompleted` treats such
    // a condition as met.
    return data.AsDic().ContainsKey("repetitions") ? data.AsDic().GetValue("repetitions").ToInt() : 1;
}

std::vector<ModelConditionPtr> ConditionContainerTypeModelParser::ParseConditions(const Attr& data) const {
    return ConditionsOf(data, *_parent);
}

ModelConditionPtr AndConditionTypeModelParser::Parse(const Attr& data) {
    return std::make_shared<AndConditionTypeModel>(ParseRepetitions(data), ParseConditions(data));
}

ModelConditionPtr OrConditionTypeModelParser::Parse(const Attr& data) {
    return std::make_shared<OrConditionTypeModel>(ParseRepetitions(data), ParseConditions(data));
}

void GoalsTypeModelParser::InjectMembers(Dependency::Injector& injector) { injector.Required(_conditionParser); }

std::shared_ptr<GoalsTypeModel> GoalsTypeModelParser::Parse(const Attr& data) const {
    std::vector<GoalTypePtr> goals;
    for (const Attr& goal : data.AsList())
        goals.push_back(ParseGoal(goal.AsDic()));
    return std::make_shared<GoalsTypeModel>(std::move(goals));
}

GoalTypePtr GoalsTypeModelParser::ParseGoal(const AttrDic& data) const {
    return std::make_shared<GoalTypeModel>(GoalTypeModel{data.GetValue("id").ToString(),
                                                         ConditionsOf(data, *_conditionParser), data["tutorial"],
                                                         ResourcesRewardParser::Parse(data["reward"])});
}

} // namespace Lexmoor
