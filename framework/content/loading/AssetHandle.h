#pragma once

// One load of an asset by key. Releasing it lets go of the asset and its bundles; whoever still shows the asset keeps
// it.

#include "framework/content/ContentKeys.h"

#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <optional>

namespace Brindle::ContentAssets {

struct LoadedContent;

class AssetHandleBase {
public:
    AssetHandleBase(ContentKey key, std::string primaryKey, const Task<LoadedContent>& operation);
    virtual ~AssetHandleBase();

    const ContentKey& Key() const { return _key; }
    /// Empty for a key that no catalog knows.
    const std::string& PrimaryKey() const { return _primaryKey; }
    /// The load is over and well, and the handle not released.
    virtual bool Succeeded() const = 0;

    /// The loads after the first. So after two loads, the first release already lets go.
    int RefCount() const { return _refCount; }
    void Retain() { ++_refCount; }
    void Release();
    void ForceRelease();
    Event<const ContentKey&> HandleReleased;

    std::string ToString() const;

protected:
    std::shared_ptr<Engine::Asset> Loaded() const;

private:
    friend class IAssetsLoader;

    /// Until the load is over. Cancelling takes back this one load, and leaves others their wait.
    static Task<> Wait(std::shared_ptr<AssetHandleBase> handle, CancellationToken token);

    ContentKey _key;
    std::string _primaryKey;
    std::optional<Task<LoadedContent>> _operation; // none once released
    int _refCount = 0;
};

template <class T>
class AssetHandle : public AssetHandleBase {
public:
    using AssetHandleBase::AssetHandleBase;

    /// None unless it has succeeded.
    std::shared_ptr<T> Asset() const { return std::dynamic_pointer_cast<T>(Loaded()); }
    bool Succeeded() const override { return Asset() != nullptr; }
};

template <class T>
using HandleOf = std::shared_ptr<AssetHandle<T>>;

} // namespace Brindle::ContentAssets
