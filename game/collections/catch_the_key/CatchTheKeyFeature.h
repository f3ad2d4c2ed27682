#pragma once

// Catch the key: each new level hides one, and each caught key uncovers some letters of a proverb. A run begins with a
// level, at its popup. The table "feature_catch_the_key".

#include "game/board/screen/BoardNeighbours.h"
#include "game/collections/CollectionTiles.h"
#include "game/collections/catch_the_key/CatchTheKeySentence.h"
#include "game/contracts/engagement/IReminderSource.h"
#include "game/contracts/events/CollectionEvents.h"
#include "game/contracts/store/Offers.h"
#include "game/features/core/FeatureTutorial.h"
#include "game/features/core/StartHistory.h"

#include "framework/runtime/scheduler/IUpdateable.h"

namespace Lexmoor {

struct CatchTheKeySkin {
    std::string ObjectVisual;
    std::string RewardVisualId;
    std::string StartPopupBg;
    std::string StartPopupImage;
    // Keys of texts.
    std::string StartPopupTitle;
    std::string StartPopupDescription;
};

struct CatchTheKeyEventModel {
    int Id = 0;
    // Between these two, on the local clock, a run may begin.
    std::int64_t StartTimestamp = 0;
    std::int64_t EndTimestamp = 0;
    std::int64_t Duration = 0;
    /// After a run, before the same event may begin again.
    std::int64_t Cooldown = 0;
    ResourcePool Reward;
    int ObjectsToComplete = 0;
    // Keys of texts.
    std::string Sentence;
    std::string Author;
    std::string BackgroundId;
    CatchTheKeySkin Skin;
    Color TextColor = kWhite;
};

class CatchTheKeyFeature : public Feature,
                           public FeatureStorageManager,
                           public FeatureTilesModifier,
                           public ICatchTheKeyFeature,
                           public IPopupSpotProvider,
                           public IBoardWidgetSource,
                           public IReminderSource,
                           public AppEvents::IAfterGameWasLoadedListener,
                           public AppEvents::IGameWillRestartListener,
                           public Scheduler::IUpdateable {
public:
    CatchTheKeyFeature() : FeatureTilesModifier(static_cast<const Feature&>(*this)) {}

    /// A run began or ended, or the number of keys that the player hasn't seen in the popup changed.
    Event<> Changed;

    /// None while no run is on.
    const CatchTheKeyEventModel* RunningEvent() const;
    std::int64_t RemainingRunningTime() const;
    const CatchTheKeySentence::Symbols& IgnoredSymbols() const { return _ignoredSymbols; }

    // Of the run that is on; else 0.
    int MaxPoints() const;
    int Points() const { return std::min(_points, MaxPoints()); }
    int UnseenPoints() const { return Points() - std::min(_showedPoints, MaxPoints()); }
    /// The run's prize was given. There is one, however many keys the table asks for by now.
    bool IsPaid() const { return _isPaid.value_or(false); }
    void NotePrize() { _isPaid = true; }
    bool IsPrizeDue() const { return MaxPoints() > 0 && Points() == MaxPoints() && !IsPaid(); }
    bool IsCompleted() const { return MaxPoints() > 0 && Points() == MaxPoints() && IsPaid(); }
    /// Returns how many keys there are by now.
    int OnShowedPoints();

    void TrackMainScreenOpen(const std::string& source) const;

    std::string ConfigTableName() const override { return "feature_catch_the_key"; }
    void InjectMembers(Dependency::Injector& injector) override;

    void RewardPoint(bool invokeUnseenPointsChanged) override;
    void InvokeUnseenPointsChanged() override { Changed(); }
    std::string ObjectVisual() const override;
    void ShowTutorial() override { _tutorial.SpawnPopup(); }

    bool TryShowPopup(ScreenCallback onCreated, OfferPopupSpotType type, bool onlyCheck) override;

    BoardPlace Place() const override { return BoardPlace::KEY; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const override;

    GameNotificationType Type() const override { return GameNotificationType::FINISH_CATCH_THE_KEY; }
    std::optional<std::int64_t> SecondsLeft() const override;

    int AfterGameWasLoadedPriority() const override { return 1; }
    Routine AfterGameWasLoaded() override;
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override;
    void Update() override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;

    std::string StorageKey() const override { return "catch_the_key"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    const CatchTheKeyEventModel* LastStartedEvent() const;
    const CatchTheKeyEventModel* EventToStart() const;
    bool CanStart(const CatchTheKeyEventModel& event) const;
    void Start(const CatchTheKeyEventModel& event);
    void Track(const std::string& event, AttrDic fields = {}) const;

    bool CanModifyTilesCustomCheck(const std::vector<Ref<Tile>>& tiles, GameType gameType,
                                   const LevelModel& levelModel) override;
    void ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel& levelModel) override;
    std::int64_t RunId() const override { return _starts.LastTimestamp(); }
    void PlaceKey(const std::vector<Ref<Tile>>& tiles, int level);

    AssetBundlesClient::AssetBundleManager* _assets = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;

    std::vector<CatchTheKeyEventModel> _events;
    CatchTheKeySentence::Symbols _ignoredSymbols;
    FeatureTutorial _tutorial;

    StartHistory _starts{"event_id"};
    int _points = 0;
    int _showedPoints = 0;
    /// Not known in documents of earlier versions.
    std::optional<bool> _isPaid;

    bool _wasRunning = false;
    /// Of the board that was made while no run was on. A run that begins with it puts its key there.
    std::vector<Ref<Tile>> _newBoard;
    int _newBoardLevel = 0;
};

} // namespace Lexmoor
