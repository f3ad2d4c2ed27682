#pragma once

// The game's scenes in the order of their indexes; the game starts with the first:
//
//     SceneList {
//         scenes: ["scenes/start", "scenes/main"]
//     }

#include "engine/assets/SceneTemplate.h"
#include "engine/base/Fields.h"

#include <memory>
#include <vector>

namespace Engine {

class SceneList : public DataAsset {
public:
    void VisitFields(FieldVisitor& fields) override { fields.Field("scenes", scenes); }

    std::vector<std::shared_ptr<SceneTemplate>> scenes;
};

} // namespace Engine
