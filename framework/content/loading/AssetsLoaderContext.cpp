/*
 * Loads assets and template copies for a context, and keeps the contexts themselves. A typed load
 * gets one stored handle per key, retained at each further request and taken out of the map when
 * it is released. Instantiating stores no handle: the copy carries its loaded content in a
 * component. The manager finds named contexts again by name and can look for a key that another
 * context holds.
 */
#include "framework/content/loading/AssetsLoaderContext.h"

#include "framework/runtime/platform/TaskExtensions.h"

#include "engine/assets/Template.h"

namespace Brindle::ContentAssets {
namespace {

SceneObject& Place(Template& original, const InstantiationParameters& parameters) {
    SceneObject& instance = original.Instantiate(parameters.Parent);
    Transform& transform = instance.GetTransform();
    if (parameters.Placement == Placement::KeepWorld)
        transform.SetWorldPlacement(original.Root().GetTransform().GetWorldPlacement());
    // Comes last, so a given pose wins over the template's world placement.
    if (parameters.WorldPose) {
        transform.SetPosition(parameters.WorldPose->Position);
        transform.SetAngle(parameters.WorldPose->Rotation);
    }
    return instance;
}

} // namespace

std::shared_ptr<AssetHandleBase> AssetsLoaderContext::FindOrCreateHandle(const ContentKey& key,
                                                                         const HandleType& type) {
    if (!key)
        throw ArgumentNullException("key");
    const std::string& text = key->RuntimeKey();
    if (const auto stored = _loadAssetHandles.find(key); stored != _loadAssetHandles.end()) {
        AssetHandleBase& handle = *stored->second;
        // `Acquire` casts the result to its handle type without a check, so a handle of another
        // class must be turned down here.
        if (typeid(handle) != type.Class)
            throw InvalidOperationException("Incompatible handles of type '" + ShortTypeName(typeid(handle)) +
                                            "' and '" + ShortTypeName(type.Class) + "' for key `" + text + "`.");
        handle.Retain();
        return stored->second;
    }
    const auto locations = _content.Locate(text);
    auto handle =
        type.Make(key, locations.empty() ? "" : locations[0].PrimaryKey, _content.LoadAsset(text, type.AssetType));
    handle->HandleReleased.Add(Bind<&AssetsLoaderContext::OnHandleReleased>(this));
    // Stored while the load may still be running, so a second request for the key joins it rather
    // than starting another.
    _loadAssetHandles[key] = handle;
    return handle;
}

Task<Ref<SceneObject>> AssetsLoaderContext::Instantiate(ContentKey key, InstantiationParameters parameters,
                                                        CancellationToken token) {
    if (!key)
        throw ArgumentNullException("key");
    LoadedContent content;
    try {
        content = co_await WithCancellation(_content.LoadAsset(key->RuntimeKey(), typeid(Template)), token);
    } catch (const TaskCancelledException&) {
        co_return nullptr;
    }
    auto* original = As<Template>(content.Asset.get());
    // Tested after the wait, as the parent can go while the template loads.
    if (!original || parameters.Parent.IsDestroyed() || (parameters.Parent && parameters.Parent->IsDying()))
        co_return nullptr;
    SceneObject& instance = Place(*original, parameters);
    instance.Add<ContentAssetInstanceController>().Content = std::move(content);
    co_return &instance;
}

void AssetsLoaderContext::Release() {
    // The map is emptied before any handle is let go, so a listener that loads through this
    // context again can't disturb the loop.
    for (const auto& [key, handle] : std::exchange(_loadAssetHandles, {})) {
        // The handler erases by key, so left in place it could drop a handle stored anew in the
        // meantime.
        handle->HandleReleased.Remove(Bind<&AssetsLoaderContext::OnHandleReleased>(this));
        handle->ForceRelease();
    }
}

AssetsLoaderContext& AssetsLoaderContextManager::GetOrCreateContext(const std::string& contextName) {
    if (contextName.empty())
        return _anonymousContexts.emplace_back(AnonymousContextName, _content);
    // Neither a map nor a list moves its elements as it grows, so references given out earlier
    // stay valid.
    return _namedContexts.try_emplace(contextName, contextName, _content).first->second;
}

std::vector<AssetsLoaderContext*> AssetsLoaderContextManager::Contexts() {
    std::vector<AssetsLoaderContext*> contexts{&DefaultManagedContext};
    for (auto& [name, context] : _namedContexts)
        contexts.push_back(&context);
    for (AssetsLoaderContext& context : _anonymousContexts)
        contexts.push_back(&context);
    return contexts;
}

bool AssetsLoaderContextManager::ValidateUniqueKey(const ContentKey& key, const AssetsLoaderContext& context,
                                                   AssetsLoaderContext*& duplicatedContext) {
    const auto contexts = Contexts();
    const auto other = std::ranges::find_if(
        contexts, [&](const AssetsLoaderContext* one) { return one != &context && one->ContainsHandleKey(key); });
    // Written in both cases, so the caller's earlier value doesn't survive a search that finds
    // nothing.
    duplicatedContext = other == contexts.end() ? nullptr : *other;
    return !duplicatedContext;
}

} // namespace Brindle::ContentAssets
