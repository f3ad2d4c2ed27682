/*
 * Reads the stickers from the configuration and works out from the player's stars and progress
 * whether one is locked, ready or unlocked. A sticker's place in the list is also the index that
 * StateOfSticker compares with the player's progress, so reordering the table changes which
 * stickers count as open.
 */
#include "game/events/stickers/Stickers.h"

#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {

void StickersModelCollection::InjectMembers(Dependency::Injector& injector) { injector.Required(_bundles); }

void StickersModelCollection::Parse(const AttrDic& config) {
    _stickers.clear();
    ForEachRow("stickers_v2", config["stickers_v2"].AsDic()["stickers"], [this](const AttrDic& row) {
        _stickers.push_back({row.GetValue("id").ToString(), row.GetValue("cost").ToInt(),
                             ResourcePoolParser::Parse(row["reward"]), row.GetValue("texture").ToString()});
        // The pictures are requested during parsing, so the bundle manager must have been injected
        // before.
        _bundles->DownloadPngAsyncRequestAndForget(_stickers.back().TextureId);
    });
}

bool IsStickerReadyToUnlock(const PlayerModel& player, const StickerModel& sticker) {
    return player.Resources().Get(ResourceType::STAR) >= sticker.Cost;
}

StickerState StateOfSticker(const PlayerModel& player, const StickerModel& sticker, int index) {
    // If the next one is 3, stickers 0 to 2 are unlocked, 3 is ready once the stars reach its
    // cost, and 4 stays locked however many stars there are.
    if (index < player.NextStickerToUnlock)
        return StickerState::Unlocked;
    return index == player.NextStickerToUnlock && IsStickerReadyToUnlock(player, sticker) ? StickerState::Ready
                                                                                          : StickerState::Locked;
}

} // namespace Lexmoor
