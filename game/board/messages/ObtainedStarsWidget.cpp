/*
 * Moves a banner between a closed and an open position and shows a place name with the number of
 * stars obtained. Init() works out both positions and must run before either animation.
 * StarObtained() raises the count, switches to the full star and schedules the way out.
 */
#include "game/board/messages/ObtainedStarsWidget.h"

#include "game/model/map/MapModel.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Tween.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

// Only the count is coloured; the name keeps the label's own colour.
constexpr const char* kTextFormat = "{0}: <color=#F83281FF>{1}</color>";
constexpr float kAnimationDuration = 0.25f;
constexpr float kDisappearDelay = 1.5f;

} // namespace

void ObtainedStarsWidget::Init(int level, bool isDailyPuzzle) {
    // A daily puzzle looks up no map cell. Without a cell, the name stays as it was.
    if (const MapCellData* cell = isDailyPuzzle ? nullptr : Service<MapModel>().GetCellDataForLevel(level))
        _city = cell->Name();
    const Vector2 guide = _positionGuide->GetTransform().LocalPosition().XY();
    const float height = _mainContainer->GetTransform().Height();
    // With the guide at y = 0 and a height of 100, the banner waits at -200 and opens at 50.
    _closedPosition = guide - Vector2{0, 2 * height};
    _openPosition = guide + Vector2{0, height / 2};
    _mainContainer->GetTransform().SetLocalPosition(_closedPosition);
    ShowStar(false);
}

void ObtainedStarsWidget::UpdateLabel() {
    Locale::TextLabelExtensions::Set(*_textLabel, Format(kTextFormat, _city, _obtainedStars));
}

void ObtainedStarsWidget::StarObtained() {
    ++_obtainedStars;
    // Follows the increment because ShowStar() also rewrites the label with the count.
    ShowStar(true);
    DisappearAnimation();
}

void ObtainedStarsWidget::ShowStar(bool isFull) {
    _starIcon->SetActive(isFull);
    _emptyStarIcon->SetActive(!isFull);
    UpdateLabel();
}

void ObtainedStarsWidget::AppearAnimation() { Tween::MoveLocalTo(_mainContainer, _openPosition, kAnimationDuration); }

void ObtainedStarsWidget::DisappearAnimation() {
    // The delay leaves the new star in view: the banner is closed 1.75 seconds after the call.
    Tween::MoveLocalTo(_mainContainer, _closedPosition, kAnimationDuration).SetDelay(kDisappearDelay);
}

void ObtainedStarsWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("mainContainer", _mainContainer);
    fields.Required("positionGuide", _positionGuide);
    fields.Required("starContainer", _starContainer);
    fields.Required("starIcon", _starIcon);
    fields.Required("emptyStarIcon", _emptyStarIcon);
    fields.Required("label", _textLabel);
}

} // namespace Lexmoor
