#pragma once

// The demo adverts on the screen. Each says that it is one.

#include "game/ui/Forward.h"

#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include "engine/audio/Sound.h"
#include "platform/ads/IAdDisplay.h"

#include <functional>
#include <vector>

namespace Lexmoor {

/// One of the moor's made-up shops; each advert brings the next one.
class DemoShopView : public Component {
public:
    void ShowNext();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<RawImage> _background;
    Ref<Image> _animal;
    Ref<LocalizedTextBase> _name;
    Ref<LocalizedTextBase> _line;
};

/// Covers everything, and stops the game's time. The back key does what the visible button does.
class DemoOverlayController : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    ~DemoOverlayController() override;

    void Open(std::function<void(bool isDone)> onClosed);
    void OnUpdate() override;

    /// What the visible button does: an advert that is closed early doesn't pay.
    void Leave() { Close(_isDone); }

    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual void OnOpen() {}
    /// From now on leaving pays.
    void SetDone();
    void Close(bool isDone);
    bool IsDone() const { return _isDone; }

    Ref<SceneObject> _close;
    Ref<SceneObject> _collect;

private:
    std::function<void(bool isDone)> _onClosed;
    bool _isOpen = false;
    bool _isDone = false;
};

/// A rewarded video can be skipped from the start. An interstitial can be closed after a moment, and ends by itself.
class DemoVideoController : public DemoOverlayController {
public:
    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    void OnOpen() override;

private:
    Ref<DemoShopView> _shop;
    Ref<Image> _ring;
    Ref<Text> _secondsLeft;
    float _duration = 5;
    float _closableAfter = 0;
    bool _endsByItself = false;
    float _time = 0;
};

/// Three questions, one after the other. Nobody keeps the answers.
class DemoSurveyController : public DemoOverlayController {
public:
    void Answer();
    void VisitFields(FieldVisitor& fields) override;

protected:
    void OnOpen() override;

private:
    std::vector<Ref<SceneObject>> _questions;
    size_t _question = 0;
};

/// A jingle, and a small sign that tells where it comes from. It ends by the clock, also on a device without sound.
class DemoAudioController : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    using AudioEnd = IAdDisplay::AudioEnd;

    void Open(bool isSkippable, std::function<void(AudioEnd)> onEnd);
    void SetPaused(bool isPaused);
    void End(AudioEnd how);

    // The buttons.
    void TogglePause();
    void Skip() { End(AudioEnd::Skipped); }

    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    bool LiesOverScreens() const override { return false; }

private:
    std::shared_ptr<Sound> _jingle;
    Ref<SceneObject> _skip;
    Ref<SceneObject> _pauseSign;
    Ref<SceneObject> _resumeSign;
    float _duration = 6;

    float _time = 0;
    bool _isPaused = false;
    std::function<void(AudioEnd)> _onEnd;
};

/// A still strip at the bottom of the screen. It takes no input.
class DemoBannerController : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    void Open();
    void VisitFields(FieldVisitor& fields) override;

protected:
    bool LiesOverScreens() const override { return false; }

private:
    Ref<DemoShopView> _shop;
};

} // namespace Lexmoor
