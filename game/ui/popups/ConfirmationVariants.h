#pragma once

// The dialog with something more on it. Call a variant's own setters first: the others return the plain dialog.

#include "game/contracts/engagement/GameNotificationMessageController.h"
#include "game/ui/popups/ConfirmationPopupController.h"

#include "framework/core/logging/Error.h"

#include <cstdint>

namespace br::rpc::cindral {
class Error;
}

namespace Lexmoor {

class CounterComponent;
class IRewardBoxAnimation;
struct SocialData;

/// With a player's portrait and name.
class ConfirmationAvatarPopupController : public ConfirmationPopupController {
public:
    static std::shared_ptr<Template> LoadTemplate();
    static std::shared_ptr<Template> LoadNeutralTemplate();
    static void SpawnPopup(Callback<ConfirmationAvatarPopupController&> onCreated);

    ConfirmationAvatarPopupController& SetAvatar(const SocialData& socialData);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _name;
    Ref<Image> _userPortrait;
};

class ConfirmationImagePopupController : public ConfirmationPopupController {
public:
    static std::shared_ptr<Template> LoadTemplate();
    static void SpawnPopup(Callback<ConfirmationImagePopupController&> onCreated);

    // None, or a path without a picture, leaves what is shown.
    ConfirmationImagePopupController& SetSprite(std::shared_ptr<Sprite> sprite);
    ConfirmationImagePopupController& SetSprite(const std::string& path);
    ConfirmationImagePopupController& SetSpriteFromBundle(const std::string& assetBundleImage);

    void VisitFields(FieldVisitor& fields) override;

protected:
    Ref<Image> _image;
};

/// With a reward box and a countdown. It stands where banners come.
class ConfirmationRewardPopupController : public ConfirmationPopupController, public IBannerGate {
public:
    static std::shared_ptr<Template> LoadTemplate();
    static std::shared_ptr<Template> LoadAdTemplate();
    static void SpawnPopup(Callback<ConfirmationRewardPopupController&> onCreated);
    static void SpawnAdPopup(Callback<ConfirmationRewardPopupController&> onCreated);

    ConfirmationRewardPopupController& SetRewardVisualId(const std::string& rewardVisualId);
    ConfirmationRewardPopupController& HideTimer();
    /// In seconds. `closeOnEnd` closes it as if cancelled.
    ConfirmationRewardPopupController& SetupTimerWithDuration(std::int64_t duration, bool closeOnEnd);
    SceneObject& Panel() const { return *_panel; }
    bool AllowsBanners() const override { return false; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnBoxLoaded();

    Ref<SceneObject> _panel;
    Ref<IRewardBoxAnimation> _skeletalController;
    Ref<CounterComponent> _timer;
};

/// Says that the connection failed, and logs why.
class NiceErrorPopupController : public ConfirmationPopupController {
public:
    static std::shared_ptr<Template> LoadTemplate();
    static void SpawnPopup(Callback<NiceErrorPopupController&> onCreated);

    NiceErrorPopupController& Init(const ErrorHandling::Error& error, Callback<> onClosePopup);
    NiceErrorPopupController& Init(const br::rpc::cindral::Error& error, Callback<> onClosePopup);
    void ToggleDebugInfo();

    void VisitFields(FieldVisitor& fields) override;

private:
    NiceErrorPopupController& Show(const std::string& error, const Callback<>& onClosePopup);

    Ref<SceneObject> _buttonExtraInfo;
    Ref<SceneObject> _debugObject;
    Ref<Text> _debugLabel;
};

} // namespace Lexmoor
