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
    for (const auto& [language, retry] :
         {std::pair("en", "Retry"), {"es", "Reintentar"}, {"de", "Erneut versuchen"}, {"ar", "إعادة المحاولة"}}) {
        Localization table;
        for (const LanguageDataFile& file : bundled.LoadLanguageDataFiles(EnvironmentType::Production, language))
            file.Load(table);
        EXPECT_EQ(table.Get("game_errors.retry_button"), retry) << language;
    }
}
