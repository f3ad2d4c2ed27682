/*
 * Maps JSON rows to the lists and objects of a configuration, and back. Reading collects a job for
 * each table whose rows are there, then takes each through Begin, Step and End; the async way
 * differs in that it steps in batches with a frame between them. Writing walks the descriptor
 * instead and creates the tables that are missing. The work inside a table is left to a
 * TableOperation made for that table alone.
 */
#include "framework/config/tabular/ConfigMappingOperation.h"

#include "framework/config/tabular/GlobalsMappingOperation.h"
#include "framework/config/tabular/TableMappingOperation.h"
#include "framework/runtime/platform/TaskExtensions.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {
namespace {

// Collects the uuids of all tables in all documents but the given one. That one is recognised by
// its address, so it must be an element inside the documents; a copy would have its own rows
// counted.
std::vector<std::string> UuidsBeside(const JsonToken& table, JsonToken& documents) {
    std::vector<std::string> uuids;
    for (JsonToken& tables : documents)
        for (JsonToken& rows : tables) {
            if (&rows == &table)
                continue;
            for (const JsonObjectWithUuid& row : JsonObjectWithUuid::RowsOf(rows))
                if (auto uuid = row.Uuid())
                    uuids.push_back(*std::move(uuid));
        }
    return uuids;
}

} // namespace

std::unique_ptr<TableOperation> MakeOperation(const TableDescriptor& table, const ObjectView& config,
                                              const JsonSerializer& serializer, ITableMappingDelegate* delegate,
                                              const IComparerProvider* comparers, ITableTraceDelegate* trace) {
    if (table.List)
        return std::make_unique<TableMappingOperation>(table, config, serializer, delegate, comparers, trace);
    return std::make_unique<GlobalsMappingOperation>(table, config, serializer, delegate, comparers, trace);
}

// Jobs come in the order of the descriptor, not of the JSON. They point into the documents, which
// must stay unchanged until the last job is done.
std::vector<ConfigMappingOperation::Job> ConfigMappingOperation::JobsOf(const JsonToken& documents) const {
    std::vector<Job> jobs;
    for (const DocumentDescriptor& document : _descriptor.Documents()) {
        const auto tables = documents.find(document.Name);
        if (tables == documents.end() || !tables->is_object())
            continue;
        for (const auto& table : document.Tables)
            if (const auto rows = tables->find(table->Name);
                rows != tables->end() && rows->is_array() && !IsSkipped(*table))
                jobs.push_back({table.get(), &*rows});
    }
    return jobs;
}

bool ConfigMappingOperation::IsSkipped(const TableDescriptor& table) const {
    return std::ranges::count(SkipTables, table.Label()) > 0;
}

std::unique_ptr<TableOperation> ConfigMappingOperation::OperationOf(const TableDescriptor& table) const {
    return MakeOperation(table, _config, _serializer, _delegate, Comparers, Trace);
}

std::unique_ptr<TableOperation> ConfigMappingOperation::Begin(const Job& job, bool forceSet) const {
    const TableUpdateMode mode = _delegate ? _delegate->GetTableUpdateMode(*job.Table) : TableUpdateMode::Apply;
    if (mode == TableUpdateMode::Skip)
        return nullptr;
    auto operation = OperationOf(*job.Table);
    operation->Begin(*job.Rows, mode, forceSet);
    return operation;
}

bool ConfigMappingOperation::End(const Job& job, const TableOperation& operation) const {
    if (operation.HasChanged() && _delegate)
        _delegate->OnTableUpdated(*job.Table);
    return operation.HasChanged();
}

bool ConfigMappingOperation::UpdateConfig(const JsonToken& documents, bool forceSet) {
    bool hasChanged = false;
    for (const Job& job : JobsOf(documents))
        if (const auto operation = Begin(job, forceSet)) {
            // The result isn't looked at, so this one call has to finish the table.
            operation->Step(0);
            hasChanged |= End(job, *operation);
        }
    return hasChanged;
}

Task<bool> ConfigMappingOperation::UpdateConfigAsync(const JsonToken& documents, bool forceSet, int batch,
                                                     CancellationToken cancellation) {
    bool hasChanged = false;
    for (const Job& job : JobsOf(documents)) {
        const auto operation = Begin(job, forceSet);
        // Step is true while work is left. A skipped table has no operation and passes both the
        // loop and End.
        while (operation && operation->Step(batch)) {
            co_await UntilNextFrame();
            // Asked after a pause only: a table done in its first step isn't interrupted, and
            // tables finished before stay mapped.
            if (cancellation.IsCancelled())
                throw TaskCancelledException("The mapping was cancelled"); // the operation gives the elements back
        }
        hasChanged |= operation && End(job, *operation);
    }
    co_return hasChanged;
}

bool ConfigMappingOperation::UpdateJson(JsonToken& documents, bool replace) const {
    const JsonToken before = documents;
    for (const DocumentDescriptor& document : _descriptor.Documents())
        for (const auto& table : document.Tables) {
            if (IsSkipped(*table))
                continue;
            // The brackets create a missing document or table. A table that gets no rows still
            // leaves an empty array, and that counts as a change.
            JsonToken& rows = documents[document.Name][table->Name];
            if (!rows.is_array())
                rows = JsonToken::array();
            OperationOf(*table)->UpdateJson(rows, WriteOptions::All(replace));
            // Tables before this one are written by now, so their uuids are among those collected
            // here.
            if (UuidUpdater)
                UuidUpdater->Update(JsonObjectWithUuid::RowsOf(rows), UuidsBeside(rows, documents));
        }
    return documents != before;
}

} // namespace Brindle::TabularData
