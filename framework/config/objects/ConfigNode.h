#pragma once

// Configs that write themselves: by their own fields, or by a plain object inside them, which programs without the
// engine's assets can read, too.

#include "framework/config/objects/PlainObject.h"
#include "framework/config/objects/SerializedConfig.h"
#include "framework/config/objects/Tabular.h"

#include <string>
#include <string_view>

namespace Brindle::GameData {

class ConfigNode : public BaseConfig {
public:
    virtual void Deserialize(std::string_view text, DataFormatEnum format) = 0;
    virtual DataFormatEnum Serialize(std::string& text) = 0;
    virtual void Overwrite(std::string_view text, DataFormatEnum format) = 0;
};

class SimpleConfigNode : public ConfigNode {
public:
    void Deserialize(std::string_view text, DataFormatEnum) override { ReadFieldJson(*this, text); }
    DataFormatEnum Serialize(std::string& text) override;
    void Overwrite(std::string_view text, DataFormatEnum format) override { Deserialize(text, format); }
};

/// Writes plain objects in a form that needs no engine.
class IStandaloneSerializerService {
public:
    virtual ~IStandaloneSerializerService() = default;

    virtual std::string Serialize(const PlainObject& object, DataFormatEnum format) const = 0;
    /// Fills a new object of the class that the text must name.
    virtual void Deserialize(const PlainObject& object, std::string_view text, DataFormatEnum format) const = 0;
    /// An object of the class that the text names.
    virtual PlainObject DeserializeWeak(std::string_view text, DataFormatEnum format) const = 0;

    template <class T>
    std::shared_ptr<T> Deserialize(std::string_view text, DataFormatEnum format) const {
        auto object = std::make_shared<T>();
        Deserialize(PlainObject(object), text, format);
        return object;
    }
};

/// Plain objects by reference: their identifiers are saved, they themselves are found again after loading.
class SharedConfigList {
public:
    virtual ~SharedConfigList() = default;

    const std::vector<std::string>& Identifiers() const { return _identifiers; }
    void AddIdentifier(std::string identifier) { _identifiers.push_back(std::move(identifier)); }
    void ClearIdentifiers() { _identifiers.clear(); }
    /// Raises an `InvalidOperationException` for an object of another class.
    virtual void AddWeak(const PlainObject& object) = 0;

    void VisitFields(FieldVisitor& fields);

protected:
    [[noreturn]] static void RaiseWrongType(const PlainObject& object, const std::type_info& expected);

private:
    std::vector<std::string> _identifiers;
};

template <class T>
class ListSharedConfig : public SharedConfigList {
public:
    std::vector<std::shared_ptr<T>> Configs;

    void AddWeak(const PlainObject& object) override {
        if (const auto config = object.As<T>())
            Configs.push_back(config);
        else
            RaiseWrongType(object, typeid(T));
    }
};

/// The lists of shared configs among an object's fields, in their order.
std::vector<SharedConfigList*> GetSharedLists(const PlainObject& object);

/// A list of nodes that also stands, as plain objects, in a field of its owner's plain object.
class ISharedNodeList {
public:
    virtual ~ISharedNodeList() = default;
    /// Raises an `InvalidOperationException` when the container has no list of that name that fits.
    virtual void DumpNodeItemsInShared(const std::string& fieldName, const PlainObject& container) const = 0;
    /// The field of the owner's plain object. Empty when the owner's class forgot to name it.
    std::string SharedContainerName;
};

/// What doesn't depend on the plain object's class.
class BaseSharedConfigNode : public ConfigNode {
public:
    /// The catalog's label for such configs.
    static constexpr const char* Label = "shared";

    DataFormatEnum Serialize(std::string& text) override;
    void OnPrepareAllData() override { DumpAllLists(); }
    void DumpAllLists();

    virtual PlainObject Plain() const = 0;
    virtual DataFormatEnum DataFormat() const { return DataFormatEnum::Binary; }

protected:
    /// The way back of `DumpAllLists`: the node's lists learn whom the plain object's name.
    void TakeListedIdentifiers();
    static const IStandaloneSerializerService& Serializer();
};

template <class T>
class SharedConfigNode : public BaseSharedConfigNode {
public:
    using SharedConfig = T;

    std::shared_ptr<T> Config = std::make_shared<T>();

    const std::shared_ptr<T>& Unwrap() const { return Config; }
    PlainObject Plain() const override { return Config; }

    /// Only once.
    void Deserialize(std::string_view text, DataFormatEnum format) override {
        if (_isInflated)
            throw InvalidOperationException("Already inflated");
        Overwrite(text, format);
    }
    void Overwrite(std::string_view text, DataFormatEnum format) override {
        Config = Serializer().Deserialize<T>(text, format);
        _isInflated = true;
        TakeListedIdentifiers();
    }

    void VisitFields(FieldVisitor& fields) override {
        TabularData::Tabular::Table(fields, "Config", *Config); // the object may have tables of its own
        BaseConfig::VisitFields(fields);
    }

private:
    bool _isInflated = false;
};

/// Fills the list `fieldName` of a plain object. `fill` is false for one that takes other items, and for none.
void FillSharedList(const PlainObject& container, const std::string& fieldName, const std::type_info& itemType,
                    const std::function<bool(SharedConfigList* list)>& fill);

/// `ListSharedConfigNode<ItemNode> Items{"Items"};` keeps the list "Items" of the plain object.
template <class TItemNode>
class ListSharedConfigNode : public ListBaseConfig<TItemNode>, public ISharedNodeList {
public:
    explicit ListSharedConfigNode(std::string sharedContainerName = {}) {
        SharedContainerName = std::move(sharedContainerName);
    }

    void DumpNodeItemsInShared(const std::string& fieldName, const PlainObject& container) const override {
        using Item = typename TItemNode::SharedConfig;
        FillSharedList(container, fieldName, typeid(Item), [&](SharedConfigList* field) {
            auto* list = dynamic_cast<ListSharedConfig<Item>*>(field);
            if (!list)
                return false;
            list->Configs.clear();
            list->ClearIdentifiers();
            for (const auto& node : this->Configs) {
                if (!node)
                    continue;
                node->DumpAllLists(); // nobody else prepares what lies deeper
                list->Configs.push_back(node->Config);
                list->AddIdentifier(node->Identifier);
            }
            return true;
        });
    }
};

} // namespace Brindle::GameData
