#pragma once

// Gives components and data assets the names that files use. Each module lists its own in its `Register.cpp`:
//
//     void RegisterShop(Registry& registry) {
//         registry.Add<OfferPopup>("OfferPopup");
//         registry.Add<ShopInstaller>("ShopInstaller");
//     }
//
// A name that another class has already is an `InvalidOperationException`.

#include "engine/assets/DataAssets.h"
#include "engine/scene/ComponentType.h"

#include <concepts>
#include <string>

namespace Engine {

class Registry {
public:
    static Registry& Current() {
        static Registry registry;
        return registry;
    }

    template <class T>
    void Add(const std::string& name) {
        if constexpr (std::derived_from<T, DataAsset>)
            DataAssetRegistry::Current().Add<T>(name);
        else
            ComponentRegistry::Current().Add<T>(name);
    }
};

} // namespace Engine
