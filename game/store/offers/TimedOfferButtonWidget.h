#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/TrackingOpenSource.h"
#include "game/contracts/store/Offers.h"
#include "game/map/page/MapNeighbours.h"
#include "game/store/catalogue/SlotCriteria.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class CounterComponent;

/// On the map and on the board, while an offer has a picture for it.
class TimedOfferButtonWidget : public Component, public IMapWidget, public IBoardWidget, public ITimedOfferButton {
public:
    bool IsOfferActive() const override { return _offer.has_value(); }
    /// The map's buttons, or the board's, are about to come in.
    void OnAppeared() override { Refresh(); }
    void OnLevelIntroCompleted() override { Refresh(); }
    void OnClick();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void Refresh();

    Ref<Image> _icon;
    /// Takes the colours of the offer's cell in the shop.
    Ref<Graphic> _banner;
    ConfiguredGradient _bannerColors;
    Ref<SceneObject> _effectContainer;
    std::shared_ptr<Template> _effectTemplate;
    Ref<SceneObject> _effect;
    Ref<CounterComponent> _timer;
    /// The text of a `TrackingOpenSource`.
    std::string _openSource;
    std::optional<StoreItemProductData> _offer;
};

class OfferButtonOnMap : public Object, public IMapWidgetSource {
public:
    MapPlace Place() const override { return MapPlace::OFFER; }
    std::shared_ptr<Template> MapWidget() const override;
};

class OfferButtonOnBoard : public Object, public IBoardWidgetSource {
public:
    BoardPlace Place() const override { return BoardPlace::OFFER; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const override;
};

} // namespace Lexmoor
