/*
 * Shows the entries of a gacha pool with the chance of each. `Show` opens the popup and has `Init`
 * turn the feature's candidates into finished row data, and `OnStart` connects that data to the
 * list. The list then asks for rows by index, and `UpdateView` fills each one.
 */
#include "game/features/gacha/GachaPoolPopup.h"

#include "game/features/gacha/GachaFeature.h"
#include "game/model/utils/LXUtils.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/RecyclingList.h"

#include <numeric>

namespace Lexmoor {

void GachaPoolEntryListPopupController::Show(const std::string& poolId) {
    // The id is captured by value, so the popup's setup doesn't depend on the caller's string.
    PushPopup<GachaPoolEntryListPopupController>(
        kTemplate, [poolId](GachaPoolEntryListPopupController& popup) { popup.Init(poolId); });
}

void GachaPoolEntryListPopupController::Init(const std::string& poolId) {
    const auto candidates = Service<GachaFeature>().GetCandidates(poolId);
    // Only entries on offer now are summed, the same ones that `Roll` draws from. A weight of 5 in
    // a total of 20 gives 25 percent.
    const double total = std::accumulate(candidates.begin(), candidates.end(), 0.0,
                                         [](double sum, const auto& each) { return sum + each.Entry.Weight; });
    for (const auto& [entry, isUnlocked, missingPieces] : candidates) {
        // An owned item's row shows the first resource of its alternative reward; others that the
        // reward may hold aren't listed.
        const auto [name, amount] =
            isUnlocked ? entry.AltReward.FirstElement() : ResourcePool::Entry{entry.PieceId(), 1};
        // Without the check, a pool whose weights are all 0 would divide by zero.
        const double chance = total > 0 ? 100.0 * entry.Weight / total : 0;
        _entries.push_back(
            {.ResourceType = isUnlocked ? LXResourcesUtils::ResourceNameToType(name) : ResourceType::GACHA,
             .VanityId = entry.ItemId,
             .ResourceName = name,
             .ResourceAmmount = amount,
             .EntryChancePctString = LXUtils::GetLocalizedPercentage(chance)});
    }
}

void GachaPoolEntryListPopupController::OnStart() {
    // Connected before `Reset`, so that the handler is in place when the list learns how many rows
    // it has. `Init` must have run by now, because the count is taken here.
    _list->filling.Add(Bind(this, [this](SceneObject& row, int index) {
        row.Get<GachaPoolEntryController>()->UpdateView(_entries[static_cast<size_t>(index)], index);
    }));
    _list->Reset(static_cast<int>(_entries.size()));
}

void GachaPoolEntryListPopupController::CloseScreen() {
    Audio::Play("btn_close");
    Service<BackButtonManager>().DefaultCloseScreen();
}

void GachaPoolEntryListPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("list", _list);
    fields.Operation<&GachaPoolEntryListPopupController::CloseScreen>("Close", this);
}

void GachaPoolEntryController::UpdateView(const GachaPoolEntryData& data, int itemIndex) {
    using enum ResourceType;
    // The row has no flag of its own for this: `Init` sets `GACHA` just for items that the player
    // doesn't have yet.
    const bool isOwned = data.ResourceType != GACHA;
    // Odd rows are more opaque than even ones, which sets neighbours apart.
    _background->SetAlpha(itemIndex % 2 ? 0.6f : 0.4f);
    _chance->SetText(data.EntryChancePctString);
    LXResourcesUtils::ShowResourceInImage(*_item, VANITY_ITEM, data.VanityId, LXResourcesUtils::ResourceIconSize::Small,
                                          true);
    // Set for both cases and before the early return, since a recycled row may still show the
    // parts of an owned item.
    for (SceneObject* part : {&*_owned, &_resource->Object(), &_amount->Object()})
        part->SetActive(isOwned);
    if (!isOwned)
        return; // a piece of the item, which is shown already
    _amount->SetText(std::to_string(data.ResourceAmmount));
    LXResourcesUtils::ShowResourceInImage(*_resource, data.ResourceType, data.ResourceName,
                                          LXResourcesUtils::ResourceIconSize::Small, true);
}

void GachaPoolEntryController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("item", _item);
    fields.Required("resource", _resource);
    fields.Required("amount", _amount);
    fields.Required("chance", _chance);
    fields.Required("owned", _owned);
}

} // namespace Lexmoor
