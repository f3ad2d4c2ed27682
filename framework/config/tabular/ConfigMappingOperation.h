#pragma once

#include "framework/config/tabular/TableOperation.h"

#include "engine/base/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace Brindle::TabularData {

/// For a table of any kind.
std::unique_ptr<TableOperation> MakeOperation(const TableDescriptor& table, const ObjectView& config,
                                              const JsonSerializer& serializer, ITableMappingDelegate* delegate,
                                              const IComparerProvider* comparers, ITableTraceDelegate* trace = nullptr);

/// Maps documents of tables, {"map_v3": {"map": [{...}, ...]}}, to a configuration, and back. Documents and tables that
/// are missing, or no objects and lists, change nothing.
class ConfigMappingOperation {
public:
    ConfigMappingOperation(ObjectView config, const ConfigDescriptor& descriptor, const JsonSerializer& serializer,
                           ITableMappingDelegate* delegate = nullptr)
        : _config(std::move(config)), _descriptor(descriptor), _serializer(serializer), _delegate(delegate) {}

    /// Tables that stay as they are: "document.table".
    std::vector<std::string> SkipTables;
    /// Numbers the rows that are written; may be none.
    IUuidUpdater* UuidUpdater = nullptr;
    /// Say what is equal; may be none.
    const IComparerProvider* Comparers = nullptr;
    /// Hears how long each cell takes; may be none.
    ITableTraceDelegate* Trace = nullptr;

    /// True when anything changed.
    bool UpdateConfig(const JsonToken& documents, bool forceSet = false);
    /// Pauses for a frame after each batch of rows; nothing may read the lists until it is over. The operation and the
    /// documents must outlive the task.
    Task<bool> UpdateConfigAsync(const JsonToken& documents, bool forceSet = false,
                                 int batch = TableOperation::DefaultAsyncBatch, CancellationToken cancellation = {});

    /// All tables of the descriptor that aren't skipped. With `replace`, no other rows and columns stay in them.
    bool UpdateJson(JsonToken& documents, bool replace) const;

private:
    struct Job {
        const TableDescriptor* Table;
        const JsonToken* Rows;
    };
    std::vector<Job> JobsOf(const JsonToken& documents) const;
    bool IsSkipped(const TableDescriptor& table) const;
    std::unique_ptr<TableOperation> OperationOf(const TableDescriptor& table) const;
    /// None for a table that the delegate skips.
    std::unique_ptr<TableOperation> Begin(const Job& job, bool forceSet) const;
    bool End(const Job& job, const TableOperation& operation) const;

    ObjectView _config;
    const ConfigDescriptor& _descriptor;
    const JsonSerializer& _serializer;
    ITableMappingDelegate* _delegate;
};

} // namespace Brindle::TabularData
