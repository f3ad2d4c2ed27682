/*
 * Checks how whole files are written and read, on the real file system. A write either replaces
 * the file completely or leaves the old one, even if the process dies halfway. A failed write
 * raises an exception, a failed read gives no value. Rewriting keeps a file's rights and the links
 * that lead to it.
 */
#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

TEST(Files, AKilledWriterNeverLeavesATornFile) {
    const auto folder = std::filesystem::temp_directory_path() / ("files-test-" + std::to_string(getpid()));
    const auto path = folder / "value";
    // The lengths differ too, so neither a cut piece nor a mixture can equal one of the two texts.
    const std::string first(300'000, 'a'), second(200'000, 'b');
    WriteWholeFile(path, first);
    for (int round = 0; round < 20; ++round) {
        const pid_t writer = fork();
        if (writer == 0) {
            // The child never leaves this loop and so can't run on into the rest of the test; only
            // the kill ends it.
            for (;;) {
                WriteWholeFile(path, second);
                WriteWholeFile(path, first);
            }
        }
        // The wait grows from 1 ms to 14.3 ms in the last round, so the kills fall on different
        // moments of a write.
        usleep(static_cast<useconds_t>(1000 + 700 * round));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        const auto bytes = ReadWholeFile(path);
        ASSERT_TRUE(bytes == first || bytes == second);
    }
    RemoveAbandonedWrites(folder);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1);
    std::filesystem::remove_all(folder);
}

TEST(Files, AFailedWriteRaisesAndKeepsTheOldFile) {
    EXPECT_THROW(WriteWholeFile("/proc/nowhere/value", "text"), IoException);
    EXPECT_FALSE(ReadWholeFile("/proc/nowhere/value"));
    // This file can be opened, but reading from its start fails, as nothing is mapped at address
    // 0.
    EXPECT_FALSE(ReadWholeFile("/proc/self/mem")) << "what can't be read is not empty";
}

TEST(Files, AFolderThatCantBeMadeIsToldByItsOwnReason) {
    try {
        WriteWholeFile("/sys/nowhere/value", "text");
        FAIL();
    } catch (const WriteException& error) {
        // Going on to write without the folder would report a missing path and hide why the folder
        // couldn't be made.
        EXPECT_NE(error.Reason(), std::errc::no_such_file_or_directory);
    }
}

TEST(Files, WhatIsWrittenAnewStaysWhereItIsAndWhatItMay) {
    namespace fs = std::filesystem;
    const auto folder = fs::temp_directory_path() / ("files-test-" + std::to_string(getpid()));
    const auto rights = static_cast<fs::perms>(0754);
    WriteWholeFile(folder / "synced" / "save", "old");
    fs::permissions(folder / "synced" / "save", rights);
    fs::create_symlink("synced/save", folder / "save");
    // This link leads to a file that doesn't exist yet, so the write has to create it at the far
    // end instead of replacing the link.
    fs::create_symlink(folder / "synced" / "later", folder / "later");
    for (const char* name : {"save", "later"}) {
        WriteWholeFile(folder / name, "new");
        EXPECT_TRUE(fs::is_symlink(folder / name)) << name;
        EXPECT_EQ(ReadWholeFile(folder / "synced" / name), "new");
    }
    EXPECT_EQ(fs::status(folder / "save").permissions(), rights);
    // A new file is open to its owner alone; only a file that was there before has rights to keep.
    EXPECT_EQ(fs::status(folder / "later").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    fs::remove_all(folder);
}
