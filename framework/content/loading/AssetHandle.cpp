/*
 * Shares one running or finished load among several holders by a count, and gives it up, raising
 * `HandleReleased` once, when the count runs out or release is forced.
 */
#include "framework/content/loading/AssetHandle.h"

#include "framework/content/catalogs/ContentSystem.h"
#include "framework/runtime/platform/TaskExtensions.h"

namespace Brindle::ContentAssets {

AssetHandleBase::AssetHandleBase(ContentKey key, std::string primaryKey, const Task<LoadedContent>& operation)
    : _key(std::move(key)), _primaryKey(std::move(primaryKey)), _operation(operation) {}

AssetHandleBase::~AssetHandleBase() = default;

std::shared_ptr<Asset> AssetHandleBase::Loaded() const {
    return _operation && _operation->IsCompleted() ? _operation->Result().Asset : nullptr;
}

void AssetHandleBase::Release() {
    if (--_refCount < 1)
        ForceRelease();
}

void AssetHandleBase::ForceRelease() {
    _refCount = 0;
    // Emptied before the event is raised, so a second release, or one from inside a listener,
    // finds nothing and raises nothing.
    if (std::exchange(_operation, std::nullopt))
        HandleReleased(ContentKey(_key)); // the context may have been the last to hold this
}

Task<> AssetHandleBase::Wait(std::shared_ptr<AssetHandleBase> handle, CancellationToken token) {
    try {
        co_await WithCancellation(*handle->_operation, token);
    } catch (const TaskCancelledException&) {
        // Unlike `Release`, this keeps the load when the count falls to 0: of two loads (count 1),
        // one cancelled leaves 0, and the other still waits.
        if (handle->_refCount > 0)
            --handle->_refCount;
        else
            handle->Release();
        throw;
    }
}

std::string AssetHandleBase::ToString() const {
    return _key->RuntimeKey() + (_primaryKey.empty() ? "" : " [$" + _primaryKey + "]");
}

} // namespace Brindle::ContentAssets
