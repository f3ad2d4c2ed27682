#pragma once

// What lies along one cell of the map. Paths are data assets below "MapCells/":
//
//     MapPathData {
//         points: [{ type: World }, { type: Level, times: 20 }]
//     }

#include "game/Forward.h"

#include "engine/base/Asset.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <string>
#include <vector>

namespace Lexmoor {

struct PathPointData {
    enum class PointType { Level, World, Control, ComingSoon, Reward };

    PointType Type = PointType::Level;
    Vector3 Position = {};
    bool HasPrevCurve = false;
    Vector3 PrevCurvePosition = {};
    bool HasNextCurve = false;
    Vector3 NextCurvePosition = {};
    /// The picture behind a level's board; filled in when the map is loaded.
    std::string LevelBackground = {};
};

ENUM_NAMES(PathPointData::PointType, Level, World, Control, ComingSoon, Reward)

using PathData = std::vector<PathPointData>;

class MapPathData : public DataAsset {
public:
    Color PathColor = kWhite;

    /// A copy of one's own, in which a point stands as often as the file says.
    PathData Points() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    struct Run {
        PathPointData Point;
        int Times = 1;

        void VisitFields(FieldVisitor& fields);
    };

    std::vector<Run> _runs;
};

} // namespace Lexmoor
