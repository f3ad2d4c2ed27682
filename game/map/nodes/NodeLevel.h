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
    struct StateTextures {
        std::shared_ptr<Sprite> Played, Current, Blocked;

        const std::shared_ptr<Sprite>& Of(NodeState state) const;
        void VisitFields(FieldVisitor& fields);
    };

    void OnSelected() { _levelLoader->LoadLevel(_level); }
    void ApplyModifier(IMapModifier& modifier, NodeState state, const LevelModelShared& level);

    Ref<SceneObject> _visuals;
    Ref<Button> _button;
    Ref<Image> _nodeImage;
    Ref<Text> _levelNumber;
    Ref<Image> _portraitFrame;
    Ref<NodeUserPortraitController> _portrait;
    Ref<SceneObject> _shine;
    StateTextures _textures, _hardTextures;

    int _level = 0;
    Ref<IMapLevelLoader> _levelLoader;
};

/// A node's sound and pictures under the finger. A picture that it lacks leaves its image as it is.
class NodePressController : public ButtonPressListener {
public:
    /// Without an image only the background changes.
    void Init(Image* image, LevelDifficulty difficulty);

    void VisitFields(FieldVisitor& fields) override;

protected:
    void OnButtonPressed() override;
    void OnButtonReleased() override;

private:
    /// An image, and what it shows while it is pressed.
    struct Look {
        Ref<Image> Target;
        std::shared_ptr<Sprite> Pressed;
        std::shared_ptr<Sprite> Resting;

        void Press();
        void Release();
    };

    Look _background, _node;
    std::shared_ptr<Sprite> _pressed, _hardPressed;
};

} // namespace Lexmoor
