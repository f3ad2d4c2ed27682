/*
 * Poses the parts of a drawing from keyed clips and draws them as textured quads. Play freezes the
 * present pose and starts a clip, OnUpdate moves the clocks _time and _mixTime on, and Poses works
 * the pose of each part out afresh from them, blending away from the frozen one while the mix
 * lasts. Build then joins each pose with those of the part's parents.
 */
#include "engine/ui/effects/Figure.h"

#include "engine/animation/ColorGradient.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "engine/base/Fields.h"
#include "engine/graphics/CutOuts.h"
#include "engine/graphics/Texture.h"

#include <numbers>

namespace Engine {
namespace {

/// Scales and turns around the pivot, then moves.
Affine Around(Vector2 pivot, Vector2 scale, float degrees, Vector2 offset) {
    const float angle = degrees * std::numbers::pi_v<float> / 180, cos = std::cos(angle), sin = std::sin(angle);
    const Affine posed{cos * scale.x, sin * scale.x,      -sin * scale.y,
                       cos * scale.y, pivot.x + offset.x, pivot.y + offset.y};
    // The pivot goes to the origin first, so it lands on pivot + offset whatever the turn and
    // scale: a pivot of (100, 190) with an offset of (0, 60) ends at (100, 250).
    return posed * Affine{1, 0, 0, 1, -pivot.x, -pivot.y};
}

} // namespace

void FigureMove::VisitFields(FieldVisitor& fields) {
    fields.Required("part", part);
    fields.Field("x", x);
    fields.Field("y", y);
    fields.Field("turn", turn);
    fields.Field("scale", scale);
    fields.Field("scaleX", scaleX);
    fields.Field("scaleY", scaleY);
    fields.Field("alpha", alpha);
    fields.Field("times", times);
    fields.Field("ease", ease);
}

void FigureClip::VisitFields(FieldVisitor& fields) {
    fields.Required("name", name);
    fields.Field("length", length);
    fields.Field("moves", moves);
}

int Figure::FindClip(std::string_view name) const {
    const auto found = std::ranges::find(_clips, name, &FigureClip::name);
    return found == _clips.end() ? -1 : static_cast<int>(found - _clips.begin());
}

float Figure::Length(std::string_view clip) const {
    const int index = FindClip(clip);
    return index < 0 ? 0 : _clips[static_cast<size_t>(index)].length;
}

std::string_view Figure::Clip() const {
    return _clip < 0 ? std::string_view() : _clips[static_cast<size_t>(_clip)].name;
}

void Figure::Play(std::string_view clip, bool loops, float mixSeconds) {
    if (!HasClip(clip))
        return;
    // Must come before the clip and the times change, since Poses reads them. During a mix it
    // gives the blended pose, so breaking in on a mix causes no jump.
    _mixedFrom = Poses();
    _mixSeconds = _clip < 0 ? 0 : mixSeconds; // a first clip may begin far from the rest: hidden, for instance
    _mixTime = _time = 0;
    _clip = FindClip(clip);
    _loops = loops;
    _isPlaying = true;
    MarkLookChanged();
}

void Figure::ShowEndOf(std::string_view clip) {
    if (!HasClip(clip))
        return;
    Play(clip, false, 0);
    // Play resets the time to 0 and sets the figure going, so both are overridden after it.
    _time = Length(clip);
    Stop();
}

void Figure::SetSkin(std::string skin) {
    if (std::exchange(_skin, std::move(skin)) != _skin)
        MarkLookChanged();
}

bool Figure::Shows(const std::vector<std::string>& skins) const {
    return skins.empty() || std::ranges::count(skins, _skin) > 0 ||
           std::ranges::find_first_of(skins, _skins) != skins.end();
}

void Figure::OnCreate() {
    if (!_picture)
        return;
    for (const FigureClip& clip : _clips)
        for (const FigureMove& move : clip.moves)
            if (_picture->GetCutOuts().Find(move.part) < 0)
                Console::Error("The clip '" + clip.name + "' moves '" + move.part + "', which is no part of '" +
                               _picture->Name() + "'.");
}

void Figure::OnEnable() {
    // A clip that was still running when the figure was switched off goes on; one that had ended
    // gives way to the start clip.
    if (!_isPlaying)
        Play(_start, true, 0);
}

void Figure::OnUpdate() {
    if (!_isPlaying)
        return;
    const float seconds = Clock::Current().DeltaTime(), length = _clips[static_cast<size_t>(_clip)].length;
    _mixTime += seconds;
    // A looping clip of 2 seconds at 1.9 goes on to 0.1 after a step of 0.2. A length of 0 must
    // not reach fmod, which would give NaN.
    _time = _loops && length > 0 ? std::fmod(_time + seconds, length) : std::min(_time + seconds, length);
    // A clip shorter than its mix plays on until the mix is over: 0.1 seconds of clip with a mix
    // of 0.2 run for 0.2.
    _isPlaying = _loops || _time < length || _mixTime < _mixSeconds;
    MarkLookChanged();
}

std::vector<Figure::Pose> Figure::Poses() const {
    if (!_picture)
        return {};
    const CutOuts& cut = _picture->GetCutOuts();
    std::vector<Pose> poses(cut.parts.size());
    if (_clip < 0)
        return poses;
    const FigureClip& clip = _clips[static_cast<size_t>(_clip)];
    for (const FigureMove& move : clip.moves) {
        const int part = cut.Find(move.part);
        if (part < 0)
            continue;
        const auto at = [&](const std::vector<float>& values, float rest) {
            const KeySpan span = KeySpan::Find(_time, values.size(), move.times, clip.length);
            return values.empty() ? rest : Lerp(values[span.from], values[span.to], EaseAt(move.ease, span.way));
        };
        Pose& pose = poses[static_cast<size_t>(part)];
        // Several moves may name the same part: offsets and turns add up, scales and alphas
        // multiply.
        pose.offset += {at(move.x, 0), at(move.y, 0)};
        pose.turn += at(move.turn, 0);
        pose.scale = pose.scale * Vector2{at(move.scaleX, 1), at(move.scaleY, 1)} * at(move.scale, 1);
        pose.alpha *= at(move.alpha, 1);
    }
    // If there was no picture at the time of Play, the frozen pose has no parts to pair with
    // these, and the clip shows unmixed.
    if (_mixTime >= _mixSeconds || _mixedFrom.size() != poses.size())
        return poses;
    const float way = EaseAt(Ease::InOutSine, _mixTime / _mixSeconds);
    // Turns take the shorter way round: from 350 to 10 the remainder of 340 is -20, so the part
    // goes from -10 up to 10 rather than back through 180.
    for (size_t i = 0; i < poses.size(); ++i) {
        const Pose &from = _mixedFrom[i], to = poses[i];
        poses[i] = {Lerp(from.offset, to.offset, way),
                    to.turn + std::remainder(from.turn - to.turn, 360.0f) * (1 - way), Lerp(from.scale, to.scale, way),
                    Lerp(from.alpha, to.alpha, way)};
    }
    return poses;
}

/// The drawing keeps its shape, and stands in the rectangle as the pivot does.
Affine Figure::DrawingToFigure() const {
    const Rect rect = GetTransform().GetRect();
    const Vector2 size = _picture->GetCutOuts().size;
    const float scale = std::min(rect.width / size.x, rect.height / size.y);
    // The space left over is shared out by the pivot: a drawing of 100 by 100 in a rectangle of
    // 200 by 100 has scale 1, and a pivot of 0.5 leaves 50 units on its left.
    const Vector2 corner = rect.Min() + (rect.Size() - size * scale) * GetTransform().Pivot();
    return {scale, 0, 0, scale, corner.x, corner.y};
}

void Figure::Build(Mesh& mesh) {
    if (!_picture || GetTransform().GetRect().IsEmpty())
        return;
    const CutOuts& cut = _picture->GetCutOuts();
    const Affine toFigure = DrawingToFigure();
    const std::vector<Pose> poses = Poses();
    mesh.SetTexture(*cut.sheet, cut.sheet->Size().x * toFigure.a * PixelsPerUnit());
    for (size_t i = 0; i < cut.parts.size(); ++i) {
        Affine posed;
        float alpha = 1;
        // Each parent's pose is multiplied in from the left, so it acts after the child's own, and
        // a part fades with its parents. The chain ends at a negative parent.
        for (auto link = static_cast<int>(i); link >= 0; link = cut.parts[static_cast<size_t>(link)].parent) {
            const Pose& pose = poses[static_cast<size_t>(link)];
            posed = Around(cut.parts[static_cast<size_t>(link)].pivot, pose.scale, pose.turn, pose.offset) * posed;
            alpha *= Clamp01(pose.alpha);
        }
        // Only the part's own skins are asked, not those of its parents.
        if (cut.parts[i].area.IsEmpty() || alpha == 0 || !Shows(cut.parts[i].skins))
            continue;
        mesh.AddQuad(cut.parts[i].area, cut.parts[i].uv);
        for (Vertex& vertex : std::span(mesh.vertices).last(4)) {
            vertex.position = toFigure.Apply(posed.Apply(vertex.position));
            vertex.color.a = alpha;
        }
    }
}

void Figure::VisitFields(FieldVisitor& fields) {
    fields.Field("picture", _picture);
    fields.Field("start", _start);
    fields.Field("clips", _clips);
    fields.Field("skins", _skins);
    fields.Operation<&Figure::PlayOnce>("Play", this);
    fields.Operation<&Figure::PlayLooping>("Loop", this);
    fields.Operation<&Figure::Stop>("Stop", this);
    Graphic::VisitFields(fields);
}

} // namespace Engine
