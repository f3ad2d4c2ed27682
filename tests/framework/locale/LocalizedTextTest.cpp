#include "tests/framework/dependency/TestServices.h"

#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/Register.h"
#include "framework/locale/table/Localization.h"
#include "framework/locale/text/LocalizedTextMesh.h"
#include "framework/locale/text/RtlTextLabelExtensions.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/layout/Layout.h"

#include <gtest/gtest.h>

namespace {

using namespace Brindle;
using namespace Brindle::Locale;

class ManagerStub : public Object, public ILocalizationManager {
public:
    const std::string& SelectedLanguage() const override { return table.Language; }
    Task<bool> SelectLanguage(std::string, CancellationToken) override { return Task<bool>::FromResult(true); }
    const std::string& ActiveLanguage() const override { return table.Language; }
    const Culture& ActiveCultureInfo() const override { return Culture::Invariant(); }
    std::vector<std::string> SupportedLanguages() const override { return {}; }
    Locale::Localization* Localization() const override { return &table; }
    Event<>& LanguageDataLoaded() override { return _languageDataLoaded; }
    Task<bool> LoadActiveLanguage(CancellationToken) override { return Task<bool>::FromResult(true); }
    Task<bool> SyncActiveLanguage(CancellationToken) override { return Task<bool>::FromResult(true); }

    void Load(const std::string& language, const std::map<std::string, std::string>& texts) {
        table.Clear();
        table.Language = language;
        for (const auto& [key, text] : texts)
            table.Set(key, text);
        _languageDataLoaded();
    }

    mutable Locale::Localization table;

private:
    Event<> _languageDataLoaded;
};

class LocalizeTextKeyTest : public testing::Test {
protected:
    LocalizeTextKeyTest() {
        manager.Load("en", {{"score", "Score: {0}"}, {"braces", "{0}"}, {"of", "{0} of {1}"}, {"day", "day"}});
    }

    ManagerStub manager;
};

TEST_F(LocalizeTextKeyTest, FillsWhatTheLanguageSays) {
    const std::pair<LocalizeTextKey, const char*> cases[] = {
        {LocalizeTextKey("score").AddParamValue(1200), "Score: 1200"},
        {LocalizeTextKey("points", "Points {0}").AddParamValue(-5), "Points -5"},
        {LocalizeTextKey("braces"), "{0}"},
        {LocalizeTextKey("score").AddParam(LocalizeTextKey("of").AddParamText("day").AddParamKey("day")),
         "Score: day of day"},
        {LocalizeTextKey("score").AddParamValue(7, "[{0}]"), "Score: [7]"},
        {LocalizeTextKey("score", "", false), "score"},
        {LocalizeTextKey("", "Nothing"), "Nothing"},
    };
    for (auto [key, text] : cases) {
        EXPECT_EQ(key.Localize(&manager), text);
        EXPECT_FALSE(key.HasFormatError());
    }
    manager.table.Set("hello", "Hello,\\n{0}");
    EXPECT_EQ(LocalizeTextKey("hello").AddParamText("a\\tb\\").LocalizeUnescaped(&manager), "Hello,\na\\tb\\");

    LocalizeTextKey wrong = LocalizeTextKey("of").AddParamValue(1);
    EXPECT_EQ(wrong.Localize(&manager), "{0} of {1}");
    EXPECT_TRUE(wrong.HasFormatError());
}

TEST_F(LocalizeTextKeyTest, ShowsPlaceholdersWithoutLanguages) {
    LocalizeTextKey key = LocalizeTextKey("greeting", "Hi {0}").AddParam("name", "Ann");
    EXPECT_EQ(key.Localize(nullptr), "Hi Ann");
    EXPECT_EQ(key.PlaceholderText(), "Hi {0}");
}

TEST_F(LocalizeTextKeyTest, EqualKeysSayTheSame) {
    const LocalizeTextKey key = LocalizeTextKey("score", "a").AddParamValue(1);
    const LocalizeTextKey same = LocalizeTextKey("score", "b").AddParamValue(1);
    EXPECT_EQ(key, same);
    EXPECT_EQ(key.GetHashCode(), same.GetHashCode());
    EXPECT_NE(key, LocalizeTextKey("score").AddParamValue(2));
}

constexpr const char* kArabic = "مرحبا";

class LocalizedTextTest : public testing::Test {
protected:
    LocalizedTextTest() {
        RegisterUi(Registry::Current());
        RegisterLocale(Registry::Current());
    }

    LocalizedTextMesh& Make(const std::string& fields, const std::string& label = "") {
        Template content("test", "object label {\nText {\n" + label + "\n}\nLocalizedText {\n" + fields + "\n}\n}");
        auto& text = *content.Instantiate().Get<LocalizedTextMesh>();
        world.RunStarts();
        return text;
    }

    World world;
    ManagerStub manager;
    const Tests::TestServices services{[this](auto& container) {
        container.template Bind<ILocalizationManager>().ToInstance(&manager);
        container.template Bind<ITextLabelExtensions>().template ToSingle<RtlTextLabelExtensions>();
    }};
};

TEST_F(LocalizedTextTest, FollowsTheLanguage) {
    manager.Load("en", {{"score", "Score:\\n{0}"}, {"team", "Team"}});
    auto& text = Make("key: \"score\"\nparameters: \"team\"");
    EXPECT_EQ(text.Label().GetText(), "Score:\nTeam");
    manager.Load("de", {{"score", "Punkte: {0}"}, {"team", "Gruppe"}});
    EXPECT_EQ(text.Text(), "Punkte: Gruppe");

    text.SetTextValue(1200, "= {0}");
    EXPECT_EQ(text.Text(), "= 1200");
    text.SetLocalizedStringData({"none", "Default"});
    EXPECT_EQ(text.Text(), "Default");
    text.SetLocalizationKey(LocalizationKey("team"));
    EXPECT_EQ(text.Text(), "Gruppe");
    text.ResetPlaceholder();
    EXPECT_EQ(text.Text(), "score") << "what the template says, untranslated";
    EXPECT_EQ(ILocalizationExtensions::Get(manager.table, LocalizationKey("team")), "Gruppe");
    EXPECT_EQ(ILocalizationExtensions::Get(manager.table, LocalizedStringData{"none", "Default"}), "Default");

    text.Object().Destroy();
    world.EndFrame();
    manager.Load("en", {});
}

TEST_F(LocalizedTextTest, WithoutATranslationPlaceholdersAreFilledIn) {
    auto& text = Make("key: \"race\"\nplaceholder: \"{0} beats {1}\"\nparameters: [\"hare\", \"snail\"]\n"
                      "parameterPlaceholders: \"The hare\"");
    text.ResetPlaceholder();
    EXPECT_EQ(text.Text(), "The hare beats snail");
}

TEST_F(LocalizedTextTest, TextsFromTheRightChangeSides) {
    manager.Load("ar", {{"hello", kArabic}, {"name", "Lexmoor"}, {"tagged", "<b id=ا>Lexmoor</b>"}});
    auto& text = Make("key: \"hello\"");
    auto& kept = Make("key: \"hello\"\nkeepAlignment: true");
    auto& centered = Make("key: \"hello\"", "align: Center");
    const auto side = [](LocalizedTextMesh& shown) { return shown.Label().Style().horizontal; };
    EXPECT_EQ(text.Text(), kArabic) << "the layout orders the letters";
    EXPECT_TRUE(text.Label().Style().isRightToLeft);
    EXPECT_EQ(side(text), HorizontalAlignment::Right);
    EXPECT_EQ(side(kept), HorizontalAlignment::Left);
    EXPECT_EQ(side(centered), HorizontalAlignment::Center);

    for (const char* latin : {"name", "tagged"}) {
        text.SetTextKey(latin);
        EXPECT_FALSE(text.Label().Style().isRightToLeft);
        EXPECT_EQ(side(text), HorizontalAlignment::Left);
        text.SetTextKey("hello");
    }
    manager.Load("en", {{"hello", "Hello"}});
    EXPECT_EQ(side(text), HorizontalAlignment::Left);
}

TEST_F(LocalizedTextTest, RowsAndTheirCopiesAreReadFromTheRight) {
    Template content("test", R"(object row {
        size: 400 100
        ReadingDirection
        object icon {
            anchor: left
            pivot: left
            position: 10 0
        }
        object grid {
            anchor: stretch
            offsets: 200 0 0 0
            ReadingDirection
            GridLayout { cell: 50 50 }
            object first
            object second
        }
    })");
    const auto leftEdges = [&](SceneObject& row) {
        world.RunStarts();
        Layout::Rebuild(row);
        std::vector<float> edges;
        for (const char* part : {"icon", "grid/first", "grid/second"})
            edges.push_back(row.Find(part)->GetTransform().WorldBounds().x - row.GetTransform().WorldBounds().x);
        return edges;
    };
    const std::vector<float> fromLeft{10, 200, 250}, fromRight{290, 150, 100};

    manager.Load("ar", {});
    SceneObject& row = content.Instantiate();
    EXPECT_EQ(leftEdges(row), fromRight);
    SceneObject& copy = row.Clone();
    EXPECT_EQ(leftEdges(copy), fromRight);
    manager.Load("en", {});
    EXPECT_EQ(leftEdges(row), fromLeft);
    EXPECT_EQ(leftEdges(copy), fromLeft);
}

TEST_F(LocalizedTextTest, BarsFillFromTheRightAndArrowsAreTurnedRound) {
    Template content("test", R"(object row {
        size: 400 100
        ReadingDirection { arrows: [arrow] }
        object arrow
        object bar {
            size: 400 100
            ReadingDirection
            Slider { value: 0.25, fill: bar/fill }
            object fill { anchor: stretch }
        }
    })");
    SceneObject& row = content.Instantiate();
    const Transform& fill = row.Find("bar/fill")->GetTransform();
    for (const char* language : {"ar", "en", "ar"}) {
        manager.Load(language, {});
        world.RunStarts();
        const bool isTurned = language == std::string("ar");
        EXPECT_EQ(row.Find("arrow")->GetTransform().LocalScale().x, isTurned ? -1 : 1);
        EXPECT_EQ(fill.WorldBounds().x - row.GetTransform().WorldBounds().x, isTurned ? 300 : 0);
        EXPECT_EQ(fill.Width(), 100);
    }
}

TEST_F(LocalizedTextTest, ALabelThatWasNeverActiveChangesSidesToo) {
    manager.Load("ar", {{"hello", kArabic}});
    SceneObject& object = SceneObject::Create("Label");
    object.SetActive(false);
    auto& text = object.Add<LocalizedTextMesh>();
    text.SetTextKey("hello");
    object.SetActive(true);
    world.RunStarts();
    EXPECT_EQ(text.Label().Style().horizontal, HorizontalAlignment::Right);
    manager.Load("en", {{"hello", "Hello"}});
    EXPECT_EQ(text.Label().Style().horizontal, HorizontalAlignment::Left);
}

TEST_F(LocalizedTextTest, CopiesMadeInArabicFollowTheLanguageToo) {
    manager.Load("ar", {{"hello", kArabic}});
    const LocalizedTextMesh* copies[] = {
        Make("key: \"hello\"").Object().Clone().Get<LocalizedTextMesh>(),
        Make("key: \"hello\"", "align: Right").Object().Clone().Get<LocalizedTextMesh>(),
    };
    world.RunStarts();
    for (const auto* copy : copies)
        EXPECT_EQ(copy->Label().Style().horizontal, HorizontalAlignment::Right);
    manager.Load("en", {{"hello", "Hello"}});
    EXPECT_EQ(copies[0]->Label().Style().horizontal, HorizontalAlignment::Left);
    EXPECT_EQ(copies[1]->Label().Style().horizontal, HorizontalAlignment::Right) << "it always stood there";
}

} // namespace
