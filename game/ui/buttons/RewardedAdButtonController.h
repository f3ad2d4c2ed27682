#pragma once

// A button that plays a video for whatever its owner gives:
//
//     _button->Init(AdsSource::HappyHourStart, LocalizeTextKey("happy_hour_watch"));
//     _button->VideoFinishedSuccessfully.Add(Bind<&HappyHourPopup::Begin>(this));
//
// Ask `IsActive` whether to show it at all. `kit/RewardedAdButton` is one.

#include "game/ui/Forward.h"
#include "game/ui/parts/RewardedVideo.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class RewardedAdButtonController : public Component {
public:
    /// The source has videos left for now.
    static bool IsActive(AdsSource source);

    Event<> VideoStarted;
    Event<> VideoFinishedSuccessfully;
    Event<> VideoFailed;

    /// Begins to load a video. Without one the button can't be pressed.
    void Init(AdsSource source, const LocalizeTextKey& text);
    void PlayVideo();

    void VisitFields(FieldVisitor& fields) override;

protected:
    /// The video has paid; the button's owner hears of it next.
    virtual void GiveReward() {}
    /// The button may be pressed once its video is there.
    virtual bool IsOffered() const { return true; }

private:
    void Load();
    void ShowState(PlacementState state);
    void OnRewardApproved();
    void OnError();

    Ref<Button> _button;
    Ref<LocalizedTextBase> _text;
    Ref<SceneObject> _loadingView;

    AdsSource _source = AdsSource::Unknown;
    RewardedVideo _video;
    Subscription _placementChanged;
};

} // namespace Lexmoor
