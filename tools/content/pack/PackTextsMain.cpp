// Makes the files that a game loads its texts from, out of those in its folder of content. The build runs it:
//
//     pack_texts FOLDER [--keep]
//
// With a fault it writes nothing, says so and fails; with --keep it goes on with the files that are there, and leaves
// the faults to the content check.

#include "tools/content/pack/TextTable.h"

#include "framework/locale/LocalizationSettings.h"
#include "framework/locale/Register.h"
#include "framework/locale/files/LocalizationCache.h"
#include "framework/locale/files/LocalizationMetadataFile.h"
#include "framework/locale/files/LocalizationVersionFile.h"

#include "engine/assets/Registry.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"

#include "BR/Rpc/Locale/LocalizationLanguageFile.pb.h"
#include "BR/Rpc/Locale/LocalizationVersion.pb.h"

#include <cstdio>
#include <filesystem>
#include <string_view>

using namespace Brindle;
using namespace Brindle::Locale;

namespace {

std::string PackLanguage(const TextTable& table, const std::string& language) {
    br::protobuf::locale::LanguageFileData data;
    for (const auto& [key, text] : table.TextsOf(language)) {
        auto* entry = data.add_entries();
        entry->set_key(key);
        entry->set_value(text);
    }
    return data.SerializeAsString();
}

/// Without a time: whatever the server has is newer.
std::string PackVersion(const TextTable& table) {
    br::protobuf::locale::VersionFileData data;
    for (const std::string& language : table.Languages())
        (*data.mutable_languages())[language].add_files(language + ".pb.bin");
    return data.SerializeAsString();
}

} // namespace

int main(int argc, char** argv) {
    const bool keeps = argc == 3 && std::string_view(argv[2]) == "--keep";
    if (argc != 2 && !keeps) {
        std::fputs("pack_texts FOLDER [--keep]\n", stderr);
        return 2;
    }
    Application::Current().packagedFolder = argv[1];
    RegisterLocale(Registry::Current());
    const auto settings = Dependency::BuildTimeSettings::Load<LocalizationSettings>();
    const TextTable table(LanguagesMapping(settings->SupportedLanguages, {}).SupportedLanguages());
    const auto folder = Application::Current().packagedFolder / LocalizationCache::DirectoryName;
    const auto version = folder / LocalizationVersionFile::VersionFileName;
    if (!table.Faults().empty()) {
        if (keeps && std::filesystem::exists(version))
            return 0;
        for (const std::string& fault : table.Faults())
            std::fprintf(stderr, "%s\n", fault.c_str());
        return 1;
    }
    for (const std::string& language : table.Languages())
        WriteWholeFile(folder / (language + ".pb.bin"), PackLanguage(table, language));
    WriteWholeFile(folder / LocalizationMetadataFile::MetadataFileName, {});
    WriteWholeFile(version, PackVersion(table));
    return 0;
}
