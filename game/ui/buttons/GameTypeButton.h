#pragma once

// A button of the menu that opens a mode or feature, and is grey or hidden until that is unlocked. Its object has a
// class derived from `GameTypeButtonImpl`, which knows the feature, and a `GameTypeButtonVisualsController`.

#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

class GameTypeButtonVisualsController;
class SkeletalAnimationController;

class GameTypeButtonImpl : public Component {
public:
    virtual bool IsGameTypeActive() const = 0;
    virtual bool IsGameTypeUnlocked() const = 0;
    virtual bool MustDisplayUnlockAnimation() const = 0;
    virtual void SetMustDisplayUnlockAnimation(bool must) = 0;
    virtual bool MustDisplayAlertIcon() const = 0;
    virtual int MustDisplayAlertNumber() const = 0;

    void OnClick();
    /// The text that names the level at which it unlocks.
    void SetUnlockTid(const std::string& tid, int value);

    void OnEnable() override;

protected:
    virtual void InitImpl() = 0;
    virtual void OnClickImpl() = 0;
    void Init();
    void UpdateVisualState();

    Ref<GameTypeButtonVisualsController> _visualStateController;

private:
    bool _initialized = false;
};

class GameTypeButtonVisualsController : public Component {
public:
    void Init(GameTypeButtonImpl& buttonImpl);
    void UpdateVisualState();
    void SetUnlockTid(const std::string& tid, int minLevel);

    Engine::Button* Button() const { return _button; }
    Image* ButtonImage() const { return _buttonImage; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void SetLook(bool active);
    void SetVisible(bool visible);
    Routine Unlock();

    bool _hideWhenLocked = false;
    Ref<Engine::Button> _button;
    Ref<Image> _buttonImage;
    std::vector<Ref<Text>> _texts;
    std::vector<Ref<SceneObject>> _visibleObjectsWhenEnabled;
    std::vector<Ref<SceneObject>> _visibleObjectsWhenDisabled;
    Ref<SceneObject> _alertIcon;
    Ref<SceneObject> _alertNumberIcon;
    Ref<Text> _alertNumberText;
    Ref<SkeletalAnimationController> _unlockSkeletal;
    Ref<LocalizedTextBase> _unlockText;
    Color _enabledVisualColor;
    Color _disabledVisualColor{108 / 255.f, 108 / 255.f, 108 / 255.f, 0.8f};
    Color _enabledTextColor;
    Color _disabledTextColor{130 / 255.f, 130 / 255.f, 130 / 255.f, 1};
    std::shared_ptr<Sprite> _enabledButtonSprite;
    std::shared_ptr<Sprite> _disabledButtonSprite;

    Ref<GameTypeButtonImpl> _buttonImpl;
    std::vector<Ref<Component>> _visualComponents;
    RoutineHandle _unlocking;
};

} // namespace Lexmoor
