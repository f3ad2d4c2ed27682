#pragma once

// A cut-out figure: one drawing whose parts move in named clips.
//
// The drawing is an SVG of the figure at rest. Each outermost group with an id is a part; it turns around its pivot (in
// the drawing's own numbers) and follows its parent. Parts are drawn in the order of the file. The part "all" is always
// there: it holds the others, shows what lies outside them, and stands on the middle of the lower edge.
//
//     <g id="tail" data-pivot="70 160" data-parent="body"> ... </g>
//     <g id="body" data-pivot="100 190"> ... </g>
//     <g id="hat" data-parent="body" data-skins="party winter"> ... </g>  <!-- shows in these two skins only -->
//
// The figure fits the drawing into its rectangle. A move lists values that are spread evenly over the clip, or stand
// at `times`. They count from the rest: x and y (upwards) in the drawing's units, turn in degrees, the others as
// factors.
//
//     Figure {
//         picture: "board/squirrel"
//         start: "idle"  # loops whenever the figure is switched on
//         skins: "party"
//         clips: [
//             { name: "idle", length: 2, moves: [
//                 { part: "tail", turn: [0, 8, 0] }
//                 { part: "eye", scaleY: [1, 0.1, 1], times: [1.4, 1.5, 1.6] }
//             ] }
//             { name: "hop", length: 0.4, moves: { part: "all", y: [0, 60, 0], ease: OutQuad } }
//         ]
//     }

#include "engine/animation/Ease.h"
#include "engine/ui/canvas/Graphic.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct FigureMove {
    std::string part;
    std::vector<float> x, y, turn, scale, scaleX, scaleY, alpha;
    std::vector<float> times;
    Ease ease = Ease::InOutSine; // from each value to the next

    void VisitFields(FieldVisitor& fields);
};

struct FigureClip {
    std::string name;
    float length = 1;
    std::vector<FigureMove> moves;

    void VisitFields(FieldVisitor& fields);
};

class Figure : public Graphic {
public:
    static constexpr float kUsualMix = 0.2f;

    Figure() { SetRaycastTarget(false); }

    bool IsLoaded() const { return _picture != nullptr; }

    bool HasClip(std::string_view clip) const { return FindClip(clip) >= 0; }
    /// Seconds; 0 for a clip that it lacks.
    float Length(std::string_view clip) const;

    /// Glides from the present pose into the clip within `mixSeconds`. One that doesn't loop holds its last pose.
    /// A clip that the figure lacks changes nothing. While the object is inactive, time stands still.
    void Play(std::string_view clip, bool loops = false, float mixSeconds = kUsualMix);
    /// Takes the clip's last pose at once.
    void ShowEndOf(std::string_view clip);
    /// In place of the one that was set before; the template's own skins stay.
    void SetSkin(std::string skin);

    /// Stays as it is.
    void Stop() { _isPlaying = false; }
    bool IsPlaying() const { return _isPlaying; }
    /// The one that was played last; empty when none was.
    std::string_view Clip() const;

    void Build(Mesh& mesh) override;
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;

private:
    struct Pose {
        Vector2 offset;
        float turn = 0;
        Vector2 scale{1, 1};
        float alpha = 1;
    };

    void PlayOnce(std::string clip) { Play(clip); }
    void PlayLooping(std::string clip) { Play(clip, true); }
    int FindClip(std::string_view name) const;
    bool Shows(const std::vector<std::string>& skins) const;
    Affine DrawingToFigure() const;
    std::vector<Pose> Poses() const;

    std::shared_ptr<Texture> _picture;
    std::vector<FigureClip> _clips;
    std::string _start;
    std::vector<std::string> _skins;
    std::string _skin;

    int _clip = -1;
    bool _loops = false;
    bool _isPlaying = false;
    float _time = 0;
    std::vector<Pose> _mixedFrom;
    float _mixSeconds = 0;
    float _mixTime = 0;
};

} // namespace Engine
