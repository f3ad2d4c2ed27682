#pragma once

// The root of a game's configuration. A game derives its own, whose fields hold the top of the tree. The root knows
// the configs below it by identifier, turns them into records and takes newer records in.

#include "framework/config/objects/Migrations.h"
#include "framework/config/objects/PlainObject.h"
#include "framework/config/objects/SerializedConfig.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace Brindle::GameData {

/// Configs by identifier, in the order in which they came.
class ConfigIndex {
public:
    using Item = std::pair<std::string, ConfigPtr>;

    /// False when the identifier is taken.
    bool Add(const std::string& identifier, const ConfigPtr& config) {
        if (!_places.try_emplace(identifier, _items.size()).second)
            return false;
        _items.emplace_back(identifier, config);
        return true;
    }
    void Set(const std::string& identifier, const ConfigPtr& config) {
        if (!Add(identifier, config))
            _items[_places.at(identifier)].second = config;
    }
    /// None for an unknown one.
    ConfigPtr Find(const std::string& identifier) const {
        const auto found = _places.find(identifier);
        return found == _places.end() ? nullptr : _items[found->second].second;
    }
    void Clear() {
        _items.clear();
        _places.clear();
    }
    const std::vector<Item>& Items() const { return _items; }

private:
    std::vector<Item> _items;
    std::unordered_map<std::string, size_t> _places;
};

class BaseGameConfig : public BaseConfigsCollection, public std::enable_shared_from_this<BaseGameConfig> {
public:
    std::shared_ptr<GameDataUserMigration::MigrationsListConfig> MigrationsConfig;

    /// The plain objects that services find in the `GameConfig`.
    virtual std::vector<PlainObject> Components() const = 0;

    const std::vector<ConfigIndex::Item>& AllConfigs() const { return _configs.Items(); }
    ConfigPtr FindConfig(const std::string& identifier) const { return _configs.Find(identifier); }

    /// Finds all that the tree holds now: what fields hold, down to the last, and the elements of its lists. What has
    /// the identifier of another one, or none, is logged.
    void RegisterAllConfigs();
    void InstantiateAndRegisterAllConfigs();
    void Init();
    /// For whoever has changed the tree: registers it anew, and lets each config make its data ready.
    void PrepareAllData();

    /// Takes in records that are newer than the tree's own configs, or all of them. One that can't be read is logged
    /// and changes nothing. Wherever the tree holds a config of that identifier, it then holds the record's; a list of
    /// the record's has the elements that it names.
    void LoadFromJson(const std::vector<EngineSerializedConfig>& records, bool forceOverwrite);
    /// A record for each config that has an identifier.
    std::vector<EngineSerializedConfig> ToJson(JsonLayout layout = JsonLayout::Compact) const;
    /// A file for each record, named by its identifier. One that would lie outside the folder is an
    /// `InvalidOperationException`, before anything is written.
    void SaveJson(const std::string& folder, JsonLayout layout = JsonLayout::Compact) const;

    void AfterRead() override { RegisterAllConfigs(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void AddAllSubConfigs(BaseConfigsCollection& collection);
    void AddConfigToDic(const ConfigPtr& config, bool includeSubConfigs);
    void AddConfigListToDic(BaseConfigList& list);

    /// What records have brought, by identifier.
    using Brought = std::unordered_map<std::string, ConfigPtr>;
    void LoadRecord(const EngineSerializedConfig& record, bool forceOverwrite, Brought& brought);
    void Reconnect(BaseConfigsCollection& collection, bool isBrought, const Brought& brought) const;
    std::vector<ConfigPtr> FindNamed(const BaseConfigList& list) const;

    ConfigIndex _configs;
};

} // namespace Brindle::GameData
