#pragma once

#include "game/map/page/MapNeighbours.h"
#include "game/ui/buttons/GameTypeButton.h"

namespace Lexmoor {

/// Opens the calendar from the map.
class CalendarButtonController : public GameTypeButtonImpl {
public:
    bool IsGameTypeActive() const override { return true; }
    bool IsGameTypeUnlocked() const override;
    bool MustDisplayUnlockAnimation() const override { return false; }
    void SetMustDisplayUnlockAnimation(bool) override {}
    /// Today's puzzle is still to be won.
    bool MustDisplayAlertIcon() const override;
    int MustDisplayAlertNumber() const override { return 0; }

protected:
    void InitImpl() override {}
    void OnClickImpl() override;
};

/// Shows how today's puzzle went; while it waits, an alert, which the menu then needn't show.
class CalendarIconController : public Component {
public:
    void UpdateIcon();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnEnable() override { UpdateIcon(); }

private:
    Ref<Image> _icon;
    std::shared_ptr<Sprite> _alert;
    /// From no star to three.
    std::vector<std::shared_ptr<Sprite>> _results;
};

class CalendarButtonSource : public Object, public IMapWidgetSource {
public:
    MapPlace Place() const override { return MapPlace::CALENDAR; }
    std::shared_ptr<Template> MapWidget() const override;
};

} // namespace Lexmoor
