#pragma once

// What names an asset of the catalogs: "snow", or "icons[coin]" for a sprite of an atlas. Templates and JSON hold keys
// as plain texts.

#include "framework/Forward.h"
#include "framework/core/json/JsonSerializer.h"

#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>

namespace Brindle::ContentAssets {

class IContentKey {
public:
    virtual ~IContentKey() = default;

    virtual const std::string& RuntimeKey() const = 0;
    virtual bool RuntimeKeyIsValid() const = 0;
};

/// Loader contexts tell keys apart as objects, not by their texts.
using ContentKey = std::shared_ptr<const IContentKey>;

/// A key as it is written.
class AssetReference : public IContentKey {
public:
    explicit AssetReference(std::string assetId = {}) : _assetId(std::move(assetId)) {}

    const std::string& RuntimeKey() const override { return _assetId; }
    bool RuntimeKeyIsValid() const override { return !_assetId.empty(); }

    std::string& SavedValue() { return _assetId; }

private:
    std::string _assetId;
};

/// The key of a template whose root has a `T`.
template <class T>
class ComponentReference : public AssetReference {
public:
    using AssetReference::AssetReference;

    bool ValidateAsset(const Object* object) const {
        const auto* root = As<const SceneObject>(object);
        return root && root->Get<T>();
    }
    /// A path alone proves nothing.
    bool ValidateAsset(std::string_view) const { return false; }
};

/// A key that knows its parts.
class AssetIdentifier : public IContentKey {
public:
    explicit AssetIdentifier(std::string_view name = {}) { SetName(name); }

    /// With the sub-object.
    const std::string& Name() const { return _key; }
    std::string_view AssetName() const;
    std::string_view SubObjectName() const;
    bool HasSubobject() const { return !SubObjectName().empty(); }
    bool IsEmpty() const { return AssetName().empty(); }

    /// A text without brackets leaves the sub-object as it is.
    void SetName(std::string_view text);
    void ClearData() { _key.clear(); }

    const std::string& RuntimeKey() const override { return _key; }
    bool RuntimeKeyIsValid() const override { return !IsEmpty(); }

    std::string& SavedValue() { return _key; }
    void AfterRead() { SetName(std::exchange(_key, {})); }

private:
    std::string _key;
};

/// Takes a text or null, and nothing else. Every serializer has it.
class AssetIdentifierJsonConverter : public Json::JsonConverter {
public:
    bool CanConvert(const std::type_info& type) const override { return type == typeid(AssetIdentifier); }
    void ReadJson(const Json::JsonToken& token, void* value, const Json::JsonSerializer& serializer) const override;
    Json::JsonToken WriteJson(const void* value, const Json::JsonSerializer& serializer) const override;
};

inline ContentKey KeyOf(std::string text) { return std::make_shared<AssetReference>(std::move(text)); }

namespace ContentExtensions {
inline bool IsNullOrEmpty(const IContentKey* key) { return !key || !key->RuntimeKeyIsValid(); }
} // namespace ContentExtensions

} // namespace Brindle::ContentAssets
