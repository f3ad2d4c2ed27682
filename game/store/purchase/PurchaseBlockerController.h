#pragma once

#include "game/store/purchase/GameStorePurchaseHandler.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// Covers everything while one purchase runs, then gives way to what tells its end.
class PurchaseBlockerController : public Component {
public:
    void Init(GameStorePurchaseHandler& handler, const StoreItem& item, GameStoreTrackingSource source,
              PurchaseCallbacks callbacks);

private:
    void OnGranted(const StoreItem& item);
    void Fail(const std::string& title, const std::string& message);
    void Close();

    PurchaseCallbacks _callbacks;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
