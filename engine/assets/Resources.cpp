/*
 * Turns a type and a path into a shared asset. Find looks in the cache, then asks the type's
 * AssetKind which file the path means, and looks again under the path that the kind gives back.
 * Only when both looks fail is a file read, made into an asset and stored by Keep. Load puts the
 * current AssetSource in front of all this, while LoadAsync reads the file in the background and
 * has to look into the cache again afterwards.
 */
#include "engine/assets/Resources.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/AssetSource.h"
#include "engine/assets/Background.h"
#include "engine/assets/language/Faults.h"
#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/base/TypeName.h"

#include <map>
#include <utility>

namespace Engine {
namespace {

/// What was loaded, by kind and path. Main thread only.
class Cache {
public:
    using Key = std::pair<const AssetKind*, std::string>;

    static Cache& Current() {
        // Never destroyed, so the cache releases no assets during static destruction at exit.
        static auto& cache = *new Cache;
        const Application& application = Application::Current();
        // The same path may mean another file once a folder changes, so loaded assets are dropped
        // here. Overrides are bound to no file and stay.
        if (cache._game != application.packagedFolder || cache._framework != application.frameworkFolder) {
            cache._game = application.packagedFolder;
            cache._framework = application.frameworkFolder;
            cache.loaded.clear();
        }
        return cache;
    }

    std::shared_ptr<Asset> Find(const Key& key) const {
        // The order matters: an override hides a loaded asset with the same key.
        for (const auto* assets : {&overrides, &loaded})
            if (const auto found = assets->find(key); found != assets->end())
                return found->second;
        return nullptr;
    }

    std::map<Key, std::shared_ptr<Asset>> loaded;
    std::map<Key, std::shared_ptr<Asset>> overrides;

private:
    std::filesystem::path _game;
    std::filesystem::path _framework;
};

// Failures are logged but not stored, so the next load of the path tries again.
std::shared_ptr<Asset> Keep(const Cache::Key& key, const std::filesystem::path& file, std::shared_ptr<Asset> asset) {
    if (!asset) {
        Console::Error("'" + file.string() + "' can't be read or is damaged.");
        return nullptr;
    }
    // "icons/coin" gives "coin". Without a slash, rfind returns npos, and npos + 1 wraps to 0,
    // which keeps the whole path.
    asset->SetName(key.second.substr(key.second.rfind('/') + 1));
    // Whatever was made of the same file meanwhile stays the one that everybody shares.
    return Cache::Current().loaded.try_emplace(key, std::move(asset)).first->second;
}

std::shared_ptr<Asset> Make(const Cache::Key& key, const std::filesystem::path& file,
                            std::optional<std::string> bytes) {
    const AssetSource::Scope package(nullptr); // what everybody shares takes nothing from a bundle
    std::shared_ptr<Asset> asset;
    if (bytes)
        Guard([&] { asset = key.first->make(key.second, std::move(*bytes)); });
    return Keep(key, file, std::move(asset));
}

/// An asset that somebody has loaded, or where it lies. Neither when there is none.
struct Found {
    Cache::Key key;
    std::shared_ptr<Asset> known;
    std::filesystem::path file;
};

Found Find(const std::type_info& type, std::string_view path) {
    Cache::Key key{&AssetKind::Of(type), path};
    // This first look also serves overrides whose path has no file at all.
    if (auto known = Cache::Current().Find(key))
        return {.key = std::move(key), .known = std::move(known), .file = {}};
    auto place = key.first->Find(path);
    if (!place)
        return {};
    // Keying by the found path lets a shortened path and the full one share one object.
    key.second = std::move(place->path);
    auto known = Cache::Current().Find(key);
    return {.key = std::move(key), .known = std::move(known), .file = std::move(place->file)};
}

} // namespace

std::shared_ptr<AssetSource>& AssetSource::Slot() {
    static std::shared_ptr<AssetSource> current;
    return current;
}

std::shared_ptr<Asset> Resources::Load(const std::type_info& type, std::string_view path) {
    if (const auto source = AssetSource::Current())
        if (auto own = source->Find(type, path))
            return own;
    const auto [key, known, file] = Find(type, path);
    // Covers a cache hit and a path without a file; in the second case `known` is null, which is
    // the answer too.
    if (known || file.empty())
        return known;
    return key.first->makeUnread ? Keep(key, file, key.first->makeUnread(file)) : Make(key, file, ReadWholeFile(file));
}

Task<std::shared_ptr<Asset>> Resources::LoadAsync(const std::type_info& type, std::string path) {
    const Found found = Find(type, path);
    if (found.known || found.file.empty())
        co_return found.known;
    const Cache::Key& key = found.key;
    auto bytes = co_await Background::Files().Run([file = found.file] { return ReadWholeFile(file); });
    // Another load may have finished the same asset during the wait; making it again would be
    // wasted work.
    if (auto known = Cache::Current().Find(key))
        co_return known;
    // Unreadable files skip this branch, so that Make passes a null asset to Keep and the error is
    // logged.
    if (bytes && key.first->makeAsync)
        co_return Keep(key, found.file, co_await key.first->makeAsync(key.second, std::move(*bytes)));
    co_return Make(key, found.file, std::move(bytes));
}

void Resources::RaiseMissing(const std::type_info& type, std::string_view path) {
    throw InvalidOperationException("There is no " + ShortTypeName(type) + " '" + std::string(path) + "'" +
                                    DidYouMean(std::string(path), AssetKind::Of(type).Paths()));
}

void Resources::AddKind(const std::type_info& type, std::vector<std::string> extensions, Maker make) {
    AssetKind::Add(type, {std::move(extensions), std::move(make)});
}

void Resources::Override(const std::string& path, std::shared_ptr<Asset> asset) {
    // The kind follows from the asset's dynamic type, not from the static type Asset. The path is
    // stored as given, without a search for a file.
    const Asset& served = *asset;
    const Cache::Key key{&AssetKind::Of(typeid(served)), path};
    Cache::Current().overrides.insert_or_assign(key, std::move(asset));
}

void Resources::FreeUnused() {
    // An asset that goes may have held others.
    while (std::erase_if(Cache::Current().loaded, [](const auto& entry) { return entry.second.use_count() == 1; }) > 0)
        continue;
}

} // namespace Engine
