/*
 * Loads the catalog's tabular configs, from the service or the local cache, and maps them into the
 * live game configuration. Both ways meet in LoadConfigs, which parses each document, hands it to
 * LoadConfig and afterwards logs what didn't fit. LoadConfig runs a ConfigMappingOperation with
 * the mapping itself as delegate, so bad cells gather in _columnsWithExceptions until the next
 * load clears them. The table descriptor is built from the configuration and cached, so a
 * configuration must exist before a load. The installer at the end binds these parts and copies
 * its settings into the mapping.
 */
#include "framework/config/tabular/TableMapping.h"

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/service/ConfigCache.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include "engine/assets/language/Faults.h"
#include "engine/base/Application.h"

#include "BR/Rpc/Config/config.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {

using Config::CatalogExtensions;
using Login::GameDataParseResult;

void ConfigDescriptorProvider::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_baseGameConfigProvider);
    injector.Required(_loader);
}

// Built on the first call that finds a configuration; until then the result is null. Later calls
// return the same descriptor, even after the configuration has gone or been replaced, until
// CleanCachedData drops it.
std::shared_ptr<const ConfigDescriptor> ConfigDescriptorProvider::Config() {
    GameData::BaseGameConfig* config = _baseGameConfigProvider->GameConfig();
    if (!_config && config)
        _config = std::make_shared<ConfigDescriptor>(*config, *_loader);
    return _config;
}

void TableMapping::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_configProvider);
    injector.Optional(_configLoadingSetup);
    injector.Required(_jsonSerializerProvider);
    injector.Required(_configService);
    injector.Required(_configCache);
    injector.Required(_configDescriptorProvider);
    injector.Required(_comparers);
}

// The try spans the mapping as well as the request, so a ConfigErrorException from either becomes
// ParseError.
Task<GameDataParseResult> TableMapping::LoadRemote(GameData::ConfigCatalog* catalog, CancellationToken cancellation) {
    try {
        const auto configs = co_await _configService->GetConfigs(
            CatalogExtensions::GetTabularConfigsForGameRuntime(*catalog), cancellation);
        co_return co_await LoadConfigs(configs, cancellation);
    } catch (const Config::ConfigErrorException& error) {
        Log::e(error.Details);
        co_return GameDataParseResult::ParseError;
    }
}

// Not a coroutine itself: the cache is read at once, and the configs go into LoadConfigs by value,
// so its frame keeps them while the mapping pauses.
Task<GameDataParseResult> TableMapping::LoadLocal(GameData::ConfigCatalog* catalog, CancellationToken cancellation) {
    return LoadConfigs(_configCache->GetConfigs(CatalogExtensions::GetTabularConfigsForGameRuntime(*catalog)),
                       cancellation);
}

Task<GameDataParseResult> TableMapping::LoadConfigs(std::vector<Config::rpc::Config> configs,
                                                    CancellationToken cancellation) {
    // Cleared once per load and not per document, since NameSlips reports the columns of all
    // documents together.
    _columnsWithExceptions.clear();
    std::vector<std::string> tables;
    for (const Config::rpc::Config& config : configs) {
        const std::string& name = config.metadata().name();
        // A new token for each config, shared with LoadConfig, which may pause while still reading
        // it. It gets just one key, so front() is the content of this document.
        const auto documents = std::make_shared<JsonToken>();
        try {
            (*documents)[name] = Json::ParseToken(config.data());
            if (!documents->front().is_object())
                throw JsonException("It holds no tables");
        } catch (const JsonException& error) { // the packaged tables are better than no game
            Log::e("TableMapping", "The document " + name + " is left out: " + error.what());
            continue;
        }
        // Labels take the form that NameSlips compares with: document map_v3 with table map gives
        // map_v3.map. A document that was left out adds none, so its tables count as missing.
        for (const auto& [table, rows] : documents->front().items())
            tables.push_back(name + "." + table);
        co_await LoadConfig(documents, cancellation);
    }
    // With data assets LoadConfig has skipped every document, so a missing table means nothing.
    if (LoadingMode() != GameData::ConfigLoadingModeEnum::DataAssets)
        NameSlips(tables);
    co_return GameDataParseResult::Success;
}

/// The configuration works without what doesn't fit. Missing tables are told to everybody, or a misspelt name would be
/// looked for too long; the rest only to those who make the configuration.
void TableMapping::NameSlips(const std::vector<std::string>& tables) const {
    const auto descriptor = Descriptor();
    std::vector<std::string> slips, unread = tables;
    for (const DocumentDescriptor& document : descriptor->Documents())
        for (const auto& table : document.Tables)
            if (std::erase(unread, table->Label()) == 0 && !tables.empty()) // else there was no server to bring any
                slips.push_back(table->Label());
    // The loop above must have ended: only then does unread hold just the names that no table
    // claimed. If map_v3.map is expected and map_v3.mpa came, the first is the slip and the second
    // a candidate for the hint.
    for (std::string& missing : slips)
        missing += ": no such table has come" + Engine::DidYouMean(missing, unread);
    if (Application::Current().isDevelopment) {
        std::ranges::copy(descriptor->Refused(), std::back_inserter(slips));
        for (const std::string& column : _columnsWithExceptions)
            slips.push_back(column + ": a cell has a value that doesn't fit");
    }
    for (const std::string& slip : slips)
        Log::e("TableMapping", slip);
}

// The setup is an optional injection; without one the mode is UseNewest.
GameData::ConfigLoadingModeEnum TableMapping::LoadingMode() const {
    return _configLoadingSetup ? _configLoadingSetup->Mode() : GameData::ConfigLoadingModeEnum::UseNewest;
}

std::shared_ptr<const ConfigDescriptor> TableMapping::Descriptor() const {
    if (!_configProvider->GameConfig()) // the descriptor outlives it
        throw InvalidOperationException("There is no configuration yet");
    return _configDescriptorProvider->Config();
}

Task<GameDataParseResult> TableMapping::LoadConfig(std::shared_ptr<const JsonToken> documents,
                                                   CancellationToken cancellation) {
    using enum GameData::ConfigLoadingModeEnum;
    const auto mode = LoadingMode();
    // Null documents are fine under UseNewest, where the configuration simply stays as it is. A
    // mode that gets past this line needs them.
    if (mode == DataAssets || (mode == UseNewest && !documents))
        co_return GameDataParseResult::Success;
    if (!documents) {
        Log::e("Trying to load remote config, but the config JsonObject is null.");
        co_return GameDataParseResult::ParseError;
    }
    // A restart, or a tool, may drop them meanwhile.
    const auto descriptor = Descriptor();
    const auto config = _configProvider->GameConfig()->shared_from_this();
    ConfigMappingOperation operation(*config, *descriptor, _jsonSerializerProvider->Serializer(), this);
    operation.Comparers = _comparers;
    if (EnableAsync)
        co_await operation.UpdateConfigAsync(*documents, true, AsyncTableUpdateBatch, cancellation);
    else
        operation.UpdateConfig(*documents, true);
    // The provider may have changed its configuration during a pause. The operation then filled
    // the former one, so the load ends as cancelled instead of reporting success.
    if (_configProvider->GameConfig() != config.get())
        throw TaskCancelledException("The game restarts");
    co_return GameDataParseResult::Success;
}

std::shared_ptr<TableOperation> TableMapping::CreateTableMappingOperation(const std::string& docName,
                                                                          const std::string& tabName,
                                                                          ITableMappingDelegate* delegate) {
    // Members are destroyed in reverse order, so the operation goes before the descriptor and the
    // configuration it was made from. Keep Operation last.
    struct Kept {
        std::shared_ptr<GameData::BaseGameConfig> Config;
        std::shared_ptr<const ConfigDescriptor> Descriptor;
        std::unique_ptr<TableOperation> Operation;
    };
    const auto descriptor = Descriptor();
    const auto kept = std::make_shared<Kept>(_configProvider->GameConfig()->shared_from_this(), descriptor);
    const DocumentDescriptor* document = kept->Descriptor->GetDocument(docName);
    const TableDescriptor* table = document ? document->GetTable(tabName) : nullptr;
    if (!table)
        return nullptr;
    kept->Operation = MakeOperation(*table, *kept->Config, _jsonSerializerProvider->Serializer(), delegate, _comparers);
    // Shares ownership of the whole bundle but points at the operation, so configuration and
    // descriptor live as long as a copy of the result does.
    return {kept, kept->Operation.get()};
}

// Smart gives ApplyRemove for a greedy table and Apply for another. Under Update a greedy table
// gets Apply too, because Greedy counts only in Smart.
TableUpdateMode TableMapping::GetTableUpdateMode(const TableDescriptor& table) {
    const bool isRemoving = Mode == TableMappingMode::Replace || (Mode == TableMappingMode::Smart && table.Greedy);
    return isRemoving ? TableUpdateMode::ApplyRemove : TableUpdateMode::Apply;
}

void TableMapping::OnError(const TableDescriptor& table, const std::string& message) {
    Log::e("TableMapping", table.Name + ": " + message);
}

// Keeps the column but not the row or the error: 200 bad cells in one column leave one entry.
void TableMapping::OnException(const TableDescriptor& table, const JsonToken&, const std::string&,
                               const ColumnDescriptor& column, const std::exception_ptr&) {
    std::string name = table.Label() + ": " + column.Name;
    if (std::ranges::find(_columnsWithExceptions, name) == _columnsWithExceptions.end())
        _columnsWithExceptions.push_back(std::move(name));
}

void TabularDataInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("tableMappingMode", TableMappingMode);
    fields.Field("asyncTableMapping", AsyncTableMapping);
    fields.Field("asyncTableUpdateBatch", AsyncTableUpdateBatch);
    fields.Field("tolerantJsonConverterFallback", TolerantJsonConverterFallback);
}

void TabularDataInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("settings", Settings);
    Installer::VisitFields(fields);
}

void TabularDataInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The fallback is captured by value, so the callback doesn't need the installer to be there
    // still.
    container.Listen<Json::JsonSerializerProvider>().Then(
        [fallback = Settings.TolerantJsonConverterFallback](auto&, Json::JsonSerializerProvider* provider) {
            provider->SetUnknownValueFallback(fallback);
        });
    container.Bind<MainLoader>().ToSingle();
    container.Bind<IComparerProvider>().ToSingle<ComparerProvider>();
    container.Bind<IConfigDescriptorProvider>().ToSingle<ConfigDescriptorProvider>();
    // The settings are copied when the bindings are installed; a later change to the installer's
    // Settings doesn't reach the mapping.
    container.Bind<TableMapping>().ToSingle([settings = Settings](auto&, TableMapping& mapping) {
        mapping.Mode = settings.TableMappingMode;
        mapping.EnableAsync = settings.AsyncTableMapping;
        mapping.AsyncTableUpdateBatch = settings.AsyncTableUpdateBatch;
    });
    container.Bind<GameData::IGameDataLoadComponent>().ToLookup<TableMapping>();
}

} // namespace Brindle::TabularData
