#include "framework/config/tabular/ConfigMappingOperation.h"

#include "framework/runtime/platform/TaskExtensions.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {

std::vector<ConfigMappingOperation::Job> ConfigMappingOperation::JobsOf(const JsonToken& documents) const {
    std::vector<Job> jobs;
    for (const DocumentDescriptor& document : _descriptor.Documents()) {
        const auto tables = documents.find(document.Name);
        if (tables == documents.end() || !tables->is_object())
            continue;
        for (const auto& table : document.Tables)
            if (const auto rows = tables->find(table->Name);
                rows != tables->end() && rows->is_array() && !std::ranges::count(SkipTables, table->Label()))
                jobs.push_back({table.get(), &*rows});
    }
    return jobs;
}

/// A list waits in `_operation` for its steps. A table of members is done at once: true when that changed anything.
bool ConfigMappingOperation::Begin(const Job& job, bool forceSet) {
    const TableUpdateMode mode = _delegate ? _delegate->GetTableUpdateMode(*job.Table) : TableUpdateMode::Apply;
    _operation = nullptr;
    if (mode == TableUpdateMode::Skip)
        return false;
    if (!job.Table->List)
        return GlobalsMappingOperation(*job.Table, _config, _serializer, _delegate, Comparers, Trace)
            .UpdateConfig(*job.Rows, mode, forceSet);
    _operation = std::make_unique<TableMappingOperation>(*job.Table, _config, _serializer, _delegate, Comparers, Trace);
    _operation->Begin(*job.Rows, mode, forceSet);
    return true;
}

bool ConfigMappingOperation::End(const Job& job, bool hasChanged) const {
    const bool isUpdated = _operation ? _operation->HasChanged() : hasChanged;
    if (isUpdated && _delegate)
        _delegate->OnTableUpdated(*job.Table);
    return isUpdated;
}

bool ConfigMappingOperation::UpdateConfig(const JsonToken& documents, bool forceSet) {
    bool hasChanged = false;
    for (const Job& job : JobsOf(documents)) {
        const bool result = Begin(job, forceSet);
        while (_operation && _operation->Step(0)) {
        }
        hasChanged |= End(job, result);
    }
    return hasChanged;
}

Task<bool> ConfigMappingOperation::UpdateConfigAsync(const JsonToken& documents, bool forceSet, int batch,
                                                     CancellationToken cancellation) {
    bool hasChanged = false;
    for (const Job& job : JobsOf(documents)) {
        const bool result = Begin(job, forceSet);
        while (_operation && _operation->Step(batch)) {
            co_await UntilNextFrame();
            if (cancellation.IsCancelled()) {
                _operation = nullptr; // gives the elements back
                throw TaskCancelledException("The mapping was cancelled");
            }
        }
        hasChanged |= End(job, result);
    }
    co_return hasChanged;
}

bool ConfigMappingOperation::UpdateJson(JsonToken& documents, bool replace) const {
    const JsonToken before = documents;
    for (const DocumentDescriptor& document : _descriptor.Documents())
        for (const auto& table : document.Tables) {
            JsonToken& rows = documents[document.Name][table->Name];
            if (!rows.is_array())
                rows = JsonToken::array();
            if (table->List)
                TableMappingOperation(*table, _config, _serializer, _delegate, Comparers, Trace)
                    .UpdateJson(rows, WriteOptions::All(replace), UuidUpdater);
            else
                GlobalsMappingOperation(*table, _config, _serializer, _delegate, Comparers, Trace)
                    .UpdateJson(rows, WriteOptions::All(replace), UuidUpdater);
        }
    return documents != before;
}

} // namespace Brindle::TabularData
