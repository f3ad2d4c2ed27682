/*
 * Writes one content folder with a sound file and several faulty ones and compares what a single
 * CheckContent run reports. A second test compares the text that DescribeClasses makes from a
 * component's fields: type, default, required mark, nested groups and operations.
 */
#include "tests/engine/assets/Content.h"

#include "engine/assets/ContentCheck.h"
#include "engine/assets/language/Describe.h"

namespace Tests {
namespace {

class ContentCheckTest : public Content {};

TEST_F(ContentCheckTest, ReadsEveryFile) {
    Write("theme.values", "gap: 3\ngap: 4\n");
    Write("good.template", "object good\n");
    Write("popups/bad.template", "object bad {\n    Label\n}\n");
    Write("scenes/bad.scene", "object a {\n    use b \"good\" {\n        caption: 1\n    }\n}\n");
    // The scene name is missing on purpose: 'scenes/worse' is near enough to the 'scenes/bad'
    // written above to be suggested, although that scene has a fault of its own.
    Write("bad.asset", "SceneList {\n    scenes: \"scenes/worse\"\n}\n");
    std::vector<std::string> faults;
    Said([&] { faults = CheckContent(); });
    const std::string at = folder.string() + "/";
    // Whole vectors are compared, so the order counts too: theme, template, scene, data asset.
    // good.template adds no entry.
    EXPECT_EQ(faults, (std::vector<std::string>{
                          at + "theme.values:2: there is a 'gap' already",
                          at + "popups/bad.template:2: Label needs 'key'",
                          at + "scenes/bad.scene:3: 'good' exports no 'caption'",
                          at + "bad.asset:2: there is no SceneTemplate 'scenes/worse'; did you mean 'scenes/bad'?",
                      }));
}

TEST_F(ContentCheckTest, DescribesWhatAComponentTakes) {
    EXPECT_EQ(DescribeClasses("Label"), R"(Label
    key: text (required)
    size: number = 40
    color: colour = #FFFFFF
    side: Left | Center | Right = Left
    shadow: group
        color: colour = #00000000
        offset: 2 numbers = 0 0
)");
    EXPECT_EQ(DescribeClasses("Popup"), R"(Popup
    title: path of Label (required)
    buttons: list of path of Button
    points: list of 2 numbers
    after: path of Popup
    next: Template
    Close()
    Select(int)
)");
    // An unknown class gives an empty text, not an exception.
    EXPECT_EQ(DescribeClasses("Nothing"), "");
}

} // namespace
} // namespace Tests
