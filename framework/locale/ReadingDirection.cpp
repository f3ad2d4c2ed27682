/*
 * Mirrors a row, bar or list when the language's direction changes, once at the start and again
 * whenever language data has been loaded. Lists and layouts are simply told the direction, while
 * bars, arrows and children are flipped relative to their present state, so `_isMirrored` has to
 * record which way they face.
 */
#include "framework/locale/ReadingDirection.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Brindle::Locale {
namespace {

// Swaps left and right; centred and other alignments stay.
void TurnAlignment(Text& label) {
    using enum HorizontalAlignment;
    if (const auto side = label.Style().horizontal; side == Left || side == Right)
        label.SetAlignment(side == Left ? Right : Left);
}

} // namespace

void ReadingDirection::ChangeSides(Transform& place) {
    const Vector2 min = place.AnchorMin(), max = place.AnchorMax();
    // The edges swap roles, so that the minimum stays below the maximum: anchors from 0 to 0.25
    // become 0.75 to 1. Pivot 0 becomes 1 and an offset of 10 becomes -10.
    place.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
    place.SetPivot({1 - place.Pivot().x, place.Pivot().y});
    place.SetAnchoredPosition({-place.AnchoredPosition().x, place.AnchoredPosition().y});
}

void ReadingDirection::OnStart() {
    // Without a manager the direction is applied just once, below.
    if (auto* manager = FindService<ILocalizationManager>())
        _languageDataLoaded = manager->LanguageDataLoaded().Subscribe(Bind<&ReadingDirection::FollowLanguage>(this));
    FollowLanguage();
}

void ReadingDirection::FollowLanguage() {
    const bool isRightToLeft = TextLabelExtensions::IsRightToLeft();
    if (auto* list = Get<RecyclingList>())
        return list->SetMirrored(isRightToLeft);
    if (auto* layout = Get<LayoutGroup>())
        layout->SetMirrored(isRightToLeft);
    // What follows are flips, and a second one would undo the first. Going from false to true
    // passes; true to true stops here.
    if (std::exchange(_isMirrored, isRightToLeft) == isRightToLeft)
        return;
    if (auto* bar = Get<Slider>())
        return bar->TurnRound();
    for (SceneObject* arrow : _arrows)
        arrow->GetTransform().SetLocalScale(arrow->GetTransform().LocalScale() * Vector3{-1, 1, 1});
    for (const auto& child : Object().Children()) {
        // Such a child sees to its own side and would otherwise be turned twice.
        if (child->Get<IKnowsReadingDirection>())
            continue;
        ChangeSides(child->GetTransform());
        // A translated label chooses its side by itself.
        if (auto* label = child->Get<Text>(); label && !child->Get<LocalizedTextBase>())
            TurnAlignment(*label);
    }
}

void ReadingDirection::VisitFields(FieldVisitor& fields) {
    fields.Field("arrows", _arrows);
    fields.Field("mirrored", _isMirrored); // a copy may be made of a row that has changed sides
    Component::VisitFields(fields);
}

} // namespace Brindle::Locale
