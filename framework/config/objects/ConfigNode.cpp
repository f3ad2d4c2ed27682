/*
 * Carries content between config nodes and the plain objects inside them. On the way out, a node's
 * lists are dumped into the shared lists of its plain object, and the serializer then writes that
 * object alone. On the way back, the node's lists receive only identifiers, from which
 * `BaseGameConfig` finds the elements when it reconnects the tree. Both ways look up the shared
 * list by its field name.
 */
#include "framework/config/objects/ConfigNode.h"

#include "framework/config/objects/FieldWalk.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"

namespace Brindle::GameData {
DataFormatEnum SimpleConfigNode::Serialize(std::string& text) {
    text = WriteFieldJson(*this, JsonLayout::Compact,
                          [](const DataAsset& asset) { return As<const BaseConfig>(&asset) != nullptr; });
    return DataFormatEnum::Json;
}

// A `Finder` takes the pointer and sees no fields. Other visitors see the identifiers only; the
// objects in `Configs` aren't shown to them.
void SharedConfigList::VisitFields(FieldVisitor& fields) {
    if (!Finder<SharedConfigList>::Meets(fields, this))
        fields.Field("_identifiers", _identifiers);
}

void SharedConfigList::RaiseWrongType(const PlainObject& object, const std::type_info& expected) {
    throw InvalidOperationException(Format("Trying to add a config of type {0} to a {1}<{2}>",
                                           ShortTypeName(object.Type()), "ListSharedConfig", ShortTypeName(expected)));
}

// The pointers lead into the object itself and are good only while it lives.
std::vector<SharedConfigList*> GetSharedLists(const PlainObject& object) {
    std::vector<SharedConfigList*> lists;
    FieldWalk walk([&](std::string_view, void* value, const FieldType& type) {
        if (auto* list = Finder<SharedConfigList>::In(value, type))
            lists.push_back(list);
    });
    LookAt(object.Address(), object.Fields(), walk);
    return lists;
}

// `fill` is also called with null when the field of that name is no shared list, so it must check
// its argument. One exception thus covers both a field of another kind and a list of other items.
// The name to give is the one that the class passes in its `VisitFields`.
void FillSharedList(const PlainObject& container, const std::string& fieldName, const std::type_info& itemType,
                    const std::function<bool(SharedConfigList* list)>& fill) {
    const std::string& owner = ShortTypeName(container.Type());
    bool isFound = false;
    FieldWalk walk([&](std::string_view name, void* value, const FieldType& type) {
        if (name != fieldName)
            return;
        isFound = true;
        if (!fill(Finder<SharedConfigList>::In(value, type)))
            throw InvalidOperationException("Field " + owner + "." + fieldName + " is not a ListSharedConfig<" +
                                            ShortTypeName(itemType) + ">. Can't dump content");
    });
    LookAt(container.Address(), container.Fields(), walk);
    if (!isFound)
        throw InvalidOperationException("Invalid fieldName. Can't find a field named " + fieldName + " in " + owner);
}

// Looked up at each use, so the service has to be bound before a shared node is read or written,
// not before it is made.
const IStandaloneSerializerService& BaseSharedConfigNode::Serializer() {
    const auto* serializer = FindService<IStandaloneSerializerService>();
    if (!serializer)
        throw InvalidOperationException("Nobody writes plain configs: IStandaloneSerializerService isn't bound");
    return *serializer;
}

// The dump must come first: the serializer gets only the plain object and would otherwise write
// its lists as they were before the nodes changed.
DataFormatEnum BaseSharedConfigNode::Serialize(std::string& text) {
    DumpAllLists();
    text = Serializer().Serialize(Plain(), DataFormat());
    return DataFormat();
}

// If the plain object's list names "a" and "b", the node's list gets these two names, while its
// elements stay as they are. Item classes aren't checked in this direction, as identifiers look
// alike for all of them; `void` only fills the error text. Lists that name no container are passed
// over here, and `DumpAllLists` logs them.
void BaseSharedConfigNode::TakeListedIdentifiers() {
    for (const ConfigListField& field : GetConfigsListFields())
        if (const auto* list = dynamic_cast<const ISharedNodeList*>(field.List);
            list && !list->SharedContainerName.empty())
            FillSharedList(Plain(), list->SharedContainerName, typeid(void), [&](SharedConfigList* shared) {
                if (shared)
                    field.List->SetElementsIdentifiers(shared->Identifiers());
                return shared != nullptr;
            });
}

// A list that can't be dumped is logged and the rest go on, but a container name that matches no
// fitting field raises an exception. Each dumped node dumps its own lists in turn, so a node must
// not be reachable from its own lists.
void BaseSharedConfigNode::DumpAllLists() {
    for (const ConfigListField& field : GetConfigsListFields()) {
        const std::string& owner = ShortTypeName(typeid(*this));
        // `BaseConfigList` and `ISharedNodeList` are unrelated bases, so only a dynamic cast gets
        // from one to the other.
        const auto* list = dynamic_cast<const ISharedNodeList*>(field.List);
        if (!list)
            Log::e("ListBaseConfig " + field.Name + " in " + owner +
                   " is not of type ListSharedConfigNode. Cannot dump configs");
        else if (list->SharedContainerName.empty())
            Log::e("ListSharedConfig " + field.Name + " in " + owner +
                   " doesn't have the attribute ListSharedConfigOptionsAttribute. Cannot dump configs");
        else
            list->DumpNodeItemsInShared(list->SharedContainerName, Plain());
    }
}

} // namespace Brindle::GameData
