#pragma once

// Content that doesn't lie in the package: a bundle. While one of its assets is made, `Resources::Load` asks the source
// before the package, so that a template or sprite finds what came with it.

#include "engine/base/Asset.h"

#include <memory>
#include <string_view>
#include <typeinfo>
#include <utility>

namespace Engine {

class AssetSource {
public:
    virtual ~AssetSource() = default;

    /// None when the source doesn't have it.
    virtual std::shared_ptr<Asset> Find(const std::type_info& type, std::string_view path) = 0;

    /// The one whose asset is being made; none for the package.
    static const std::shared_ptr<AssetSource>& Current() { return Slot(); }

    /// Makes a source the current one for as long as it lives.
    class Scope {
    public:
        explicit Scope(std::shared_ptr<AssetSource> source) : _outer(std::exchange(Slot(), std::move(source))) {}
        ~Scope() { Slot() = std::move(_outer); }
        Scope(const Scope&) = delete;

    private:
        std::shared_ptr<AssetSource> _outer;
    };

private:
    static std::shared_ptr<AssetSource>& Slot();
};

} // namespace Engine
