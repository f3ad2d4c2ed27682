#pragma once

// The classes of data assets by the names that files use. Once `LoginSettings` is listed (Registry.h),
// `assets/settings/login.asset` can hold `LoginSettings { retries: 3 }`; `Resources::Load<LoginSettings>` gives the
// one that everybody shares, and `CopyOf(*settings)` a private copy.

#include "engine/base/Asset.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

namespace Engine {

class DataAssetRegistry {
public:
    static DataAssetRegistry& Current();

    template <class T>
    void Add(const std::string& name) {
        Add(name, Class{typeid(T), []() -> std::shared_ptr<DataAsset> { return std::make_shared<T>(); }});
    }

    /// A new one with its defaults; none for an unknown name.
    std::shared_ptr<DataAsset> Make(std::string_view name) const;
    /// Empty when the class is listed nowhere.
    std::string_view NameOf(const DataAsset& asset) const;
    std::vector<std::string> Names() const;

private:
    struct Class {
        std::type_index type;
        std::shared_ptr<DataAsset> (*make)();
    };

    /// Refuses a name that another class has.
    void Add(const std::string& name, Class added);

    std::map<std::string, Class, std::less<>> _classes;
};

/// A copy with fields of its own. Assets that the fields name are shared, those written in place are copied too.
std::shared_ptr<DataAsset> CopyOf(const DataAsset& original);

template <class T>
std::shared_ptr<T> CopyOf(const T& original) {
    return std::dynamic_pointer_cast<T>(CopyOf(static_cast<const DataAsset&>(original)));
}

} // namespace Engine
