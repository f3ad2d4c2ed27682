/*
 * Checks that word definitions are remembered per language and that a query finishes once all its
 * words have an answer or a failure. Ask starts a query through the manager, the fake dictionary
 * notes what it is asked for, and the test then plays the answers back by hand. Comparing the
 * notes with the collected answers shows which words came from memory.
 */
#include "game/model/definitions/Dictionary.h"
#include "tests/game/model/ModelTest.h"

using namespace Lexmoor;
using testing::ElementsAre;

namespace {

// Never answers by itself, so a query stays open until the test reports a success or a failure for
// its words.
struct SlowDictionary : Object, IGameDictionary {
    void LoadDefinition(const std::string& dictionaryId, const std::vector<std::string>& words) override {
        for (const std::string& word : words)
            asked.push_back(dictionaryId + ":" + word);
    }

    std::vector<std::string> asked;
};

class DictionaryTest : public Tests::ModelTest {
protected:
    void BindMore(Container& container) override {
        container.Install<DictionaryInstaller>();
        container.Bind<IGameDictionary>().ToInstance(&dictionary);
    }
    // The caller must hold the returned query for as long as it wants the answer: once it is let
    // go, the callback no longer runs.
    std::shared_ptr<DictionaryQuery> Ask(const std::vector<std::string>& words) {
        return Service<DictionaryQueryManager>().StartQuery(words, [this](const DictionaryQuery& query) {
            // Added before the loop, so that a query without any definition still leaves an entry,
            // an empty string.
            std::string& definitions = answers.emplace_back();
            for (const DictionaryWordData& word : query.SuccessfulWords())
                definitions += word.Definition + ";";
        });
    }

    SlowDictionary dictionary;
    std::vector<std::string> answers;
};

} // namespace

TEST_F(DictionaryTest, AnswersAreRememberedAndFailuresAreNot) {
    const auto first = Ask({"CAT", "DOG", "EEL"});
    dictionary.OnWordLoadSuccess("en", {"CAT", "a pet"});
    // An empty definition is still a success. It is remembered and shows up as a bare semicolon.
    dictionary.OnWordLoadSuccess("en", {"DOG", ""});
    EXPECT_FALSE(first->HasFinished());
    dictionary.OnWordLoadFailure("en", "EEL");

    EXPECT_TRUE(Ask({"DOG", "CAT"})->HasFinished());
    EXPECT_TRUE(Ask({})->HasFinished());
    // The failure was not remembered, so EEL is asked for a second time. The query is gone at the
    // end of this statement, and the answer below adds nothing to answers.
    EXPECT_FALSE(Ask({"EEL"})->HasFinished());
    dictionary.OnWordLoadSuccess("en", {"EEL", "nobody holds its query"});
    EXPECT_THAT(answers, ElementsAre("a pet;;", ";a pet;", ""));
    EXPECT_THAT(dictionary.asked, ElementsAre("en:CAT", "en:DOG", "en:EEL", "en:EEL"));
}

TEST_F(DictionaryTest, AWordMeansSomethingElseInAnotherLanguage) {
    const auto english = Ask({"PAN"});
    Player().SetCampaignLanguage("es");
    const auto spanish = Ask({"PAN"});
    dictionary.OnWordLoadSuccess("en", {"PAN", "for frying"});
    // The English answer has arrived by now, but the campaign is Spanish and its PAN is still
    // open.
    EXPECT_FALSE(Ask({"PAN"})->HasFinished());
    dictionary.OnWordLoadSuccess("es", {"PAN", "de trigo"});
    EXPECT_THAT(answers, ElementsAre("for frying;", "de trigo;"));
}
