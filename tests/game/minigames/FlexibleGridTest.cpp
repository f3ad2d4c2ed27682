/*
 * Builds a grid of 100 x 40 items from template text, lays it out with Init and compares the
 * items' centres or the grid's scale with worked-out numbers. Places does the set-up and leaves
 * the grid in a static reference, so a test can look at the scale after the call.
 */
#include "game/minigames/panel/FlexibleGrid.h"
#include "tests/game/ui/KitTest.h"

#include "framework/core/utils/Format.h"

namespace Lexmoor {
namespace {

class FlexibleGridTest : public KitTest {
protected:
    /// Of so many items of 100 x 40: where their centres lie.
    static std::vector<Vector2> Places(const std::string& settings, int items, size_t inARow = SIZE_MAX) {
        // The settings come after the zero size and the spacing of 10, so each expected gap
        // between neighbours is 10.
        std::string grid = "object grid {\nsize: 0 0\nFlexibleGrid {\nspacing: 10 10\n" + settings + "\n}\n";
        for (int i = 0; i < items; ++i)
            grid += Format("use item{0} \"BonusGameChoice/GrammarAnswer\" {{\nsize: 100 40\n}}\n", i);
        _grid = Put(grid + "}").Get<FlexibleGrid>();
        _grid->Init(inARow);
        std::vector<Vector2> places;
        for (const auto& item : _grid->Object().Children())
            places.push_back(item->GetTransform().LocalPosition().XY());
        return places;
    }

    inline static Ref<FlexibleGrid> _grid;
};

} // namespace

TEST_F(FlexibleGridTest, WrapsItsRowsByCountAndWidth) {
    using Points = std::vector<Vector2>;
    // Two to a row: the second centre is 50 + 100 + 10 = 160, and the next row lies 40 + 10 = 50
    // lower.
    EXPECT_EQ(Places("maxWidth: 1000\nanchor: TOP_LEFT", 4, 2), (Points{{50, -20}, {160, -20}, {50, -70}, {160, -70}}));
    // Two items need 100 + 10 + 100 = 210, more than 200, so the second wraps although no count is
    // given.
    EXPECT_EQ(Places("maxWidth: 200\nanchor: TOP_LEFT", 2), (Points{{50, -20}, {50, -70}}));
    // A row of 210 around zero begins at -105, so its first centre is -105 + 50 = -55.
    EXPECT_EQ(Places("maxWidth: 1000\nanchor: CENTER", 2), (Points{{-55, 0}, {55, 0}}));
}

TEST_F(FlexibleGridTest, ShrinksIntoItsBox) {
    Places("maxWidth: 55\nmaxHeight: 1000\nscaleToFit: true", 1);
    // The tighter side decides: 55 / 100 for the width here, 10 / 40 for the height below.
    EXPECT_FLOAT_EQ(_grid->GetTransform().LocalScale().x, 0.55f);
    Places("maxWidth: 1000\nmaxHeight: 10\nscaleToFit: true", 1);
    EXPECT_FLOAT_EQ(_grid->GetTransform().LocalScale().x, 0.25f);
}

} // namespace Lexmoor
