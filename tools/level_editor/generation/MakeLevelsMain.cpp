// Makes a language's levels and word sets from its word lists and a curve, without a window.

#include "tools/level_editor/generation/Campaign.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/utils/Format.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <cstdio>

using namespace Lexmoor;
using namespace Lexmoor::LevelEditor;

namespace {

const auto kCampaignCurve = DictionariesFolder() / "campaignCurve.json";

constexpr std::string_view kFileEnding = "_bundle_data.json";

// The paths are relative, so the program must run in the folder that holds `assets`.
void MakeLevels(std::string_view language, const std::string& tab, const std::filesystem::path& curveFile,
                bool isMending) {
    WordFreqDictionary dictionary;
    // The language comes first: the generator is built on the loaded dictionary, and the file
    // names below need its table name.
    std::puts(dictionary.OnLanguageChanged(WordFreqDictionary::LanguageId(language)).c_str());
    CampaignGenerator generator(dictionary, CampaignCurve::Read(curveFile, language),
                                DifficultyHelper(DictionariesFolder()));
    const std::string languageFiles = "assets/levels/" + dictionary.Language().TableName() + "_";
    const std::string levels = languageFiles + tab + std::string(kFileEnding);
    // The language's other tables are handed to the generator to avoid. The table being made is
    // left out, or a second run would shun its own earlier result. generic_string gives forward
    // slashes on Windows too, which the comparison of prefixes needs.
    for (const auto& entry : std::filesystem::directory_iterator("assets/levels"))
        if (const std::string file = entry.path().generic_string();
            file.starts_with(languageFiles) && file.ends_with(kFileEnding) && file != levels)
            generator.Avoid(SectionData::FromRows(ReadTextFile(file)));
    if (isMending) {
        const SectionData old = SectionData::FromRows(ReadTextFile(levels));
        // With 120 old levels and a curve that ends at 100, writing the new table would drop 20;
        // this stops before anything is written.
        if (old.Count() > generator.LastLevel())
            throw InvalidOperationException(Format("{0} has {1} levels, and {2} only {3}: the others would be lost",
                                                   levels, old.Count(), curveFile.string(), generator.LastLevel()));
        generator.Keep(old);
    }
    while (!generator.IsDone())
        generator.AddLevel();

    // The file is written only when all levels are done, so a throw from AddLevel leaves the old
    // one untouched.
    WriteWholeFile(levels, generator.Table().ToRows());
    dictionary.ExportDictionary();
    std::printf("%d levels are in %s\n", generator.Table().Count(), levels.c_str());
}

} // namespace

int main(int argc, char** argv) {
    std::vector<std::string> arguments(argv + 1, argv + argc);
    // Taken out first, so that the flag may stand anywhere and the count below sees only the
    // language, or the language, tab and curve file.
    const bool isMending = std::erase(arguments, "--mend") > 0;
    if ((arguments.size() != 1 && arguments.size() != 3) || arguments[0].starts_with('-')) {
        std::fputs("tools/makers/make_levels --help says how it is called\n", stderr);
        return 2;
    }
    // Failures end in exit code 1 with their message on stderr; a wrong call has already returned
    // 2.
    try {
        if (arguments.size() == 3)
            MakeLevels(arguments[0], arguments[1], arguments[2], isMending);
        else
            MakeLevels(arguments[0], "levels", kCampaignCurve, isMending);
        return 0;
    } catch (...) {
        std::fprintf(stderr, "%s\n", MessageOf(std::current_exception()).c_str());
        return 1;
    }
}
