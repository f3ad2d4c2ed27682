#include "framework/core/io/PathsManager.h"
#include "framework/locale/files/LanguageDataFile.h"
#include "framework/locale/files/LocalizationCache.h"
#include "framework/locale/files/LocalizationVersionFile.h"
#include "framework/locale/table/Localization.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Locale;

TEST(PackagedTexts, LoadInEveryLanguage) {
    PathsManager::Init();
    const LocalizationCache bundled(LocalizationCache::CacheMode::Bundled);
    for (const auto& [language, day] : {std::pair("en", "day"), {"es", "día"}, {"de", "Tag"}, {"ar", "يوم"}}) {
        Localization table;
        for (const LanguageDataFile& file : bundled.LoadLanguageDataFiles(EnvironmentType::Production, language))
            file.Load(table);
        EXPECT_EQ(table.Get("timeUtils.Day"), day) << language;
    }
}
