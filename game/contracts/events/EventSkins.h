#pragma once

#include "game/Forward.h"

#include <memory>
#include <string>

namespace Lexmoor {

class SkeletalAssetData;

/// How the game is dressed for an event: a row of the table "liveops_skin".
struct EventSkinData {
    std::string Id;
    std::string SplashScreen;
    std::string Logo;
    std::string VFXBackgroundTemplateId;
    std::string VFXFrontTemplateId;
    // Never none; a figure that the row lacks has no names.
    std::shared_ptr<const SkeletalAssetData> SquirrelAssetData;
    std::shared_ptr<const SkeletalAssetData> FireflyAssetData;
};

class IEventsSkinsModel {
public:
    virtual ~IEventsSkinsModel() = default;

    virtual EventSkinData CurrentSkinData() const = 0;
    virtual EventSkinData DefaultSkinData() const = 0;
    /// Names the cat of the running feeding event; empty without one.
    virtual std::string RedizSkinId() const = 0;
};

} // namespace Lexmoor
