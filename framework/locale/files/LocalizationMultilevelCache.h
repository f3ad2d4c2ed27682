/*
 * Declares a cache made of two others, which it refers to but doesn't own. They come either from
 * the constructor or from `InjectMembers`, and one of these has to happen before any other call,
 * because the methods use both pointers without a check.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/files/ILocalizationCache.h"

#include "engine/base/Object.h"

namespace Brindle::Locale {

class LocalizationCache;

/// What was downloaded, and behind it what ships with the game.
class LocalizationMultilevelCache : public Object, public ILocalizationCache, public Dependency::IInjectable {
public:
    // The tags tell apart two dependencies of the same type, so the bindings must use the same
    // ones.
    static constexpr const char* CacheTag = "cached_localizations";
    static constexpr const char* BundledTag = "bundled_localizations";

    LocalizationMultilevelCache() = default;
    // Both caches must outlive this object, since only their addresses are kept.
    LocalizationMultilevelCache(LocalizationCache& cached, LocalizationCache& bundled)
        : _cached(&cached), _bundled(&bundled) {}
    void InjectMembers(Dependency::Injector& injector) override;

    // Affects `_cached` only, like the updates and the deletion below.
    void Clear() override;
    std::optional<LocalizationVersionFile> LoadVersion(EnvironmentType environment) const override;
    std::vector<LanguageDataFile> LoadLanguageDataFiles(EnvironmentType environment,
                                                        const std::string& language) const override;
    std::optional<LanguageDataFile> LoadLanguageDataFile(EnvironmentType environment,
                                                         const std::string& fileName) const override;
    bool UpdateVersion(EnvironmentType environment, const LocalizationVersionFile& remote) override;
    bool UpdateLanguageData(EnvironmentType environment, const LanguageDataFile& file) override;
    void DeleteAllLanguageData(EnvironmentType environment, const std::string& language) override;

private:
    // Null after default construction, until `InjectMembers` fills them.
    LocalizationCache* _cached = nullptr;
    LocalizationCache* _bundled = nullptr;
};

} // namespace Brindle::Locale
