#include "framework/config/objects/BaseGameConfig.h"

#include "framework/config/objects/ConfigNode.h"
#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/Log.h"

#include <algorithm>
#include <filesystem>

namespace Brindle::GameData {
namespace {

constexpr const char* kTag = "GameConfig";

/// Lives as long as the config whose field it is; those of the root as long as the root.
std::shared_ptr<BaseConfigList> Hold(BaseConfigList& list, const ConfigPtr& owner) { return {owner, &list}; }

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
    _lists.Clear();
    _otherLists.clear();
    AddAllSubConfigs(*this, nullptr);
}

void BaseGameConfig::AddAllSubConfigs(BaseConfigsCollection& collection, const ConfigPtr& owner) {
    for (const ConfigField& field : collection.GetConfigFields())
        AddConfigToDic(field.Value, true);
    for (const ConfigListField& field : collection.GetConfigsListFields())
        AddConfigListToDic(*field.List, owner);
}

void BaseGameConfig::AddConfigToDic(const ConfigPtr& config, bool includeSubConfigs) {
    if (!config)
        return;
    if (!_configs.Add(config->Identifier, config))
        Log::e(kTag, "Detected recursion when registering configs in " + config->Name() +
                         ". It already exists in the configs dic");
    else if (includeSubConfigs)
        AddAllSubConfigs(*config, config);
}

void BaseGameConfig::AddConfigListToDic(BaseConfigList& list, const ConfigPtr& owner) {
    if (!_lists.Add(list.Identifier, Hold(list, owner))) {
        Log::e(kTag, "Detected recursion when registering configs in " + list.Identifier +
                         ". It already exists in the configs dic");
        return;
    }
    for (const ConfigPtr& config : list.CastedConfigs()) {
        if (config && config->Identifier.empty())
            Log::e(kTag, "A config in the list '" + list.Identifier + "' has no identifier: loading would lose it");
        AddConfigToDic(config, false);
    }
    if (list.Count() > 0) // lists that a person wrote don't have them
        list.UpdateElementsIdentifiers();
}

void BaseGameConfig::InstantiateAndRegisterAllConfigs() {
    InstantiateAllConfigs();
    RegisterAllConfigs();
}

void BaseGameConfig::Init() {
    for (const auto& [identifier, config] : _configs.Items())
        config->Init();
}

void BaseGameConfig::LoadFromJson(const std::vector<EngineSerializedConfig>& records, bool forceOverwrite) {
    for (const auto& [identifier, list] : _lists.Items())
        list->Clear();
    Successors successors;
    for (const EngineSerializedConfig& record : records)
        LoadRecord(record, forceOverwrite, successors);
    RefillLists();
    for (const auto& [identifier, config] : _configs.Items())
        config->OnPrepareAllData();
    Repoint(successors);
    RegisterAllConfigs();
}

void BaseGameConfig::LoadRecord(const EngineSerializedConfig& record, bool forceOverwrite, Successors& successors) {
    const ConfigPtr present = _configs.Find(record.Identifier);
    if (present && !forceOverwrite && !record.IsNewerThan(*present))
        return;
    try {
        if (present && record.IsTypeCompatibleWith(*present)) {
            record.OverwriteConfig(*present);
            if (auto* node = As<BaseSharedConfigNode>(present.get()))
                node->TakeListedIdentifiers();
            present->Identifier = record.Identifier;
            return;
        }
        const ConfigPtr made = record.CreateConfig();
        if (auto* node = As<BaseSharedConfigNode>(made.get()))
            node->TakeListedIdentifiers();
        TakeIn(record.Identifier, made, present);
        if (present)
            successors[present] = made;
    } catch (...) {
        Log::e(kTag, "The config " + record.Identifier + " stays as it is, since its record can't be read");
        Log::x(std::current_exception());
    }
}

void BaseGameConfig::TakeIn(const std::string& identifier, const ConfigPtr& config, const ConfigPtr& present) {
    config->SetName("Runtime-Instantiated");
    config->Identifier = identifier;
    _configs.Set(identifier, config);
    for (const ConfigListField& field : config->GetConfigsListFields())
        if (const auto known = _lists.Find(field.List->Identifier);
            !known ||
            (present && std::ranges::count(present->GetConfigsListFields(), known.get(), &ConfigListField::List)))
            _lists.Set(field.List->Identifier, Hold(*field.List, config));
        else
            _otherLists.push_back(Hold(*field.List, config));
}

void BaseGameConfig::RefillLists() {
    auto lists = _otherLists;
    for (const auto& [identifier, list] : _lists.Items())
        lists.push_back(list);
    for (const auto& list : lists) {
        for (const std::string& element : list->ElementsIdentifiers())
            if (const ConfigPtr config = _configs.Find(element))
                list->Add(config);
        list->UpdateElementsIdentifiers();
    }
}

void BaseGameConfig::Repoint(const Successors& successors) {
    for (const auto& [identifier, config] : _configs.Items())
        config->ReassignConfigVariables([&](const ConfigPtr& held) {
            const auto found = successors.find(held);
            return found == successors.end() ? held : found->second;
        });
    ReassignConfigVariables([&](const ConfigPtr& held) {
        const ConfigPtr known = held->Identifier.empty() ? nullptr : _configs.Find(held->Identifier);
        return known ? known : held; // one that came later is registered next
    });
}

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
