/*
 * Checks the storages for JSON values: one in the device preferences, one in files, and one that
 * joins the two and repairs either from the other. The fixture gives each test an empty folder and
 * fresh preferences. Faults are made for real, by putting a file, a folder or a damaged text in
 * the way. The last tests cover typed values, the container's named storages and the storage for
 * attribute trees.
 */
#include "tests/support/Warnings.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/storage/DevicePrefsJsonStorage.h"
#include "framework/core/storage/FileJsonStorage.h"
#include "framework/core/storage/JsonAttrStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/storage/StorageInstaller.h"
#include "framework/core/storage/TransitionJsonStorage.h"
#include "framework/dependency/DependencyContainer.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <unistd.h>

namespace Brindle::Storage {
namespace {

class JsonStorageTest : public testing::Test {
protected:
    // The members exist by now but the folder is emptied here. Reload comes after the new path is
    // set, so that values a former test left in memory are dropped.
    JsonStorageTest() {
        std::filesystem::remove_all(root);
        Application::Current().persistentFolder = root / "player";
        Preferences::Reload();
    }
    ~JsonStorageTest() override { std::filesystem::remove_all(root); }

    /// Makes every write to the files fail: a file stands where their folder should be.
    void BreakFiles() { WriteWholeFile(root / "files", "in the way"); }

    // The process id keeps test runs that go on at the same time out of each other's folders.
    const std::filesystem::path root =
        std::filesystem::path(testing::TempDir()) / ("json_storage-" + std::to_string(getpid()));
    DevicePrefsJsonStorage preferences;
    FileJsonStorage files{root / "files"};
    // Refers to the two storages above and so has to be declared after them.
    TransitionJsonStorage both{preferences, &files};
};

TEST_F(JsonStorageTest, EveryStorageKeepsValues) {
    // The joined storage comes last and sees what the other two hold, so the first rounds must
    // leave neither "key" nor "copy" behind.
    for (IJsonStorage* storage : std::initializer_list<IJsonStorage*>{&preferences, &files, &both}) {
        EXPECT_FALSE(storage->Load("key"));
        EXPECT_FALSE(storage->Remove("key"));
        // The text below shows that keys keep their order, b before a, and that 2.0 doesn't become
        // 2.
        storage->Save("key", {{"b", 1}, {"a", {2.0, nullptr}}});
        EXPECT_TRUE(storage->ContainsKey("key"));
        EXPECT_EQ(Json::WriteToken(storage->Load("key").value()), R"({"b":1,"a":[2.0,null]})");
        storage->Save("key", nullptr);
        // A stored null is a value: Load returns a filled optional that holds null, unlike the
        // empty one for a missing key.
        EXPECT_EQ(storage->Load("key"), JsonToken(nullptr));
        EXPECT_TRUE(storage->Remove("key"));
        EXPECT_FALSE(storage->ContainsKey("key"));

        storage->Save("copy", storage->Load("key"));
        storage->Save("copy", std::optional<JsonToken>(1));
        EXPECT_EQ(storage->Load("copy"), JsonToken(1));
        // The key was removed above, so Load gives an empty optional, and saving that removes the
        // 1 stored under "copy".
        storage->Save("copy", storage->Load("key"));
        EXPECT_FALSE(storage->ContainsKey("copy")) << "no value was stored";
    }
    both.Save("key", 1);
    files.Clear();
    EXPECT_FALSE(files.ContainsKey("key"));
    DevicePrefsJsonStorage::Clear();
    EXPECT_FALSE(both.ContainsKey("key"));
}

TEST_F(JsonStorageTest, TasksTakeEffectInTheirOrder) {
    files.SaveAsync("key", 1).Forget();
    files.SaveAsync("key", 2).Forget();
    // Gives 2, as it was queued after the second save and before the third, even though the result
    // is fetched later.
    const auto loaded = files.LoadAsync("key");
    files.SaveAsync("key", 3).Forget();
    EXPECT_EQ(loaded.Result(), JsonToken(2));
    EXPECT_EQ(files.Load("key"), JsonToken(3));

    const CancellationSource source;
    source.Cancel();
    // The token is cancelled before the call, so the removal doesn't take place.
    EXPECT_TRUE(files.RemoveAsync("key", source.Token()).IsCancelled());
    files.SaveAsync("key", std::nullopt).Forget();
    EXPECT_FALSE(files.RemoveAsync("key").Result());
    // A bad key shows up as the task's error and isn't thrown at the caller.
    EXPECT_TRUE(files.SaveAsync("..", 1).Error() != nullptr);
}

TEST_F(JsonStorageTest, PreferencesReadOldTruthValues) {
    // "True" is no JSON but is read as true. The exception is for this spelling alone: "TRUE"
    // counts as damaged, and an empty text as no value.
    Preferences::SetText("old", "True");
    Preferences::SetText("empty", "");
    Preferences::SetText("damaged", "TRUE");
    EXPECT_EQ(preferences.Load("old"), JsonToken(true));
    EXPECT_FALSE(preferences.Load("empty"));
    EXPECT_THROW(preferences.Load("damaged"), JsonException);
}

TEST_F(JsonStorageTest, SavedPreferencesSurviveTheProcess) {
    preferences.Save("key", "text");
    Preferences::Reload();
    EXPECT_EQ(preferences.Load("key"), JsonToken("text"));
}

TEST_F(JsonStorageTest, KeysNameFilesBelowTheRootOnly) {
    files.Save("folder/name.json", 5);
    EXPECT_EQ(ReadWholeFile(root / "files/folder/name.json"), "5");
    // Resolves to "..name" right below the root. A name that merely begins with two dots is not a
    // step upwards.
    files.Save("folder/../..name", 6);
    EXPECT_TRUE(files.ContainsKey("..name"));

    // The file really exists outside the root, so the exceptions below come from the key and not
    // from a missing file.
    WriteWholeFile(root / "secret", "1");
    const std::string absolute = root / "secret";
    // These keys either leave the root, as "a/../../secret" does, or name a folder and no file, as
    // "a/.." does, which is the root itself.
    for (const std::string& key : {std::string("../secret"), std::string("a/../../secret"), absolute, std::string(),
                                   std::string("."), std::string("a/.."), std::string("folder/")}) {
        EXPECT_THROW(files.Load(key), ArgumentException) << key;
        EXPECT_THROW(files.Save(key, 1), ArgumentException) << key;
        EXPECT_THROW(files.Remove(key), ArgumentException) << key;
    }
}

TEST_F(JsonStorageTest, WhatOneStorageLostComesBackFromTheOther) {
    preferences.Save("a", 1);
    files.Save("b", 2);
    // Loading also copies the value into the storage that lacked it, which the last two checks
    // look at directly.
    EXPECT_EQ(both.Load("a"), JsonToken(1));
    EXPECT_EQ(both.Load("b"), JsonToken(2));
    EXPECT_EQ(files.Load("a"), JsonToken(1));
    EXPECT_EQ(preferences.Load("b"), JsonToken(2));
}

TEST_F(JsonStorageTest, AFailedSaveLeavesBothAsTheyWere) {
    preferences.Save("old", 1);
    BreakFiles();
    // The files refuse the value, so the preferences have to return to what they had: the old 1
    // for "old", and nothing for "new".
    EXPECT_THROW(both.Save("old", 2), IoException);
    EXPECT_THROW(both.Save("new", 2), IoException);
    EXPECT_EQ(preferences.Load("old"), JsonToken(1));
    EXPECT_FALSE(preferences.ContainsKey("new"));
}

TEST_F(JsonStorageTest, ReadsWhatCanNotBeMirrored) {
    preferences.Save("key", 1);
    BreakFiles();
    const Tests::ExpectedLog log("Could not write");
    // The value can be read but not copied to the files. That failure is logged and doesn't reach
    // the caller.
    EXPECT_EQ(both.Load("key"), JsonToken(1));
}

TEST_F(JsonStorageTest, DamagedValuesCanBeReplaced) {
    Preferences::SetText("key", "{");
    // The files hold no copy yet, so there is nothing to fall back on. Saving must work all the
    // same, without reading the damaged text first.
    EXPECT_THROW(both.Load("key"), JsonException);
    both.Save("key", 1);
    WriteWholeFile(root / "files/key", "{");
    // Now the file is the damaged one; the good value comes from the preferences and is written
    // over it.
    EXPECT_EQ(both.Load("key"), JsonToken(1));
    EXPECT_EQ(files.Load("key"), JsonToken(1));
}

TEST_F(JsonStorageTest, ADamagedValueGivesWayToItsCopyOrTheDefault) {
    both.Save("language", "de");
    Preferences::SetText("language", "{bad");
    EXPECT_EQ(LoadValue(both, "language", std::string("en")), "de");

    // With the preferences empty and the file cut off in the middle of a text, no good copy is
    // left, so the default is returned and the damage logged.
    Preferences::Delete("language");
    WriteWholeFile(root / "files/language", "\"d");
    const Tests::ExpectedLog log("'language' is damaged");
    EXPECT_EQ(LoadValue(both, "language", std::string("en")), "en");
}

TEST_F(JsonStorageTest, PreferencesThatCanNotBeWrittenOrReadStayAsTheyAre) {
    const auto file = Application::Current().persistentFolder / "preferences.json";
    preferences.Save("key", 1);
    std::filesystem::remove(file);
    // A folder under the file's name makes the write fail. The value in memory must then go back
    // to 1, or it would differ from what was last saved.
    std::filesystem::create_directory(file);
    EXPECT_THROW(preferences.Save("key", 2), IoException);
    EXPECT_EQ(preferences.Load("key"), JsonToken(1));

    std::filesystem::remove(file);
    std::filesystem::create_symlink("/proc/self/mem", file); // opens, but can't be read, even by root
    Preferences::Reload();
    const Tests::ExpectedLog log("can't be read");
    // Memory doesn't know what the unreadable file holds, so saving must not put a new file in its
    // place; the link has to be there still.
    preferences.Save("key", 3);
    EXPECT_TRUE(std::filesystem::is_symlink(file));
}

TEST_F(JsonStorageTest, KeepsSingleValues) {
    // 2^40 doesn't fit into 32 bits, so a narrower number on the way would show.
    SaveValue(preferences, "number", std::int64_t{1} << 40);
    SaveValue(preferences, "time", 1700000100.5);
    SaveValue(preferences, "text", "true");
    EXPECT_EQ(preferences.Load("text"), JsonToken("true"));
    EXPECT_EQ(LoadValue(preferences, "number", std::int64_t{0}), std::int64_t{1} << 40);
    EXPECT_EQ(LoadValue(preferences, "time", 0.0), 1700000100.5);
    // The value is stored as a text and stays one, but reads as true when a bool is asked for.
    EXPECT_TRUE(LoadValue(preferences, "text", false));
    EXPECT_EQ(LoadValue(preferences, "missing", std::string("none")), "none");
    preferences.Save("price", 3.7);
    // 3.7 is rounded to 4, not cut to 3.
    EXPECT_EQ(LoadValue(preferences, "price", 0), 4);
    preferences.Save("name", "Rose");
    const Tests::ExpectedLog log("'name' is damaged");
    EXPECT_EQ(LoadValue(preferences, "name", 9), 9);
}

// One save through "persistent" can be read under the other two names as well, and lands as a file
// in the application's persistent folder, which the fixture has set.
TEST_F(JsonStorageTest, TheContainerKnowsThreeOfEachKind) {
    Dependency::DependencyContainer container;
    container.Install<StorageInstaller>();
    AttrDic data;
    data.SetValue("level", 5);
    container.Resolve<IAttrStorage>("persistent")->Save("save", data);

    const auto value = Json::ParseToken(R"({"level":5})");
    EXPECT_EQ(container.Resolve<IJsonStorage>("volatile")->Load("save"), value);
    EXPECT_EQ(container.Resolve<IJsonStorage>("platform_persistent")->Load("save"), value);
    EXPECT_EQ(ReadWholeFile(root / "player/save"), R"({"level":5})");
    EXPECT_EQ(container.Resolve<IAttrStorage>("volatile")->Load("save"), data);
    EXPECT_FALSE(container.Resolve<IAttrStorage>("platform_persistent")->Load("other"));
}

TEST_F(JsonStorageTest, ATreeStorageNeedsAnotherStorage) {
    // Built without a storage to pass its calls to, it throws as soon as it is used.
    EXPECT_THROW(JsonAttrStorage().Has("key"), InvalidOperationException);
}

} // namespace
} // namespace Brindle::Storage
