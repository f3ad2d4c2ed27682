/*
 * Checks which child view a view factory shows for a model: the first one that takes it, with the
 * others switched off, unless a configurer on the parent narrows the choice.
 */
#include "framework/objects/ViewFactory.h"

#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Utils;

namespace {

class NumberView : public Component {
public:
    int min = 0;
};

class Frame : public Component {};

class NumberViews : public BaseViewFactory<int, NumberView> {
    bool TryLoad(const int& model, NumberView& view) override { return model >= view.min; }
};

} // namespace

TEST(BaseViewFactory, ShowsTheFirstViewThatTakesTheModel) {
    World world;
    SceneObject& parent = SceneObject::Create("Parent");
    for (const int min : {10, 5, 0})
        SceneObject::Create("View", &parent).Add<NumberView>().min = min;
    const auto shown = [&] {
        std::string text;
        for (const auto& child : parent.Children())
            text += child->IsActive() ? 'x' : '-';
        return text;
    };
    EXPECT_TRUE(NumberViews().Setup(7, parent));
    EXPECT_EQ(shown(), "-x-");
    EXPECT_FALSE(NumberViews().Setup(-1, parent));
    EXPECT_EQ(shown(), "---");
    // Only the listed view is asked now: 20 would also satisfy the first child's minimum of 10,
    // yet the third is shown.
    parent.Add<ViewFactoryConfigurer>().Views = {parent.Child(2).Get<NumberView>()};
    EXPECT_TRUE(NumberViews().Setup(20, parent));
    EXPECT_EQ(shown(), "--x");
    parent.Get<ViewFactoryConfigurer>()->Views = {&parent.Child(1).Add<Frame>()}; // as when a template names the object
    EXPECT_TRUE(NumberViews().Setup(20, parent));
    // The listed Frame leads to the NumberView on the same object, with minimum 5. The third child
    // isn't listed, so it keeps its earlier active state.
    EXPECT_EQ(shown(), "-xx");
}
