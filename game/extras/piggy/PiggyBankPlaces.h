#pragma once

// Where the piggy bank is met outside its popup: beside the map, after a won level, and by itself.

#include "game/board/end/EndLevelNeighbours.h"
#include "game/extras/piggy/PiggyBankWidgets.h"
#include "game/map/page/MapNeighbours.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/buttons/GameTypeButton.h"

#include "engine/animation/Tween.h"

namespace Lexmoor {

/// There while the bank can be emptied.
class PiggyBankButtonController : public GameTypeButtonImpl, public IMapWidget {
public:
    bool IsGameTypeActive() const override;
    bool IsGameTypeUnlocked() const override;
    bool MustDisplayUnlockAnimation() const override { return false; }
    void SetMustDisplayUnlockAnimation(bool) override {}
    bool MustDisplayAlertIcon() const override { return false; }
    int MustDisplayAlertNumber() const override { return 0; }

    /// The costume may have changed.
    void OnMapShown() override { _piggy->Load(); }

    void OnEnable() override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    void InitImpl() override;
    void OnClickImpl() override;

private:
    void Refresh();
    Routine PulseGift();

    Ref<PiggyBankMainAnimationController> _piggy;
    Ref<SceneObject> _freeIcon;
    std::vector<Subscription> _subscriptions;
};

/// Shows the level's coins going into the bank. They have been in it since the level counts as completed.
class PiggyBankContributionController : public Component, public IPiggyBankContribution {
public:
    void Play() override;
    void SkipAnimation() override;
    void OnIconPressed();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Contribute();
    void ShowTotal();
    void CountTo(std::int64_t& value, std::int64_t end, void (PiggyBankContributionController::*show)());
    void ShowCollected();
    void ShowContent();
    void Finish();

    Ref<PiggyBankMainAnimationController> _piggy;
    Ref<CanvasGroup> _collectedGroup;
    Ref<Text> _collectedText;
    Ref<CanvasGroup> _totalGroup;
    Ref<SceneObject> _content;
    Ref<Text> _contentText;
    Ref<SceneObject> _fullText;

    std::int64_t _collectedCoins = 0;
    std::int64_t _contentCoins = 0;
    bool _wasFull = false;
    bool _isPlaying = false;
    Tween _motion;
    std::vector<Tween> _counts;
};

class PiggyBankButtonOnMap : public Object, public IMapWidgetSource {
public:
    MapPlace Place() const override { return MapPlace::PIGGY_BANK; }
    std::shared_ptr<Template> MapWidget() const override;
};

class PiggyBankAfterLevel : public Object, public IEndLevelWidgetSource {
public:
    EndLevelPlace Place() const override { return EndLevelPlace::PIGGY_BANK; }
    /// None when the level has brought nothing.
    std::shared_ptr<Template> EndLevelWidget(const BaseBoardController& board) const override;
};

class PiggyBankPopups : public Object, public IPopupInserterSource {
public:
    std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool fastPlay) override;
};

} // namespace Lexmoor
