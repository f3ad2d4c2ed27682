#pragma once

#include "game/features/core/FeatureMilestones.h"

#include "engine/scene/Component.h"

namespace Engine {
class TweenAnimation;
}

namespace Lexmoor {

class MilestoneProgressBar;

/// The mark of one milestone.
class FeatureMilestoneObjectController : public Component {
public:
    void Init(const FeatureMilestoneData& data, bool alreadyReceived);
    void Complete();
    int MilestoneId() const { return _milestoneId; }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<UiAssetController> _container;
    Ref<DownloadableUiAssetController> _icon;
    Ref<TweenAnimation> _circle;

    int _milestoneId = 0;
};

/// A bar that copies two samples, a piece of the ground and a mark, for each milestone.
class FeatureMilestonesBarController : public Component {
public:
    void Init(const FeatureMilestonesManager& manager);
    /// `milestone` is reached on the way.
    void PlayTo(int value, Callback<> onFinish, const FeatureMilestoneData* milestone = nullptr);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<UiAssetController> _background;
    Ref<FeatureMilestoneObjectController> _mark;
    Ref<MilestoneProgressBar> _bar;

    std::vector<Ref<SceneObject>> _backgrounds;
    std::vector<Ref<FeatureMilestoneObjectController>> _marks;
};

/// What a won level has added, for whoever lets it appear.
class FeatureEndLevelIconCollectEffectController : public Component {
public:
    /// Hides it. Without a picture the template's stays.
    void Init(const std::string& text, const std::string& iconAsset);
    CanvasGroup* ViewContainer() const { return _viewContainer; }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _icon;
    Ref<Text> _text;
    Ref<CanvasGroup> _viewContainer;
};

} // namespace Lexmoor
