/*
 * Keeps an index of configs by identifier and uses it to trade the tree for records and back.
 * Registration walks from the root's fields and fills the index. Loading first changes or adds
 * configs in the index, then points fields and lists at them, and finally registers the tree anew,
 * so that the index holds what the tree holds. Writing goes by the index alone, so a config that
 * was newly put into the tree needs a registration before it gets a record.
 */
#include "framework/config/objects/BaseGameConfig.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/Log.h"

#include <algorithm>
#include <filesystem>

namespace Brindle::GameData {
namespace {

constexpr const char* kTag = "GameConfig";

// Normalizing comes before the check, so that detours within the folder pass: "shop/../offers"
// becomes "offers.json", while "shop/../../offers" becomes "../offers.json" and is refused. With
// the ending added first, the path has at least one part to look at, even for an empty identifier.
std::string FileNameOf(const std::string& identifier) {
    std::filesystem::path name(identifier);
    name += ".json";
    name = name.lexically_normal();
    if (name.is_absolute() || *name.begin() == "..")
        throw InvalidOperationException("The config '" + identifier + "' would be saved outside its folder");
    return name.string();
}

} // namespace

void BaseGameConfig::VisitFields(FieldVisitor& fields) { fields.Field("_migrationsConfig", MigrationsConfig); }

void BaseGameConfig::RegisterAllConfigs() {
    _configs.Clear();
    AddAllSubConfigs(*this);
}

// Calls itself through `AddConfigToDic`, so a config's whole branch is registered before the next
// field's. Lists come last.
void BaseGameConfig::AddAllSubConfigs(BaseConfigsCollection& collection) {
    for (const ConfigField& field : collection.GetConfigFields())
        AddConfigToDic(field.Value, true);
    for (const ConfigListField& field : collection.GetConfigsListFields())
        AddConfigListToDic(*field.List);
}

void BaseGameConfig::AddConfigToDic(const ConfigPtr& config, bool includeSubConfigs) {
    if (!config)
        return;
    // A taken identifier also ends the descent. If A holds B and B holds A, the second A is
    // refused here, and the walk stops instead of going round forever.
    if (!_configs.Add(config->Identifier, config))
        Log::e(kTag, "Detected recursion when registering configs in " + config->Name() + ". '" + config->Identifier +
                         "' already exists in the configs dic");
    else if (includeSubConfigs)
        AddAllSubConfigs(*config);
}

void BaseGameConfig::AddConfigListToDic(BaseConfigList& list) {
    for (const ConfigPtr& config : list.CastedConfigs()) {
        if (config && config->Identifier.empty())
            Log::e(kTag, "A config in the list '" + list.Identifier + "' has no identifier: a record can't name it");
        // Elements are registered without what their own fields and lists hold.
        AddConfigToDic(config, false);
    }
}

// Copying has to come first, or the index would go on pointing at the originals while the tree
// holds the copies.
void BaseGameConfig::InstantiateAndRegisterAllConfigs() {
    InstantiateAllConfigs();
    RegisterAllConfigs();
}

// Runs over the index itself, so an `Init` must not register configs anew: that would change the
// vector under the loop.
void BaseGameConfig::Init() {
    for (const auto& [identifier, config] : _configs.Items())
        config->Init();
}

void BaseGameConfig::PrepareAllData() {
    RegisterAllConfigs();
    for (const auto& [identifier, config] : _configs.Items())
        config->OnPrepareAllData();
}

// All records are taken in before anything is connected, so a record may name a config that comes
// later in the same batch. The root has no record of its own and is therefore never passed as
// brought.
void BaseGameConfig::LoadFromJson(const std::vector<EngineSerializedConfig>& records, bool forceOverwrite) {
    Brought brought;
    for (const EngineSerializedConfig& record : records)
        LoadRecord(record, forceOverwrite, brought);
    Reconnect(*this, false, brought);
    for (const auto& [identifier, config] : _configs.Items())
        Reconnect(*config, brought.contains(identifier), brought);
    PrepareAllData();
}

void BaseGameConfig::LoadRecord(const EngineSerializedConfig& record, bool forceOverwrite, Brought& brought) {
    // This may be a config that an earlier record of the batch has brought. Unless overwriting is
    // forced, a second record for an identifier then counts only if it is newer than the first.
    ConfigPtr config = _configs.Find(record.Identifier);
    if (config && !forceOverwrite && !record.IsNewerThan(*config))
        return;
    try {
        if (record.Identifier.empty())
            throw InvalidOperationException("It has no identifier");
        if (config && record.IsTypeCompatibleWith(*config)) {
            // Brings the names in line with the present elements, because `FindNamed` goes by them
            // if the record is silent about the list. An empty list is left alone: an update would
            // wipe names whose configs may still arrive.
            for (const ConfigListField& field : config->GetConfigsListFields())
                if (field.List->Count() > 0) // the record may leave it out
                    field.List->UpdateElementsIdentifiers();
            record.OverwriteConfig(*config);
        } else {
            config = record.CreateConfig();
            config->SetName("Runtime-Instantiated");
            // The new object takes the old one's place in the index, but fields and lists hold the
            // old one until `Reconnect`.
            _configs.Set(record.Identifier, config);
        }
        // Set after the content was read, so that the record's own identifier and date win over
        // any in the content. The identifier must equal the key in the index.
        config->Identifier = record.Identifier;
        config->DateModified = record.DateModifiedLong();
        brought[record.Identifier] = config;
    } catch (...) {
        Log::e(kTag, "The config " + record.Identifier + " stays as it is, since its record can't be read");
        Log::x(std::current_exception());
    }
}

// Swaps held configs for brought ones of the same identifier. Lists of a brought config are
// rebuilt from their names, as are empty ones. Others keep their elements and order.
void BaseGameConfig::Reconnect(BaseConfigsCollection& collection, bool isBrought, const Brought& brought) const {
    const auto now = [&](const ConfigPtr& held) {
        const auto found = brought.find(held->Identifier);
        return found == brought.end() ? held : found->second;
    };
    collection.ReassignConfigVariables(now);
    for (const ConfigListField& field : collection.GetConfigsListFields()) {
        // This is a copy, and `FindNamed` also reads the old elements, so both must come before
        // `Clear`.
        std::vector<ConfigPtr> elements = field.List->CastedConfigs();
        if (isBrought || elements.empty())
            elements = FindNamed(*field.List);
        field.List->Clear();
        for (const ConfigPtr& element : elements)
            if (element)
                field.List->Add(now(element));
        // Names for which no config was found drop out here. With "a" and "b" named and only "a"
        // known, the list ends up with "a" alone.
        field.List->UpdateElementsIdentifiers();
    }
}

/// What the list's identifiers say; records bring nothing else of it.
std::vector<ConfigPtr> BaseGameConfig::FindNamed(const BaseConfigList& list) const {
    const std::vector<ConfigPtr> former = list.CastedConfigs();
    std::vector<ConfigPtr> named;
    for (const std::string& identifier : list.ElementsIdentifiers()) {
        // The list's own elements go first, since the index may not know them: those in a list of
        // another list's element aren't registered. A name found in neither gives a null, which
        // the caller skips.
        const auto own = std::ranges::find_if(
            former, [&](const ConfigPtr& config) { return config && config->Identifier == identifier; });
        named.push_back(own == former.end() ? _configs.Find(identifier) : *own);
    }
    return named;
}

// The root isn't in its own index, so it gets no record.
std::vector<EngineSerializedConfig> BaseGameConfig::ToJson(JsonLayout layout) const {
    std::vector<EngineSerializedConfig> records;
    for (const auto& [identifier, config] : _configs.Items())
        if (!identifier.empty())
            records.emplace_back(identifier, config.get(), layout);
    return records;
}

void BaseGameConfig::SaveJson(const std::string& folder, JsonLayout layout) const {
    std::vector<std::pair<std::string, std::string>> files;
    for (const EngineSerializedConfig& record : ToJson(layout))
        files.emplace_back(IO::PathsManager::Combine(folder, FileNameOf(record.Identifier)), record.ToJson());
    for (const auto& [path, json] : files)
        FileUtils::WriteAllText(path, json);
}

} // namespace Brindle::GameData
