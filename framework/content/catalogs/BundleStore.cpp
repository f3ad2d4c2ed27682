/*
 * Gets catalog bundles from memory, the cache or the server, in that order. Open tries each source
 * in turn; Download sends a Transfer, or joins one under way, and CheckAndStore verifies and
 * caches what it brings. Reading, hashing and unpacking run on the background file queue with a
 * copy of the cache object. The maps of running downloads and open bundles share one id, made of
 * hash and name.
 */
#include "framework/content/catalogs/BundleStore.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/bundles/AssetBundle.h"
#include "framework/core/utils/CryptographyUtils.h"

#include "engine/assets/Background.h"

namespace Brindle::ContentAssets {
namespace {

using AssetBundlesClient::AssetBundle;

constexpr float kLongestTransfer = 24 * 60 * 60; // a slow line may take its time
constexpr float kLongestStall = 30;              // a dead one is noticed by this

/// The cache also has the bundles of the configuration, whose names may be the same.
std::string CacheNameOf(const CatalogBundle& bundle) { return "catalog:" + bundle.Name; }

// The same name with another hash is another bundle. Catalog hashes have 64 characters, so hash
// and name can't run into each other.
std::string IdOf(const CatalogBundle& bundle) { return bundle.Sha256 + bundle.Name; }

/// None unless the bytes are the ones that the catalog describes.
BundleStore::Bundle OpenChecked(const CatalogBundle& bundle, std::string_view bytes) {
    // The size is compared first, which saves hashing bytes of the wrong length. The hash is
    // compared as text, and the catalog keeps it in lower case.
    if (std::ssize(bytes) != bundle.Size || CryptographyUtils::SHA256(bytes) != bundle.Sha256)
        return nullptr;
    auto files = AssetBundle::Unpack(bytes);
    return files ? std::make_shared<AssetBundle>(std::move(*files)) : nullptr;
}

} // namespace

Transfer::Transfer(Network::IHttpClient& client, const std::string& url) : Transfer(client, url, {}) {}

// The callback holds copies of the completion and the address, not of this object, so a Transfer
// can be copied or moved while the request runs.
Transfer::Transfer(Network::IHttpClient& client, const std::string& url, const TaskCompletion<std::string>& answer)
    : _body(answer.GetTask()) {
    // Checked before anything is sent. The comparison is case-sensitive.
    if (!url.starts_with("http://") && !url.starts_with("https://"))
        throw ArgumentException("'" + url + "' is no http or https address.");
    Network::HttpRequest request{.Url = url, .Timeout = kLongestTransfer, .ActivityTimeout = kLongestStall};
    request.SetAcceptCompressed(false); // progress counts the bytes that the catalog has counted
    _connection = client.Send(request, [answer, url](const Network::HttpResponse& response) {
        if (response.StatusCode == Network::HttpStatus::kSuccess)
            answer.TrySetResult(response.Body);
        else
            answer.TrySetException(std::make_exception_ptr(RemoteProviderException(
                "Failed downloading " + url + ": " + std::to_string(response.StatusCode) + " " + response.Error.Msg)));
    });
}

std::int64_t Transfer::DownloadedBytes() const { return _connection ? _connection->DownloadedBytes() : 0; }

bool BundleStore::IsCached(const CatalogBundle& bundle) const {
    return _cache.Contains(CacheNameOf(bundle), bundle.Sha256);
}

std::int64_t BundleStore::DownloadedBytes(const CatalogBundle& bundle) const {
    if (const auto running = _downloads.find(IdOf(bundle)); running != _downloads.end())
        return std::min(running->second.Request.DownloadedBytes(), bundle.Size);
    // A finished download has left the map, so it counts in full if the cache took it and as 0 if
    // not.
    return IsCached(bundle) ? bundle.Size : 0;
}

Task<BundleStore::Bundle> BundleStore::Download(CatalogBundle bundle) {
    const std::string id = IdOf(bundle);
    auto running = _downloads.find(id);
    if (running == _downloads.end()) {
        const Transfer request(_client, bundle.InternalId);
        running = _downloads.emplace(id, RunningDownload{request, CheckAndStore(bundle, request.Body())}).first;
    }
    // A copy, because the entry and its iterator may be gone by the time the wait ends.
    const Task<Bundle> result = running->second.Result;
    // Before anybody hears of the end, so that they can try again.
    result.Then([self = Ref(this)](const Task<Bundle>&) {
        // The store may have gone before the download ended. Every finished entry is erased,
        // failed ones too, so the next call starts a new request.
        if (self)
            std::erase_if(self->_downloads, [](const auto& entry) { return entry.second.Result.IsOver(); });
    });
    co_return co_await result;
}

Task<BundleStore::Bundle> BundleStore::CheckAndStore(CatalogBundle bundle, Task<std::string> body) {
    // A failed transfer throws here, before any bytes are checked.
    co_await body;
    const Task<Bundle> opening = Background::Files().Run([cache = _cache, bundle, bytes = body.Result()] {
        Bundle opened = OpenChecked(bundle, bytes);
        // The result of storing is ignored: the caller gets the bundle even if the cache couldn't
        // take it.
        if (opened)
            cache.Store(CacheNameOf(bundle), bundle.Sha256, bytes);
        return opened;
    });
    const Bundle opened = co_await opening;
    if (!opened)
        throw InvalidDataException(bundle.InternalId + " is not the bundle that the catalog describes.");
    co_return opened;
}

Task<BundleStore::Bundle> BundleStore::Open(CatalogBundle bundle) {
    const std::string id = IdOf(bundle);
    // Only a weak reference is kept, so a bundle leaves memory with its last holder.
    Bundle opened = _open[id].lock();
    if (!opened && IsCached(bundle)) {
        const Task<Bundle> reading = Background::Files().Run([cache = _cache, bundle] {
            Bundle read = OpenChecked(bundle, cache.Read(CacheNameOf(bundle), bundle.Sha256).value_or(""));
            // A damaged copy is cleared, and the null result leads on to the download below.
            if (!read)
                cache.ClearAllCachedVersions(CacheNameOf(bundle));
            return read;
        });
        opened = co_await reading;
    }
    if (!opened)
        opened = co_await Download(bundle);
    // Looked up again because others may have run during the waits. Of two callers that read the
    // cache together, the second to finish drops its own copy.
    if (Bundle first = _open[id].lock()) // who asked at the same time shares its assets
        co_return first;
    _open[id] = opened;
    co_return opened;
}

Task<bool> BundleStore::Remove(std::vector<CatalogBundle> bundles) const {
    return Background::Files().Run([cache = _cache, bundles = std::move(bundles)] {
        bool isGone = true;
        // The &= doesn't short-circuit, so the remaining bundles are still cleared after one
        // fails.
        for (const CatalogBundle& bundle : bundles)
            isGone &= cache.ClearAllCachedVersions(CacheNameOf(bundle));
        return isGone;
    });
}

void BundleStore::RemoveUnusedFor(std::chrono::seconds time) const {
    Background::Files().Run([cache = _cache, time] {
        cache.RemoveUnusedFor(time);
        return Nothing();
    });
}

} // namespace Brindle::ContentAssets
