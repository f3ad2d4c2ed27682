#pragma once

// Data assets in the template language: one per file, or written in place where a field wants one.

#include "engine/assets/language/Syntax.h"
#include "engine/base/Asset.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

std::shared_ptr<Asset> ParseDataAsset(const std::string& path, const std::string& text);

/// Raises an error for an unknown class; other faults are collected.
std::shared_ptr<DataAsset> MakeDataAsset(std::string_view className, const std::vector<Statement>& fields, int line,
                                         Faults& faults);

} // namespace Engine
