#pragma once

#include "framework/dependency/Instance.h"

#include "engine/base/Asset.h"
#include "engine/base/TypeName.h"

namespace Brindle::Dependency {

/// An object's type, and its name when it is an asset; for logs and reports.
template <class T>
std::string Describe(const T& object) {
    const std::string& type = TypeName(TypeOf(object));
    const auto* asset = As<const Asset>(&object);
    return asset && !asset->Name().empty() ? asset->Name() + " (" + type + ")" : type;
}

} // namespace Brindle::Dependency
