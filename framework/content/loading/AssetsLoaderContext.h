#pragma once

#include "framework/content/catalogs/ContentSystem.h"
#include "framework/content/loading/IAssetsLoader.h"

#include <list>

namespace Brindle::ContentAssets {

/// Holds one handle for each key object.
class AssetsLoaderContext : public EngineObject, public IAssetLoaderContext {
public:
    AssetsLoaderContext(std::string contextName, ContentSystem& content)
        : _contextName(std::move(contextName)), _content(content) {}

    bool ContainsHandleKey(const ContentKey& key) const { return _loadAssetHandles.contains(key); }

    using IAssetsLoader::Instantiate;
    Task<Ref<SceneObject>> Instantiate(ContentKey key, InstantiationParameters parameters,
                                       CancellationToken token) override;
    std::shared_ptr<AssetHandleBase> FindOrCreateHandle(const ContentKey& key, const HandleType& type) override;
    void Release() override;

private:
    void OnHandleReleased(const ContentKey& key) { _loadAssetHandles.erase(key); }

    std::string _contextName;
    ContentSystem& _content;
    std::map<ContentKey, std::shared_ptr<AssetHandleBase>> _loadAssetHandles;
};

/// Contexts live as long as it does.
class AssetsLoaderContextManager {
public:
    static constexpr const char* GlobalDefaultContextName = "_global";
    static constexpr const char* AnonymousContextName = "_anonymous";

    explicit AssetsLoaderContextManager(ContentSystem& content)
        : DefaultManagedContext(GlobalDefaultContextName, content), _content(content) {}

    AssetsLoaderContext DefaultManagedContext;

    /// A new one at each call without a name.
    AssetsLoaderContext& GetOrCreateContext(const std::string& contextName);
    /// The default one, the named ones, the others.
    std::vector<AssetsLoaderContext*> Contexts();
    /// False when another context holds the key, too.
    bool ValidateUniqueKey(const ContentKey& key, const AssetsLoaderContext& context,
                           AssetsLoaderContext*& duplicatedContext);

private:
    ContentSystem& _content;
    std::map<std::string, AssetsLoaderContext> _namedContexts;
    std::list<AssetsLoaderContext> _anonymousContexts;
};

/// On each instance: it holds the load that the instance was made of.
class ContentAssetInstanceController : public Component {
public:
    LoadedContent Content;

    void OnDestroy() override { Content = {}; }
};

} // namespace Brindle::ContentAssets
