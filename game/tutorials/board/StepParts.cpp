#include "game/tutorials/board/StepParts.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/tutorials/board/AnimationHelper.h"

#include "framework/core/utils/Unicode.h"
#include "framework/extensions/RectTransformExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

#include <numbers>
#include <ranges>

namespace Lexmoor {
namespace {

constexpr float kArrowheadSize = 30;

bool IsThere(const SceneObject* object) { return object && !object->IsDying(); }

// A target within one step is returned itself, so repeated calls end exactly on it instead of
// swinging around it.
Vector2 MoveTowards(Vector2 from, Vector2 to, float step) {
    const float distance = (to - from).Length();
    return distance <= step ? to : from + (to - from) * (step / distance);
}

// Counter-clockwise degrees: (0, 1) gives 0, (-1, 0) gives 90 and (1, 0) gives -90.
float AngleFromUp(Vector2 direction) { return std::atan2(-direction.x, direction.y) * 180 / std::numbers::pi_v<float>; }

} // namespace

void Spotlight::Lift(SceneObject& object) {
    // Also true for a child of something that was lifted, which is in front already.
    if (object.IsDescendantOf(Object()))
        return;
    SceneObject& parent = *object.Parent();
    _lifted.push_back({&object, &parent, object.SiblingIndex(), &SceneObject::Create("lifted", &Object())});
    _lifted.back().FollowParent();
    object.SetParent(_lifted.back().StandIn);
}

void Spotlight::Lift(const std::vector<Ref<Tile>>& tiles) {
    for (const Ref<Tile>& tile : tiles)
        Lift(tile->Object());
    // A second pass, so that a collectible comes in front of the neighbouring tiles too and not
    // just its own.
    for (const Ref<Tile>& tile : tiles)
        if (tile->HasCollectible()) // has a layer of its own
            Lift(tile->Collectible()->Object());
}

void Spotlight::Lift(const LetterSelector& wheel) {
    for (SceneObject* part : wheel.SwipeParts())
        Lift(*part);
}

void Spotlight::PutAllBack() {
    const std::vector<Lifted> all = std::exchange(_lifted, {});
    // Last lifted, first returned, because an index counts only the siblings that were left at
    // that moment. From A, B, C, lifting A and then B stores 0 twice; returning B and then A
    // restores the order, while the other way round would give B, A, C.
    for (const Lifted& lifted : all | std::views::reverse) {
        if (IsThere(lifted.Object) && IsThere(lifted.Parent) && lifted.Object->Parent() == lifted.StandIn) {
            lifted.Object->SetParent(lifted.Parent);
            lifted.Object->SetSiblingIndex(lifted.SiblingIndex);
        }
        lifted.StandIn->Destroy();
    }
}

void Spotlight::OnLateUpdate() {
    for (const Lifted& lifted : _lifted)
        lifted.FollowParent();
}

void Spotlight::Lifted::FollowParent() const {
    if (Parent)
        EngineExtensions::RectTransformExtensions::Cover(StandIn->GetTransform(), Parent->GetTransform());
}

void TutorialPointer::PointAt(SceneObject* target) {
    _target = target;
    // None hides the pointer. Visibility is settled at this call, while late update only moves it.
    Object().SetActive(target && target->IsActiveInHierarchy());
    // Places it at once, so that it isn't seen at its former position for a frame.
    OnLateUpdate();
}

void TutorialPointer::OnLateUpdate() {
    if (_target)
        GetTransform().SetPosition(_target->GetTransform().ToWorld(_target->GetTransform().GetRect().Center()));
}

void TutorialPointer::StartArrow() {
    _start.Kill();
    _start = Sequence(this).Wait(_delay).Call([this] {
        // The arrow may have been started on a pointer that is hidden; it then stays still after
        // the delay.
        if (IsActiveAndEnabled())
            AnimationHelper::AnimationArrow(*_arrow, _movement, _duration, true);
    });
}

void TutorialPointer::StopArrow() {
    _start.Kill();
    AnimationHelper::StopArrowAnimation(*_arrow);
}

void TutorialPointer::OnDisable() {
    if (!IsDying())
        StopArrow();
}

void TutorialPointer::VisitFields(FieldVisitor& fields) {
    fields.Required("arrow", _arrow);
    fields.Field("movement", _movement);
    fields.Field("duration", _duration);
    fields.Field("delay", _delay);
}

std::vector<Vector2> WordGuide::Draw(const LetterSelector& wheel, const std::string& word) {
    for (const Ref<SceneObject>& line : std::exchange(_lines, {}))
        line->Destroy();
    const std::vector<Vector2> path = PathOf(wheel, word);
    // A dash 20 high gives a step of 30, which leaves a gap of half a dash between two of them.
    const float step = 1.5f * _lineTemplate->GetTransform().Height();
    for (size_t i = 1; i < path.size(); ++i) {
        for (const Vector2 place : DashesBetween(path[i - 1], path[i], step)) {
            SceneObject& dash = _lineTemplate->Clone(&Object());
            dash.SetActive(true);
            dash.GetTransform().SetLocalPosition(place);
            dash.GetTransform().SetLocalAngle(AngleFromUp(path[i] - path[i - 1]));
            _lines.emplace_back(&dash);
        }
    }
    return path;
}

std::vector<Vector2> WordGuide::PathOf(const LetterSelector& wheel, const std::string& word) const {
    std::vector<Ref<LetterBox>> unused = wheel.LetterBoxes();
    std::vector<Vector2> path;
    for (const std::string& letter : SplitCharacters(word)) {
        const auto box = std::ranges::find(unused, letter, &LetterBox::Letter);
        // A letter without a free box is skipped, so the path can be shorter than the word.
        if (box == unused.end())
            continue;
        // The letter's place on the wheel, since the letter itself may be shaking its head.
        path.push_back(GetTransform().ToLocal((*box)->Object().Parent()->GetTransform().ToWorld((*box)->Place())).XY());
        // Each box serves once, so a word with a double letter goes to two different boxes.
        unused.erase(box);
    }
    return path;
}

// For letters 100 apart and a step of 30, the end lies at 70 and the dashes at 30 and 60. Letters
// 60 apart or closer get none, as the first place already meets the end. A step of zero would
// never arrive, hence the check.
std::vector<Vector2> WordGuide::DashesBetween(Vector2 from, Vector2 to, float step) {
    std::vector<Vector2> dashes;
    const Vector2 end = MoveTowards(to, from, step);
    for (Vector2 at = MoveTowards(from, end, step); step > 0 && (end - at).SquaredLength() >= 1e-10f;
         at = MoveTowards(at, end, step))
        dashes.push_back(at);
    return dashes;
}

void WordGuide::AddArrowhead() {
    if (_lines.empty())
        return;
    // Hangs on the last dash, so the next Draw must be followed by another call.
    SceneObject& head = Resources::Require<Template>("TriangleShape")->Instantiate(_lines.back());
    head.Get<Image>()->SetColor(_lines.back()->Get<Image>()->GetColor());
    head.GetTransform().SetSize({kArrowheadSize, kArrowheadSize});
}

void WordGuide::VisitFields(FieldVisitor& fields) { fields.Required("lineTemplate", _lineTemplate); }

} // namespace Lexmoor
