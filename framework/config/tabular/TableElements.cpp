/*
 * Takes the elements of a table from the config, lets callers find or add owners and elements, and
 * puts the lists back on destruction. TableOwners and TableElements build each other: the owners
 * of a child table are the elements of its parent table, up to a table without a parent, whose one
 * owner is the config. GetAffectedValues takes nothing; it looks at the config and follows changed
 * values upwards. ParentIds brings the parent cells of rows into the form of the owners' ids.
 */
#include "framework/config/tabular/TableElements.h"

#include "framework/config/tabular/TableOperation.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {

// Hash and equality both use the plain form, because ids that are equal must also have the same
// hash to be found.
size_t KnownIds::Same::operator()(const std::string& id) const { return Comparer->GetHashCode(Plain(id)); }

bool KnownIds::Same::operator()(const std::string& a, const std::string& b) const {
    return Comparer->Equals(Plain(a), Plain(b));
}

TableOwners::TableOwners(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer) {
    if (!table.Parent) {
        Add("", config);
        return;
    }
    // _parents must live as long as All, whose views point to the elements that it holds.
    _parents = std::make_unique<TableElements>(*table.Parent, config, serializer);
    for (const TableElement& parent : _parents->Items) {
        if (!parent.Value)
            continue;
        const ObjectView view(parent.Value.get(), table.Parent->List->Element);
        Add(ReadId(table.Parent->Row, view, serializer), view);
    }
}

TableOwners::~TableOwners() = default;

void TableOwners::Add(const std::string& id, const ObjectView& object) {
    // Of two owners with the same id, Provide finds the first, but both are in All.
    _places.try_emplace(id, All.size());
    All.push_back({id, object});
}

std::optional<ObjectView> TableOwners::Provide(const std::string& id) {
    if (const auto known = _places.find(id); known != _places.end())
        return All[known->second].Object;
    const auto made = _parents ? _parents->AddNew(id) : std::nullopt;
    if (made)
        Add(id, *made);
    return made;
}

TableElements::TableElements(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer)
    : _table(table), _serializer(serializer), _owners(table, config, serializer) {
    for (const TableOwners::Owner& owner : _owners.All)
        TakeFrom(owner.Object, owner.Id, false);
}

void TableElements::TakeFrom(const ObjectView& owner, const std::string& id, bool make) {
    const Member member = FindMember(owner, _table.Path, make);
    // A second owner with an id that is already in _lists is passed over and keeps its list;
    // otherwise the elements of both would end up together under one id.
    if (member.Address && _lists.try_emplace(id, member.Address).second)
        for (auto& object : _table.List->Take(member.Address))
            Items.push_back({std::move(object), id});
}

bool TableElements::Provide(const std::string& parentId) {
    if (_lists.contains(parentId))
        return true;
    // A known owner gets here too if its list lies inside a missing object; make now creates the
    // way to it.
    if (const auto owner = _owners.Provide(parentId))
        TakeFrom(*owner, parentId, true);
    return _lists.contains(parentId);
}

std::optional<ObjectView> TableElements::AddNew(const std::string& id) {
    // An id alone doesn't tell which parent a new element belongs to, so this works just for a
    // table directly in the config, whose id as an owner is "".
    if (_table.Parent || id.empty() || !Provide(""))
        return std::nullopt;
    const std::shared_ptr<void>& made = Items.emplace_back(_table.List->Element.Make(), "").Value;
    const ObjectView view(made.get(), _table.List->Element);
    // Ids are JSON text, so parse gives the value for the id column. No handler is passed, so an
    // id that doesn't fit throws.
    const JsonToken row{{_table.Row.Id()->Name, JsonToken::parse(id)}};
    RowMapping(_table.Row, _serializer).UpdateConfig(row, view, true, {});
    Identify(_table, made, id);
    return view;
}

TableElements::~TableElements() {
    std::unordered_map<std::string, Objects> lists;
    for (TableElement& item : Items)
        lists[item.ParentId].push_back(std::move(item.Value));
    // Goes through _lists and not the items, so that a list that has lost its items is emptied
    // too. _owners is destroyed after this body, so child lists return to their parents before the
    // parents return to their own list.
    for (const auto& [id, list] : _lists)
        _table.List->Put(list, std::move(lists[id]));
}

namespace {

/// The values on the way to the table's member, the last of which is its own.
std::vector<PlacedValue> ValuesOf(const TableDescriptor& table, const ObjectView& owner) {
    // For the path world, enemies this gives the object world and then the list enemies. What is
    // missing on the way is left out.
    std::vector<PlacedValue> values;
    MemberPath path;
    for (const std::string& name : table.Path) {
        path.push_back(name);
        Member member = FindMember(owner, path);
        if (path.size() == table.Path.size()) { // without a mark it doesn't know what it is
            member.List = table.List;
            member.Object = table.Object;
        }
        if (const void* object = member.Address && member.Object ? member.Object->Get(member.Address) : nullptr)
            values.push_back({object, member.Object->Class->Type});
        else if (member.Address && member.List)
            values.push_back({member.Address, member.Fields->type});
    }
    return values;
}

std::vector<ObjectView> ElementsIn(const TableDescriptor& table, const ObjectView& owner) {
    std::vector<ObjectView> elements;
    const Member member = table.List ? FindMember(owner, table.Path) : Member();
    for (void* element : member.Address ? table.List->Look(member.Address) : std::vector<void*>())
        if (element)
            elements.emplace_back(element, table.List->Element);
    return elements;
}

std::vector<ObjectView> AllElements(const TableDescriptor& table, const ObjectView& config) {
    std::vector<ObjectView> elements;
    for (const ObjectView& owner : table.Parent ? AllElements(*table.Parent, config) : std::vector{config})
        std::ranges::copy(ElementsIn(table, owner), std::back_inserter(elements));
    return elements;
}

} // namespace

size_t GetAffectedValues(const TableDescriptor& table, const ObjectView& config, std::vector<PlacedValue>& values,
                         std::optional<size_t> length) {
    const size_t before = values.size();
    // A copy, because values grows below. length says how many values at the end are new, and must
    // not exceed the size.
    const std::vector<PlacedValue> changed(values.end() - static_cast<std::ptrdiff_t>(length.value_or(before)),
                                           values.end());
    if (changed.empty())
        return 0;
    const auto add = [&](const PlacedValue& value) {
        if (std::ranges::find(values, value) == values.end())
            values.push_back(value);
    };
    if (!table.Parent) {
        std::ranges::for_each(ValuesOf(table, config), add);
        return values.size() - before;
    }
    for (const ObjectView& parent : AllElements(*table.Parent, config)) {
        const PlacedValue element{parent.Address, parent.Type};
        if (std::ranges::find(values, element) != values.end() || !ContainsChild(table, parent, changed))
            continue;
        std::ranges::for_each(ValuesOf(table, parent), add);
        add(element);
    }
    const size_t added = values.size() - before;
    // The next level looks at the values just added. A changed enemy in one of two levels adds
    // that level's list and the level itself, then the recursion adds the list of levels, and the
    // result is 3.
    return added + GetAffectedValues(*table.Parent, config, values, added);
}

bool ContainsChild(const TableDescriptor& table, const ObjectView& parent, std::span<const PlacedValue> values) {
    std::vector<PlacedValue> inside = ValuesOf(table, parent);
    for (const ObjectView& element : ElementsIn(table, parent))
        inside.push_back({element.Address, element.Type});
    return std::ranges::any_of(
        inside, [&](const PlacedValue& value) { return std::ranges::find(values, value) != values.end(); });
}

void Identify(const TableDescriptor& table, const std::shared_ptr<void>& element, const std::string& id) {
    // With the plain name goblin and the folder Enemies, the path is Enemies/goblin.
    if (const std::string name = Plain(id); table.List->Identify && !name.empty())
        table.List->Identify(element.get(), name, table.AssetsFolder + "/" + name);
}

ParentIds::ParentIds(const TableDescriptor& table, const JsonSerializer& serializer, const IComparerProvider* comparers,
                     const TableOwners& owners)
    : _parent(table.Parent), _known(_parent && comparers ? comparers->GetRowIdComparer(_parent->Row) : nullptr) {
    if (_parent)
        _mapping.emplace(_parent->Row, serializer);
    // The owners' ids go in before those of rows, so that a row's id can be matched to an owner's
    // that the comparer holds equal.
    for (const TableOwners::Owner& owner : owners.All)
        _known.Of(owner.Id);
}

const ColumnDescriptor& ParentIds::Descriptor() {
    static const ColumnDescriptor column{.Name = kParentId, .Path = {kParentId}, .Mapping = ColumnMappingType::Field};
    return column;
}

// The cell is read as the id cell of a parent row, so "7" fits a parent with the number 7. Without
// a parent table the result is "", the id under which TableOwners has the config.
std::string ParentIds::Of(const JsonToken& row) {
    const auto cell = row.find(kParentId);
    return !_parent || cell == row.end()
               ? ""
               : _known.Of(_mapping->IdOf(JsonToken{{_parent->Row.Id()->Name, *cell}}, _parent->List->Element));
}

} // namespace Brindle::TabularData
