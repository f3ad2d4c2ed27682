/*
 * Finds the configs and config lists in a collection by visiting its fields, and uses the finds to
 * swap, copy or write them. A find holds the address of a field inside the collection, so it is of
 * use only while the collection lives and the field stays where it is. Fields are changed through
 * their type's own copy function, with a clone map that supplies the new config. Lists change
 * through their own operations, which can refuse a config of the wrong type.
 */
#include "framework/config/objects/BaseConfig.h"

#include "framework/config/objects/FieldWalk.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"

#include "engine/assets/DataAssets.h"

#include <algorithm>

namespace Brindle::GameData {
namespace {

struct FoundConfigs {
    std::vector<ConfigField> Configs;
    std::vector<ConfigListField> Lists;
};

FoundConfigs Search(BaseConfigsCollection& collection) {
    FoundConfigs found;
    FieldWalk walk([&](std::string_view name, void* value, const FieldType& type) {
        // A walk that ignores what it is shown, so looking into a field adds no finds of its own.
        FieldWalk nothing([](auto&&...) {});
        // Lists are tested first and never count as single configs. Any other field is recorded
        // only if it holds a config now and isn't declared as a plain ConfigPtr, so an empty field
        // isn't found and a found Value is never null.
        if (auto* list = Finder<BaseConfigList>::In(value, type))
            found.Lists.push_back({std::string(name), list});
        else if (const auto config = std::dynamic_pointer_cast<BaseConfig>(LookAt(value, type, nothing));
                 config && type.type != typeid(ConfigPtr))
            found.Configs.push_back({std::string(name), config, value, type});
    });
    collection.VisitFields(walk);
    return found;
}

/// Makes copying a field onto itself change what it holds.
class Replacement : public CloneMap {
public:
    // Keeps only a reference, so the config has to outlive this object. In Set both live through
    // the one copy call.
    explicit Replacement(const ConfigPtr& config) : _config(config) {}
    EngineObject* Find(EngineObject* original) const override { return original; }
    // The asset that is asked for doesn't matter: the answer is the new config, while other engine
    // objects map to themselves.
    std::shared_ptr<DataAsset> FindAsset(const std::shared_ptr<DataAsset>&) const override { return _config; }

private:
    const ConfigPtr& _config;
};

} // namespace

// A config of a type that the field can't hold leaves it empty after the copy. Then the Value from
// the search is put back and the result is false. Null is a valid request: it empties the field
// and gives true.
bool ConfigField::Set(const ConfigPtr& config) const {
    Type.copy(Address, Address, Replacement(config));
    if (!config || !Type.isEmpty(Address))
        return true;
    Type.copy(Address, Address, Replacement(Value));
    return false;
}

std::vector<ConfigField> BaseConfigsCollection::GetConfigFields() { return Search(*this).Configs; }

std::vector<ConfigListField> BaseConfigsCollection::GetConfigsListFields() { return Search(*this).Lists; }

void BaseConfigsCollection::ReassignConfigVariables(const std::function<ConfigPtr(const ConfigPtr&)>& find) {
    for (const ConfigField& field : GetConfigFields()) {
        // The reference stays valid after the swap because the find still shares ownership of the
        // old config.
        const std::string& identifier = field.Value->Identifier;
        const ConfigPtr config = find(field.Value);
        // Fields before this one have already been switched when this throws.
        if (!config)
            throw InvalidOperationException("Config with id " + identifier + " not found in the final configs");
        if (config != field.Value && !field.Set(config))
            Log::e("GameConfig", "The field " + field.Name + " can't hold the new config " + identifier);
    }
}

void BaseConfigsCollection::InstantiateAllConfigs() {
    // One search serves both loops, and it is done before any field changes.
    const FoundConfigs found = Search(*this);
    for (const ConfigField& field : found.Configs) {
        const ConfigPtr copy = CopyConfig(*field.Value);
        field.Set(copy);
        // Goes on into the copy, so nested configs are copied too: if A holds B, the field gets a
        // copy of A, and that copy then gets its own copy of B.
        copy->InstantiateAllConfigs();
    }
    for (const ConfigListField& field : found.Lists)
        field.List->CloneItems();
}

std::string BaseConfig::StructuredDocumentName() const {
    std::string name = "structured-" + Identifier;
    // Keeps slashes out of the name: "shop/offers" becomes "structured-shop_offers".
    std::ranges::replace(name, '/', '_');
    return name;
}

void BaseConfig::BeforeWrite() {
    // The identifiers are derived from the items, so they are brought up to date just before they
    // are written.
    for (const ConfigListField& field : GetConfigsListFields())
        field.List->UpdateElementsIdentifiers();
}

void BaseConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("_dateModified", DateModified);
    fields.Field("_identifier", Identifier);
}

ConfigPtr CopyConfig(const BaseConfig& config) { return CopyOf(config); }

void BaseConfigList::UpdateElementsIdentifiers() {
    _elementsIdentifiers.clear();
    // Null and unnamed items are skipped, so the identifiers can be fewer than the items and their
    // positions needn't match: a, null, b gives a, b.
    for (const ConfigPtr& config : CastedConfigs())
        if (config && !config->Identifier.empty())
            _elementsIdentifiers.push_back(config->Identifier);
}

std::vector<ConfigPtr> BaseConfigList::CastedConfigs() const {
    std::vector<ConfigPtr> configs(Count());
    for (size_t i = 0; i < configs.size(); ++i)
        configs[i] = At(i);
    return configs;
}

void BaseConfigList::Add(const ConfigPtr& config) {
    // Putting at the index Count() appends.
    if (!Put(Count(), config))
        Log::e(Format("Error adding a sub config {0} to list {1} because of incorrect type",
                      config ? config->Identifier : "", Identifier));
}

void BaseConfigList::Replace(size_t index, const ConfigPtr& config) {
    // Checked here because Put at Count() would append instead of replacing.
    if (index >= Count())
        throw ArgumentException("The list " + Identifier + " has no config " + std::to_string(index));
    if (!Put(index, config))
        Log::e(Format("Error replacing a sub config {0} to list {1} because of incorrect type",
                      config ? config->Identifier : "", Identifier));
}

void BaseConfigList::Remove(const ConfigPtr& config) {
    // Looks for the same object, not for an equal identifier, and removes only the first
    // occurrence. Null removes nothing.
    const auto configs = CastedConfigs();
    if (const auto found = std::ranges::find(configs, config); config && found != configs.end())
        Erase(static_cast<size_t>(found - configs.begin()));
}

void BaseConfigList::CloneItems() {
    // These pointers keep the originals alive once the list is cleared. Null items aren't carried
    // over, so later items move up.
    const auto originals = CastedConfigs();
    Clear();
    for (const ConfigPtr& original : originals)
        if (original)
            Add(CopyConfig(*original));
}

void BaseConfigList::VisitFields(FieldVisitor& fields) {
    // When the visitor is the finder with which Search recognises lists, meeting this object is
    // all it needs, and the fields are not visited.
    if (Finder<BaseConfigList>::Meets(fields, this))
        return;
    fields.Field("_identifier", Identifier);
    fields.Field("_elementsIdentifiers", _elementsIdentifiers);
}

} // namespace Brindle::GameData
