/*
 * Tests the template language from text to living objects. The fixture writes a theme and a button
 * template, and kOffer uses both, so values, exports, references and events can be followed across
 * files. The first tests read fields and raise events on the instance; later ones cover variants,
 * short names and circles. Two long tests compare the complete list of faults for a text full of
 * mistakes, line by line.
 */
#include "tests/engine/assets/Content.h"

#include "engine/assets/Resources.h"

namespace Tests {
namespace {

class TemplateTest : public Content {
protected:
    TemplateTest() {
        // These are reached as $name. A value may be a whole group, as soft is, which fills the
        // Label's shadow in kOffer.
        Write("theme.values", "accent: #FF8000\n"
                              "title_size: 64\n"
                              "gap: 24\n"
                              "soft: { color: #00000080, offset: 0 -4 }\n");
        // The exports show the kinds there are: a field, a field inside a group, an event, a
        // reference to an object and an object's active state. The Label has no key of its own
        // although it is required; whoever uses the button has to set caption.
        Write("widgets/button.template", R"(
export caption = label/Label.key
export caption_shadow = label/Label.shadow.offset
export clicked = root/Button.clicked
export text = label
export has_icon = icon.active

object button {
    size: 300 80

    Button {
        label: label
    }

    object label {
        Label {
        }
    }

    object icon {
        active: false
    }
}
)");
    }
};

// Names "popups/thanks", which the fixture doesn't write, so a test has to write that file before
// it builds this template. Paths such as panel/buy lead to the root of the used template, where
// its Button sits.
const char* const kOffer = R"(
object offer {
    anchor: stretch
    offsets: $gap

    # the screen's own part
    Popup {
        title: panel/title
        buttons: [panel/buy, panel/no]
        points: [0 0, 10 -2.5]
        next: "popups/thanks"
    }

    object panel {
        anchor: bottom
        pivot: bottom
        position: 0 $gap
        size: 800 600
        rotation: 90
        scale: 0.5
        tag: "card"

        object title {
            Label {
                key: "shop.\"offer\".title"   # said on top
                size: $title_size
                color: $accent
                side: Center
                shadow: $soft
            }
        }

        use buy "widgets/button" {
            position: 0 100
            caption: "shop.buy"
            caption_shadow: 1 2
            clicked: [root.Select 3, panel/no.SetActive false]
            has_icon: true
        }

        use no "widgets/button" {
            caption: "shop.no"
            clicked: Popup.Close
        }
    }
}
)";

TEST_F(TemplateTest, BecomesTheObjectsItDescribes) {
    Write("popups/thanks.template", "object thanks\n");
    // The objects outlive the temporary template. CopyName::Same keeps the plain name, which would
    // otherwise end in "(Clone)".
    SceneObject& offer = Template("offer", kOffer).Instantiate(nullptr, CopyName::Same);
    Popup& popup = *offer.Get<Popup>();
    EXPECT_EQ(offer.Name(), "offer");
    // One number stands for the distance from all four edges: $gap is 24, so the lower corner
    // moves by +24 and the upper one by -24.
    EXPECT_EQ(offer.GetTransform().OffsetMin(), Vector2(24, 24));
    EXPECT_EQ(offer.GetTransform().OffsetMax(), Vector2(-24, -24));
    EXPECT_EQ(popup.points, (std::vector<Vector2>{{0, 0}, {10, -2.5f}}));
    // The path resolves to the shared resource, not to a second object of the same file.
    EXPECT_EQ(popup.next, Resources::Load<Template>("popups/thanks"));

    Label* title = offer.Find("panel/title")->Get<Label>();
    EXPECT_EQ(popup.title.Get(), title);
    EXPECT_EQ(title->key, "shop.\"offer\".title");
    EXPECT_EQ(title->size, 64);
    // In #FF8000 the middle pair is 0x80 = 128, hence 128 / 255 for green. No fourth pair is
    // given, so alpha is 1.
    EXPECT_EQ(title->color, (Color{1, 128 / 255.f, 0, 1}));
    EXPECT_EQ(title->side, Side::Center);
    // Comes from the group $soft of the theme, replacing the default of 0 0.
    EXPECT_EQ(title->shadow.offset, Vector2(0, -4));

    const Transform& panel = offer.Find("panel")->GetTransform();
    EXPECT_EQ(panel.AnchoredPosition(), Vector2(0, 24));
    // The word bottom means the middle of the lower edge, so x is 0.5 and y is 0.
    EXPECT_EQ(panel.Pivot(), Vector2(0.5f, 0));
    EXPECT_EQ(panel.SizeDelta(), Vector2(800, 600));
    EXPECT_EQ(panel.LocalAngle(), 90);
    // A single number scales all three axes alike.
    EXPECT_EQ(panel.LocalScale(), Vector3(0.5f, 0.5f, 0.5f));
    EXPECT_EQ(panel.Object().Tag(), "card");
}

TEST_F(TemplateTest, InstancesSetWhatTheirTemplateExports) {
    Write("popups/thanks.template", "object thanks\n");
    SceneObject& offer = Template("offer", kOffer).Instantiate();
    Popup& popup = *offer.Get<Popup>();
    SceneObject& buy = *offer.Find("panel/buy");
    EXPECT_EQ(popup.buttons.at(0).Get(), buy.Get<Button>());
    // The position is set by the use, while the size, which it doesn't mention, stays as the
    // button template has it.
    EXPECT_EQ(buy.GetTransform().AnchoredPosition(), Vector2(0, 100));
    EXPECT_EQ(buy.GetTransform().SizeDelta(), Vector2(300, 80));
    EXPECT_EQ(buy.Get<Button>()->label->key, "shop.buy");
    // The export leads into the shadow group and sets its offset alone.
    EXPECT_EQ(buy.Get<Button>()->label->shadow.offset, Vector2(1, 2));
    // has_icon is an export of the icon's active state: buy sets it to true, and no leaves the
    // template's false.
    EXPECT_TRUE(buy.Find("icon")->IsActive());
    EXPECT_FALSE(offer.Find("panel/no/icon")->IsActive());

    // Raised before buy's event, since that one switches panel/no off.
    offer.Find("panel/no")->Get<Button>()->clicked.Raise();
    EXPECT_EQ(popup.closed, 1);
    buy.Get<Button>()->clicked.Raise();
    // Inside a use, root means the root of the file that the use is written in. So root.Select
    // reaches the Popup of offer and not the button.
    EXPECT_EQ(popup.selected, 3);
    EXPECT_FALSE(offer.Find("panel/no")->IsActive());
}

TEST_F(TemplateTest, AUseTakesComponentsAndChildrenAndAVariantHandsOnTheExports) {
    // The export named content tells where the children of a use go: the object yes, added below,
    // ends up under panel. The Label's required key is left open here and filled through title.
    Write("kit/frame.template", R"(
        export content = panel
        export title = panel/Label.key
        object frame {
            Button
            object panel {
                Label
            }
        })");
    // A use at the top makes a variant of frame. It hands on the exports of frame, so quit can set
    // title although this file doesn't repeat it.
    Write("kit/popups/question.template", R"(
        export answer = yes/Label.key
        use question "frame" {
            Popup { title: yes }
            Button { label: yes, clicked: Popup.Select 2 }
            object yes {
                Label
            }
        })");
    // Both templates are found by their short names, although they lie in different folders below
    // kit.
    SceneObject& quit = Template("quit", "use quit \"question\" { title: \"quit\", answer: \"yes\" }").Instantiate();
    EXPECT_EQ(quit.Find("panel")->Get<Label>()->key, "quit");
    EXPECT_EQ(quit.Get<Popup>()->title.Get(), quit.Find("panel/yes")->Get<Label>());
    // The Button written in the variant changes the one that frame already has instead of adding a
    // second.
    ASSERT_EQ(quit.GetAll<Button>().size(), 1u);
    EXPECT_EQ(quit.Get<Button>()->label->key, "yes");
    quit.Get<Button>()->clicked.Raise();
    EXPECT_EQ(quit.Get<Popup>()->selected, 2);

    // The reader must stop with a fault before 30,000 nested brackets use up the stack.
    EXPECT_NE(Faults(std::string("object deep { size: ") + std::string(30'000, '[')).find("too many brackets"),
              std::string::npos);
    // A name that is already registered can't be given to another class.
    EXPECT_THROW(ComponentRegistry::Current().Add<Popup>("Button"), InvalidOperationException);
}

TEST_F(TemplateTest, IsFoundWithoutItsFoldersUnlessTheNameStandsTwice) {
    // Row exists in two folders and Offer in one, so only Row is ambiguous.
    for (const char* file : {"shop/Offer", "shop/cells/Row", "map/Row"})
        Write(std::string(file) + ".template", "object it\n");
    // The short name and the full path give the same object.
    EXPECT_EQ(Resources::Load<Template>("Offer"), Resources::Require<Template>("shop/Offer"));
    // A part of the path is enough to tell the two Rows apart.
    EXPECT_TRUE(Resources::Load<Template>("cells/Row"));
    // Only whole names between slashes match, not the end of one. Require throws where Load
    // returns null.
    EXPECT_THROW(Resources::Require<Template>("ffer"), InvalidOperationException);
    const Tests::ExpectedLog log("'Row' stands twice");
    EXPECT_FALSE(Resources::Load<Template>("Row"));
}

TEST_F(TemplateTest, RemovingAllListenersLeavesWhatTheTemplateBound) {
    Write("popups/thanks.template", "object thanks\n");
    SceneObject& offer = Template("offer", kOffer).Instantiate();
    auto& clicked = offer.Find("panel/no")->Get<Button>()->clicked;
    int heard = 0;
    clicked.Add([&] { ++heard; });
    clicked.Raise();
    clicked.RemoveAll();
    clicked.Raise();
    EXPECT_EQ(clicked.BoundCount(), 1u);
    // Popup.Close, bound by the template, ran at both raises, whereas the listener added by code
    // heard only the first.
    EXPECT_EQ(offer.Get<Popup>()->closed, 2);
    EXPECT_EQ(heard, 1);
    // Two, because clicked of buy was written as a list of two operations.
    EXPECT_EQ(offer.Find("panel/buy")->Get<Button>()->clicked.BoundCount(), 2u);
}

TEST_F(TemplateTest, SaysEverythingThatIsWrongWithTheNearestName) {
    EXPECT_EQ(
        Faults(R"(
object offer {
    colour: #FF0000
    anchor: botom
    size: 10

    Popup {
        title: panel/titel
        buttons: [panel/buy, panel, panel/buy/label, panel/buy.caption, panel panel]
        points: 1 2 3
        next: "widgets/buton"
        sound: 3
        after: template "widgets/button"
    }

    object panel {
        offsets: 3

        object title {
            Label {
                size: big
                color: $acent
                side: Middle
                shadow: {
                    ofset: 1 1
                }
            }
        }

        object title {
            Lable {
            }
        }

        use buy "widgets/button" {
            captoin: "shop.buy"
            text: panel
            clicked: [Popup.Clos, Popup.Select "x", Popup.Select]
        }

        use ok "widgets/botton"
    }
}
)"),
        R"(test.template:3: an object has no 'colour'; known are active, layer, tag, anchor, pivot, size, position, offsets, rotation, scale
test.template:4: there is no anchor 'botom'; did you mean 'bottom'?
test.template:5: here should stand 2 numbers
test.template:8: 'panel/titel' leads nowhere: 'panel' has no 'titel'; did you mean 'title'?
test.template:9: 'panel' is no Button
test.template:9: 'panel/buy/label' leads nowhere: 'buy' has no 'label'; known are caption, caption_shadow, clicked, text, has_icon, Button
test.template:9: 'panel/buy.caption' is a value that can only be set
test.template:9: here should stand the path of one object
test.template:10: here should stand 2 numbers
test.template:11: there is no Template 'widgets/buton'; did you mean 'widgets/button'?
test.template:12: Popup has no 'sound'; known are enabled, title, buttons, points, after, next
test.template:13: '"widgets/button"' is no Popup
test.template:17: only edges that the anchor stretches have offsets
test.template:20: Label needs 'key'
test.template:21: 'big' is no number
test.template:22: the theme has no 'acent'; did you mean 'accent'?
test.template:23: there is no 'Middle'; known are Left, Center, Right
test.template:25: the group has no 'ofset'; did you mean 'offset'?
test.template:30: there is a 'title' already
test.template:31: there is no component 'Lable'; did you mean 'Label'?
test.template:35: 'buy' needs 'caption'
test.template:36: 'widgets/button' exports no 'captoin'; did you mean 'caption'?
test.template:37: 'text' is for references and can't be set
test.template:38: there is no operation 'Clos'; did you mean 'Close'?
test.template:38: 'x' is no number
test.template:38: 'Select' needs an argument
test.template:41: there is no template 'widgets/botton'; did you mean 'widgets/button'?
)");
}

TEST_F(TemplateTest, SaysWhatIsWrongWithTheWriting) {
    EXPECT_EQ(Faults(R"(
export caption = a.key
export size = a.size
object offer {
    size 100 100
    tag: "open
    position:
    Label { key: "a", size: 3 }
    obect a {
        size: 1 1
    }
    object b {
        active: true false
        export x = b
        Label {
            key: "b" }
            color: #12
)"),
              R"(test.template:2: 'a.key' leads nowhere: 'offer' has no 'a'; known are b, Label
test.template:3: 'a.size' leads nowhere: 'offer' has no 'a'; known are b, Label
test.template:4: this { is never closed
test.template:5: behind 'size' should stand : or {, not '100'
test.template:6: the text has no closing "
test.template:7: here should stand a value, not the line's end
test.template:9: behind 'obect' should stand : or {, not 'a'; did you mean 'object'?
test.template:12: this { is never closed
test.template:13: here should stand true or false
test.template:14: an export stands at the top of the file, before the root object
test.template:17: an object has no 'color'; known are active, layer, tag, anchor, pivot, size, position, offsets, rotation, scale
)");
}

TEST_F(TemplateTest, TemplatesCanBeMadeOfOthersAndReferToEachOtherInCircles) {
    // Offers its title in two ways: title sets the text, heading is a reference to the object.
    Write("popups/base.template", R"(
export title = title/Label.key
export heading = title

object base {
    Popup {
        title: title
    }
    object title {
        Label
    }
}
)");
    // A variant: the same popup with its own title, handing the choice on.
    Write("popups/first.template", R"(
export headline = root.title
export heading = root.heading

use first "popups/base" {
}
)");
    // The text travels through two files: headline of first is root.title, which base leads to
    // title/Label.key, so "hello" ends up in base's Label. inner.heading takes the same way to the
    // object itself.
    Write("popups/second.template", R"(
object second {
    Popup {
        title: inner.heading
        after: template "popups/third"
    }
    use inner "popups/first" {
        headline: "hello"
    }
}
)");
    // Refers back to second. Such circles are allowed, because the word template points to another
    // template instead of building it in.
    Write("popups/third.template", R"(
object third {
    Popup {
        title: label
        after: template "popups/second"
    }
    object label {
        Label {
            key: "x"
        }
    }
}
)");
    SceneObject& second = Resources::Load<Template>("popups/second")->Instantiate();
    // Runs before the circle is followed, so what the instance refers to has to survive it.
    Resources::FreeUnused();
    EXPECT_EQ(second.Name(), "second(Clone)");
    EXPECT_EQ(second.Get<Popup>()->title->key, "hello");
    Popup* third = second.Get<Popup>()->after;
    ASSERT_TRUE(third);
    // No "(Clone)" in the name: the reference leads to the template's own object and not to an
    // instance. The same holds for the way back to second in the next check.
    EXPECT_EQ(third->Name(), "third");
    EXPECT_EQ(third->after->Name(), "second");

    // Here the template would contain itself, which has no end, unlike the references above. It
    // must be reported at the line of the use.
    Write("popups/snake.template", "object snake {\n    use tail \"popups/snake\"\n}\n");
    EXPECT_EQ(Said([] { Resources::Load<Template>("popups/snake")->Root(); }),
              "popups/snake.template:2: the template 'popups/snake' would be a part of itself\n");
}

} // namespace
} // namespace Tests
