#pragma once

// The configuration's globals:
//
//     const int letters = config.GetGlobal<int>("super_hint_max_letter");
//     const auto cost = config.GetBoosterGlobal<ResourcePool>("hint_cost");
//
// A missing one reads as 0, false or empty. Write the name into the call, as above: `./test` then sees to it that the
// built-in configuration has it, in that category.

#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include <array>

namespace Lexmoor {

enum class ConfigGlobalsCategory { Default, Economy, Booster, Tutorial, Banner, AppsFlyer };

/// Overrides globals of one category while it is active. Counts once it is bound.
class IConfigGlobalsModifier {
public:
    virtual ~IConfigGlobalsModifier() = default;

    virtual bool Active() const = 0;
    virtual ConfigGlobalsCategory Category() const = 0;
    /// False leaves the name to the next modifier; true without a `modifiedValue` keeps the configured one.
    virtual bool TryGetGlobal(std::string_view name, const Attr& defaultValue, Attr& modifiedValue) const = 0;
};

/// Data as a number, a truth value, a text, an `AttrList`, an `AttrDic` or a `ResourcePool`.
template <class T>
T ReadAs(const Attr& data) {
    if constexpr (std::same_as<T, Attr>)
        return data;
    else if constexpr (std::same_as<T, AttrList>)
        return data.AsList();
    else if constexpr (std::same_as<T, AttrDic>)
        return data.AsDic();
    else if constexpr (std::same_as<T, ResourcePool>)
        return ResourcePoolParser::TryParse(data);
    else
        return data.AsValue().ToValue<T>();
}

/// The globals of one category.
class ConfigGlobalsDataProvider {
public:
    ConfigGlobalsDataProvider() = default;
    explicit ConfigGlobalsDataProvider(AttrDic globals) : _globals(std::move(globals)) {}

    void AddModifier(const IConfigGlobalsModifier& modifier) { _modifiers.push_back(&modifier); }
    Attr GetGlobal(std::string_view name) const;

private:
    AttrDic _globals;
    std::vector<const IConfigGlobalsModifier*> _modifiers;
};

class ConfigModel : public Object {
public:
    using Category = ConfigGlobalsCategory;

    /// Takes the whole configuration.
    ConfigModel& Init(const AttrDic& config, std::shared_ptr<GoalsTypeModel> goals = nullptr,
                      const std::vector<IConfigGlobalsModifier*>& modifiers = {});
    bool IsInitialized() const { return _isInitialized; }
    void Dispose();

    Attr GetGlobalFromCategory(Category category, std::string_view name) const;

    template <class T = Attr>
    T GetGlobal(std::string_view name) const {
        return ReadAs<T>(GetGlobalFromCategory(Category::Default, name));
    }
    template <class T = Attr>
    T GetEconomyGlobal(std::string_view name) const {
        return ReadAs<T>(GetGlobalFromCategory(Category::Economy, name));
    }
    template <class T = Attr>
    T GetBoosterGlobal(std::string_view name) const {
        return ReadAs<T>(GetGlobalFromCategory(Category::Booster, name));
    }
    template <class T = Attr>
    T GetTutorialGlobal(std::string_view name) const {
        return ReadAs<T>(GetGlobalFromCategory(Category::Tutorial, name));
    }
    template <class T = Attr>
    T GetBannerGlobal(std::string_view name) const {
        return ReadAs<T>(GetGlobalFromCategory(Category::Banner, name));
    }
    template <class T = Attr>
    T GetAppsflyerEventsGlobal(std::string_view name) const {
        return ReadAs<T>(GetGlobalFromCategory(Category::AppsFlyer, name));
    }

    /// A top-level table as it came, after the patches.
    Attr Table(std::string_view name) const { return _tables[name]; }
    Attr Achievements() const { return Table("achievements"); }
    const std::shared_ptr<GoalsTypeModel>& Goals() const { return _goals; }

    std::string ToString() const;

private:
    AttrDic _tables;
    std::array<ConfigGlobalsDataProvider, 6> _globals;
    std::shared_ptr<GoalsTypeModel> _goals;
    bool _isInitialized = false;
};

} // namespace Lexmoor
