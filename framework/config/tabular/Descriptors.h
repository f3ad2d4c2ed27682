#pragma once

// The tables of a configuration, read off the marks of its classes (Tabular.h).

#include "framework/config/objects/PlainObject.h"
#include "framework/config/objects/Tabular.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Brindle::TabularData {

class TableMappingException : public Exception {
public:
    using Exception::Exception;
};

/// Leaves members out of the tables, beside those that their marks leave out. Whoever has such a rule binds one.
class IMemberFilter {
public:
    virtual ~IMemberFilter() = default;
    virtual bool SkipMember(const std::type_info& owner, const Member& member) const = 0;
};
using MemberFilters = std::vector<IMemberFilter*>;

/// An object whose members can be looked at.
struct ObjectView {
    const std::type_info& Type;
    std::function<void(FieldVisitor& visitor)> Visit;
    /// Another object of its class.
    std::function<ObjectView()> New;

    /// Borrows the object.
    ObjectView(void* object, const ClassType& type);
    /// Has a new one.
    explicit ObjectView(const ClassType& type);
    ObjectView(GameData::BaseConfigsCollection& config);
    ObjectView(const GameData::PlainObject& object);

    /// In the order of the visit.
    std::vector<Member> Members() const;
    /// Tells the object that a table has changed it.
    void CallUpdated() const;
};

/// The names of members, each inside the one before.
using MemberPath = std::vector<std::string>;

/// The value at the end of a path, without an address where an object on the way is missing. With `make` it is made.
Member FindMember(const std::vector<Member>& members, const MemberPath& path, bool make = false);

struct ColumnDescriptor {
    std::string Name;
    MemberPath Path;
    ColumnMappingType Mapping = ColumnMappingType::None;
    bool IsNullable = false;
    /// Holds whether the object at the path is missing.
    bool IsNullMarker = false;
};

class RowDescriptor {
public:
    /// The columns that `sample` has. Faulty marks raise a `TableMappingException`.
    RowDescriptor(const ObjectView& sample, bool isConfig, bool greedy, const MemberFilters& filters = {});

    const std::vector<ColumnDescriptor>& Columns() const { return _columns; }
    const ColumnDescriptor* GetColumn(std::string_view name) const;
    /// The marked one, or a column named "id" or "identifier" that always has a value; none when there is neither.
    const ColumnDescriptor* Id() const { return _id < 0 ? nullptr : &_columns[static_cast<size_t>(_id)]; }

private:
    /// Where the members of an object lead to.
    struct Place {
        const std::type_info& Owner;
        std::string Prefix;
        MemberPath Path;
    };
    void AddColumns(const Member& member, bool greedy, const Place& place, const MemberFilters& filters);
    void Add(ColumnDescriptor column);

    std::string _typeName;
    std::vector<ColumnDescriptor> _columns;
    int _id = -1;
};

struct TableDescriptor {
    std::string DocumentName;
    std::string Name;
    std::string AssetsFolder;
    bool Greedy = false;
    /// From the configuration, or from an element of the parent.
    MemberPath Path;
    const TableDescriptor* Parent = nullptr;
    /// None for a table of an object's members.
    const ListType* List = nullptr;
    /// The columns of an element, or the members of the object.
    RowDescriptor Row;
    std::vector<void (*)(void* element)> Updated;

    std::string Label() const { return DocumentName + "." + Name; }
};

struct DocumentDescriptor {
    std::string Name;
    std::vector<std::unique_ptr<TableDescriptor>> Tables;

    const TableDescriptor* GetTable(std::string_view name) const;
};

class ConfigDescriptor {
public:
    explicit ConfigDescriptor(const ObjectView& config, const MemberFilters& filters = {});

    const std::vector<DocumentDescriptor>& Documents() const { return _documents; }
    const DocumentDescriptor* GetDocument(std::string_view name) const;
    /// Why marked members have no table. For the developer: the configuration works without them.
    const std::vector<std::string>& Refused() const { return _refused; }

private:
    struct Naming;
    struct Class;

    Class Look(const ObjectView& object) const;
    void AddMember(const MemberPath& path, const Member& member, const Naming& own, const Naming& options,
                   const TableDescriptor* parent);
    void AddMembers(const Class& type, const MemberPath& path, const Naming& options, const TableDescriptor* parent);
    const TableDescriptor* TryAdd(const std::string& name, const std::function<TableDescriptor()>& make);

    MemberFilters _filters;
    std::vector<DocumentDescriptor> _documents;
    std::vector<std::string> _refused;
};

} // namespace Brindle::TabularData
