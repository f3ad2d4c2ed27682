#pragma once

#include "game/Forward.h"

#include <memory>
#include <string>

namespace Lexmoor {

class SkeletalAssetData;

/// How the game is dressed for a season: a row of the table "liveops_skin".
struct EventSkinData {
    /// The skin that is worn between the seasons.
    static constexpr const char* kDefault = "default";

    std::string Id;
    // Pictures. Where one is empty, everything stays as it is.
    std::string SplashScreen;
    std::string Logo;
    std::string HintBubbleImage;
    std::string VFXBackgroundTemplateId;
    std::string VFXFrontTemplateId;
    // Never none; a figure that the row lacks has no names.
    std::shared_ptr<const SkeletalAssetData> SquirrelAssetData;
    std::shared_ptr<const SkeletalAssetData> PiggyAssetData;
    std::shared_ptr<const SkeletalAssetData> FireflyAssetData;
    /// The bingo's full cage.
    std::shared_ptr<const SkeletalAssetData> BingoWidgetAssetData;
};

/// A picture, and the version of its bundle.
struct StoredBundleData {
    std::string Id;
    int Version = 0;
};

/// What the device knows of the skin, also before there is a configuration. What it doesn't know is empty.
class IEventSkinManager {
public:
    virtual ~IEventSkinManager() = default;

    virtual StoredBundleData SplashScreen() const = 0;
    virtual StoredBundleData Logo() const = 0;
    virtual std::string VFXBackgroundTemplateId() const = 0;
    virtual std::string VFXFrontTemplateId() const = 0;
};

class IEventsSkinsModel {
public:
    virtual ~IEventsSkinsModel() = default;

    virtual const EventSkinData& CurrentSkinData() const = 0;
    virtual const EventSkinData& DefaultSkinData() const = 0;
};

} // namespace Lexmoor
