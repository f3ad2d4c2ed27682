/*
 * Gives locale tests a player's and a game's folder below a temporary one and builds the
 * serialized files they hold. LanguageFile and VersionFile only return bytes, which a test writes
 * with Package, sends through a cache or publishes on a server. The base constructor runs before
 * the members of a derived fixture are made, so these already find the folders in place.
 */
#pragma once

// A player's folder and a game's, and files of texts to put there.

#include "tests/support/TemporaryFolder.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"

#include "engine/base/Application.h"

#include "BR/Rpc/Locale/LocalizationLanguageFile.pb.h"
#include "BR/Rpc/Locale/LocalizationVersion.pb.h"

#include <gtest/gtest.h>

#include <map>
#include <string>
#include <vector>

namespace Tests {

using namespace Brindle;

class LocaleTest : public testing::Test {
protected:
    LocaleTest() {
        Application::Current().persistentFolder = root / "player";
        Application::Current().packagedFolder = root / "game";
        PathsManager::Init();
    }
    // The application object outlives the test, so the packaged folder is set back.
    ~LocaleTest() override { Application::Current().packagedFolder = "assets"; }

    static std::string LanguageFile(const std::map<std::string, std::string>& texts) {
        br::protobuf::locale::LanguageFileData data;
        for (const auto& [key, value] : texts) {
            auto* entry = data.add_entries();
            entry->set_key(key);
            entry->set_value(value);
        }
        return data.SerializeAsString();
    }
    // Maps each language to the names of its files: "en" may be split into "menu" and "board".
    static std::string VersionFile(unsigned lastUpdate,
                                   const std::map<std::string, std::vector<std::string>>& languages) {
        br::protobuf::locale::VersionFileData data;
        data.set_last_update(lastUpdate);
        for (const auto& [language, files] : languages)
            (*data.mutable_languages())[language].mutable_files()->Add(files.begin(), files.end());
        return data.SerializeAsString();
    }

    // Without a name this is the folder itself. "live" has to match the environment's folder in
    // the repositories of the tests.
    std::string CachedPath(const std::string& file = {}) const { return root / "player/localization/live/" + file; }
    std::string PackagedPath(const std::string& file = {}) const { return root / "game/localization/" + file; }

    /// Ships these files with the game.
    void Package(const std::map<std::string, std::string>& files) const {
        FileUtils::WriteAllBytes(PackagedPath("metadata.pb.bin"), {});
        for (const auto& [name, bytes] : files)
            FileUtils::WriteAllBytes(PackagedPath(name), bytes);
    }

    const TemporaryFolder root;
};

} // namespace Tests
