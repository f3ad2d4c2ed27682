#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/observers/IAdditionalTrackingDataSource.h"

#include "engine/base/Fields.h"

#include <memory>

namespace Brindle::Tutorial {

/// As a step's action, it changes what the event-tracking observer tracks from this step on.
class ITrackingDataTutorialComponent {
public:
    virtual ~ITrackingDataTutorialComponent() = default;

    /// Back to the observer's own source, whatever this one brings.
    virtual bool ClearAdditionalTrackingData() const = 0;
    /// None for the observer's own.
    virtual std::shared_ptr<IAdditionalTrackingDataSource> AdditionalTrackingDataSource() const = 0;
};

class TrackingDataTutorialComponent : public TutorialComponent, public ITrackingDataTutorialComponent {
public:
    bool ClearAdditionalTrackingData() const override { return _clearAdditionalTrackingData; }
    std::shared_ptr<IAdditionalTrackingDataSource> AdditionalTrackingDataSource() const override { return _dataSource; }

    void Start() override { Complete(); }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("clearAdditionalTrackingData", _clearAdditionalTrackingData);
        fields.Field("dataSource", _dataSource);
    }

private:
    bool _clearAdditionalTrackingData = false;
    std::shared_ptr<IAdditionalTrackingDataSource> _dataSource;
};

} // namespace Brindle::Tutorial
