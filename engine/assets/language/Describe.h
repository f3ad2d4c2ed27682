#pragma once

// The pages of a reference for those who write templates: what a component or data asset takes, and its defaults.

#include <string>
#include <string_view>

namespace Engine {

class EngineObject;

/// One line per field and operation. `object` is a fresh one; describing it changes its fields.
std::string Describe(std::string_view name, EngineObject& object);

/// All registered components and data assets, or the one with this name; empty when there is none.
std::string DescribeClasses(const std::string& name = {});

} // namespace Engine
