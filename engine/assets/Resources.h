#pragma once

// Content by path, without extension, and by kind:
//
//     auto picture = Resources::Load<Sprite>("icons/coin");          // assets/icons/coin.png or .svg
//     auto popup = Resources::Load<Template>("popups/offer");        // assets/popups/offer.template
//
// The folders in front may be left out: "ConfirmationPopup" finds assets/kit/popups/ConfirmationPopup.template. Where
// that fits two files, it is an error.
//
// What is missing reads as none, unless it is required. The same path gives the same object for as long as somebody
// holds it.

#include "engine/base/Asset.h"
#include "engine/base/Task.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Engine {

class Resources {
public:
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return std::dynamic_pointer_cast<T>(Load(typeid(T), path));
    }
    /// For what ships with the game: a missing asset is an `InvalidOperationException` that names it.
    template <class T>
    static std::shared_ptr<T> Require(std::string_view path) {
        auto asset = Load<T>(path);
        if (!asset)
            RaiseMissing(typeid(T), path);
        return asset;
    }
    template <class T>
    static Task<std::shared_ptr<T>> LoadAsync(std::string path) {
        const std::shared_ptr<Asset> asset = co_await LoadAsync(typeid(T), std::move(path));
        co_return std::dynamic_pointer_cast<T>(asset);
    }
    static std::shared_ptr<Asset> Load(const std::type_info& type, std::string_view path);
    static Task<std::shared_ptr<Asset>> LoadAsync(const std::type_info& type, std::string path);

    /// Makes assets of one kind from the bytes of a file; none when the bytes are damaged.
    using Maker = std::function<std::shared_ptr<Asset>(const std::string& path, std::string bytes)>;
    template <class T>
    static void AddKind(std::vector<std::string> extensions, Maker make) {
        AddKind(typeid(T), std::move(extensions), std::move(make));
    }
    static void AddKind(const std::type_info& type, std::vector<std::string> extensions, Maker make);

    /// Serves `asset` under the path from now on, in front of any file.
    static void Override(const std::string& path, std::shared_ptr<Asset> asset);

    /// Frees what nobody but the cache holds.
    static void FreeUnused();

private:
    [[noreturn]] static void RaiseMissing(const std::type_info& type, std::string_view path);
};

} // namespace Engine
