#pragma once

// Configuration as a tree of data assets. A config holds others in its fields, and lists of them:
//
//     class ShopConfig : public BaseConfig {
//     public:
//         std::shared_ptr<OfferConfig> StarterOffer;
//         ListBaseConfig<ItemConfig> Items;
//
//         void VisitFields(FieldVisitor& fields) override {
//             fields.Field("_starterOffer", StarterOffer);
//             fields.Field("_items", Items);
//             BaseConfig::VisitFields(fields);
//         }
//     };
//
// Each config also travels alone, as a record without those that it holds (SerializedConfig.h). Its lists find their
// elements again by identifier, so every list and every element needs one of its own. Config classes are registered
// like all data assets: copies and records are made by their names.

#include "framework/Forward.h"

#include "engine/base/Asset.h"
#include "engine/base/Fields.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Brindle::GameData {

class BaseConfig;
class BaseConfigList;

using ConfigPtr = std::shared_ptr<BaseConfig>;

/// A field that holds a config. Good for as long as its owner stands where it is.
struct ConfigField {
    std::string Name;
    ConfigPtr Value;
    void* Address;
    const FieldType& Type;

    /// False, and nothing changed, when the field takes another class.
    bool Set(const ConfigPtr& config) const;
};

struct ConfigListField {
    std::string Name;
    BaseConfigList* List;
};

/// Whatever has configs in its fields. The own fields of a class come before those of its base.
class BaseConfigsCollection : public DataAsset {
public:
    /// The fields that are filled. One declared as a plain `BaseConfig` doesn't count.
    std::vector<ConfigField> GetConfigFields();
    std::vector<ConfigListField> GetConfigsListFields();

    /// Points each config field at what `find` gives for its config; none is an `InvalidOperationException`.
    void ReassignConfigVariables(const std::function<ConfigPtr(const ConfigPtr& config)>& find);
    /// Gives the collection copies of its own, down to the last field; elements of lists are copied as they are.
    void InstantiateAllConfigs();
};

class BaseConfig : public BaseConfigsCollection {
public:
    std::string Identifier;
    /// Unix seconds.
    std::int64_t DateModified = 0;

    /// How tools call it.
    virtual std::string ListNiceName() const { return Identifier; }
    /// Its name in the catalog: "structured-shop_offers" for "shop/offers".
    virtual std::string StructuredDocumentName() const;

    /// Runs once the whole tree is there.
    virtual void Init() {}
    /// Runs after records were loaded.
    virtual void OnPrepareAllData() {}

    void BeforeWrite() override;
    void VisitFields(FieldVisitor& fields) override;
};

/// A copy that shares nothing with the original but configs that have a file of their own.
ConfigPtr CopyConfig(const BaseConfig& config);

/// What all lists of configs have in common.
class BaseConfigList {
public:
    virtual ~BaseConfigList() = default;

    std::string Identifier;
    /// As of the last update. Elements without an identifier are left out.
    const std::vector<std::string>& ElementsIdentifiers() const { return _elementsIdentifiers; }
    void UpdateElementsIdentifiers();
    void SetElementsIdentifiers(std::vector<std::string> identifiers) { _elementsIdentifiers = std::move(identifiers); }

    virtual size_t Count() const = 0;
    virtual ConfigPtr At(size_t index) const = 0;
    virtual const std::type_info& GetInnerType() const = 0;
    std::vector<ConfigPtr> CastedConfigs() const;

    // A config of another class is logged and changes nothing.
    void Add(const ConfigPtr& config);
    /// Only one that is there: any other place is an `ArgumentException`.
    void Replace(size_t index, const ConfigPtr& config);
    /// The first occurrence.
    void Remove(const ConfigPtr& config);
    /// The identifiers stay until the next update.
    virtual void Clear() = 0;
    void CloneItems();

    virtual void VisitFields(FieldVisitor& fields);

protected:
    /// Appends at the end; false for another class.
    virtual bool Put(size_t index, const ConfigPtr& config) = 0;
    virtual void Erase(size_t index) = 0;

private:
    std::vector<std::string> _elementsIdentifiers;
};

template <class T>
class ListBaseConfig : public BaseConfigList {
public:
    std::vector<std::shared_ptr<T>> Configs;

    size_t Count() const override { return Configs.size(); }
    ConfigPtr At(size_t index) const override { return Configs.at(index); }
    const std::type_info& GetInnerType() const override { return typeid(T); }
    void Clear() override { Configs.clear(); }

    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_configs", Configs);
        BaseConfigList::VisitFields(fields);
    }

protected:
    bool Put(size_t index, const ConfigPtr& config) override {
        const auto casted = std::dynamic_pointer_cast<T>(config);
        if (casted && index == Configs.size())
            Configs.push_back(casted);
        else if (casted)
            Configs.at(index) = casted;
        return casted != nullptr;
    }
    void Erase(size_t index) override { Configs.erase(Configs.begin() + static_cast<std::ptrdiff_t>(index)); }
};

} // namespace Brindle::GameData
