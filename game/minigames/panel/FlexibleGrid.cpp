/*
 * Lays out items in wrapping rows and can shrink the whole to fit a frame. Init works in two
 * passes: the first puts items down from the top left corner at the origin, and the second shifts
 * each row by its anchor offset, which needs the number of rows and each row's final width.
 * RelatedWordController is an item whose size follows its text, so its text must be set before the
 * grid is laid out.
 */
#include "game/minigames/panel/FlexibleGrid.h"

#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

struct GridRowData {
    /// Of its items' centres, below the top of the first row.
    float Y = 0;
    Vector2 Size;
    std::vector<FlexibleGridItem*> Items;
};

} // namespace

void FlexibleGrid::Init(size_t maxElementPerRow) {
    // Undoes a shrink from an earlier call, which would otherwise stay when there are no items or
    // scaling is off.
    GetTransform().SetLocalScale(1);
    std::vector<GridRowData> rows;
    for (FlexibleGridItem* item : Object().GetAllInChildren<FlexibleGridItem>()) {
        const Vector2 size = item->GetSize();
        // A row that would just reach the maximum width wraps too. With a maximum of 300, spacing
        // 10 and items 100 wide, two make 210 and a third would make 320, so it starts a new row.
        // The first item of a row isn't tested, so one that is too wide still gets its place.
        if (rows.empty())
            rows.push_back({-size.y / 2, {}, {}});
        else if (const GridRowData& row = rows.back();
                 row.Size.x + size.x + _spacing.x >= _maxWidth || row.Items.size() >= maxElementPerRow)
            rows.push_back({row.Y - size.y - _spacing.y, {}, {}});

        // Taken only now, because push_back may have moved the rows.
        GridRowData& row = rows.back();
        const float left = row.Items.empty() ? 0 : row.Size.x + _spacing.x;
        item->GetTransform().SetLocalPosition({left + size.x / 2, row.Y});
        row.Size = {left + size.x, std::max(row.Size.y, size.y)};
        row.Items.push_back(item);
    }
    Object().SetActive(true);
    if (rows.empty())
        return;

    const auto count = static_cast<float>(rows.size());
    // Counts on all rows being as high as the first. Two rows of 40 with spacing 10 make 90.
    const float height = rows.front().Size.y * count + _spacing.y * (count - 1);
    float width = 0;
    for (const GridRowData& row : rows) {
        // Uses the row's own width, so each row is aligned by itself: centred rows of 210 and 100
        // move left by 105 and 50.
        const Vector2 offset = CalculateOffset(_anchor, row.Size.x, height);
        for (const FlexibleGridItem* item : row.Items)
            item->GetTransform().SetLocalPosition(item->GetTransform().LocalPosition() + Vector3(offset));
        width = std::max(width, row.Size.x);
    }
    // The 1 keeps a small grid from being enlarged.
    if (_scaleToFit)
        GetTransform().SetLocalScale(std::min({1.0f, _maxWidth / width, _maxHeight / height}));
}

// Rows run right and down from the origin, so a shift left is negative and a shift up positive.
// TOP_LEFT needs no shift and takes the default.
Vector2 FlexibleGrid::CalculateOffset(GridAnchor anchor, float width, float height) {
    switch (anchor) {
    case GridAnchor::CENTER:
        return {-width / 2, height / 2};
    case GridAnchor::TOP:
        return {-width / 2, 0};
    case GridAnchor::BOTTOM:
        return {-width / 2, height};
    case GridAnchor::LEFT:
        return {0, height / 2};
    case GridAnchor::RIGHT:
        return {-width, height / 2};
    case GridAnchor::TOP_RIGHT:
        return {-width, 0};
    case GridAnchor::BOTTOM_LEFT:
        return {0, height};
    case GridAnchor::BOTTOM_RIGHT:
        return {-width, height};
    default:
        return {};
    }
}

void FlexibleGrid::VisitFields(FieldVisitor& fields) {
    fields.Field("maxWidth", _maxWidth);
    fields.Field("maxHeight", _maxHeight);
    fields.Field("spacing", _spacing);
    fields.Field("anchor", _anchor);
    fields.Field("scaleToFit", _scaleToFit);
}

// The text goes first, because GetSize measures it.
void RelatedWordController::UpdateView(const std::string& text) {
    Locale::TextLabelExtensions::Set(*_text, text, true);
    GetTransform().SetSize(GetSize());
}

// Text plus a fixed margin for the frame: 80 by 25 gives 102 by 40.
Vector2 RelatedWordController::GetSize() const {
    constexpr Vector2 kOffsetSize{22, 15};
    return Vector2{_text->PreferredWidth(), _text->PreferredHeight()} + kOffsetSize;
}

void RelatedWordController::VisitFields(FieldVisitor& fields) { fields.Required("text", _text); }

} // namespace Lexmoor
