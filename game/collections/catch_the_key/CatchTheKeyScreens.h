#pragma once

#include "game/collections/catch_the_key/CatchTheKeyFeature.h"
#include "game/ui/popups/PopupBehaviours.h"

namespace Lexmoor {

class CounterComponent;
class ProgressBar;

/// Says at the beginning of a level that a run begins with it.
class CatchTheKeyStartPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "CatchTheKey/CatchTheKeyStartPopup";

    void Init(const CatchTheKeyEventModel& event);
    void OnButtonPlay();

    void CloseScreen() override { OnButtonPlay(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _background;
    Ref<Image> _picture;
    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _description;
    Ref<CounterComponent> _counter;
};

/// Beside the wheel while a run is on, in place of the combo's score. Caught keys fly here.
class CatchTheKeyButtonController : public Component, public IBoardWidget, public ICatchTheKeyButton {
public:
    static constexpr const char* kTemplate = "CatchTheKey/CatchTheKeyButton";

    void Init(BaseBoardController& board) override;
    void ShowEventPopup();

    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateState();

    Ref<Image> _icon;
    Ref<SceneObject> _badge;

    Ref<BaseBoardController> _board;
    std::string _shownIcon;
};

/// The proverb. New keys fly into it, and with the last one comes the reward.
class CatchTheKeyEventPopupController : public InOutAnimatedPopupController {
public:
    static constexpr const char* kTemplate = "CatchTheKey/CatchTheKeyEventPopup";

    using InOutAnimatedPopupController::Init;
    void Init(SceneObject& from, const std::string& source);
    void OnInfoPressed();

    void VisitFields(FieldVisitor& fields) override;

protected:
    void OnInAnimationCompleted() override;

private:
    void ShowSentence(float alpha);
    void ShowRewardIcon();
    void LaunchKey();
    void GiveReward();
    void OnRewardClosed();

    Ref<Image> _keyIcon;
    Ref<Image> _rewardIcon;
    Ref<Image> _background;
    Ref<Text> _sentenceText;
    Ref<LocalizedTextBase> _author;
    Ref<CounterComponent> _counter;
    Ref<ProgressBar> _bar;
    std::shared_ptr<Template> _travelTemplate;

    CatchTheKeyFeature* _feature = nullptr;
    CatchTheKeyEventModel _event;
    std::optional<CatchTheKeySentence> _sentence;
    int _points = 0;
    /// The points that an earlier visit has shown.
    int _seenPoints = 0;
    /// Of the letters that have just been won.
    float _alpha = 0;
    bool _isShowingKeys = false;
    /// The run ended while this was open.
    bool _isOver = false;
};

} // namespace Lexmoor
