// The few answers that depend on the game's data.

#include "game/absent/NoEvents.h"
#include "game/contracts/Service.h"
#include "game/model/config/ConfigModel.h"
#include "game/ui/loading/SkeletalLoader.h"

namespace Lexmoor {

// Reads the skin from the `liveops_skin` config table. Without a matching row the dictionary stays
// empty, and the fields are read from that.
EventSkinData DefaultSkinOnly::DefaultSkinData() const {
    constexpr char kId[] = "default";
    AttrDic row;
    // The loop doesn't stop at a match: of two rows with this id the later one counts.
    for (const Attr& skin : Service<ConfigModel>().Table("liveops_skin").AsDic()["liveops_skin"].AsList())
        if (skin.AsDic().GetValue("id") == kId)
            row = skin.AsDic();
    // The id is the constant, not a value of the row, so it is set even when no row was found.
    return {.Id = kId,
            .SplashScreen = row.GetValue("splash_screen").ToString(),
            .Logo = row.GetValue("logo").ToString(),
            .VFXBackgroundTemplateId = row.GetValue("vfx_background").ToString(),
            .VFXFrontTemplateId = row.GetValue("vfx_front").ToString(),
            .SquirrelAssetData = std::make_shared<SkeletalAssetData>(row["squirrel"].AsDic()),
            .FireflyAssetData = std::make_shared<SkeletalAssetData>(row["firefly"].AsDic())};
}

} // namespace Lexmoor
