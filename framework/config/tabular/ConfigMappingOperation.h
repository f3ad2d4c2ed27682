#pragma once

#include "framework/config/tabular/GlobalsMappingOperation.h"

#include "engine/base/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace Brindle::TabularData {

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
    Task<bool> UpdateConfigAsync(const JsonToken& documents, bool forceSet, int batch, CancellationToken cancellation);

    /// All tables of the descriptor. With `replace`, no other rows and columns stay in them.
    bool UpdateJson(JsonToken& documents, bool replace) const;

private:
    struct Job {
        const TableDescriptor* Table;
        const JsonToken* Rows;
    };
    std::vector<Job> JobsOf(const JsonToken& documents) const;
    bool Begin(const Job& job, bool forceSet);
    bool End(const Job& job, bool hasChanged) const;

    ObjectView _config;
    const ConfigDescriptor& _descriptor;
    const JsonSerializer& _serializer;
    ITableMappingDelegate* _delegate;
    /// Of the table that is being mapped.
    std::unique_ptr<TableMappingOperation> _operation;
};

} // namespace Brindle::TabularData
