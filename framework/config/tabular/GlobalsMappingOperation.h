#pragma once

// Maps a table of an object's members, {"key": "max_lives", "value": 5}, to the object and back.

#include "framework/config/tabular/TableMappingOperation.h"

namespace Brindle::TabularData {

/// One member, as delegates see it.
struct GlobalEntry {
    std::string Key;
    /// The object.
    void* Parent;
};

class GlobalsMappingOperation {
public:
    GlobalsMappingOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                            ITableMappingDelegate* delegate = nullptr, const IComparerProvider* comparers = nullptr,
                            ITableTraceDelegate* trace = nullptr);

    bool UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet = false);
    bool UpdateJson(JsonToken& rows, const WriteOptions& options, IUuidUpdater* uuidUpdater = nullptr);

private:
    /// Which member of which parent a row sets; none without a key.
    struct Row {
        std::string Key;
        std::string ParentId;

        std::string Id() const;
    };

    std::vector<Row> Index(const JsonToken& rows);
    std::optional<ObjectView> Find(const ObjectView& owner, bool make) const;
    bool Write(const ObjectView& object, const JsonToken& row, const Row& what, bool forceSet);
    /// Gives the member its default value.
    bool Reset(const ObjectView& object, const std::string& key, bool forceSet);
    void OnError(const std::string& message);

    const TableDescriptor& _table;
    ObjectView _config;
    const JsonSerializer& _serializer;
    ITableMappingDelegate* _delegate;
    RowMapping _mapping;
};

} // namespace Brindle::TabularData
