#pragma once

// References that configurations hold as a bare text: to items that a service looks up by id, and to assets by path.
//
//     using TutorialReference = IdentifiedItemReference<TutorialItem, ITutorialItems>;
//     config.Tutorial.Get()->Start();

#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"

#include <compare>
#include <memory>
#include <string>

namespace Engine {
class Sound;
class Sprite;
class Template;
class TextAsset;
class Texture;
} // namespace Engine

namespace Brindle::Utils {

class IIdentifiedItem {
public:
    virtual ~IIdentifiedItem() = default;
    virtual std::string GetId() const = 0;
};

template <class T>
class IIdentifiedItemProvider {
public:
    virtual ~IIdentifiedItemProvider() = default;
    /// None for an unknown id.
    virtual std::shared_ptr<T> Load(const std::string& id) = 0;
};

/// `P` is the service that knows the items.
template <class T, class P>
class IdentifiedItemReference {
public:
    IdentifiedItemReference() = default;
    explicit IdentifiedItemReference(std::string id) : _id(std::move(id)) {}
    explicit IdentifiedItemReference(const T* item) : _id(item ? item->GetId() : "") {}

    const std::string& Id() const { return _id; }
    bool IsEmpty() const { return _id.empty(); }

    /// Asks the provider until it has the item.
    const std::shared_ptr<T>& Get() const {
        if (!_cachedItem || _cachedId != _id) {
            auto* provider = FindService<P>();
            _cachedItem = provider ? provider->Load(_id) : nullptr;
            _cachedId = _id;
        }
        return _cachedItem;
    }
    void ClearCached() { _cachedItem = nullptr; }

    std::string& SavedValue() { return _id; }
    void AfterRead() { ClearCached(); }

    bool operator==(const IdentifiedItemReference& other) const { return _id == other._id; }

private:
    std::string _id;
    mutable std::shared_ptr<T> _cachedItem;
    mutable std::string _cachedId; // a table may change the id
};

} // namespace Brindle::Utils

namespace Brindle::GameData {

/// An asset of the built-in resources.
template <class T>
class EngineObjectReference {
public:
    std::string Path;

    EngineObjectReference() = default;
    explicit EngineObjectReference(std::string path) : Path(std::move(path)) {}

    bool IsEmpty() const { return Path.empty(); }
    /// None when there is no such asset.
    std::shared_ptr<T> Get() const { return IsEmpty() ? nullptr : Resources::Load<T>(Path); }

    std::string& SavedValue() { return Path; }

    template <class U>
    bool operator==(const EngineObjectReference<U>& other) const {
        return Path == other.Path;
    }
};

/// Keeps the asset in memory once it was asked for.
template <class T>
class CachedEngineObjectReference : public EngineObjectReference<T> {
public:
    using EngineObjectReference<T>::EngineObjectReference;

    const std::shared_ptr<T>& Get() const {
        if (!_reference || _path != this->Path) {
            _reference = EngineObjectReference<T>::Get();
            _path = this->Path;
        }
        return _reference;
    }
    void AfterRead() { _reference = nullptr; }

private:
    mutable std::shared_ptr<T> _reference;
    mutable std::string _path; // a table may change the reference's
};

using DataAssetReference = CachedEngineObjectReference<DataAsset>;
using GameEngineObjectReference = EngineObjectReference<Template>;
using AudioClipReference = EngineObjectReference<Sound>;
using SpriteReference = EngineObjectReference<Sprite>;
using TextAssetReference = EngineObjectReference<TextAsset>;
using Texture2DReference = EngineObjectReference<Texture>;

struct EngineObjectReferenceUtils {
    /// What follows the last "Resources/", without extension; false when there is none.
    static bool TryStripResourcesPath(const std::string& fullPath, std::string& strippedPath) {
        constexpr std::string_view kFolder = "Resources/";
        const size_t at = fullPath.rfind(kFolder);
        if (at == std::string::npos)
            return false;
        strippedPath = fullPath.substr(at + kFolder.size());
        const size_t dot = strippedPath.rfind('.');
        if (dot != std::string::npos && strippedPath.find('/', dot) == std::string::npos)
            strippedPath.resize(dot);
        return true;
    }
};

} // namespace Brindle::GameData
