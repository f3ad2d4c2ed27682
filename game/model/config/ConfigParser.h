#pragma once

// From the game data, {"config": ..., "config_patches": [...]}, to the models.

#include "game/model/config/ConfigModel.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

class GoalsTypeModelParser;

/// Is handed its own table at every load that has one. Counts once it is bound.
class IFeature {
public:
    virtual ~IFeature() = default;
    virtual std::string ConfigTableName() const = 0;
    virtual void InitWithConfig(const AttrDic& featureConfig) = 0;
};

/// Reads what else came with the game data; none on a load from this device. Counts once it is bound.
class CustomDataParser {
public:
    virtual ~CustomDataParser() = default;
    virtual void Parse(const Attr& gameData) = 0;
};

class ConfigParser : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    ConfigModel& Parse(const AttrDic& config);

    /// Values by name, from a dictionary or from a list of {"key": name, "value": value}.
    static AttrDic ParseGlobalJson(const Attr& table);
    template <class T>
    static T GetGlobalOrDefaultValue(const AttrDic& globals, std::string_view name, T defaultValue) {
        return globals.ContainsKey(name) ? ReadAs<T>(globals[name]) : defaultValue;
    }
    static ResourcePool GetGlobalResourcePool(const AttrDic& globals, std::string_view name);

private:
    ConfigModel* _config = nullptr;
    GoalsTypeModelParser* _goalsParser = nullptr;
    std::vector<IConfigGlobalsModifier*> _modifiers;
    std::vector<IFeature*> _features;
};

/// The global "config_version"; 0 without one.
std::int64_t GetConfigVersion(const Attr& gameData);

/// Changes to the configuration that the server sends along with it.
struct ConfigPatch {
    AttrList Patch;

    static ConfigPatch Parse(const Attr& data);
    /// Up to the first operation that fails.
    void ApplyTo(const Attr& config) const;
    std::string ToString() const;
};

class GameParser : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// Patches the configuration in place. What is no dictionary is an `InvalidDataException`.
    GameModel& Parse(const Attr& gameData);

private:
    void OnDependencyReady();

    ConfigParser* _configParser = nullptr;
    GameModel* _game = nullptr;
    std::vector<IConfigSection*> _sections;
};

} // namespace Lexmoor
