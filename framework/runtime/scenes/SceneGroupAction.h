#pragma once

#include "framework/runtime/scenes/SceneGroup.h"

#include "engine/scene/Component.h"

namespace Brindle::ScenesManagement {

/// Loads a group of scenes, for buttons and animations.
class SceneGroupAction : public Component {
public:
    void Run();

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<SceneGroupBase> _sceneGroup;
    bool _runOnStart = false;
};

} // namespace Brindle::ScenesManagement
