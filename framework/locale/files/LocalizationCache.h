#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/files/ILocalizationCache.h"

#include "engine/base/Object.h"

namespace Brindle::Locale {

class ILocalizationRepository;

/// One folder with a subfolder per environment.
class LocalizationCache : public Object, public ILocalizationCache, public Dependency::IInjectable {
public:
    enum class CacheMode {
        /// Keeps what was downloaded, from one run to the next.
        Cache,
        /// The texts that ship with the game, the same for all environments. Nothing changes them.
        Bundled,
        /// An empty folder of its own for each run.
        Volatile,
    };

    static constexpr const char* DirectoryName = "localization";

    explicit LocalizationCache(CacheMode mode, ILocalizationRepository* repository = nullptr)
        : _mode(mode), _repository(repository) {}
    void InjectMembers(Dependency::Injector& injector) override;

    const std::string& CachePath() const;
    bool IsCacheEditable() const { return _mode != CacheMode::Bundled; }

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
    std::string FindPath() const;
    std::string FolderOf(EnvironmentType environment) const;
    void Purge(EnvironmentType environment, const LocalizationVersionFile& version);

    CacheMode _mode;
    ILocalizationRepository* _repository;
    mutable std::string _cachePath;
};

} // namespace Brindle::Locale
