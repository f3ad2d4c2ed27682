#pragma once

// Goals as the configuration has them: conditions, each to be met a number of times, and a reward.

#include "game/model/goals/ScriptEvents.h"

#include "framework/core/attributes/FamilyParser.h"
#include "framework/dependency/IInjectable.h"

#include <set>

namespace Lexmoor {

class IResourcesReward;

class IModelCondition : public IScriptCondition {
public:
    virtual int RequiredRepetitions() const = 0;
    /// Whether an event that it matched counts.
    virtual bool ValidateEvent(PlayerModel& playerModel, const Attr& eventData) = 0;
    /// Whether the player meets it as they are.
    virtual bool ValidateModel(PlayerModel& playerModel) = 0;
    /// For one that keeps progress of its own, when its goal is opened again.
    virtual void ClearSavedProgress() {}
};
using ModelConditionPtr = std::shared_ptr<IModelCondition>;

class ConditionContainerTypeModel : public IModelCondition {
public:
    /// The container's conditions may not have repetitions of their own.
    ConditionContainerTypeModel(int repetitions, std::vector<ModelConditionPtr> conditions);

    int RequiredRepetitions() const override { return _repetitions; }
    bool Matches(const std::string& name, const Attr& arguments) const override;

    const std::vector<ModelConditionPtr> Conditions;

private:
    int _repetitions;
};

/// A condition that was met once stays met.
class AndConditionTypeModel : public ConditionContainerTypeModel {
public:
    using ConditionContainerTypeModel::ConditionContainerTypeModel;

    bool ValidateEvent(PlayerModel& playerModel, const Attr& eventData) override;
    bool ValidateModel(PlayerModel& playerModel) override;

private:
    bool ValidateAll(const std::function<bool(IModelCondition&)>& isMet);

    std::set<const IModelCondition*> _validated;
};

class OrConditionTypeModel : public ConditionContainerTypeModel {
public:
    using ConditionContainerTypeModel::ConditionContainerTypeModel;

    bool ValidateEvent(PlayerModel& playerModel, const Attr& eventData) override;
    bool ValidateModel(PlayerModel& playerModel) override;
};

struct GoalTypeModel {
    std::string Id;
    std::vector<ModelConditionPtr> Conditions;
    /// For the screens that show the goal.
    Attr Tutorial;
    std::shared_ptr<IResourcesReward> Reward;
};
using GoalTypePtr = std::shared_ptr<GoalTypeModel>;

/// In the configuration's order.
class GoalsTypeModel {
public:
    /// An id that stands twice is an `ArgumentException`.
    explicit GoalsTypeModel(std::vector<GoalTypePtr> goals = {});

    GoalTypePtr GetGoalById(std::string_view goalId) const;
    auto begin() const { return _goals.begin(); }
    auto end() const { return _goals.end(); }
    int Count() const { return static_cast<int>(_goals.size()); }
    void Dispose() { _goals.clear(); }

private:
    std::vector<GoalTypePtr> _goals;
};

/// {"repetitions": 2, "conditions": [...]}. Features add kinds by binding an `IChildParser<ModelConditionPtr>`.
class ConditionContainerTypeModelParser : public Object, public IChildParser<ModelConditionPtr> {
public:
    void SetParent(FamilyParser<ModelConditionPtr>& parent) override { _parent = &parent; }

protected:
    static int ParseRepetitions(const Attr& data);
    std::vector<ModelConditionPtr> ParseConditions(const Attr& data) const;

private:
    FamilyParser<ModelConditionPtr>* _parent = nullptr;
};

class AndConditionTypeModelParser : public ConditionContainerTypeModelParser {
public:
    std::string Name() const override { return "and"; }
    ModelConditionPtr Parse(const Attr& data) override;
};

class OrConditionTypeModelParser : public ConditionContainerTypeModelParser {
public:
    std::string Name() const override { return "or"; }
    ModelConditionPtr Parse(const Attr& data) override;
};

class GoalsTypeModelParser : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// A list of {"id", "conditions", "tutorial", "reward"}.
    std::shared_ptr<GoalsTypeModel> Parse(const Attr& data) const;

private:
    GoalTypePtr ParseGoal(const AttrDic& data) const;

    IAttrObjParser<ModelConditionPtr>* _conditionParser = nullptr;
};

} // namespace Lexmoor
