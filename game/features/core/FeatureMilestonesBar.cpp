/*
 * Shows a feature's milestones as a bar with one piece of ground and one mark each, all cloned
 * from two hidden samples. Init rebuilds the whole bar from the manager's milestones and progress,
 * and PlayTo then moves it to a new value and lets the mark of a reached milestone play its
 * circle. PlayTo finds marks by the ids that Init gave them, so Init has to come first. A separate
 * small component holds the text and picture of what a level added, and stays hidden until its
 * owner shows it.
 */
#include "game/features/core/FeatureMilestonesBar.h"

#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "engine/animation/TweenAnimation.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

constexpr float kPlaySeconds = 1;

// The sample is active only while it is cloned, so the copy is made from an active object and the
// sample itself stays out of sight. The copy goes under the sample's own parent.
SceneObject& Copy(const Component& sample) {
    sample.Object().SetActive(true);
    SceneObject& copy = sample.Object().Clone(sample.Object().Parent());
    sample.Object().SetActive(false);
    return copy;
}

} // namespace

// A claimed milestone shows its circle at once, with the animation disabled. An unclaimed one
// keeps the animation enabled but the circle hidden, ready for Complete.
void FeatureMilestoneObjectController::Init(const FeatureMilestoneData& data, bool alreadyReceived) {
    _milestoneId = data.Id;
    _container->Init(data.CompletedUI);
    _icon->Init(data.Icon);
    _circle->SetEnabled(!alreadyReceived);
    _circle->Object().SetActive(alreadyReceived);
    // The disabled animation does not bring the circle to full size, so that is set directly.
    if (alreadyReceived)
        _circle->GetTransform().SetLocalScale({1, 1, 1});
}

void FeatureMilestoneObjectController::Complete() {
    // Init left the circle of an unclaimed milestone inactive, so it is switched on before it
    // plays.
    _circle->Object().SetActive(true);
    _circle->Play();
}

void FeatureMilestoneObjectController::VisitFields(FieldVisitor& fields) {
    fields.Required("container", _container);
    fields.Required("icon", _icon);
    fields.Required("circle", _circle);
}

void FeatureMilestonesBarController::Init(const FeatureMilestonesManager& manager) {
    // Init may run again on the same bar. Each list is emptied before its objects are destroyed,
    // so neither is left holding dead copies.
    for (const auto& background : std::exchange(_backgrounds, {}))
        background->Destroy();
    for (const auto& mark : std::exchange(_marks, {}))
        mark->Object().Destroy();

    // Both lists run in the order of the milestones: the same index in each belongs to the same
    // mark.
    std::vector<int> goals;
    std::vector<float> places;
    for (const FeatureMilestoneData& milestone : manager.Milestones) {
        _backgrounds.emplace_back(&Copy(*_background));
        _backgrounds.back()->Get<UiAssetController>()->Init(milestone.BackgroundUI);
        _marks.emplace_back(Copy(*_mark).Get<FeatureMilestoneObjectController>());
        // Claimed goals are kept as one number, the last. With goals 3, 10 and 20 and a claimed
        // goal of 10, the first two marks count as received and the third does not.
        _marks.back()->Init(milestone, manager.Progress().MilestoneGoalClaimed >= milestone.Goal);
        goals.push_back(milestone.Goal);
        places.push_back(_marks.back()->GetTransform().LocalPosition().x);
    }
    _bar->Init(manager.MilestonePoints(), goals, places);
}

// Without a milestone only the bar moves. The circle starts together with the bar, not when the
// bar passes the goal.
void FeatureMilestonesBarController::PlayTo(int value, Callback<> onFinish, const FeatureMilestoneData* milestone) {
    for (const auto& mark : _marks)
        if (milestone && mark->MilestoneId() == milestone->Id)
            mark->Complete();
    _bar->SetValueAnimated(value, std::move(onFinish), kPlaySeconds); // may finish at once, and end the milestone
}

void FeatureMilestonesBarController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("mark", _mark);
    fields.Required("bar", _bar);
}

void FeatureEndLevelIconCollectEffectController::Init(const std::string& text, const std::string& iconAsset) {
    // Hidden before the contents change, so that a half filled view is not seen.
    Object().SetActive(false);
    _text->SetText(text);
    if (!iconAsset.empty())
        TextureLoadManager::LoadTexture(iconAsset, *_icon);
}

void FeatureEndLevelIconCollectEffectController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("text", _text);
    fields.Required("viewContainer", _viewContainer);
}

} // namespace Lexmoor
