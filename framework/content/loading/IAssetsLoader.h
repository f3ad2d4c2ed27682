#pragma once

// Assets by key:
//
//     const auto snow = co_await loader.Load<Sprite>(KeyOf("snow"), token);
//     if (snow->Succeeded())
//         _image->SetSprite(snow->Asset());
//     snow->Release();                         // a failed one too, or its key object goes on failing
//
//     co_await loader.Instantiate(KeyOf("winter_banner"), &Object(), token);

#include "framework/content/loading/AssetHandle.h"

namespace Brindle::ContentAssets {

struct InstantiationParameters {
    struct Pose {
        Vector3 Position;
        float Rotation = 0;
    };

    Ref<SceneObject> Parent;
    Engine::Placement Placement = Placement::KeepLocal;
    /// In the world; in place of the template's.
    std::optional<Pose> WorldPose = {};
};

class IAssetsLoader {
public:
    virtual ~IAssetsLoader() = default;

    /// A failed load gives its handle, too. Raises when the key object is loaded as another type already.
    template <class T>
    Task<HandleOf<T>> Load(ContentKey key, CancellationToken token) {
        const HandleOf<T> handle = Acquire<T>(key);
        co_await AssetHandleBase::Wait(handle, token);
        co_return handle;
    }
    template <class T>
    HandleOf<T> Load(const ContentKey& key, Callback<const HandleOf<T>&> completed) {
        const HandleOf<T> handle = Acquire<T>(key);
        AssetHandleBase::Wait(handle, {}).Then([handle, completed](const Task<>& load) {
            if (load.IsCompleted())
                Guard([&] { completed(handle); });
        });
        return handle;
    }

    /// A copy of a template, which keeps its bundles until it is destroyed. None when it fails, is cancelled, or its
    /// parent has gone.
    virtual Task<Ref<SceneObject>> Instantiate(ContentKey key, InstantiationParameters parameters,
                                               CancellationToken token) = 0;
    /// The template keeps its place in the world.
    Task<Ref<SceneObject>> Instantiate(ContentKey key, SceneObject* parent, CancellationToken token) {
        return Instantiate(std::move(key), InstantiationParameters{parent, Placement::KeepWorld}, std::move(token));
    }
    Task<Ref<SceneObject>> Instantiate(ContentKey key, Vector3 position, float rotation, SceneObject* parent,
                                       CancellationToken token) {
        return Instantiate(std::move(key), {parent, Placement::KeepLocal, {{position, rotation}}}, std::move(token));
    }

    /// What `Load` stands on.
    struct HandleType {
        const std::type_info& AssetType;
        const std::type_info& Class;
        std::shared_ptr<AssetHandleBase> (*Make)(ContentKey, std::string primaryKey, const Task<LoadedContent>&);
    };
    virtual std::shared_ptr<AssetHandleBase> FindOrCreateHandle(const ContentKey& key, const HandleType& type) = 0;

private:
    template <class T>
    HandleOf<T> Acquire(const ContentKey& key) {
        const auto make = [](ContentKey key, std::string primaryKey, const Task<LoadedContent>& operation) {
            return std::shared_ptr<AssetHandleBase>(
                std::make_shared<AssetHandle<T>>(std::move(key), std::move(primaryKey), operation));
        };
        return std::static_pointer_cast<AssetHandle<T>>(
            FindOrCreateHandle(key, {typeid(T), typeid(AssetHandle<T>), make}));
    }
};

/// What a screen or feature has loaded, to be dropped together.
class IAssetLoaderContext : public IAssetsLoader {
public:
    /// Releases all its handles. Its instances stay, and it can be used again.
    virtual void Release() = 0;
};

} // namespace Brindle::ContentAssets
