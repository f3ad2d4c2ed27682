#include "framework/core/io/PathsManager.h"
#include "framework/locale/LocalizationSettings.h"
#include "framework/locale/RegisterLocale.h"
#include "framework/locale/files/LanguageDataFile.h"
#include "framework/locale/files/LocalizationCache.h"
#include "framework/locale/files/LocalizationVersionFile.h"
#include "framework/locale/table/Localization.h"

#include "engine/assets/DataAssets.h"
#include "engine/scene/ComponentType.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Locale;

TEST(PackagedTexts, LoadInEveryLanguageAndEnvironment) {
    PathsManager::Init();
    RegisterLocale(ComponentRegistry::Current(), DataAssetRegistry::Current());
    const auto settings = Dependency::BuildTimeSettings::Load<LocalizationSettings>();
    LocalizationRepository repository({}, {}, settings->environmentsData);
    const LocalizationCache bundled(LocalizationCache::CacheMode::Bundled, &repository);
    for (const EnvironmentType environment : repository.AvailableEnvironments()) {
        for (const auto& [language, day] : {std::pair("en", "day"), {"es", "día"}, {"de", "Tag"}, {"ar", "يوم"}}) {
            Localization table;
            for (const LanguageDataFile& file : bundled.LoadLanguageDataFiles(environment, language))
                file.Load(table);
            EXPECT_EQ(table.Get("timeUtils.Day"), day) << language;
        }
    }
}
