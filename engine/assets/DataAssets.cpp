/*
 * Keeps the classes of data assets by name, and makes and copies assets through that registry.
 * CopyOf looks up the name of the original's class, makes a new asset with defaults and copies the
 * fields over it, so only registered classes can be copied.
 */
#include "engine/assets/DataAssets.h"

#include "engine/assets/SceneList.h"
#include "engine/base/Exception.h"
#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {
namespace {

class AssetCopies : public CloneMap {
public:
    EngineObject* Find(EngineObject* original) const override { return original; }

    /// Only an asset without a name was written in place.
    std::shared_ptr<DataAsset> FindAsset(const std::shared_ptr<DataAsset>& original) const override {
        // CopyOf comes back here for the fields of the inner asset, so assets nested in place are
        // copied at every level.
        return original && original->Name().empty() ? CopyOf(*original) : original;
    }
};

} // namespace

DataAssetRegistry& DataAssetRegistry::Current() {
    static auto& registry = []() -> DataAssetRegistry& {
        auto& made = *new DataAssetRegistry;
        made.Add<SceneList>("SceneList");
        return made;
    }();
    return registry;
}

void DataAssetRegistry::Add(const std::string& name, Class added) {
    // try_emplace leaves an existing entry alone and returns it, so adding the same class twice
    // under one name does nothing, and only another type throws.
    if (_classes.try_emplace(name, added).first->second.type != added.type)
        throw InvalidOperationException("Two data assets are registered as '" + name + "'.");
}

std::shared_ptr<DataAsset> DataAssetRegistry::Make(std::string_view name) const {
    const auto found = _classes.find(name);
    return found == _classes.end() ? nullptr : found->second.make();
}

std::string_view DataAssetRegistry::NameOf(const DataAsset& asset) const {
    // Compares the dynamic type, so an unregistered subclass is not taken for its base. A class
    // with two names gets the one that sorts first.
    const auto found = std::find_if(_classes.begin(), _classes.end(),
                                    [&](const auto& entry) { return entry.second.type == typeid(asset); });
    return found == _classes.end() ? std::string_view() : found->first;
}

std::vector<std::string> DataAssetRegistry::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, entry] : _classes)
        names.push_back(name);
    return names;
}

std::shared_ptr<DataAsset> CopyOf(const DataAsset& original) {
    const auto& registry = DataAssetRegistry::Current();
    const auto copy = registry.Make(registry.NameOf(original));
    if (!copy)
        throw InvalidOperationException(ShortTypeName(typeid(original)) + " is no registered data asset.");
    copy->SetName(original.Name());
    CopyFields(*copy, original, AssetCopies());
    return copy;
}

} // namespace Engine
