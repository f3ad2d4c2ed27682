/*
 * Turns the marks on a configuration's classes into descriptors of documents, tables and columns.
 * ConfigDescriptor looks at a class through an ObjectView, settles table names with Naming, and
 * goes on into elements and objects, for which it needs a sample instance. Columns come from
 * RowDescriptor, where the rules in MainLoader can step in before the marks decide. A faulty mark
 * raises a TableMappingException, which TryAdd turns into an entry of the refused list, so one bad
 * table doesn't stop the others. FindMember follows a path of names to the live value.
 */
#include "framework/config/tabular/Descriptors.h"

#include "framework/config/objects/FieldWalk.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"

#include <algorithm>

namespace Brindle::TabularData {
namespace {

// Keeps the first match that has an address; a match without one gives way to a later member of
// the same name.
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

/// What shows the members of a list's elements, or of an object: the one that is there, or a new one. None where nobody
/// can make one.
std::shared_ptr<void> SampleOf(const Member& member) {
    const ClassType& type = member.List ? member.List->Element : *member.Object->Class;
    // An object that is there is borrowed through a shared_ptr without an owner, so the result
    // must not outlive it; a made one belongs to the caller. For a list an element is made even
    // when the list has some.
    if (void* const present = member.List ? nullptr : member.Object->Get(member.Address))
        return {std::shared_ptr<void>(), present};
    return type.Make ? type.Make() : nullptr;
}

} // namespace

std::shared_ptr<void> MakeObject(const ClassType& type) {
    if (!type.Make)
        throw MissingMemberException("could not find a way to construct " + ShortTypeName(type.Type));
    return type.Make();
}

// Visit holds the class by reference, so the ClassType must outlive the view.
ObjectView::ObjectView(void* object, const ClassType& type)
    : Type(type.Type), Address(object), IsConfig(type.IsConfig),
      Visit([object, &type](FieldVisitor& visitor) { type.Visit(object, visitor); }) {}

// Starts with a null object, then puts in the real one. The lambda owns it, so Address is good as
// long as Visit or a copy of it lives.
ObjectView::ObjectView(const ClassType& type) : ObjectView(nullptr, type) {
    const std::shared_ptr<void> made = MakeObject(type);
    Address = made.get();
    Visit = [made, &type](FieldVisitor& visitor) { type.Visit(made.get(), visitor); };
}

ObjectView::ObjectView(GameData::BaseConfigsCollection& config)
    : Type(typeid(config)), Address(&config), IsConfig(As<GameData::BaseConfig>(&config) != nullptr),
      Visit([&config](FieldVisitor& visitor) { config.VisitFields(visitor); }) {}

ObjectView::ObjectView(const GameData::PlainObject& object)
    : Type(object.Type()), Address(object.Address()), IsConfig(false),
      Visit([object](FieldVisitor& visitor) { GameData::LookAt(object.Address(), object.Fields(), visitor); }) {}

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

// Takes one name a round: for {"reward", "amount"} the first round visits the object itself and
// finds "reward", the second fetches the object behind it and looks there for "amount". A name
// that isn't found leaves no address, so the next round gives up. An empty path gives an empty
// member.
Member FindMember(const ObjectView& object, const MemberPath& path, bool make) {
    Member member;
    for (size_t i = 0; i < path.size(); ++i) {
        MemberSearch search(path[i]);
        if (i == 0) {
            object.Visit(search);
        } else if (!member.Address) {
            return {};
        } else if (!member.Object) { // a loader has named it
            GameData::LookAt(member.Address, *member.Fields, search);
        } else {
            // Runs at the start of the next round, so objects on the way are made, but one at the
            // end of the path stays missing.
            if (make && !member.Object->Get(member.Address) && member.Object->Class->Make)
                member.Object->Set(member.Address, member.Object->Class->Make());
            void* const owner = member.Object->Get(member.Address);
            if (!owner)
                return {};
            member.Object->Class->Visit(owner, search);
        }
        member = search.Found;
    }
    return member;
}

RowDescriptor::RowDescriptor(const ObjectView& sample, bool greedy, const MainLoader* loader)
    : _typeName(ShortTypeName(sample.Type)) {
    AddColumnsOf(sample, greedy, {sample.Type, "", {}}, loader);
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

// Does nothing when Add has noted a marked id. Otherwise "id" is sought in all columns before
// "identifier": for the columns "identifier", "id" the result is index 1. Members of expanded
// objects have longer paths and don't count.
void RowDescriptor::FindId() {
    for (const char* name : {"id", "identifier"})
        for (size_t i = 0; i < _columns.size() && _id < 0; ++i)
            if (_columns[i].Name == name && _columns[i].Path.size() == 1 && !_columns[i].IsNullable)
                _id = static_cast<int>(i);
}

void RowDescriptor::AddColumnsOf(const ObjectView& object, bool greedy, const Place& place, const MainLoader* loader) {
    // Members with a table mark get a table instead of a column. The bookkeeping names are left
    // out for configs only; other classes may have such columns.
    MemberAction addAll([&](const Member& member) {
        if (!member.Table && !(object.IsConfig && IsBookkeeping(member.Name)))
            AddColumns(member, greedy, place, loader);
    });
    object.Visit(addAll);
}

void RowDescriptor::AddColumns(const Member& member, bool greedy, const Place& place, const MainLoader* loader) {
    // Inside an object it marks nothing.
    const bool isId = member.Mapping == ColumnMappingType::Id && place.Path.empty();
    // An id mark inside an expanded object counts as no mark: the member is left out, or becomes a
    // plain field when greedy.
    if (!isId && member.Mapping != ColumnMappingType::Field && !greedy)
        return;
    // Asked before the discard mark and the member filters, so given columns win over both, and an
    // empty list drops the member. Loaders see the members of the row itself, while filters also
    // see those of expanded objects.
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
    if (member.Column.Nullable && !member.CanBeNull())
        refuse("value type cannot be null");

    const std::string name =
        member.Column.Column.empty() ? ColumnNameOf(member.Name) : std::string(member.Column.Column);
    if (!member.Column.Expand) {
        if (isId && member.CanBeNull())
            refuse("ids cannot be null");
        Add({.Name = prefix + name,
             .Path = path,
             .Type = &member.Fields->type,
             .Mapping = isId ? ColumnMappingType::Id : ColumnMappingType::Field,
             .IsNullable = member.CanBeNull()});
        return;
    }
    if (!member.Object || !member.Object->Class || member.Property)
        refuse("only objects can be expanded");
    const ClassType& type = *member.Object->Class;
    // Without this a class that holds itself would be expanded without end. Around links the
    // places of the callers: in a row of class A that expands a B, a member of class A inside B is
    // compared with B, then with A, and is refused.
    for (const Place* around = &place; around; around = around->Around)
        if (around->Owner == type.Type)
            refuse("an object can't be expanded inside one of its own class");
    // An object that may be missing gets a bool column beside those of its members. For "reward"
    // without a given name they are "reward_is_null" and, say, "reward.amount". A given name goes
    // to the bool column only; the prefix still comes from the member.
    if (member.CanBeNull())
        Add({.Name = prefix + (member.Column.Column.empty() ? name + "_is_null" : name),
             .Path = path,
             .Type = &typeid(bool),
             .Mapping = ColumnMappingType::Field,
             .IsNullMarker = true});
    // Where none is there and none can be made, nobody knows the columns inside.
    if (const auto sample = SampleOf(member))
        AddColumnsOf({sample.get(), type}, greedy, {type.Type, prefix + ColumnNameOf(member.Name) + ".", path, &place},
                     loader);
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

// The pointer leads into the vector, whose elements Add may move, so hold it only once the
// constructor is done.
const ColumnDescriptor* RowDescriptor::GetColumn(std::string_view name) const {
    const auto found = std::ranges::find(_columns, name, &ColumnDescriptor::Name);
    return found == _columns.end() ? nullptr : &*found;
}

RowDescriptor MainLoader::LoadRow(const ObjectView& sample, bool greedy) const {
    // The first loader that gives a row ends the matter; filters and marks aren't looked at then.
    for (const IRowDescriptorLoader* loader : RowLoaders)
        if (auto row = loader->Load(sample, greedy))
            return std::move(*row);
    const bool isSkipped =
        std::ranges::any_of(RowFilters, [&](const IRowFilter* filter) { return filter->SkipRow(sample.Type, greedy); });
    // Without a loader the constructor goes by the marks alone, so column loaders and member
    // filters don't see this class, nor the objects expanded in it.
    return {sample, greedy, isSkipped ? nullptr : this};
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

    // Empty text keeps what is there. Greedy is optional so that an outspoken false can override
    // an earlier true.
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
        // Take a member "shop" without names of its own. Under an outer document "game" the
        // section becomes "shop", and with an outer section "meta" it becomes "meta.shop". Without
        // outer names the document is "shop" too, and the section stays empty.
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
        // Joined from the parts that aren't empty: parent "map", no outer section and the member
        // "rewards" give "map.rewards".
        if (table.Section.empty()) {
            for (const std::string& part :
                 {parent ? parent->Name : "", outer.Section, StringUtils::ToCamelCase(memberName)})
                if (!part.empty())
                    table.Section += (table.Section.empty() ? "" : ".") + part;
        }
        // The first name that isn't empty wins. The section comes last, so a table "map" without
        // any document lies in a document "map".
        for (const std::string& document : {outer.Document, parent ? parent->DocumentName : "", table.Section})
            if (table.Document.empty())
                table.Document = document;
        // Needs the settled document and section: "map_v3" and "map" give
        // "Assets/GameData/Config/map_v3/map". An outer folder is extended by the outer section
        // instead.
        if (table.AssetsFolder.empty())
            table.AssetsFolder = outer.AssetsFolder.empty()
                                     ? "Assets/GameData/Config/" + table.Document + "/" + table.Section
                                     : outer.AssetsFolder + "/" + outer.Section;
        return table;
    }

    /// The member's own table, under these names. Its columns are those of `row`.
    TableDescriptor Describe(const MemberPath& path, const TableDescriptor* parent, const Member& member,
                             const ObjectView& row, const MainLoader& loader) const {
        const bool greedy = Greedy.value_or(false);
        // Filled by position, in the order of the fields of TableDescriptor. The first three are
        // all strings, so a mix-up would still compile.
        return {Document,    Section,       AssetsFolder,
                greedy,      path,          parent,
                member.List, member.Object, loader.LoadRow(row, greedy)};
    }
};

/// What one visit tells of a class.
struct ConfigDescriptor::Class {
    std::vector<std::pair<Member, Naming>> Tables;
    Naming Options;
    bool HasOptions = false;
};

ConfigDescriptor::Class ConfigDescriptor::Look(const ObjectView& object) const {
    struct Walk : MarkVisitor {
        Walk(const std::type_info& type, const MainLoader& loader) : Type(type), Loader(loader) {}
        const std::type_info& Type;
        const MainLoader& Loader;
        Class Found;
        // Naming copies the texts because the mark doesn't outlive the visit; afterwards only the
        // copy may be read, not member.Table.
        void VisitMember(const Member& member) override {
            if (member.Table && !Loader.SkipMember(Type, member))
                Found.Tables.emplace_back(member, Naming(*member.Table));
        }
        void VisitOptions(const TableMark& mark) override {
            Found.Options.Combine(Naming(mark));
            Found.HasOptions = true;
        }
    } walk(object.Type, *_loader);
    // Loaders come before the visit, so their tables stand ahead of the marked ones. Member
    // filters aren't asked about them.
    for (const IMemberLoader* loader : _loader->MemberLoaders)
        for (const Member& member : loader->Load(object))
            walk.Found.Tables.emplace_back(member, member.Table ? Naming(*member.Table) : Naming());
    object.Visit(walk);
    return std::move(walk.Found);
}

ConfigDescriptor::ConfigDescriptor(const ObjectView& config, const MainLoader& loader) : _loader(&loader) {
    const Class root = Look(config);
    // The root gets a table of its own when its class carries options, even ones that name
    // nothing. It holds the members without a table mark and is called "config" unless the options
    // give a section.
    if (root.HasOptions)
        TryAdd("config", [&] {
            return root.Options.ForTable("config", root.Options, nullptr).Describe({}, nullptr, {}, config, loader);
        });
    AddMembers(config.Type, root, {}, root.Options, nullptr);
    // The loader may be the temporary of the default argument, so the pointer mustn't outlive the
    // constructor.
    _loader = nullptr;
}

void ConfigDescriptor::AddMembers(const std::type_info& owner, const Class& type, const MemberPath& path,
                                  const Naming& options, const TableDescriptor* parent) {
    // Holds the classes on the way down, for AddMember to compare with. Each push needs its pop,
    // or the second of two sibling members of one class would be refused.
    _around.push_back(&owner);
    for (const auto& [member, own] : type.Tables) {
        MemberPath inner = path;
        inner.emplace_back(member.Name);
        AddMember(inner, member, own, options, parent);
    }
    _around.pop_back();
}

void ConfigDescriptor::AddMember(const MemberPath& path, const Member& member, const Naming& own, const Naming& options,
                                 const TableDescriptor* parent) {
    const ClassType* const inner = member.List ? &member.List->Element : member.Object ? member.Object->Class : nullptr;
    const auto refuse = [&](const std::string& why) { _refused.push_back(path.back() + ": " + why); };
    if (!inner)
        return refuse("could not find a valid element type");
    // Without this a class with a list of itself would be walked without end.
    if (std::ranges::any_of(_around, [&](const std::type_info* type) { return *type == inner->Type; }))
        return refuse("a table can't lie inside an object of its own class");
    // Must live to the end of the method: the view and the members found through it only borrow
    // it.
    const std::shared_ptr<void> sample = SampleOf(member);
    if (!sample)
        return refuse("could not find a way to create instances of type '" + ShortTypeName(inner->Type) + "'");
    const ObjectView view(sample.get(), *inner);
    const Class type = Look(view);
    Naming names = own;
    // What the class says wins over the mark on the member.
    names.Combine(type.Options);
    const TableDescriptor* const table = TryAdd(path.back(), [&] {
        if (parent && !parent->Row.Id())
            throw TableMappingException("parent table without id column");
        auto described = names.ForTable(path.back(), options, parent).Describe(path, parent, member, view, *_loader);
        if (parent && member.List && described.Row.GetColumn(kParentId))
            throw TableMappingException("the column 'parent_id' names the parent");
        if (member.List && member.List->Identify && !described.Row.Id())
            throw TableMappingException("configs are named after their id, and there is no id column");
        return described;
    });
    if (!member.List) {
        // Tables inside an object keep the same parent and get a longer path, even if the object
        // has no table itself.
        AddMembers(inner->Type, type, path, names.ForChildren(path.back(), options), parent);
    } else if (table) {
        // Children of a list need its table as their parent, and their path starts afresh from an
        // element. The section is cleared because ForTable puts the parent's name in front
        // already: with the section "map" kept, "rewards" would become "map.map.rewards".
        Naming children = own.ForChildren(path.back(), options);
        children.Section.clear();
        AddMembers(inner->Type, type, {}, children, table);
    }
}

const TableDescriptor* ConfigDescriptor::TryAdd(const std::string& name, const std::function<TableDescriptor()>& make) {
    try {
        auto table = std::make_unique<TableDescriptor>(make());
        if (!table->List && table->Row.Columns().empty())
            return nullptr; // an object that only holds tables
        auto document = std::ranges::find(_documents, table->DocumentName, &DocumentDescriptor::Name);
        // A new document holds no tables yet, so the duplicate check below can't refuse its first
        // one and leave it empty.
        if (document == _documents.end())
            document = _documents.insert(document, DocumentDescriptor{table->DocumentName, {}});
        if (document->GetTable(table->Name))
            throw TableMappingException("duplicated table name '" + table->Name + "' in document '" + document->Name +
                                        "'");
        // Tables are held by unique_ptr, so this pointer, which children keep as their Parent,
        // stays good when the vectors grow.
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
