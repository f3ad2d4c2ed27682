/*
 * Swaps the select power-ups that a player holds for a mail with their price, once the
 * configuration asks for it. `CheckResourceCompensations` reads the switch and the text keys, and
 * `CompensateSelectHint` checks that there is something to pay, a way to deliver it and a price
 * before it sends the mail and then takes the power-ups.
 */
#include "game/model/player/Compensation.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

namespace {

/// What the table says: no discount of the moment lowers what the player gets back.
ResourcePool FullPriceOfSelectHint() {
    const AttrDic boosters = ConfigParser::ParseGlobalJson(Service<ConfigModel>().Table("globals").AsDic()["boosters"]);
    return ResourcePoolParser::TryParse(boosters["select_hint_cost"]);
}

} // namespace

void CheckResourceCompensations(PlayerModel& player) {
    const ConfigModel& config = Service<ConfigModel>();
    if (config.GetBoosterGlobal<bool>("select_hint_compensation_active"))
        CompensateSelectHint(player, config.GetBoosterGlobal<std::string>("select_hint_compensation_msg_title"),
                             config.GetBoosterGlobal<std::string>("select_hint_compensation_msg_body"));
}

// Can be called again: the amount held decides, so a player with none left gets no further mail.
void CompensateSelectHint(PlayerModel& player, const std::string& titleKey, const std::string& bodyKey) {
    constexpr ResourceType kSelect = ResourceType::POWER_UP_SELECT;
    constexpr int kPollSeconds = 10;
    const std::int64_t held = player.Resources().Get(kSelect);
    auto* inbox = FindService<ICompensationInbox>();
    // The null test must precede `CanDeliver`, as there may be no inbox.
    if (held <= 0 || !inbox || !inbox->CanDeliver())
        return;
    const ResourcePool price = FullPriceOfSelectHint();
    // Stops before anything is sent or taken; otherwise the player would give up power-ups for an
    // empty reward.
    if (price.IsEmpty())
        return Log::e("Select power-ups can't be paid back: the table has no 'select_hint_cost'");

    // The price is for one power-up: 3 held at 100 coins each give 300 coins.
    const ICompensationInbox::Message message{.TitleKey = titleKey,
                                              .BodyKey = bodyKey,
                                              .AcceptButtonKey = "tid_accept",
                                              .Source = "feature_removal",
                                              .Reward = price * held,
                                              .TrackingSubcategory = "select_hint_removal",
                                              .Tags = {"COMPENSATION"}};
    inbox->SendToSelf(message, kPollSeconds);
    // Takes exactly the amount that was paid for, as `held` was read once above, and reuses the
    // mail's source and subcategory so that both are tracked alike.
    LXResourcesUtils::ModifyResourceTracked(player, kSelect, -held, nullptr, message.Source,
                                            message.TrackingSubcategory);
}

} // namespace Lexmoor
