#pragma once

#include "game/contracts/features/Features.h"
#include "game/model/resources/ResourceType.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"

#include <vector>

namespace Lexmoor {

class HintBubbleFeature;
class UIGrayscaleController;

/// Floats from side to side. A tap stops it; the video then gives what is in it, and uses it at once.
class HintBubbleController : public Component, public HintBubbleEvents {
public:
    static constexpr const char* kTemplate = "HintBubble/HintBubble";
    static bool Supports(ResourceType type);

    void Init(BoardSceneController& scene, ResourceType resource);
    void TryPop();

    void VisitFields(FieldVisitor& fields) override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    enum class State { Moving, Standby, Popped };

    void ShowInfo();
    void PlayVideo();
    void OnVideoSuccess();
    void OnVideoFailure();
    void UsePowerUp();
    /// Goes with a splash.
    void Burst();
    void Track(const std::string& event) const;

    Ref<Image> _icon;
    Ref<Image> _skin;
    Ref<SceneObject> _visuals;
    Ref<SceneObject> _popEffect;

    Ref<BoardSceneController> _scene;
    HintBubbleFeature* _feature = nullptr;
    ResourceType _resource{};
    State _state = State::Moving;
    float _travelled = 0;
    std::vector<Subscription> _subscriptions;
    Subscription _videoFailed;
};

/// Explains the first bubble, and says when there is no video.
class HintBubbleInfoPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "HintBubble/HintBubbleInfoPopup";

    /// Whether the player wants to watch.
    Event<bool> PopupClosed;

    void Init(ResourceType resource);
    void Watch() { Close(true); }

    void CloseScreen() override { Close(false); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void Refresh();
    void Close(bool wantsVideo);

    Ref<Image> _icon;
    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _description;
    Ref<Button> _watchButton;
    Ref<SceneObject> _loading;
    /// Without a video.
    std::vector<Ref<UIGrayscaleController>> _grayParts;

    Subscription _placementChanged;
    bool _isClosed = false;
};

} // namespace Lexmoor
