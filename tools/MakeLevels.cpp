// Makes a language's levels and word sets from its word lists and a curve, without a window.

#include "tools/level_editor/generation/Campaign.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/core/utils/CryptographyUtils.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <cstdio>

using namespace Lexmoor;
using namespace Lexmoor::LevelEditor;

namespace {

constexpr const char* kHelp = R"(make_levels LANGUAGE [--mend | TAB CURVE_FILE]

Run in the repository's root. Replaces the built-in levels of a language (en, es, de) and its word sets. The same
word lists and curve give the same levels. Without TAB: the campaign, after Dictionaries/campaignCurve.json.
--mend replaces only the campaign's levels with a word that is no longer for boards.
)";

const auto kCampaignCurve = std::filesystem::path(kDictionariesFolder) / "campaignCurve.json";

// The language is set first, because the generator reads this dictionary and the file names use
// its table name. The files are written only after the last level is made, so an exception before
// then leaves the old ones as they were.
void MakeLevels(std::string_view language, const std::string& tab, const std::filesystem::path& curveFile,
                bool isMending = false) {
    WordFreqDictionary dictionary;
    std::puts(dictionary.OnLanguageChanged(WordFreqDictionary::LanguageId(language)).c_str());
    CampaignGenerator generator(dictionary, CampaignCurve::Read(curveFile, language),
                                DifficultyHelper(kDictionariesFolder));
    const std::string name = "assets/levels/" + dictionary.Language().TableName() + "_" + tab;
    // The old rows must be read before the loop, since the same path is written over below.
    if (isMending)
        generator.Keep(SectionData::FromRows(ReadTextFile(name + "_bundle_data.json")));
    while (!generator.IsDone())
        generator.AddLevel();

    // One string is both written and hashed, so the hash file matches the bytes of the bundle.
    // Another call for the hash would rest on both giving the same text.
    const std::string rows = generator.Table().ToRows();
    WriteWholeFile(name + "_bundle_data.json", rows);
    WriteWholeFile(name + "_bundle_hash.txt", CryptographyUtils::SHA256(rows));
    dictionary.ExportDictionary();
    std::printf("%d levels are in %s_bundle_data.json\n", generator.Table().Count(), name.c_str());
}

} // namespace

int main(int argc, char** argv) {
    const bool isMending = argc == 3 && std::string_view(argv[2]) == "--mend";
    // The program's name counts too: 2 is a language alone, 4 adds TAB and CURVE_FILE, and 3
    // passes only with --mend. With no argument the first half is already true, so argv[1] is not
    // read. A leading dash, as in --help, also ends here.
    if ((argc != 2 && argc != 4 && !isMending) || argv[1][0] == '-') {
        std::fputs(kHelp, stderr);
        return 2;
    }
    try {
        if (argc == 4)
            MakeLevels(argv[1], argv[2], argv[3]);
        else
            MakeLevels(argv[1], "levels", kCampaignCurve, isMending);
        return 0;
    } catch (...) {
        std::fprintf(stderr, "%s\n", MessageOf(std::current_exception()).c_str());
        return 1;
    }
}
