#pragma once

// Maps a table of an object's members, {"key": "max_lives", "value": 5}, to the object and back.

#include "framework/config/tabular/TableElements.h"
#include "framework/config/tabular/TableOperation.h"

#include <memory>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

namespace Brindle::TabularData {

/// One member, as delegates see it.
struct GlobalEntry {
    std::string Key;
    /// The object.
    void* Parent;
};

/// What a row makes of the member that its key names:
///
///     it has no value, or can't be read     the member stays as it is
///     the object is missing                 a value makes it; null leaves it missing
///     there is no row                       the member stays; where elements without a row go, it begins anew
class GlobalsMappingOperation : public TableOperation {
public:
    GlobalsMappingOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                            ITableMappingDelegate* delegate = nullptr, const IComparerProvider* comparers = nullptr,
                            ITableTraceDelegate* trace = nullptr)
        : TableOperation(table, config, serializer, delegate, comparers, trace) {}

    void Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet) override;
    bool UpdateJson(JsonToken& rows, const WriteOptions& options) override;

private:
    /// Which member of which parent a row sets; none without a key.
    struct Row {
        std::string Key;
        std::string ParentId;

        std::string Id() const;
    };
    struct Change {
        GlobalEntry Entry;
        bool IsReset;
    };

    std::vector<Row> Index(const JsonToken& rows, const TableOwners& owners) const;
    void MapRow(size_t place) override;
    void Finish() override;
    void GiveBack() override { _owners = nullptr; }
    std::optional<ObjectView> Find(const ObjectView& owner, bool make) const;
    void Note(const ObjectView& object);
    void Reset(const ObjectView& object, const std::string& key);

    TableUpdateMode _mode = TableUpdateMode::Apply;
    bool _forceSet = false;
    std::vector<Row> _index;
    std::unique_ptr<TableOwners> _owners;
    /// The ids of the rows that name a member.
    std::unordered_set<std::string> _given;
    /// In the order of their first change.
    std::vector<ObjectView> _changed;
    std::unordered_set<const void*> _changedObjects;
    std::vector<Change> _changes;
};

} // namespace Brindle::TabularData
