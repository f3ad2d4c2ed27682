#pragma once

// The first screen. It adds the game's two steps to the start, and then makes way for the menu or the next level.

#include "game/ui/BackButtonManager.h"

#include "framework/startup/ILoadingManager.h"

#include "engine/scene/Component.h"

namespace Engine {
class RawImage;
class Template;
class Text;
} // namespace Engine

namespace Brindle::GameLoading {
class LoadingOperation;
}
namespace Brindle::Locale {
class LocalizedTextBase;
}
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

/// An intro over the loading screen, which lasts as long as its sound.
class LMIntroSceneController : public Component {
public:
    void Init(Callback<> onFinish);
    void Finish();
    bool IntroRunning() const { return !_finished; }

    void VisitFields(FieldVisitor& fields) override;

private:
    Routine FinishAfter(float seconds);

    std::string _introSound;
    bool _finished = false;
    Callback<> _onFinish;
};

/// A text that stands for a while, then fades in character by character, again and again.
class LoadingTextAnimation {
public:
    explicit LoadingTextAnimation(std::string_view text = {});

    /// The rich text of the next frame.
    std::string Advance(float seconds);

private:
    static constexpr float kHold = 2;

    std::string Characters(size_t from, size_t to) const;

    std::vector<std::string> _characters;
    size_t _index = 0;
    int _charProgress = 0; // of 256
    float _holdRemaining = kHold;
};

class GameLoadingController : public Component {
public:
    GameLoading::ILoadingManager::Operations CreateLoadingOperations();

    /// False on a phone with too little memory.
    static bool IsDeviceValid();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Step = std::shared_ptr<GameLoading::LoadingOperation>;

    void ShowDeviceIsNotValid();
    void OnLoadAndUpdateLevels(Step step);
    void OnLoadSceneStart(Step step);
    Routine LoadScene(Step step);
    void OnNextScreenCreated(UI::UIScreen& screen);
    bool IsIntroShown() const { return _intro && _intro->Object().IsActive(); }

    Ref<LMIntroSceneController> _intro;
    bool _showIntroAnimation = false;
    std::string _sceneToLoad = "MainScene";
    std::string _nextScreen;
    Ref<Locale::LocalizedTextBase> _userIdLabel;
    Ref<Text> _versionInfoLabel;
    Ref<RawImage> _background;
    Ref<Text> _loadingTextLabel;

    LoadingTextAnimation _loadingText;
    BackButtonLock _backKey;
    std::shared_ptr<void> _alert; // is shown for as long as it is held
};

} // namespace Lexmoor
