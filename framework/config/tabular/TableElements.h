#pragma once

// The objects that a table fills, wherever in the configuration they are.

#include "framework/config/tabular/RowMapping.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace Brindle::TabularData {

class TableElements;

/// The ids of a table, compared as its game does.
class KnownIds {
public:
    /// Without a comparer each text is an id of its own.
    explicit KnownIds(const IRowIdComparer* comparer) : _comparer(comparer), _ids(0, Same{comparer}, Same{comparer}) {}

    /// The same text for all ids that are equal.
    std::string Of(std::string id) { return _comparer && !id.empty() ? *_ids.insert(std::move(id)).first : id; }
    void Clear() { _ids.clear(); }

private:
    struct Same {
        const IRowIdComparer* Comparer;
        size_t operator()(const std::string& id) const;
        bool operator()(const std::string& a, const std::string& b) const;
    };

    const IRowIdComparer* _comparer;
    std::unordered_set<std::string, Same, Same> _ids;
};

/// What holds the member that a table fills: the configuration, or each element of the parent table.
class TableOwners {
public:
    struct Owner {
        /// As JSON; empty in a table without a parent.
        std::string Id;
        ObjectView Object;
    };

    TableOwners(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer);
    ~TableOwners();

    std::vector<Owner> All;
    /// The owner with that id. A missing one is made; none where it would need a parent of its own.
    std::optional<ObjectView> Provide(const std::string& id);

private:
    void Add(const std::string& id, const ObjectView& object);

    std::unique_ptr<TableElements> _parents;
    /// The first one of each id.
    std::unordered_map<std::string, size_t> _places;
};

struct TableElement {
    std::shared_ptr<void> Value;
    /// As JSON; empty in a table without a parent.
    std::string ParentId;
};

/// The elements of a table, taken out of the configuration for as long as this lives.
class TableElements {
public:
    TableElements(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer);
    ~TableElements();
    TableElements(const TableElements&) = delete;

    std::vector<TableElement> Items;
    const TableOwners& Owners() const { return _owners; }
    /// Makes the list of that parent where there is none yet, and the parent. False where that can't be.
    bool Provide(const std::string& parentId);
    /// Adds an element that has only its id. None where it would need a parent.
    std::optional<ObjectView> AddNew(const std::string& id);

private:
    void TakeFrom(const ObjectView& owner, const std::string& id, bool make);

    const TableDescriptor& _table;
    const JsonSerializer& _serializer;
    TableOwners _owners;
    std::unordered_map<std::string, void*> _lists;
};

/// A value in its place. An object begins where its first member does; only the type tells them apart.
struct PlacedValue {
    const void* Address;
    std::type_index Type;
    bool operator==(const PlacedValue&) const = default;
};

/// For tools that show what a change concerns. Adds to `values` what holds the last `length` of them, or any of them:
/// the member that the table fills, then the element of the parent table around it, and so on. Gives how many are new.
size_t GetAffectedValues(const TableDescriptor& table, const ObjectView& config, std::vector<PlacedValue>& values,
                         std::optional<size_t> length = {});
/// Whether the element of the parent table has one of the values in the table's member.
bool ContainsChild(const TableDescriptor& table, const ObjectView& parent, std::span<const PlacedValue> values);

/// Gives an element that is an asset its name.
void Identify(const TableDescriptor& table, const std::shared_ptr<void>& element, const std::string& id);

/// The id of a row's parent in the form that ids of elements have; empty for a table without a parent.
class ParentIds {
public:
    /// For delegates that hear of its cells.
    static const ColumnDescriptor& Descriptor();

    /// A parent that is equal to one of the `owners` is called as that.
    ParentIds(const TableDescriptor& table, const JsonSerializer& serializer, const IComparerProvider* comparers,
              const TableOwners& owners);
    std::string Of(const JsonToken& row);

private:
    const TableDescriptor* _parent;
    std::optional<RowMapping> _mapping;
    KnownIds _known;
};

} // namespace Brindle::TabularData
