#pragma once

#include "game/map/list/MapInterfaces.h"
#include "game/modes/LevelStrategies.h"
#include "game/ui/buttons/ButtonEffects.h"

namespace Engine {
class Sprite;
class Text;
} // namespace Engine

namespace Lexmoor {

class NodeUserPortraitController;

/// A level on the map. Tutorials find the player's own by the name of its button, "PlayerNode".
class NodeLevel : public Component {
public:
    Callback<> OnEnabledAction;

    void Init(NodeState state, const LevelModelShared& level, IMapLevelLoader& levelLoader,
              const EventModeHandlers& handlers);
    void SetColors(const Color& color);
    NodeUserPortraitController& GetPortrait() const;

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override { OnEnabledAction(); }

private:
    void OnSelected() { _levelLoader->LoadLevel(_level); }
    void ApplyModifier(IMapModifier& modifier, NodeState state, const LevelModelShared& level);

    Ref<SceneObject> _visuals;
    Ref<Button> _button;
    Ref<Image> _nodeImage;
    Ref<Text> _levelNumber;
    Ref<Image> _portraitFrame;
    Ref<NodeUserPortraitController> _portrait;
    Ref<SceneObject> _shine;
    std::shared_ptr<Sprite> _playedTexture, _currentTexture, _blockedTexture;

    int _level = 0;
    Ref<IMapLevelLoader> _levelLoader;
};

/// A node's sound and pictures under the finger. A picture that it lacks leaves its image as it is.
class NodePressController : public ButtonPressListener {
public:
    void Init(Image& image, LevelDifficulty difficulty);

    void VisitFields(FieldVisitor& fields) override;

protected:
    void OnButtonPressed() override;
    void OnButtonReleased() override;

private:
    struct Look {
        std::shared_ptr<Sprite> Normal;
        std::shared_ptr<Sprite> Pressed;

        void Show(Image* image, bool isPressed) const;
        void VisitFields(FieldVisitor& fields);
    };

    void Show(bool isPressed);

    Ref<Image> _background;
    Look _backgroundLook, _defaultLook, _hardLook;

    Ref<Image> _nodeImage;
    bool _isHard = false;
};

} // namespace Lexmoor
