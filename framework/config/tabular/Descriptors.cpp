#include "framework/config/tabular/Descriptors.h"

#include "framework/config/objects/FieldWalk.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"

#include "engine/assets/DataAssets.h"

#include <algorithm>

namespace Brindle::TabularData {
namespace {

class MemberSearch : public MarkVisitor {
public:
    explicit MemberSearch(std::string_view name) : _name(name) {}
    Member Found = {};

    void VisitMember(const Member& member) override {
        if (member.Name != _name || Found.Address)
            return;
        Found = member;
        Found.Table = nullptr; // the mark doesn't outlive the visit
    }

private:
    std::string_view _name;
};

/// Calls an action for each member, while its mark is there.
class MemberAction : public MarkVisitor {
public:
    explicit MemberAction(std::function<void(const Member&)> action) : _action(std::move(action)) {}
    void VisitMember(const Member& member) override { _action(member); }

private:
    std::function<void(const Member&)> _action;
};

/// Configs are tracked by these; tables have nothing to say about them.
bool IsBookkeeping(std::string_view name) { return name == "_dateModified" || name == "_identifier"; }

std::string ColumnNameOf(std::string_view memberName) { return StringUtils::ToSnakeCase(memberName, true); }

std::string CannotMake(const ClassType& type) {
    return "could not find a way to create instances of type '" + ShortTypeName(type.Type) + "'";
}

std::shared_ptr<void> MakeObject(const ClassType& type) {
    if (!type.Make)
        throw MissingMemberException("could not find a way to construct " + ShortTypeName(type.Type));
    return type.Make();
}

/// What a value's members are: of the object there, or of a new one.
struct Sample {
    std::shared_ptr<void> Made;
    void* Object = nullptr;

    explicit Sample(const Member& member) {
        if (!member.Object || !member.Object->Class)
            return;
        Object = member.Object->Get(member.Address);
        if (!Object && member.Object->Class->Make)
            Object = (Made = member.Object->Class->Make()).get();
    }
};

} // namespace

ObjectView::ObjectView(void* object, const ClassType& type)
    : Type(type.Type), Address(object), Visit([object, &type](FieldVisitor& visitor) { type.Visit(object, visitor); }),
      New([&type] { return ObjectView(type); }) {}

ObjectView::ObjectView(const ClassType& type) : ObjectView(MakeObject(type), type) {}

ObjectView::ObjectView(std::shared_ptr<void> object, const ClassType& type)
    : Type(type.Type), Address(object.get()),
      Visit([object = std::move(object), &type](FieldVisitor& visitor) { type.Visit(object.get(), visitor); }),
      New([&type] { return ObjectView(type); }) {}

ObjectView::ObjectView(GameData::BaseConfigsCollection& config)
    : Type(typeid(config)), Address(&config), Visit([&config](FieldVisitor& visitor) { config.VisitFields(visitor); }),
      New([&config] {
          const auto& registry = DataAssetRegistry::Current();
          const auto made = registry.Make(registry.NameOf(config));
          if (!made)
              throw InvalidOperationException(ShortTypeName(typeid(config)) + " is no registered data asset.");
          ObjectView view(static_cast<GameData::BaseConfigsCollection&>(*made));
          view.Visit = [made](FieldVisitor& visitor) { made->VisitFields(visitor); };
          return view;
      }) {}

ObjectView::ObjectView(const GameData::PlainObject& object)
    : Type(object.Type()), Address(object.Address()),
      Visit([object](FieldVisitor& visitor) { GameData::LookAt(object.Address(), object.Fields(), visitor); }),
      New([object] { return ObjectView(object.New()); }) {}

void ObjectView::CallUpdated() const {
    struct Walk : MarkVisitor {
        std::vector<std::pair<void (*)(void*), void*>> Calls;
        void VisitMember(const Member&) override {}
        void VisitUpdated(void (*call)(void*), void* object) override { Calls.emplace_back(call, object); }
    } walk;
    Visit(walk);
    for (const auto& [call, object] : walk.Calls) // it may change what a visit walks over
        call(object);
}

Member FindMember(const ObjectView& object, const MemberPath& path, bool make) {
    Member member;
    for (size_t i = 0; i < path.size(); ++i) {
        MemberSearch search(path[i]);
        if (i == 0) {
            object.Visit(search);
        } else {
            void* owner = member.Object ? member.Object->Get(member.Address) : nullptr;
            if (!owner && make && member.CanBeNull) {
                member.Object->SetNull(member.Address, false);
                owner = member.Object->Get(member.Address);
            }
            if (!owner)
                return {};
            member.Object->Class->Visit(owner, search);
        }
        member = search.Found;
    }
    return member;
}

RowDescriptor::RowDescriptor(const ObjectView& sample, bool isConfig, bool greedy, const MainLoader* loader)
    : _typeName(ShortTypeName(sample.Type)) {
    MemberAction addAll([&](const Member& member) {
        if (!member.Table && !(isConfig && IsBookkeeping(member.Name)))
            AddColumns(member, greedy, {sample.Type, "", {}}, loader);
    });
    sample.Visit(addAll);
    FindId();
}

RowDescriptor::RowDescriptor(const std::type_info& type, const std::vector<ColumnDescriptor>& columns, bool greedy)
    : _typeName(ShortTypeName(type)) {
    AddGiven(columns, greedy);
    FindId();
}

void RowDescriptor::AddGiven(const std::vector<ColumnDescriptor>& columns, bool greedy) {
    for (const ColumnDescriptor& column : columns)
        if (column.Mapping != ColumnMappingType::Discard && (greedy || column.Mapping != ColumnMappingType::None))
            Add(column);
}

void RowDescriptor::FindId() {
    for (const char* name : {"id", "identifier"})
        for (size_t i = 0; i < _columns.size() && _id < 0; ++i)
            if (_columns[i].Name == name && _columns[i].Path.size() == 1 && !_columns[i].IsNullable)
                _id = static_cast<int>(i);
}

void RowDescriptor::AddColumns(const Member& member, bool greedy, const Place& place, const MainLoader* loader) {
    // Inside an object it marks nothing.
    const bool isId = member.Mapping == ColumnMappingType::Id && place.Path.empty();
    if (!isId && member.Mapping != ColumnMappingType::Field && !greedy)
        return;
    if (const auto given = loader && place.Path.empty() ? loader->LoadColumns(place.Owner, member) : std::nullopt)
        return AddGiven(*given, greedy);
    if (member.Mapping == ColumnMappingType::Discard || (loader && loader->SkipMember(place.Owner, member)))
        return;
    const std::string& prefix = place.Prefix;
    MemberPath path = place.Path;
    path.emplace_back(member.Name);
    const auto refuse = [&](const char* why) {
        throw TableMappingException("invalid table mapping for member " + ShortTypeName(member.Fields->type) + " " +
                                    _typeName + "." + std::string(member.Name) + ": " + why);
    };
    if (member.Column.Nullable && !member.CanBeNull)
        refuse("value type cannot be null");

    const std::string name =
        member.Column.Column.empty() ? ColumnNameOf(member.Name) : std::string(member.Column.Column);
    if (!member.Column.Expand) {
        if (isId && member.CanBeNull)
            refuse("ids cannot be null");
        Add({.Name = prefix + name,
             .Path = path,
             .Type = &member.Fields->type,
             .Mapping = isId ? ColumnMappingType::Id : ColumnMappingType::Field,
             .IsNullable = member.CanBeNull});
        return;
    }
    const Sample sample(member);
    if (!sample.Object)
        refuse("only objects can be expanded");
    if (member.CanBeNull)
        Add({.Name = prefix + (member.Column.Column.empty() ? name + "_is_null" : name),
             .Path = path,
             .Type = &typeid(bool),
             .Mapping = ColumnMappingType::Field,
             .IsNullMarker = true});
    const ClassType& type = *member.Object->Class;
    MemberAction addInner([&](const Member& inner) {
        if (!inner.Table && !(type.IsConfig && IsBookkeeping(inner.Name)))
            AddColumns(inner, greedy, {type.Type, prefix + ColumnNameOf(member.Name) + ".", path}, loader);
    });
    type.Visit(sample.Object, addInner);
}

void RowDescriptor::Add(ColumnDescriptor column) {
    if (GetColumn(column.Name))
        throw TableMappingException("type '" + _typeName + "': multiple columns with the name '" + column.Name + "'");
    if (column.Mapping == ColumnMappingType::Id) {
        if (_id >= 0)
            throw TableMappingException("type '" + _typeName + "': multiple 'TableMappingIdAttribute'");
        _id = static_cast<int>(_columns.size());
    }
    _columns.push_back(std::move(column));
}

const ColumnDescriptor* RowDescriptor::GetColumn(std::string_view name) const {
    const auto found = std::ranges::find(_columns, name, &ColumnDescriptor::Name);
    return found == _columns.end() ? nullptr : &*found;
}

RowDescriptor MainLoader::LoadRow(const ObjectView& sample, bool isConfig, bool greedy) const {
    for (const IRowDescriptorLoader* loader : RowLoaders)
        if (auto row = loader->Load(sample, greedy))
            return std::move(*row);
    const bool isSkipped =
        std::ranges::any_of(RowFilters, [&](const IRowFilter* filter) { return filter->SkipRow(sample.Type, greedy); });
    return {sample, isConfig, greedy, isSkipped ? nullptr : this};
}

std::optional<std::vector<ColumnDescriptor>> MainLoader::LoadColumns(const std::type_info& owner,
                                                                     const Member& member) const {
    for (const IColumnDescriptorLoader* loader : ColumnLoaders)
        if (auto columns = loader->Load(owner, member))
            return columns;
    return std::nullopt;
}

bool MainLoader::SkipMember(const std::type_info& owner, const Member& member) const {
    return std::ranges::any_of(MemberFilters,
                               [&](const IMemberFilter* filter) { return filter->SkipMember(owner, member); });
}

void MainLoader::InjectMembers(Dependency::Injector& injector) {
    injector.OptionalList(RowLoaders);
    injector.OptionalList(ColumnLoaders);
    injector.OptionalList(MemberLoaders);
    injector.OptionalList(RowFilters);
    injector.OptionalList(MemberFilters);
}

const TableDescriptor* DocumentDescriptor::GetTable(std::string_view name) const {
    const auto found = std::ranges::find_if(Tables, [&](const auto& table) { return table->Name == name; });
    return found == Tables.end() ? nullptr : found->get();
}

/// Several marks as one: what a later one says wins.
struct ConfigDescriptor::Naming {
    std::string Section;
    std::string Document;
    std::string AssetsFolder;
    std::optional<bool> Greedy;

    Naming() = default;
    explicit Naming(const TableMark& mark)
        : Section(mark.Section), Document(mark.Document), AssetsFolder(mark.AssetsFolder), Greedy(mark.Greedy) {}

    void Combine(const Naming& other) {
        for (const auto text : {&Naming::Section, &Naming::Document, &Naming::AssetsFolder})
            if (!(other.*text).empty())
                this->*text = other.*text;
        if (other.Greedy)
            Greedy = other.Greedy;
    }

    /// For the tables inside a member, whose owner has the options `outer`.
    Naming ForChildren(const std::string& memberName, const Naming& outer) const {
        Naming inner = *this;
        inner.Combine(outer);
        inner.Section = Section;
        std::string name = StringUtils::ToCamelCase(memberName);
        if (inner.Document.empty())
            inner.Document = name;
        if (Document.empty() && inner.Section.empty()) {
            if (!outer.Section.empty())
                name = outer.Section + "." + name;
            inner.Section = name == inner.Document ? "" : name;
        }
        return inner;
    }

    /// The names of the member's own table.
    Naming ForTable(const std::string& memberName, const Naming& outer, const TableDescriptor* parent) const {
        Naming table = *this;
        if (table.Section.empty()) {
            for (const std::string& part :
                 {parent ? parent->Name : "", outer.Section, StringUtils::ToCamelCase(memberName)})
                if (!part.empty())
                    table.Section += (table.Section.empty() ? "" : ".") + part;
        }
        for (const std::string& document : {outer.Document, parent ? parent->DocumentName : "", table.Section})
            if (table.Document.empty())
                table.Document = document;
        if (table.AssetsFolder.empty())
            table.AssetsFolder = outer.AssetsFolder.empty()
                                     ? "Assets/GameData/Config/" + table.Document + "/" + table.Section
                                     : outer.AssetsFolder + "/" + outer.Section;
        return table;
    }

    /// The member's own table, under these names. Its columns are those of `row`.
    TableDescriptor Describe(const MemberPath& path, const TableDescriptor* parent, const Member& member,
                             const ObjectView& row, bool isConfig, const MainLoader& loader,
                             const std::vector<void (*)(void*)>& updated) const {
        const bool greedy = Greedy.value_or(false);
        return {Document,    Section,       AssetsFolder,
                greedy,      path,          parent,
                member.List, member.Object, loader.LoadRow(row, isConfig, greedy),
                updated};
    }
};

/// What one visit tells of a class.
struct ConfigDescriptor::Class {
    std::vector<std::pair<Member, Naming>> Tables;
    Naming Options;
    bool HasOptions = false;
    std::vector<void (*)(void*)> Updated;
};

ConfigDescriptor::Class ConfigDescriptor::Look(const ObjectView& object) const {
    struct Walk : MarkVisitor {
        Walk(const std::type_info& type, const MainLoader& loader) : Type(type), Loader(loader) {}
        const std::type_info& Type;
        const MainLoader& Loader;
        Class Found;
        void VisitMember(const Member& member) override {
            if (member.Table && !Loader.SkipMember(Type, member))
                Found.Tables.emplace_back(member, Naming(*member.Table));
        }
        void VisitOptions(const TableMark& mark) override {
            Found.Options.Combine(Naming(mark));
            Found.HasOptions = true;
        }
        void VisitUpdated(void (*call)(void*), void*) override { Found.Updated.push_back(call); }
    } walk(object.Type, *_loader);
    for (const IMemberLoader* loader : _loader->MemberLoaders)
        for (const Member& member : loader->Load(object))
            walk.Found.Tables.emplace_back(member, member.Table ? Naming(*member.Table) : Naming());
    object.Visit(walk);
    return std::move(walk.Found);
}

ConfigDescriptor::ConfigDescriptor(const ObjectView& config, const MainLoader& loader) : _loader(&loader) {
    const Class root = Look(config);
    if (root.HasOptions)
        TryAdd("config", [&] {
            return root.Options.ForTable("config", root.Options, nullptr)
                .Describe({}, nullptr, {}, config, true, loader, root.Updated);
        });
    AddMembers(root, {}, root.Options, nullptr);
    _loader = nullptr;
}

void ConfigDescriptor::AddMembers(const Class& type, const MemberPath& path, const Naming& options,
                                  const TableDescriptor* parent) {
    for (const auto& [member, own] : type.Tables) {
        MemberPath inner = path;
        inner.emplace_back(member.Name);
        AddMember(inner, member, own, options, parent);
    }
}

void ConfigDescriptor::AddMember(const MemberPath& path, const Member& member, const Naming& own, const Naming& options,
                                 const TableDescriptor* parent) {
    Naming names = own;
    if (member.List) {
        const ClassType& element = member.List->Element;
        const std::shared_ptr<void> sample = element.Make ? element.Make() : nullptr;
        Class type;
        const TableDescriptor* table = TryAdd(path.back(), [&] {
            if (!sample)
                throw TableMappingException(CannotMake(element));
            const ObjectView view(sample.get(), element);
            type = Look(view);
            names.Combine(type.Options);
            if (parent && !parent->Row.Id())
                throw TableMappingException("parent table without id column");
            return names.ForTable(path.back(), options, parent)
                .Describe(path, parent, member, view, element.IsConfig, *_loader, type.Updated);
        });
        if (table) {
            Naming inner = own.ForChildren(path.back(), options);
            inner.Section.clear();
            AddMembers(type, {}, inner, table);
        }
        return;
    }
    const Sample sample(member);
    if (!sample.Object) {
        _refused.push_back(path.back() + ": could not find a valid element type");
        return;
    }
    const ClassType& inner = *member.Object->Class;
    const ObjectView view(sample.Object, inner);
    const Class type = Look(view);
    names.Combine(type.Options);
    TryAdd(path.back(), [&] {
        if (parent && !parent->Row.Id())
            throw TableMappingException("parent table without id column");
        if (!inner.Make)
            throw TableMappingException(CannotMake(inner));
        return names.ForTable(path.back(), options, parent)
            .Describe(path, parent, member, view, inner.IsConfig, *_loader, type.Updated);
    });
    AddMembers(type, path, names.ForChildren(path.back(), options), parent);
}

const TableDescriptor* ConfigDescriptor::TryAdd(const std::string& name, const std::function<TableDescriptor()>& make) {
    try {
        auto table = std::make_unique<TableDescriptor>(make());
        if (!table->List && table->Row.Columns().empty())
            return nullptr; // an object that only holds tables
        auto document = std::ranges::find(_documents, table->DocumentName, &DocumentDescriptor::Name);
        if (document == _documents.end())
            document = _documents.insert(document, DocumentDescriptor{table->DocumentName, {}});
        if (document->GetTable(table->Name))
            throw TableMappingException("duplicated table name '" + table->Name + "' in document '" + document->Name +
                                        "'");
        return document->Tables.emplace_back(std::move(table)).get();
    } catch (const TableMappingException& refusal) {
        _refused.push_back(name + ": " + refusal.what());
        return nullptr;
    }
}

const DocumentDescriptor* ConfigDescriptor::GetDocument(std::string_view name) const {
    const auto found = std::ranges::find(_documents, name, &DocumentDescriptor::Name);
    return found == _documents.end() ? nullptr : &*found;
}

} // namespace Brindle::TabularData
