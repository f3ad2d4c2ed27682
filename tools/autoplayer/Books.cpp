#include "tools/autoplayer/Books.h"

#include "game/contracts/Service.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/box/RewardsAnimationViewController.h"
#include "game/tracking/TrackingManager.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "framework/ui/screens/UIScreen.h"

namespace Lexmoor::Autoplay {
namespace {

using enum ResourceType;

/// Points, and the seconds without adverts, move first and are reported in sums.
constexpr std::array kBooked{GOLD,
                             POWER_UP_SELECT,
                             POWER_UP_HINT,
                             POWER_UP_SUPER_HINT,
                             POWER_UP_FIREFLY,
                             SPINNING_WHEEL_TICKET,
                             TRIVIA_SPINNING_WHEEL_TICKET,
                             VIP_SPINNING_WHEEL_TICKET,
                             MULTI_PLAYER_TROPHIES};
static_assert(kBooked.size() <= std::tuple_size_v<decltype(Record::Balances)>);

} // namespace

void Books::ListenToGame() {
    const auto book = [this](const std::string& name, std::int64_t amount, const std::string& category) {
        const auto kind = std::ranges::find(kBooked, name, &LXResourcesUtils::ResourceTypeToName);
        if (kind == kBooked.end())
            return;
        _record.Balances[kind - kBooked.begin()] += amount;
        _payments.push_back({name, amount, category});
    };
    _tracked = Service<TrackingManager>().ResourceTracked.Subscribe(book);
}

void Books::Check(const PlayerModel& player) {
    CheckBalances(player);
    CheckBox();
}

void Books::CheckBalances(const PlayerModel& player) {
    const bool isNew = !std::exchange(_record.HasBalances, true);
    for (size_t i = 0; i < kBooked.size(); ++i) {
        const std::int64_t held = player.Resources().Get(kBooked[i]);
        std::int64_t& booked = _record.Balances[i];
        if (isNew)
            booked = held;
        const bool isInUse = kBooked[i] == POWER_UP_FIREFLY && Sight::Board(); // a swarm is reported as one
        if (held != booked && !isInUse)
            throw Failure("the player has " + std::to_string(held) + " of " +
                          LXResourcesUtils::ResourceTypeToName(kBooked[i]) + ", and by the economy events " +
                          std::to_string(booked) + ".");
    }
}

void Books::CheckBox() {
    const UI::UIScreen* top = Sight::Top();
    auto* box = top ? top->Get<RewardsAnimationViewController>() : nullptr;
    if (!box || !box->Config() || std::ranges::any_of(_checkedBoxes, [&](const auto& it) { return it == box; }))
        return;
    std::erase_if(_checkedBoxes, [](const auto& checked) { return !checked; });
    _checkedBoxes.emplace_back(box);
    const RewardsAnimationConfig& config = *box->Config();
    for (const auto& [name, amount] : config.ResourcesToGive.value_or(ResourcePool())) {
        if (std::ranges::find(kBooked, name, &LXResourcesUtils::ResourceTypeToName) == kBooked.end())
            continue;
        const auto payment = std::ranges::find_if(_payments, [&](const Payment& it) {
            const bool isFromThere = config.TrackCategory.empty() || it.Category == config.TrackCategory;
            return isFromThere && it.Name == name && it.Amount == amount;
        });
        if (payment == _payments.end())
            throw Failure("a box shows " + std::to_string(amount) + " of " + name + " from " + config.TrackCategory +
                          ", which were never paid.");
        _payments.erase(payment);
    }
}

} // namespace Lexmoor::Autoplay
