#pragma once

#include "game/Forward.h"

#include <memory>
#include <string>

namespace Lexmoor {

class SkeletalAssetData;

/// How the game is dressed for a season: a row of the table "liveops_skin".
struct EventSkinData {
    std::string Id;
    // Pictures. Where one is empty, everything stays as it is.
    std::string SplashScreen;
    std::string Logo;
    std::string HintBubbleImage;
    /// The bingo's full cage.
    std::string BingoWidgetImage;
    std::string VFXBackgroundTemplateId;
    std::string VFXFrontTemplateId;
    // Never none; a figure that the row lacks has no names.
    std::shared_ptr<const SkeletalAssetData> SquirrelAssetData;
    std::shared_ptr<const SkeletalAssetData> PiggyAssetData;
    std::shared_ptr<const SkeletalAssetData> FireflyAssetData;
};

class IEventsSkinsModel {
public:
    virtual ~IEventsSkinsModel() = default;

    virtual const EventSkinData& CurrentSkinData() const = 0;
    virtual const EventSkinData& DefaultSkinData() const = 0;
};

} // namespace Lexmoor
