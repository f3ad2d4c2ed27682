/*
 * Splits the configuration's globals into one provider for each category and answers lookups by
 * name. Init fills the providers from their tables and then hands each modifier to the provider of
 * its category. A lookup goes through the category to its provider, which lets active modifiers
 * replace the configured value.
 */
#include "game/model/config/ConfigModel.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/goals/GoalTypes.h"

#include "framework/core/utils/Format.h"

namespace Lexmoor {
namespace {

/// In the order of the categories.
constexpr const char* kGlobalsTables[] = {"globals",   "economy", "boosters",
                                          "tutorials", "banners", "client_appsflyer_events"};

} // namespace

Attr ConfigGlobalsDataProvider::GetGlobal(std::string_view name) const {
    const std::optional<Attr> configured = _globals.TryGet(name);
    // A name that is not configured ends here, so a modifier can change a global but cannot add
    // one.
    if (!configured)
        return {};
    // The first active modifier that returns true decides. With 25 configured, if the first
    // returns false and the second gives 10, the result is 10.
    for (const IConfigGlobalsModifier* modifier : _modifiers)
        if (Attr modified; modifier->Active() && modifier->TryGetGlobal(name, *configured, modified))
            return modified.IsNullOrEmpty() ? *configured : modified;
    return *configured;
}

ConfigModel& ConfigModel::Init(const AttrDic& config, std::shared_ptr<GoalsTypeModel> goals,
                               const std::vector<IConfigGlobalsModifier*>& modifiers) {
    _tables = config;
    _goals = std::move(goals);
    const AttrDic globals = config["globals"].AsDic();
    // The index is the category: Booster is 2, and entry 2 is "boosters". The new providers have
    // no modifiers, so a second Init does not pile them up.
    for (size_t i = 0; i < _globals.size(); ++i)
        _globals[i] = ConfigGlobalsDataProvider(ConfigParser::ParseGlobalJson(globals[kGlobalsTables[i]]));
    // Only the address is kept, so a modifier must live as long as globals are looked up.
    for (const IConfigGlobalsModifier* modifier : modifiers)
        if (const auto category = static_cast<size_t>(modifier->Category()); category < _globals.size())
            _globals[category].AddModifier(*modifier);
    _isInitialized = true;
    return *this;
}

void ConfigModel::Dispose() {
    if (_goals)
        _goals->Dispose();
}

Attr ConfigModel::GetGlobalFromCategory(Category category, std::string_view name) const {
    const auto index = static_cast<size_t>(category);
    return index < _globals.size() ? _globals[index].GetGlobal(name) : Attr();
}

std::string ConfigModel::ToString() const {
    // Globals counts the providers, not the values in them: 0 before Init and 6 after it.
    return Format("[ConfigModel: Globals={0}, Scripts={1}, Store={2}, Goals={3}]", _isInitialized ? _globals.size() : 0,
                  Table("scripts").AsList().Count(), Table("store_v11").AsDic().Count(), _goals ? _goals->Count() : 0);
}

} // namespace Lexmoor
