/*
 * Remembers the contexts of open purchases in one JSON object that maps a product's name to an
 * array, oldest first. Each operation first loads the object if it isn't in memory, then works on
 * the array, and changes are written back as the whole object. Add appends, Remove takes from the
 * front and RemoveLatest from the back.
 */
#include "framework/purchase/PurchaseContextStorage.h"

#include "framework/core/logging/Log.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::Purchase {

void PurchaseContextStorage::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_storage, Storage::VolatileTag);
}

Task<> PurchaseContextStorage::Load(CancellationToken cancellation) {
    // Read from the storage only until an object is there. While nothing is found, the next
    // operation asks again.
    if (_productContexts)
        co_return;
    try {
        const std::optional<JsonToken> stored = co_await _storage->LoadAsync(StorageKey, cancellation);
        if (stored && stored->is_object())
            _productContexts = std::make_shared<JsonToken>(*stored);
    } catch (const std::exception& e) {
        Log::e("PurchaseContextStorage", std::string("could not recover product contexts: ") + e.what());
    }
}

PurchaseContextStorage::JsonToken* PurchaseContextStorage::QueueOf(const ProductId& productId) const {
    if (!_productContexts)
        return nullptr;
    const auto queue = _productContexts->find(productId.Name);
    // An empty array counts as no queue, so callers may use front() and erase an entry without
    // checking. The pointer leads into the shared object and is good only until that changes.
    return queue == _productContexts->end() || !queue->is_array() || queue->empty() ? nullptr : &*queue;
}

Task<PurchaseContext> PurchaseContextStorage::Get(ProductId productId, CancellationToken cancellation) {
    co_await Load(cancellation);
    const JsonToken* queue = QueueOf(productId);
    // A copy, so the caller's context outlives a later Remove.
    co_return !queue || queue->front().is_null() ? nullptr : std::make_shared<const JsonToken>(queue->front());
}

Task<> PurchaseContextStorage::Add(ProductId productId, PurchaseContext context, CancellationToken cancellation) {
    co_await Load(cancellation);
    if (!_productContexts)
        _productContexts = std::make_shared<JsonToken>(JsonToken::object());
    JsonToken& queue = (*_productContexts)[productId.Name];
    if (!queue.is_array())
        queue = JsonToken::array();
    // A purchase without context still takes a place, as a JSON null, or later contexts would go
    // to the wrong purchase. After adding A, none and C the queue is [A, null, C]; Remove leaves
    // [null, C], and Get then gives none instead of C.
    queue.push_back(context ? *context : JsonToken());
    co_await _storage->SaveAsync(StorageKey, *_productContexts, cancellation);
}

Task<bool> PurchaseContextStorage::Remove(ProductId productId, CancellationToken cancellation) {
    return Remove(std::move(productId), false, std::move(cancellation));
}

Task<bool> PurchaseContextStorage::RemoveLatest(ProductId productId, CancellationToken cancellation) {
    return Remove(std::move(productId), true, std::move(cancellation));
}

Task<bool> PurchaseContextStorage::Remove(ProductId productId, bool isLatest, CancellationToken cancellation) {
    co_await Load(cancellation);
    JsonToken* queue = QueueOf(productId);
    if (!queue)
        co_return false;
    // Looked up after the last suspension, so the queue can't have changed in between. The last
    // entry may leave an empty array behind, which QueueOf treats as none.
    queue->erase(isLatest ? queue->end() - 1 : queue->begin());
    co_await _storage->SaveAsync(StorageKey, *_productContexts, cancellation);
    co_return true;
}

} // namespace Brindle::Purchase
