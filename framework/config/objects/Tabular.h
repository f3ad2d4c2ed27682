#pragma once

// How configuration classes say which tables fill them. A mark takes the place of `fields.Field`, and only the tables'
// visitors see more in it:
//
//     void MapConfig::VisitFields(FieldVisitor& fields) {
//         Tabular::Table(fields, "_worlds", Worlds, {.Section = "map", .Document = "map_v3", .Greedy = true});
//         BaseGameConfig::VisitFields(fields);
//     }
//     void World::VisitFields(FieldVisitor& fields) {
//         Tabular::Id(fields, "mapName", Name);                        // the column "map_name"
//         Tabular::Column(fields, "_prize", Prize, {.Expand = true});  // the columns "prize.coins", "prize.gems"
//         fields.Field("path", Path);                                  // a column only of a greedy table
//     }
//
// A table's member is a list (a row for each element; lists inside the elements are tables of their own, with the
// column "parent_id") or an object (a row for each of its columns, with "key" and "value"). Elements of a
// `ListBaseConfig` and of a `vector<shared_ptr<T>>` stay the same objects; those of a `vector<T>` move with each
// mapping.
//
// Cells are read in the order of the members, and which member a column means may depend on those before it:
//
//     Tabular::Column(fields, "kind", Kind);
//     Kind == "number" ? Tabular::Column(fields, "value", Number) : Tabular::Column(fields, "value", Text);

#include "framework/config/objects/BaseConfig.h"

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Brindle::TabularData {

/// Where a table lies. What is left out follows from the names of members and classes.
struct TableMark {
    /// The table.
    std::string_view Section = {};
    std::string_view Document = {};
    /// Stands in front of the identifiers of configs that a table makes.
    std::string_view AssetsFolder = {};
    /// Rows have a column for every field, and elements without a row go.
    std::optional<bool> Greedy = {};
};

struct ColumnMark {
    std::string_view Column = {};
    /// The object's members are columns of their own.
    bool Expand = false;
    /// Says that the cell may be empty. Only for `optional` values and pointers, which always may.
    bool Nullable = false;
};

/// What the pipeline can do with objects of one class.
struct ClassType {
    const std::type_info& Type;
    /// None for a class that can't be made.
    std::shared_ptr<void> (*Make)();
    void (*Visit)(void* object, FieldVisitor& visitor);
    /// The object may be of a derived class.
    const std::type_info& (*TypeOf)(const void* object);
    bool IsConfig;
};

/// A value that is an object, or holds one, or nothing.
struct ObjectType {
    /// None when what it holds has no members.
    const ClassType* Class;
    const FieldType& Fields;
    void* (*Get)(void* value);
    /// Puts an object there, or nothing. None when something is always there.
    void (*Set)(void* value, const std::shared_ptr<void>& object);
    bool IsPointer = false;
};

using Objects = std::vector<std::shared_ptr<void>>;

/// A list of objects. They are taken out to be worked on: a `vector` would move them about.
struct ListType {
    const ClassType& Element;
    Objects (*Take)(void* list);
    void (*Put)(void* list, Objects objects);
    /// The elements where they are.
    std::vector<void*> (*Look)(void* list);
    /// Gives a config its name and identifier; none for other elements.
    void (*Identify)(void* object, const std::string& name, const std::string& identifier);
};

enum class ColumnMappingType { None, Discard, Field, Id };

/// A value behind a getter and a setter. It is read and written as a copy.
struct PropertyType {
    std::shared_ptr<void> (*Get)(void* owner);
    void (*Set)(void* owner, void* value);
};

/// A member as a visit shows it.
struct Member {
    std::string_view Name;
    /// Of the value; of its owner for a property.
    void* Address;
    const FieldType* Fields;
    ColumnMappingType Mapping = ColumnMappingType::None;
    ColumnMark Column = {};
    const TableMark* Table = nullptr;
    const ListType* List = nullptr;
    const ObjectType* Object = nullptr;
    const PropertyType* Property = nullptr;

    bool CanBeNull() const { return Object && Object->Set; }
};

/// Sees the marks.
class MarkVisitor : public FieldVisitor {
public:
    virtual void VisitMember(const Member& member) = 0;
    virtual void VisitOptions(const TableMark&) {}
    virtual void VisitUpdated(void (*)(void* object), void*) {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) override {
        VisitMember({name, value, &type});
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}
};

namespace Detail {

template <class T>
const ClassType& ClassOf() {
    static const ClassType type{
        typeid(T),
        [] {
            std::shared_ptr<void> (*make)() = nullptr;
            if constexpr (std::is_default_constructible_v<T>)
                make = [] { return std::shared_ptr<void>(std::make_shared<T>()); };
            return make;
        }(),
        [](void* object, FieldVisitor& visitor) { static_cast<T*>(object)->VisitFields(visitor); },
        [](const void* object) -> const std::type_info& { return typeid(*static_cast<const T*>(object)); },
        std::derived_from<T, GameData::BaseConfig>,
    };
    return type;
}

template <class T>
struct ObjectOf {
    static const ObjectType* Type() {
        if constexpr (Engine::Detail::HasFields<T> && !std::derived_from<T, GameData::BaseConfigList>) {
            static const ObjectType type{&ClassOf<T>(), FieldTypeOf<T>(), [](void* value) { return value; }, nullptr};
            return &type;
        } else {
            return nullptr;
        }
    }
};

template <class T>
const ClassType* ClassIfObject() {
    if constexpr (Engine::Detail::HasFields<T>)
        return &ClassOf<T>();
    else
        return nullptr;
}

template <class T>
struct ObjectOf<std::optional<T>> {
    static const ObjectType* Type() {
        static const ObjectType type{ClassIfObject<T>(), FieldTypeOf<T>(),
                                     [](void* value) -> void* {
                                         auto& optional = *static_cast<std::optional<T>*>(value);
                                         return optional ? &*optional : nullptr;
                                     },
                                     [](void* value, const std::shared_ptr<void>& object) {
                                         auto& optional = *static_cast<std::optional<T>*>(value);
                                         optional.reset();
                                         if (object)
                                             optional = std::move(*static_cast<T*>(object.get()));
                                     }};
        return &type;
    }
};

template <class T>
    requires Engine::Detail::HasFields<T>
struct ObjectOf<std::shared_ptr<T>> {
    static const ObjectType* Type() {
        static const ObjectType type{
            &ClassOf<T>(), FieldTypeOf<T>(),
            [](void* value) -> void* { return static_cast<std::shared_ptr<T>*>(value)->get(); },
            [](void* value, const std::shared_ptr<void>& object) {
                *static_cast<std::shared_ptr<T>*>(value) = std::static_pointer_cast<T>(object);
            },
            true};
        return &type;
    }
};

/// The pointers in a list whose elements stay where they are.
template <class List>
auto& PointersIn(void* list) {
    if constexpr (std::derived_from<List, GameData::BaseConfigList>)
        return static_cast<List*>(list)->Configs;
    else
        return *static_cast<List*>(list);
}

template <class List>
const ListType* PointerListOf() {
    using Element = typename std::remove_cvref_t<decltype(PointersIn<List>(nullptr))>::value_type::element_type;
    static const ListType type{ClassOf<Element>(),
                               [](void* list) {
                                   auto& pointers = PointersIn<List>(list);
                                   Objects objects(pointers.begin(), pointers.end());
                                   pointers.clear();
                                   return objects;
                               },
                               [](void* list, Objects objects) {
                                   auto& pointers = PointersIn<List>(list);
                                   pointers.clear();
                                   for (const auto& object : objects)
                                       pointers.push_back(std::static_pointer_cast<Element>(object));
                               },
                               [](void* list) {
                                   std::vector<void*> elements;
                                   for (const auto& pointer : PointersIn<List>(list))
                                       elements.push_back(pointer.get());
                                   return elements;
                               },
                               [] {
                                   void (*identify)(void*, const std::string&, const std::string&) = nullptr;
                                   if constexpr (std::derived_from<Element, GameData::BaseConfig>)
                                       identify = [](void* object, const std::string& name,
                                                     const std::string& identifier) {
                                           static_cast<Element*>(object)->SetName(name);
                                           static_cast<Element*>(object)->Identifier = identifier;
                                       };
                                   return identify;
                               }()};
    return &type;
}

template <class T>
struct ListOf {
    static const ListType* Type() {
        if constexpr (std::derived_from<T, GameData::BaseConfigList>)
            return PointerListOf<T>();
        else
            return nullptr;
    }
};

template <class T>
    requires Engine::Detail::HasFields<T>
struct ListOf<std::vector<std::shared_ptr<T>>> {
    static const ListType* Type() { return PointerListOf<std::vector<std::shared_ptr<T>>>(); }
};

template <class T>
    requires Engine::Detail::HasFields<T>
struct ListOf<std::vector<T>> {
    static const ListType* Type() {
        static const ListType type{ClassOf<T>(),
                                   [](void* value) {
                                       auto& list = *static_cast<std::vector<T>*>(value);
                                       Objects objects;
                                       for (T& element : list)
                                           objects.push_back(std::make_shared<T>(std::move(element)));
                                       list.clear();
                                       return objects;
                                   },
                                   [](void* value, Objects objects) {
                                       auto& list = *static_cast<std::vector<T>*>(value);
                                       list.clear();
                                       list.reserve(objects.size());
                                       for (auto& object : objects) {
                                           T& element = *static_cast<T*>(object.get());
                                           if (object.use_count() > 1) // it comes again
                                               list.push_back(element);
                                           else
                                               list.push_back(std::move(element));
                                           object.reset();
                                       }
                                   },
                                   [](void* value) {
                                       std::vector<void*> elements;
                                       for (T& element : *static_cast<std::vector<T>*>(value))
                                           elements.push_back(&element);
                                       return elements;
                                   },
                                   nullptr};
        return &type;
    }
};

template <auto Get, auto Set, class Owner>
const PropertyType& PropertyOf() {
    using Value = std::remove_cvref_t<std::invoke_result_t<decltype(Get), Owner&>>;
    static const PropertyType type{[](void* owner) -> std::shared_ptr<void> {
                                       return std::make_shared<Value>(std::invoke(Get, *static_cast<Owner*>(owner)));
                                   },
                                   [](void* owner, void* value) {
                                       std::invoke(Set, *static_cast<Owner*>(owner),
                                                   std::move(*static_cast<Value*>(value)));
                                   }};
    return type;
}

} // namespace Detail

struct Tabular {
    template <class T>
    static void Table(FieldVisitor& fields, std::string_view name, T& value, const TableMark& mark = {}) {
        if (auto* marks = dynamic_cast<MarkVisitor*>(&fields))
            marks->VisitMember(TableMember(name, value, mark));
        else
            fields.Field(name, value);
    }

    /// What a table's mark shows. It borrows the mark.
    template <class T>
    static Member TableMember(std::string_view name, T& value, const TableMark& mark) {
        return {.Name = name,
                .Address = &value,
                .Fields = &FieldTypeOf<T>(),
                .Table = &mark,
                .List = Detail::ListOf<T>::Type(),
                .Object = Detail::ObjectOf<T>::Type()};
    }

    /// The column by which rows find their elements.
    template <class T>
    static void Id(FieldVisitor& fields, std::string_view name, T& value, std::string_view column = {}) {
        Mark(fields, name, value, ColumnMappingType::Id, {.Column = column});
    }
    template <class T>
    static void Column(FieldVisitor& fields, std::string_view name, T& value, const ColumnMark& mark = {}) {
        Mark(fields, name, value, ColumnMappingType::Field, mark);
    }
    /// A column that isn't saved, behind a getter and a setter:
    ///
    ///     Tabular::Property<&World::Title, &World::SetTitle>(fields, "title", this);
    template <auto Get, auto Set, class T>
    static void Property(FieldVisitor& fields, std::string_view name, T* owner, const ColumnMark& mark = {}) {
        MarkProperty<Get, Set>(fields, name, owner, ColumnMappingType::Field, mark);
    }
    /// The same for the id.
    template <auto Get, auto Set, class T>
    static void IdProperty(FieldVisitor& fields, std::string_view name, T* owner, std::string_view column = {}) {
        MarkProperty<Get, Set>(fields, name, owner, ColumnMappingType::Id, {.Column = column});
    }
    /// Never a column.
    template <class T>
    static void Discard(FieldVisitor& fields, std::string_view name, T& value) {
        Mark(fields, name, value, ColumnMappingType::Discard, {});
    }

    /// What the tables inside the class have in common. They make the class itself a table of its columns.
    static void Options(FieldVisitor& fields, const TableMark& mark) {
        if (auto* marks = dynamic_cast<MarkVisitor*>(&fields))
            marks->VisitOptions(mark);
    }

    /// Called on an object after a table has changed it.
    template <auto Method, class T>
    static void Updated(FieldVisitor& fields, T* object) {
        if (auto* marks = dynamic_cast<MarkVisitor*>(&fields))
            marks->VisitUpdated([](void* updated) { (static_cast<T*>(updated)->*Method)(); }, object);
    }

private:
    template <class T>
    static void Mark(FieldVisitor& fields, std::string_view name, T& value, ColumnMappingType mapping,
                     const ColumnMark& mark) {
        if (auto* marks = dynamic_cast<MarkVisitor*>(&fields))
            marks->VisitMember({.Name = name,
                                .Address = &value,
                                .Fields = &FieldTypeOf<T>(),
                                .Mapping = mapping,
                                .Column = mark,
                                .Object = Detail::ObjectOf<T>::Type()});
        else
            fields.Field(name, value);
    }

    template <auto Get, auto Set, class T>
    static void MarkProperty(FieldVisitor& fields, std::string_view name, T* owner, ColumnMappingType mapping,
                             const ColumnMark& mark) {
        using Value = std::remove_cvref_t<std::invoke_result_t<decltype(Get), T&>>;
        if (auto* marks = dynamic_cast<MarkVisitor*>(&fields))
            marks->VisitMember({.Name = name,
                                .Address = owner,
                                .Fields = &FieldTypeOf<Value>(),
                                .Mapping = mapping,
                                .Column = mark,
                                .Object = Detail::ObjectOf<Value>::Type(),
                                .Property = &Detail::PropertyOf<Get, Set, T>()});
    }
};

} // namespace Brindle::TabularData
