#pragma once

// The root of a game's configuration. A game derives its own, whose fields hold the top of the tree. The root knows
// every config and every list below it by identifier, turns them into records and takes newer records in.

#include "framework/config/objects/Migrations.h"
#include "framework/config/objects/PlainObject.h"
#include "framework/config/objects/SerializedConfig.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace Brindle::GameData {

/// Values by identifier, in the order in which they came.
template <class T>
class IdentifierIndex {
public:
    using Item = std::pair<std::string, std::shared_ptr<T>>;

    /// False when the identifier is taken.
    bool Add(const std::string& identifier, std::shared_ptr<T> value) {
        if (!_places.try_emplace(identifier, _items.size()).second)
            return false;
        _items.emplace_back(identifier, std::move(value));
        return true;
    }
    void Set(const std::string& identifier, const std::shared_ptr<T>& value) {
        if (!Add(identifier, value))
            _items[_places.at(identifier)].second = value;
    }
    /// None for an unknown one.
    std::shared_ptr<T> Find(const std::string& identifier) const {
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

    const std::vector<IdentifierIndex<BaseConfig>::Item>& AllConfigs() const { return _configs.Items(); }
    ConfigPtr FindConfig(const std::string& identifier) const { return _configs.Find(identifier); }

    /// Finds all that the tree holds now. What has the identifier of another one, or none, is logged.
    void RegisterAllConfigs();
    void InstantiateAndRegisterAllConfigs();
    void Init();

    /// Takes in records that are newer than the tree's own configs, or all of them. One that can't be read is logged
    /// and changes nothing.
    void LoadFromJson(const std::vector<EngineSerializedConfig>& records, bool forceOverwrite);
    /// A record for each config that has an identifier.
    std::vector<EngineSerializedConfig> ToJson(JsonLayout layout = JsonLayout::Compact) const;
    /// A file for each record, named by its identifier. One that would lie outside the folder is an
    /// `InvalidOperationException`, before anything is written.
    void SaveJson(const std::string& folder, JsonLayout layout = JsonLayout::Compact) const;

    void AfterRead() override { RegisterAllConfigs(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void AddAllSubConfigs(BaseConfigsCollection& collection, const ConfigPtr& owner);
    void AddConfigToDic(const ConfigPtr& config, bool includeSubConfigs);
    void AddConfigListToDic(BaseConfigList& list, const ConfigPtr& owner);

    /// What took the place of a config.
    using Successors = std::unordered_map<ConfigPtr, ConfigPtr>;
    void LoadRecord(const EngineSerializedConfig& record, bool forceOverwrite, Successors& successors);
    void TakeIn(const std::string& identifier, const ConfigPtr& config, const ConfigPtr& present);
    void RefillLists();
    void Repoint(const Successors& successors);

    IdentifierIndex<BaseConfig> _configs;
    IdentifierIndex<BaseConfigList> _lists;
    /// Of new configs, whose identifier another list has.
    std::vector<std::shared_ptr<BaseConfigList>> _otherLists;
};

} // namespace Brindle::GameData
