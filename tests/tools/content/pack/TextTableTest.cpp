/*
 * Checks how a table of texts in three languages is read from JSON: which faults it reports and on
 * which line, which keys survive a broken file, and whose text wins when the framework has the
 * same key. The fixture points the shared Application at a temporary folder, Read writes
 * texts.json there, and the table then finds the file through the Application. So the folders must
 * be set before Read is called.
 */
#include "tests/support/TemporaryFolder.h"
#include "tools/content/pack/TextTable.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::EndsWith;

class TextTableTest : public testing::Test {
protected:
    // The member _folder is built before this body runs, so its path is ready here. The
    // Application is one shared object, so the constructor also undoes what an earlier test set in
    // these two folders.
    TextTableTest() {
        Engine::Application::Current().packagedFolder = _folder.Path();
        Engine::Application::Current().frameworkFolder = _folder / "framework";
    }

    // The file must be written before the table is built, as the table gets only its languages
    // here. A second call in the same test replaces the file.
    TextTable Read(const std::string& texts) const {
        Engine::WriteWholeFile(_folder / "texts.json", texts);
        return TextTable({"en", "de", "es"});
    }

    const Tests::TemporaryFolder _folder;
};

} // namespace

TEST_F(TextTableTest, NamesEachSlipWithItsLine) {
    const TextTable table = Read(R"({
        "sound": {"en": "Only {0}!", "de": "Nur {0}!", "es": "¡Solo {0}!"},
        "missing": {"en": "Yes", "de": "Ja"},
        "empty": {"en": "Yes", "de": "Ja", "es": ""},
        "placeholder": {"en": "{1} of {0}", "de": "{0} von {1}", "es": "{0} de {2}"},
        "open": {"en": "Only {0", "de": "Nur {0}", "es": "Solo {0}"},
        "bold": {"en": "<b>Yes</b><br>", "de": "<b>Ja<b>", "es": "<b>Sí</b>"},
        "tag": {"en": "<colour=#FF0000>Yes</color>", "de": "<color=#F00000>Ja</color>", "es": "Sí <3"},
        "foreign": {"en": "Yes", "de": "Ja", "es": "Sí", "fr": "Oui"},
        "plain": "Yes",
        "twice": {"en": "Yes", "de": "Ja", "es": "Sí"},
        "twice": {"en": "No", "de": "Nein", "es": "No"}
    })");
    // EndsWith leaves out the changing path of the temporary folder. Placeholders are compared
    // without their order: "{0} von {1}" matches "{1} of {0}", but "{0} de {2}" doesn't. The "<3"
    // in 'tag' isn't reported as a tag.
    EXPECT_THAT(table.Faults(),
                testing::UnorderedElementsAre(
                    EndsWith("texts.json:3: 'missing' has no text in 'es'"),
                    EndsWith("texts.json:4: 'empty' has an empty text in 'es'"),
                    EndsWith("texts.json:5: 'placeholder' has other placeholders in 'es'"),
                    EndsWith("texts.json:6: 'open' has other placeholders in 'en'"),
                    EndsWith("texts.json:7: 'bold' doesn't close its <b> in 'de'"),
                    EndsWith("texts.json:8: 'tag' shows its <colour=#FF0000> as it stands in 'en'"),
                    EndsWith("texts.json:9: 'foreign' has a text in 'fr', which the game doesn't speak"),
                    EndsWith("texts.json:10: 'plain' takes a text for each language"),
                    EndsWith("texts.json:12: 'twice' stands twice")));
}

TEST_F(TextTableTest, EveryGameHasShortAndLongNamesOfTheUnitsOfTime) {
    // This path is relative, so the test must run from the folder that holds framework/assets.
    Engine::Application::Current().frameworkFolder = "framework/assets";
    const TextTable table = Read(R"({"timeUtils.Day": {"en": "sun", "de": "Sonne", "es": "sol"}})");
    EXPECT_EQ(table.TextOf("timeUtils.Day"), "sun") << "the game's own text comes first";
    EXPECT_EQ(table.TextOf("timeUtils.Hours"), "hours");
    EXPECT_EQ(table.TextOf("timeUtils.HourShort"), "h");
}

TEST_F(TextTableTest, ABrokenFileKeepsItsKeys) {
    const std::string yes = R"({"en": "Yes", "de": "Ja", "es": "Sí"})";
    const TextTable comma = Read("{\n\"a.b\": " + yes + ",\n\"c\": " + yes + ",\n}");
    EXPECT_THAT(comma.Faults(), ElementsAre(EndsWith("texts.json:3: a comma too many")));
    EXPECT_THAT(comma.Keys(), ElementsAre("a.b", "c"));
    EXPECT_THAT(Read("{\n\"a\": " + yes + "\n\"b\": " + yes + "\n}").Faults(),
                ElementsAre(EndsWith("texts.json:3: a comma is missing before this")));
}
