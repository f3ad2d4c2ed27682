#pragma once

// Bingo: balls lie on the tiles and fill a cage; a full cage is a game. The table "feature_bingo".

#include "game/collections/CollectionTiles.h"
#include "game/collections/bingo/BingoAnimations.h"
#include "game/collections/bingo/BingoManagers.h"
#include "game/contracts/events/CollectionEvents.h"
#include "game/features/core/EventFeature.h"

namespace Lexmoor {

/// What the bingo screen shows.
enum class BingoUIState {
    PREVIEW,
    COLLECTING_BALLS,
    READY_FOR_BINGO,
    CARDS_SELECTION,
    BINGO_GAMEPLAY,
    All_BINGOS_DONE,
    BINGO_EVENT_FINISHED,
};
ENUM_NAMES(BingoUIState, PREVIEW, COLLECTING_BALLS, READY_FOR_BINGO, CARDS_SELECTION, BINGO_GAMEPLAY, All_BINGOS_DONE,
           BINGO_EVENT_FINISHED)

/// The pictures of a run. Lists of colours have one for each ten numbers, lists of cages go from empty to full.
struct BingoLook {
    using Names = std::vector<std::string>;

    /// What ships with the game, for sessions without a server.
    static const BingoLook& Packaged();

    BingoLook() = default;
    explicit BingoLook(const AttrDic& row);

    /// Of a ball's or cell's number.
    static const std::string& OfNumber(const Names& list, int number);
    static const std::string& OfCage(const Names& list, int cageIndex);
    static const std::string& OfFullCage(const Names& list);
    Names All() const;

    std::string BackgroundAsset;
    std::string BallIconAsset;
    std::string CardSelectedBackgroundAsset;
    std::string CardBackgroundAsset;
    std::string SquareSelectedAsset;
    std::string CounterBackgroundAsset;
    std::string BingoSuccessAsset;
    std::string BingoGameplayBackgroundAsset;
    Names CurrencyIcons128;
    Names BallsIcons;
    Names SquaresIdleAssets;
    Names SquaresActiveAssets;
    Names EventScreenCardCage;
    Names CageAssets;
    Names CageWidgetAssets;
    /// Only fetched ahead.
    Names RewardsAssets;
};

/// The rest of a run's row.
struct BingoEvent {
    BingoEvent() = default;
    explicit BingoEvent(const AttrDic& row);

    /// Of a number's trail and sparks.
    Color ColorOf(int number) const;

    BingoLook Look;
    std::string BackgroundVFXTemplateId;
    std::string FrontVFXTemplateId;
    Color VFXMainColor = kWhite;
    std::vector<Color> VFXColors;
    int AmountOfExtraBalls = 0;
    /// Of the first purchase in a bingo; each further one costs twice as much.
    ResourcePool CostExtraBalls;
    ResourcePool ExtraCardCost;
    // One for each bingo; a further one gets the first.
    std::vector<ResourcePool> Rewards;
    std::vector<std::string> RewardsVisualsIds;
};

class BingoFeature : public EventFeature,
                     public CollectionTilesModifier,
                     public IBingoBallsRewarder,
                     public AppEvents::IApplicationQuitListener {
public:
    BingoFeature();

    const BingoRules& Rules() const { return _rules; }
    BingoProgress& Progress() { return _progress; }
    const BingoEvent& Run() const { return _event; }
    const BingoLook& Look() const;

    BingoCardsManager Cards{_rules, _progress};
    BingoBallsManager Balls{_rules, _progress, Cards};

    BingoGameplayAnimationDirector Animations;

    BingoUIState VisualState();
    /// Only the next event is to be seen, which begins with an empty cage.
    bool IsAnnounced() const { return Schedule.IsScheduleInPreview() && !IsStillPlayed(); }
    /// Of the bingo that comes next; an event that is announced begins with its first.
    const ResourcePool& NextReward() const;
    std::string NextRewardVisualId() const;
    /// What the last full card gave.
    const ResourcePool& WonReward() const { return _wonReward; }
    const std::string& WonRewardVisualId() const { return _wonRewardVisualId; }
    /// False when the player can't pay.
    bool PurchaseCard(int cardId);
    /// Ends a bingo that is under way. Its balls are lost, those in the cage stay.
    void QuitBingo(const std::string& source);
    /// Nothing while the game restarts.
    void Track(const std::string& event, AttrDic fields = {}) const;

    static constexpr const char* kEndLevelIconTemplate = "Bingo/BingoFeatureEndLevelIcon";
    bool ShowsEndLevelIcon() const;

    std::string ConfigTableName() const override { return "feature_bingo"; }
    /// Afterwards only what was paid for can be played.
    bool IsRewardToCollect() const override {
        return Schedule.IsScheduleRunning() ? Balls.IsCageFull() && !Balls.AllBingosCompleted()
                                            : Balls.IsPaidFor() && HasTakenLastRun();
    }
    bool Completed() const override { return Balls.AllBingosCompleted(); }
    bool IsStillPlayed() const override { return Balls.BallsHaveBeenDrawn() || Balls.IsPaidFor(); }
    bool IsFastPlayEvent() const override { return true; }

    void RewardBall() override { Balls.RewardBall(); }
    std::vector<std::string> CurrencyIcons128() const override { return Look().CurrencyIcons128; }

    Routine AfterGameWasLoaded() override;
    int ApplicationQuitPriority() const override;
    void OnApplicationQuit() override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    void SetRun(const AttrDic& row) override { _event = BingoEvent(row); }
    std::vector<std::string> RunPictures() const override;
    void OpenMainPopupImpl(bool isFirst) override;
    FeatureCardState ActiveState() const override;
    void FillCard(EventCard& card) const override;

    std::string StorageKey() const override { return "bingo"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

    bool NeedsItems() const override { return !Balls.AllBingosCompleted(); }
    float BoardShare() const override { return _boardShare; }
    int BoardMinAmount() const override { return _boardMinAmount; }
    std::shared_ptr<BaseCollectibleModel> CreateCollectibleModel(GridPosition position) const override;

private:
    int BingosToShow() const;
    void OnCardFull();
    void OnBingoCounted();

    BingoRules _rules;
    BingoProgress _progress;
    float _boardShare = 0;
    int _boardMinAmount = 0;
    BingoEvent _event;
    ResourcePool _wonReward;
    std::string _wonRewardVisualId;
};

/// The running game's.
BingoFeature& Bingo();

} // namespace Lexmoor
