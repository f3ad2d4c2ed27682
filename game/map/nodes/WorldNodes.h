#pragma once

// The nodes where a world begins, and where the map ends.

#include "game/map/list/MapInterfaces.h"
#include "game/modes/LevelStrategies.h"

#include "engine/scene/Component.h"

namespace Engine {
class Button;
class Sprite;
} // namespace Engine
namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class CounterComponent;
class SkeletalAnimationController;

/// Shows a world's emblem as locked, current or done. Without visuals for a state its colour has to do.
class NodeStateController : public Component {
public:
    static constexpr Color KBlockNodeColor{0.58f, 0.58f, 0.58f, 1};

    void Init(NodeState state, Image& image);
    Routine AnimateWorldUnlock();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _blockedVisuals;
    Ref<Image> _lockImage;
    Ref<SceneObject> _playingVisuals;
    Ref<SkeletalAnimationController> _unlockAnimation;

    Ref<Image> _image;
};

class NodeWorld : public Component {
public:
    void Init(NodeState state, const std::string& imageName);
    void WorldLockState();
    Routine AnimateWorldUnlock() { return _stateController->AnimateWorldUnlock(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _image;
    Ref<NodeStateController> _stateController;
    /// What the image shows by itself.
    std::shared_ptr<Sprite> _noEmblem;
};

/// Counts down to the next world's release, when there is one.
class ComingSoonNodeController : public Component {
public:
    void Init(const EventModeHandlers& handlers, IMapScrollController& scrollController);

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnTimeEnded();

    Ref<Image> _endPathImage;
    Ref<SceneObject> _comingSoonText;
    Ref<SceneObject> _moreLevelsIn;
    Ref<CounterComponent> _countdown;

    Ref<IMapScrollController> _scrollController;
};

/// Plays on behind the last level.
class NodeInfiniteContent : public Component {
public:
    void Init(IMapLevelLoader& levelLoader, int levelNumber, IMapScrollController& scrollController);
    void Hide() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    void Play() { _levelLoader->LoadLevel(_levelNumber); }
    void Refresh();

    Ref<Button> _button;
    Ref<SceneObject> _enabledVisuals, _disabledVisuals;
    Ref<Locale::LocalizedTextBase> _enabledLevelText, _disabledLevelText;

    Ref<IMapLevelLoader> _levelLoader;
    int _levelNumber = 0;
    Subscription _refreshed;
};

} // namespace Lexmoor
