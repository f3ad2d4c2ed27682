#pragma once

// The tables of a configuration, read off the marks of its classes (Tabular.h).

#include "framework/config/objects/PlainObject.h"
#include "framework/config/objects/Tabular.h"
#include "framework/dependency/IInjectable.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Brindle::TabularData {

class TableMappingException : public Exception {
public:
    using Exception::Exception;
};

/// An object whose members can be looked at.
struct ObjectView {
    const std::type_info& Type;
    void* Address;
    bool IsConfig;
    std::function<void(FieldVisitor& visitor)> Visit;

    /// Borrows the object.
    ObjectView(void* object, const ClassType& type);
    ObjectView(GameData::BaseConfigsCollection& config);
    ObjectView(const GameData::PlainObject& object);
    /// Has a new one. A class that can't be made is a `MissingMemberException`.
    explicit ObjectView(const ClassType& type);

    /// Tells the object that a table has changed it.
    void CallUpdated() const;
};

/// The names of members, each inside the one before.
using MemberPath = std::vector<std::string>;

/// The value at the end of a path, without an address where an object on the way is missing. With `make` it is made.
/// Good until the object changes: what it holds may decide which members it has.
Member FindMember(const ObjectView& object, const MemberPath& path, bool make = false);

/// A new object. A class that can't be made is a `MissingMemberException`.
std::shared_ptr<void> MakeObject(const ClassType& type);

struct ColumnDescriptor {
    std::string Name;
    MemberPath Path;
    /// Of the value, also behind a getter; none when a loader hasn't named it.
    const std::type_info* Type = nullptr;
    ColumnMappingType Mapping = ColumnMappingType::None;
    bool IsNullable = false;
    /// Holds whether the object at the path is missing.
    bool IsNullMarker = false;
};

class MainLoader;

class RowDescriptor {
public:
    /// The columns that `sample` has. Faulty marks raise a `TableMappingException`.
    RowDescriptor(const ObjectView& sample, bool greedy, const MainLoader* loader = nullptr);
    /// Without those that are no column, or only of a greedy table.
    RowDescriptor(const std::type_info& type, const std::vector<ColumnDescriptor>& columns, bool greedy);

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
        /// None for the row itself.
        const Place* Around = nullptr;
    };
    void AddColumnsOf(const ObjectView& object, bool greedy, const Place& place, const MainLoader* loader);
    void AddColumns(const Member& member, bool greedy, const Place& place, const MainLoader* loader);
    void Add(ColumnDescriptor column);
    /// Leaves out discarded columns and, unless `greedy`, unmarked ones.
    void AddGiven(const std::vector<ColumnDescriptor>& columns, bool greedy);
    void FindId();

    std::string _typeName;
    std::vector<ColumnDescriptor> _columns;
    int _id = -1;
};

// Rules that take part in reading the marks. A game binds its own.

/// Leaves members out of the tables, beside those that their marks leave out.
class IMemberFilter {
public:
    virtual ~IMemberFilter() = default;
    virtual bool SkipMember(const std::type_info& owner, const Member& member) const = 0;
};

/// Keeps the columns of a class as its marks have them: no other rule sees its members.
class IRowFilter {
public:
    virtual ~IRowFilter() = default;
    virtual bool SkipRow(const std::type_info& type, bool greedy) const = 0;
};

/// Gives all columns of a class; none to pass.
class IRowDescriptorLoader {
public:
    virtual ~IRowDescriptorLoader() = default;
    virtual std::optional<RowDescriptor> Load(const ObjectView& sample, bool greedy) const = 0;
};

/// Gives the columns of one member; none to pass.
class IColumnDescriptorLoader {
public:
    virtual ~IColumnDescriptorLoader() = default;
    virtual std::optional<std::vector<ColumnDescriptor>> Load(const std::type_info& owner,
                                                              const Member& member) const = 0;
};

/// Makes tables of fields that have no mark: lists and objects, with the tables inside.
///
///     static constexpr TableMark kOffers{.Document = "shop"};
///     return {Tabular::TableMember("_offers", static_cast<Shop*>(object.Address)->Offers, kOffers)};
class IMemberLoader {
public:
    virtual ~IMemberLoader() = default;
    virtual std::vector<Member> Load(const ObjectView& object) const = 0;
};

/// All these rules, in the order in which they are asked.
class MainLoader : public Object, public Dependency::IInjectable {
public:
    std::vector<IRowDescriptorLoader*> RowLoaders;
    std::vector<IColumnDescriptorLoader*> ColumnLoaders;
    std::vector<IMemberLoader*> MemberLoaders;
    std::vector<IRowFilter*> RowFilters;
    std::vector<IMemberFilter*> MemberFilters;

    RowDescriptor LoadRow(const ObjectView& sample, bool greedy) const;
    std::optional<std::vector<ColumnDescriptor>> LoadColumns(const std::type_info& owner, const Member& member) const;
    bool SkipMember(const std::type_info& owner, const Member& member) const;

    void InjectMembers(Dependency::Injector& injector) override;
};

/// The column by which rows of a child table find their parent.
constexpr const char* kParentId = "parent_id";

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
    /// None for a list, and for the configuration itself.
    const ObjectType* Object = nullptr;
    /// The columns of an element, or the members of the object.
    RowDescriptor Row;

    std::string Label() const { return DocumentName + "." + Name; }
};

struct DocumentDescriptor {
    std::string Name;
    std::vector<std::unique_ptr<TableDescriptor>> Tables;

    const TableDescriptor* GetTable(std::string_view name) const;
};

class ConfigDescriptor {
public:
    explicit ConfigDescriptor(const ObjectView& config, const MainLoader& loader = {});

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
    void AddMembers(const std::type_info& owner, const Class& type, const MemberPath& path, const Naming& options,
                    const TableDescriptor* parent);
    const TableDescriptor* TryAdd(const std::string& name, const std::function<TableDescriptor()>& make);

    // While the tables are being read off.
    const MainLoader* _loader;
    /// The classes around the members that are looked at.
    std::vector<const std::type_info*> _around;

    std::vector<DocumentDescriptor> _documents;
    std::vector<std::string> _refused;
};

} // namespace Brindle::TabularData
