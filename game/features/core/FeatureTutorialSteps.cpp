#include "game/features/core/FeatureTutorialSteps.h"

#include "game/features/core/EventFeature.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/assets/Registry.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

/// A step that names its feature by the table.
class FeatureTutorialStep : public Tutorial::TutorialComponent {
public:
    void VisitFields(FieldVisitor& fields) override { fields.Field("feature", _tableName); }

protected:
    /// None, and an error, when it can't do what the step asks for.
    template <class Part>
    Part* Feature() const {
        for (auto* feature : FindServices<IFeature>())
            if (auto* part = feature->ConfigTableName() == _tableName ? As<Part>(feature) : nullptr)
                return part;
        Log::e("There is no feature '" + _tableName + "' to teach.");
        return nullptr;
    }

private:
    std::string _tableName;
};

/// Opens the feature's tutorial popup.
class FeatureShowPopupTutorialComponent : public FeatureTutorialStep {
public:
    void Start() override {
        auto* feature = Feature<EventFeature>();
        if (!feature)
            return Complete();
        feature->ShowTutorial(
            [this](UIScreen& screen) { _shown = screen.Shown.Subscribe([this](UIScreen&) { Complete(); }); });
    }
    void Reset() override {
        _shown.Reset();
        FeatureTutorialStep::Reset();
    }

private:
    Subscription _shown;
};

/// The player has seen what the running event is.
class FeatureSaveTutorialHashIdComponent : public FeatureTutorialStep {
public:
    void Start() override {
        if (auto* feature = Feature<FeatureStorageManager>())
            feature->LastTutorialHashId = feature->LastScheduleHashId;
        Complete();
    }
};

} // namespace

void RegisterFeatureTutorialSteps(Registry& registry) {
    registry.Add<FeatureShowPopupTutorialComponent>("FeatureShowPopupTutorialComponent");
    registry.Add<FeatureSaveTutorialHashIdComponent>("FeatureSaveTutorialHashIdComponent");
}

} // namespace Lexmoor
