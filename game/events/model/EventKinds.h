#pragma once

// What the configuration says of each kind of event.

#include "game/contracts/events/Events.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/AttrDic.h"

#include "engine/base/Event.h"

#include <memory>
#include <optional>

namespace Lexmoor {

class LevelModelCollection;
class MapConfig;

/// A run of levels on a map of its own.
struct LevelEventModel : EventModel {
    /// Empty and none leave what the map and the board usually show.
    struct EventVisualConfig {
        std::string NodeImage;
        std::string NodeImagePressed;
        std::string EndPathNodeImage;
        std::string TimerBackground;
        std::string PortraitContainerImage;
        std::optional<Color> NodeTextColor;
        std::optional<Color> NodeActiveTextColor;
        std::optional<Color> NodeBlockedTextColor;
        std::optional<Color> TimerTextColor;
        std::optional<Color> BoardColor;
        std::optional<Color> TextColor;
        std::optional<Color> WheelLetterColor;
    };
    EventVisualConfig EventVisual;

    /// In a puzzle language, where the configuration has the levels in it.
    std::shared_ptr<LevelModelCollection> MakeLevels(const std::string& language) const;
    std::shared_ptr<Lexmoor::MapConfig> MakeMap() const;

    /// The whole configuration: what one event needs of it is read when that event is played.
    AttrDic Tables;
    std::string DataModels;
    std::string Map;
};

struct TournamentEventModel : EventModel {
    // Pictures of bundles.
    std::string EventBackgroundFinished;
    std::string EventBackgroundPlaying;
    /// Of its points: large, and small on a board.
    std::string EventBigIcon;
    std::string EventSmallIcon;
    std::string EventCardBg;
    std::string EventRibbon;
    // Keys of texts.
    std::string PopupTitleTid;
    std::string PreviewPopupDescriptionTid;
    /// Of the four corners.
    std::vector<Color> IntroTitleGradient;
    Color IntroTitleUnderlayColor;
    Color ButtonPositionColor = kWhite;

    /// The table that its prizes stand in.
    std::string RewardConfig;

    /// For a tutorial that waits to introduce the tournament.
    mutable Event<const TournamentEventModel&> OnTryTriggerTutorial;
    void TryTriggerTutorial() const { OnTryTriggerTutorial(*this); }

    void PreDownloadAssets() const;
};

/// Both ends count.
struct Segment {
    int From = 0;
    int To = 0;

    bool Contains(int value) const { return From <= value && value <= To; }
};

/// The prizes of a tournament, by place.
struct EventRewardsModel {
    struct Prize {
        Lexmoor::Segment Segment;
        /// A picture for each pool; an empty name is the resource's own.
        std::vector<std::string> RewardVisuals;
        std::vector<ResourcePool> Rewards;

        ResourcePool Total() const;
    };
    std::vector<Prize> Prizes;

    /// None without points. The first that fits.
    const Prize* RewardOf(int position, std::int64_t points) const;
};

} // namespace Lexmoor
