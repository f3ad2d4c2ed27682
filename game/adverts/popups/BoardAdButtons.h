#pragma once

// What the board offers beside the wheel: coins for a video, and for an audio advert.

#include "game/board/screen/BoardNeighbours.h"
#include "game/ui/Forward.h"
#include "game/ui/parts/RewardedVideo.h"

#include "engine/base/Object.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

/// Shows while a video is ready, up to the day's limit; on the board where the level's rules allow it, too.
class PullAdsPopupButtonController : public Component, public IBoardWidget {
public:
    void Init(BaseBoardController& board) override;
    void OnLevelIntroCompleted() override;
    void ShowAd();

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Begin();
    void LoadNext();
    void UpdateState();
    void GiveReward();

    BaseBoardController* _board = nullptr;
    bool _isAllowed = false;
    std::vector<Subscription> _changes;
    RewardedVideo _video;
};

class AudioAdButtonController : public Component, public IBoardWidget {
public:
    void Init(BaseBoardController& board) override;
    void PlayAd();

    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateState();

    Ref<Button> _button;
    std::vector<Subscription> _changes;
};

/// For buttons that steer the audio advert that plays.
class AudioAdTypeController : public Component {
public:
    void Pause();
    void Resume();
    void Skip() { Stop(); }
    void Stop();

    void VisitFields(FieldVisitor& fields) override;
};

class BoardVideoButton : public Object, public IBoardWidgetSource {
public:
    BoardPlace Place() const override { return BoardPlace::VIDEO; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const override;
};

class BoardAudioButton : public Object, public IBoardWidgetSource {
public:
    BoardPlace Place() const override { return BoardPlace::AUDIO; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const override;
};

} // namespace Lexmoor
