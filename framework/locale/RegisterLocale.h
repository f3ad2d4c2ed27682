/*
 * Declares the registration with two registries, whose classes are merely named, so including this
 * stays cheap.
 */
#pragma once

namespace Engine {
class ComponentRegistry;
class DataAssetRegistry;
} // namespace Engine

namespace Brindle::Locale {

void RegisterLocale(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets);

} // namespace Brindle::Locale
