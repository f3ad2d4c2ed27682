#include "tests/engine/assets/Content.h"

#include "engine/assets/Resources.h"

namespace Tests {
namespace {

class TemplateTest : public Content {
protected:
    TemplateTest() {
        Write("theme.values", "accent: #FF8000\n"
                              "title_size: 64\n"
                              "gap: 24\n"
                              "soft: { color: #00000080, offset: 0 -4 }\n");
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
    SceneObject& offer = Template("offer", kOffer).Instantiate(nullptr, CopyName::Same);
    Popup& popup = *offer.Get<Popup>();
    EXPECT_EQ(offer.Name(), "offer");
    EXPECT_EQ(offer.GetTransform().OffsetMin(), Vector2(24, 24));
    EXPECT_EQ(offer.GetTransform().OffsetMax(), Vector2(-24, -24));
    EXPECT_EQ(popup.points, (std::vector<Vector2>{{0, 0}, {10, -2.5f}}));
    EXPECT_EQ(popup.next, Resources::Load<Template>("popups/thanks"));

    Label* title = offer.Find("panel/title")->Get<Label>();
    EXPECT_EQ(popup.title.Get(), title);
    EXPECT_EQ(title->key, "shop.\"offer\".title");
    EXPECT_EQ(title->size, 64);
    EXPECT_EQ(title->color, (Color{1, 128 / 255.f, 0, 1}));
    EXPECT_EQ(title->side, Side::Center);
    EXPECT_EQ(title->shadow.offset, Vector2(0, -4));

    const Transform& panel = offer.Find("panel")->GetTransform();
    EXPECT_EQ(panel.AnchoredPosition(), Vector2(0, 24));
    EXPECT_EQ(panel.Pivot(), Vector2(0.5f, 0));
    EXPECT_EQ(panel.SizeDelta(), Vector2(800, 600));
    EXPECT_EQ(panel.LocalAngle(), 90);
    EXPECT_EQ(panel.LocalScale(), Vector3(0.5f, 0.5f, 0.5f));
    EXPECT_EQ(panel.Object().Tag(), "card");
}

TEST_F(TemplateTest, InstancesSetWhatTheirTemplateExports) {
    Write("popups/thanks.template", "object thanks\n");
    SceneObject& offer = Template("offer", kOffer).Instantiate();
    Popup& popup = *offer.Get<Popup>();
    SceneObject& buy = *offer.Find("panel/buy");
    EXPECT_EQ(popup.buttons.at(0).Get(), buy.Get<Button>());
    EXPECT_EQ(buy.GetTransform().AnchoredPosition(), Vector2(0, 100));
    EXPECT_EQ(buy.GetTransform().SizeDelta(), Vector2(300, 80));
    EXPECT_EQ(buy.Get<Button>()->label->key, "shop.buy");
    EXPECT_EQ(buy.Get<Button>()->label->shadow.offset, Vector2(1, 2));
    EXPECT_TRUE(buy.Find("icon")->IsActive());
    EXPECT_FALSE(offer.Find("panel/no/icon")->IsActive());

    offer.Find("panel/no")->Get<Button>()->clicked.Raise();
    EXPECT_EQ(popup.closed, 1);
    buy.Get<Button>()->clicked.Raise();
    EXPECT_EQ(popup.selected, 3);
    EXPECT_FALSE(offer.Find("panel/no")->IsActive());
}

} // namespace
} // namespace Tests
