#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/observers/IAdditionalTrackingDataSource.h"

#include "engine/base/Fields.h"

#include <memory>

namespace Brindle::Tutorial {

/// Changes what the event-tracking observer tracks from this step on; without a source, back to the observer's own.
class TrackingDataTutorialComponent : public TutorialComponent {
public:
    const std::shared_ptr<IAdditionalTrackingDataSource>& AdditionalTrackingDataSource() const { return _dataSource; }

    void Start() override { Complete(); }
    void VisitFields(FieldVisitor& fields) override { fields.Field("dataSource", _dataSource); }

private:
    std::shared_ptr<IAdditionalTrackingDataSource> _dataSource;
};

} // namespace Brindle::Tutorial
