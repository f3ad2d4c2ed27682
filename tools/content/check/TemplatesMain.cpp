// tools/templates --help says what it does.

#include "game/bootstrap/RegisterGame.h"
#include "tools/content/check/ConfigCheck.h"
#include "tools/content/check/Unused.h"
#include "tools/content/pack/TextTable.h"
#include "tools/level_editor/screen/Register.h"

#include "framework/locale/LocalizationSettings.h"
#include "framework/locale/table/LocalizationKey.h"

#include "engine/assets/ContentCheck.h"
#include "engine/assets/DataAssets.h"
#include "engine/assets/Registry.h"
#include "engine/assets/language/Describe.h"
#include "engine/assets/language/Faults.h"
#include "engine/assets/language/Formatter.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/scene/ComponentType.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <iterator>
#include <string>
#include <vector>

using namespace Engine;

namespace {

/// Texts in all languages, and files that name only those.
int Check() {
    using namespace Brindle::Locale;
    // The supported languages of the build settings decide what the table asks for: each text
    // needs a translation in each of them.
    const auto settings = Brindle::Dependency::BuildTimeSettings::Load<LocalizationSettings>();
    const TextTable texts(LanguagesMapping(settings->SupportedLanguages, {}).SupportedLanguages());
    // This comes before the two checks below, so that keys they meet can be looked up. The
    // function holds `texts` by reference and is only good while Check runs.
    LocalizationKey::CheckWith([&](const std::string& key) {
        if (!texts.Has(key))
            throw FormatException("there is no text '" + key + "'" + DidYouMean(key, texts.Keys()));
    });
    // The count starts with the faults that are already on the console, and `print` adds its own
    // to it. So the total covers all three sources, though only two are printed here.
    size_t count = CheckContent().size(); // the console has shown them
    const auto print = [&](const auto& faults) {
        for (const std::string& fault : faults)
            std::fprintf(stderr, "%s\n", fault.c_str());
        count += faults.size();
    };
    print(texts.Faults());
    print(CheckConfiguration(texts, [](const auto& file) { return ReadWholeFile(file).value_or(""); }));
    // With no faults the format has no place for a number, and printf ignores the argument left
    // over.
    std::printf(count == 0 ? "All content is sound.\n" : "%zu faults.\n", count);
    return count == 0 ? 0 : 1;
}

// The extension includes its dot and is compared with case, so "a.scene" counts and "a.SCENE"
// doesn't.
bool IsWritten(const std::filesystem::path& file) {
    const std::string kind = file.extension();
    return kind == ".template" || kind == ".scene" || kind == ".asset" || kind == ".values";
}

// The list is taken by value so that it can be filled here when the caller names no file. Files
// that were named are not filtered by IsWritten.
int FormatFiles(std::vector<std::filesystem::path> files) {
    if (files.empty())
        for (const auto& entry : std::filesystem::recursive_directory_iterator(Application::Current().packagedFolder))
            if (IsWritten(entry.path()))
                files.push_back(entry.path());
    int faults = 0;
    for (const auto& file : files) {
        const auto text = ReadWholeFile(file);
        // A file that can't be read and one that Format gives nothing for end alike: left alone,
        // and counted as a fault.
        const auto formatted = text ? Format(std::filesystem::absolute(file), *text) : std::nullopt;
        // `formatted` only has a value if `text` has one, so the branch below may use both. It
        // writes only on a difference, which leaves files that are already in order untouched.
        if (!formatted) {
            std::fprintf(stderr, "Left alone: %s\n", file.c_str());
            ++faults;
        } else if (*formatted != *text) {
            WriteWholeFile(file, *formatted);
        }
    }
    return faults == 0 ? 0 : 1;
}

int DescribeOne(const std::string& name) {
    const std::string text = DescribeClasses(name);
    // An empty description means that the name is unknown. The names of both registries then serve
    // for a suggestion, and the result is 1.
    if (text.empty()) {
        std::vector<std::string> known = ComponentRegistry::Current().Names();
        std::ranges::copy(DataAssetRegistry::Current().Names(), std::back_inserter(known));
        std::fprintf(stderr, "There is no component or data asset '%s'%s\n", name.c_str(),
                     DidYouMean(name, known).c_str());
    }
    std::fputs(text.c_str(), stdout);
    return text.empty() ? 1 : 0;
}

} // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    const std::string command = arguments.empty() ? "" : arguments[0];
    // This is refused before anything is registered. The status 2 stands for wrong usage, while 1
    // stands for faults that a command found.
    if (command == "check" && arguments.size() > 1) {
        std::fputs("check reads all of assets/, and nothing else. Another game's program checks its own: --check\n",
                   stderr);
        return 2;
    }
    // The commands work on the registered classes, as DescribeOne does with the names in the
    // registries, so registering comes before all of them.
    Lexmoor::RegisterGame();
    Lexmoor::LevelEditor::RegisterLevelEditor(Engine::Registry::Current());
    if (command == "check")
        return Check();
    if (command == "format")
        return FormatFiles({arguments.begin() + 1, arguments.end()});
    if (command == "describe")
        return DescribeOne(arguments.size() > 1 ? arguments[1] : "");
    if (command == "unused") {
        PrintUnused();
        return 0;
    }
    // Reached without a command as well as with an unknown one, since a missing command is the
    // empty string.
    std::fputs("tools/templates check | format [FILE...] | describe [NAME] | unused\n", stderr);
    return 2;
}
