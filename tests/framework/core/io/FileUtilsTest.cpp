#include "tests/support/Warnings.h"

#include "framework/core/io/FileTrees.h"
#include "framework/core/io/FileUtils.h"

#include "engine/assets/Background.h"
#include "engine/base/Exception.h"
#include "engine/base/MainThread.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

using namespace Brindle;
using IO::FileTrees;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace fs = std::filesystem;

namespace {

// Gives each test a folder of its own. The helpers take names relative to it, so a test touches
// nothing outside as long as its names stay relative and don't climb with "..".
class FileUtilsTest : public testing::Test {
protected:
    FileUtilsTest() { fs::create_directories(_root); }
    ~FileUtilsTest() override { fs::remove_all(_root); }

    // An empty name gives the root with a trailing slash, which is how tests address the whole
    // folder.
    std::string Path(const std::string& name) const { return _root / name; }
    // Missing parent folders are made by the write itself, so tests can name nested files straight
    // away.
    void Write(const std::string& name, const std::string& text = "x") const {
        FileUtils::WriteAllText(Path(name), text);
    }
    std::string Read(const std::string& name) const { return FileUtils::ReadAllText(Path(name)); }

    /// Without the folder of the test.
    std::vector<std::string> Names(const std::vector<std::string>& paths) const {
        // The prefix is cut by text alone, without looking at the disk, so it works for paths that
        // don't exist. The order of the input is kept, which lets callers check sorting.
        std::vector<std::string> names;
        for (const std::string& path : paths)
            names.push_back(fs::path(path).lexically_relative(_root));
        return names;
    }

private:
    // The process id keeps test processes that run at the same time apart. Tests within one
    // process reuse the path, so the destructor must empty it before the next test starts.
    fs::path _root = fs::temp_directory_path() / ("files-" + std::to_string(getpid()));
};

} // namespace

TEST_F(FileUtilsTest, WritesAndReadsWholeFiles) {
    Write("a/b/c.txt", "text");
    EXPECT_EQ(Read("a/b/c.txt"), "text");
    EXPECT_EQ(FileUtils::FileSize(Path("a/b/c.txt")), 4);
    // An existing file is refused unless overwriting is asked for, and then it is cut to zero
    // length.
    EXPECT_THROW(FileUtils::CreateFile(Path("a/b/c.txt")), IoException);
    FileUtils::CreateFile(Path("a/b/c.txt"), true);
    EXPECT_EQ(Read("a/b/c.txt"), "");
    const auto writing = FileUtils::WriteAllBytesAsync(Path("d"), "later");
    // Both queues are run by hand until the write is over, since no main loop runs here to do it.
    // Waiting without them could spin forever.
    while (!writing.IsOver()) {
        Background::Finish();
        MainThread::RunPosted();
    }
    EXPECT_EQ(std::string(std::istreambuf_iterator(*FileUtils::ReadFileStream(Path("d"))), {}), "later");
    EXPECT_TRUE(FileUtils::DeleteFile(Path("d")));
    EXPECT_FALSE(FileUtils::DeleteFile(Path("d")));
    EXPECT_TRUE(FileUtils::DeleteDirectory(Path("a")));
    EXPECT_THROW(Read("a/b/c.txt"), FileNotFoundException);
}

TEST_F(FileUtilsTest, RefusesReadOnlyFilesAndAddresses) {
    Write("fixed", "old");
    // Only the file loses its write permission. The folder stays writable, so the destructor can
    // still remove it.
    fs::permissions(Path("fixed"), fs::perms::owner_read);
    EXPECT_THROW(Write("fixed", "new"), IoException);
    EXPECT_EQ(Read("fixed"), "old");
    const std::string url = "file://" + Path("fixed");
    EXPECT_THROW(FileUtils::WriteAllText(url, "new"), IoException);
    EXPECT_THROW(FileUtils::GetFilesInDirectory(url), IoException);
    EXPECT_FALSE(FileUtils::DeleteFile(url));
}

TEST_F(FileUtilsTest, ReadsAddresses) {
    // Read through an address, the text loses the byte order mark and the zero-width spaces at
    // both ends. Read as a local file, it loses the mark alone.
    Write("a.txt", "\uFEFF\u200Btext\u200B");
    const std::string url = "file://" + Path("a.txt");
    EXPECT_TRUE(FileUtils::ExistsFile(url));
    EXPECT_EQ(FileUtils::ReadAllText(url), "text");
    EXPECT_EQ(Read("a.txt"), "\u200Btext\u200B");
    // The step up starts from the folder of a.txt, so the result lies beside the test folder and
    // not in it.
    EXPECT_EQ(FileUtils::Combine(url, "../b.txt"),
              "file://" + fs::path(Path("x")).parent_path().parent_path().string() + "/b.txt");
}

TEST_F(FileUtilsTest, ResolvesRelativeAddresses) {
    const std::pair<const char*, const char*> cases[] = {
        {"../c", "http://h/c"},
        {"c d.txt", "http://h/a/c%20d.txt"},
        {"?v=2", "http://h/a/b?v=2"},
        {"", "http://h/a/b?x=/y/"},
        {"/c", "http://h/c"},
        {"//other/x", "http://other/x"},
        {"http://other", "http://other/"},
        {"http://other/c d", "http://other/c%20d"},
        {"login?next=http://x", "http://h/a/login?next=http://x"},
    };
    for (const auto& [relative, whole] : cases)
        EXPECT_EQ(FileUtils::Combine("http://h/a/b?x=/y/", relative), whole) << relative;
    EXPECT_THROW(FileUtils::Combine("http://", "a"), IoException);
}

TEST_F(FileUtilsTest, AFailedRequestLeavesTheFileAlone) {
    Write("copy", "good");
    const std::string url = "file://" + Path("missing");
    EXPECT_FALSE(FileUtils::ExistsFile(url));
    EXPECT_THROW(FileUtils::ReadAllBytes(url), IoException);
    // Overwriting is allowed here, yet the target must survive, so it may not be emptied before
    // the source has been read.
    EXPECT_THROW(FileUtils::CopyFile(url, Path("copy"), true), IoException);
    EXPECT_EQ(Read("copy"), "good");
}

TEST_F(FileUtilsTest, CopiesOverFilesOnlyWhenAllowed) {
    Write("a", "a");
    Write("b", "b");
    EXPECT_FALSE(FileUtils::CopyFile(Path("a"), Path("b")));
    EXPECT_EQ(Read("b"), "b");
    EXPECT_TRUE(FileUtils::CopyFile(Path("a"), Path("b"), true));
    EXPECT_TRUE(FileUtils::CompareFiles(Path("a"), Path("b")));
    // Two missing files count as equal, but a missing and an existing one differ.
    EXPECT_TRUE(FileUtils::CompareFiles(Path("x"), Path("y")));
    EXPECT_FALSE(FileUtils::CompareFiles(Path("a"), Path("y")));
}

TEST_F(FileUtilsTest, TellsBinaryFiles) {
    // The pair of zero bytes lies at offsets 510 and 511, the last ones of the first 512 bytes. In
    // the second file it lies at 511 and 512, so half of it is beyond that limit and the file
    // passes as text.
    Write("early", std::string(510, 'x') + std::string(2, '\0'));
    Write("late", std::string(511, 'x') + std::string(2, '\0'));
    EXPECT_TRUE(FileUtils::IsBinary(Path("early")));
    EXPECT_FALSE(FileUtils::IsBinary(Path("late")));
}

TEST_F(FileUtilsTest, ListsAFolderWithoutUnfinishedWrites) {
    Write("b");
    Write("a");
    Write("sub/c");
    std::ofstream(Path(".writing-1-1"));
    // The names come sorted although "b" was written first. Files in subfolders and the one named
    // like a write in progress are left out.
    EXPECT_THAT(Names(FileUtils::GetFilesInDirectory(Path(""))), ElementsAre("a", "b"));
    EXPECT_THAT(Names(FileUtils::GetDirectories(Path(""))), ElementsAre("sub"));
    EXPECT_FALSE(FileUtils::IsDirectoryEmpty(Path("sub")));
    // Listing a missing folder logs an error and returns nothing instead of throwing, so the log
    // has to be expected before the call.
    const Tests::ExpectedLog error("Could not list");
    EXPECT_THAT(FileUtils::GetDirectories(Path("missing")), IsEmpty());
}

TEST_F(FileUtilsTest, HandlesPathTexts) {
    // The cut falls at the last slash before the first wildcard, not at the last slash of the
    // whole pattern.
    EXPECT_EQ(FileUtils::GetWildcardBasePath("data/img*/a.png"), "data");
    EXPECT_EQ(FileUtils::GetWildcardBasePath("*.png"), "");
    EXPECT_EQ(FileUtils::GetWildcardBasePath("data/a//"), "data/a");
    EXPECT_EQ(FileUtils::SetDefaultFileName(Path(""), "f"), Path("f"));
    EXPECT_EQ(FileUtils::SetDefaultFileName(Path("g"), "f"), Path("g"));
    EXPECT_EQ(FileUtils::SetDefaultFileName("", "f"), "f");
    EXPECT_EQ(FileUtils::MakeRelativePath("/a/b/", "/a/b/c/d.txt"), "c/d.txt");
    // Without a trailing slash the last part of the base is a file, so the way starts in "/a/b/"
    // and goes up once.
    EXPECT_EQ(FileUtils::MakeRelativePath("/a/b/x", "/a/c"), "../c");
    // Percent signs in plain paths are literal, whereas in addresses "%20" is decoded to a space.
    // A target under another scheme comes back unchanged.
    EXPECT_EQ(FileUtils::MakeRelativePath("/a/b/", "/a/b/50%25"), "50%25");
    EXPECT_EQ(FileUtils::MakeRelativePath("/a/b/", "http://x/y"), "http://x/y");
    EXPECT_EQ(FileUtils::MakeRelativePath("http://x/a/", "http://x/a/b%20c.txt"), "b c.txt");
    EXPECT_EQ(FileUtils::MakeRelativePath("http://x", "http://x/a/b"), "a/b");
    EXPECT_EQ(FileUtils::MakeRelativePath("http://x/a/b", "http://x"), "..");
    EXPECT_EQ(FileUtils::MakeRelativePath("/a/b/", "file:///a/b/c%20d"), "c d");
    EXPECT_THROW(FileUtils::MakeRelativePath("", "/a"), ArgumentNullException);
}

TEST_F(FileUtilsTest, FindsFilesByPattern) {
    for (const char* name : {"logs/a.txt", "logs/b.bin", "logs/old/c.txt"})
        Write(name);
    // One star stays within the folder, two stars also go into subfolders, and a bare folder name
    // means everything below it.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"logs", {"logs/a.txt", "logs/b.bin", "logs/old/c.txt"}},
        {"logs/*.txt", {"logs/a.txt"}},
        {"logs/**.txt", {"logs/a.txt", "logs/old/c.txt"}},
        {"logs/a.txt", {"logs/a.txt"}},
        {"none/*", {}},
    };
    for (const auto& [pattern, names] : cases)
        EXPECT_EQ(Names(FileTrees::Find(Path(pattern)).Files), names) << pattern;
    EXPECT_EQ(FileTrees::Find(Path("logs")).Folder, Path("logs/"));
}

TEST_F(FileUtilsTest, ATreeThatCantBeReadWholeIsNotCopied) {
    Write("from/a.txt", "a");
    std::filesystem::create_directory(Path("from/sub"));
    // The link points at itself, so its target can't be resolved and the folder can't be read
    // completely. Copying and the emptiness check throw, while the plain listing logs and returns
    // nothing.
    std::filesystem::create_symlink("loop", Path("from/sub/loop"));
    EXPECT_THROW(FileTrees::Copy(Path("from"), Path("to")), IoException);
    EXPECT_THROW(FileUtils::IsDirectoryEmpty(Path("from/sub")), IoException);
    const Tests::ExpectedLog log("Could not list");
    EXPECT_TRUE(FileUtils::GetFilesInDirectory(Path("from/sub")).empty());
}

TEST_F(FileUtilsTest, CopiesAndComparesTrees) {
    Write("from/a.txt", "a");
    Write("from/sub/b.txt", "b");
    FileTrees::Copy(Path("from"), Path("to"));
    EXPECT_EQ(Read("to/sub/b.txt"), "b");
    EXPECT_THAT(FileTrees::Compare(Path("from"), Path("to")), IsEmpty());
    Write("to/a.txt", "changed");
    Write("to/new.txt");
    const auto changed = Pair(Path("from/a.txt"), Path("to/a.txt"));
    // Starting from the source, "new.txt" has no counterpart to be found by and goes unreported.
    // The full comparison looks from both sides and builds the path that the missing file would
    // have.
    EXPECT_THAT(FileTrees::CompareSource(Path("from"), Path("to")), ElementsAre(changed));
    EXPECT_THAT(FileTrees::Compare(Path("from/**.txt"), Path("to")),
                ElementsAre(changed, Pair(Path("from/new.txt"), Path("to/new.txt"))));
    EXPECT_THAT(FileTrees::Compare(Path("none"), Path("from")),
                ElementsAre(Pair(Path("none/a.txt"), Path("from/a.txt")),
                            Pair(Path("none/sub/b.txt"), Path("from/sub/b.txt"))));
    // Two single files are paired as given, even when their names differ.
    EXPECT_THAT(FileTrees::Compare(Path("none.txt"), Path("from/a.txt")),
                ElementsAre(Pair(Path("none.txt"), Path("from/a.txt"))));
}

TEST_F(FileUtilsTest, RenamesAndReplacesByRegularExpressions) {
    Write("level1/level2.txt", "one two");
    Write("keep/level3.txt");
    // The folder "level1" and the file inside it are both renamed, so the path of the file has to
    // stay right while its folder changes. "keep" doesn't match but is still searched.
    FileTrees::ReplaceFileNames(Path(""), "level*", {{"level(\\d)", "stage$1"}});
    EXPECT_EQ(Read("stage1/stage2.txt"), "one two");
    EXPECT_EQ(Read("keep/stage3.txt"), "x");
    Write("keep/stage4.txt", "y");
    // Turning "stage3.txt" into "stage4.txt" would hit an existing file, which must throw and
    // leave that file as it was.
    EXPECT_THROW(FileTrees::ReplaceFileNames(Path("keep"), "*3*", {{"3", "4"}}), IoException);
    EXPECT_EQ(Read("keep/stage4.txt"), "y");
    // The replacements run in turn, each on the result of the one before: "one two" becomes "two
    // one", then "2 one".
    FileTrees::ReplaceTextInFile(Path("stage1/stage2.txt"), {{"(\\w+) (\\w+)", "$2 $1"}, {"two", "2"}});
    EXPECT_EQ(Read("stage1/stage2.txt"), "2 one");
    // The first pattern must match a million characters in one go, which a matcher that recurses
    // for each repetition could not do without exhausting the stack. It leaves "{xé}". The second
    // allows exactly one character between "x" and "}", so "é" has to count as one although it
    // takes two bytes.
    Write("packed.json", "{" + std::string(1'000'000, 'x') + "é}");
    FileTrees::ReplaceTextInFile(Path("packed.json"), {{"(x|y)+", "x"}, {"\\{x[^}]\\}", "short"}});
    EXPECT_EQ(Read("packed.json"), "short") << "a long match, and a letter of two bytes";
}
