/*
 * Keeps a second set of accounts beside the game's and raises a Failure where the two disagree.
 * Subscriptions gather economy events, purchases and letters as they happen; Check then compares
 * them with what the player holds, the box on top, the store's orders and the claimed letters. All
 * economy events land in one list of payments, from which boxes, orders and letters claim what
 * they promised. Accounts, orders and gifts live in the shared record, while payments and the
 * marks on them stay in this object.
 */
#include "tools/autoplayer/Books.h"

#include "game/contracts/features/Features.h"
#include "game/contracts/social/InboxMessages.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/box/RewardsAnimationViewController.h"
#include "game/social/inbox/InboxManager.h"
#include "game/store/purchase/GameStorePurchaseHandler.h"
#include "game/store/purchase/GrantedOrders.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreen.h"

#include "platform/SandboxStore.h"

namespace Lexmoor::Autoplay {
namespace {

using enum ResourceType;

/// Resources that move before they are reported: in sums, under the name of their kind, or not at all.
constexpr ResourceType kUnbooked[] = {
    STAR_POINTS,
    CURRENT_LEVEL_TRAVEL_POINTS,
    CURRENT_LEVEL_EVENT_POINTS,
    BUTTERFLY_POINTS,
    EVENT_POINTS,
    TIMED_NO_ADS,
    VANITY_ITEM_PIECE,
    VANITY_ITEM,
    GACHA,
    NONE,
};

bool IsBooked(std::string_view name) {
    // NONE is among the unbooked, so a name that resolves to no type is left out too.
    return std::ranges::count(kUnbooked, LXResourcesUtils::ResourceNameToType(name)) == 0;
}

/// A swarm of fireflies is reported as one, and so are a level's points.
bool MovesOnBoard(std::string_view name) {
    return name == LXResourcesUtils::ResourceTypeToName(POWER_UP_FIREFLY) ||
           name == LXResourcesUtils::ResourceTypeToName(TRAVEL_POINTS);
}

// In coins, for the gift statistics only. What is neither gold nor a power-up counts as 0.
std::int64_t WorthOf(ResourceType type) {
    constexpr std::int64_t kFirefly = 25; // none is sold for coins
    if (type == GOLD)
        return 1;
    if (type == POWER_UP_FIREFLY)
        return kFirefly;
    return LXResourcesUtils::IsPowerUp(type) ? LXResourcesUtils::PowerUpCost(type).CostPool.Get(GOLD) : 0;
}

} // namespace

void Books::ListenToGame() {
    _subscriptions.push_back(Service<TrackingManager>().ResourceTracked.Subscribe(Bind<&Books::Book>(this)));
    // Only marks the balance as open. The comparison waits for Check, since a resource may change
    // before its economy event arrives.
    _subscriptions.push_back(Service<PlayerModel>().Resources().Modified.Subscribe([this] { _isBalanced = false; }));
    _subscriptions.push_back(Service<GameStorePurchaseHandler>().OnPurchaseSuccess.Subscribe(
        [this](const StoreItem& item, const std::string&) {
            const bool isPiggyBank = Service<IPiggyBank>().IsPiggyBankPurchase(item);
            _purchases.push_back({*item.Reward, isPiggyBank ? "piggy_bank" : Tracking::CategoryStore});
        }));
    InboxManager& inbox = Service<InboxManager>();
    // Keeps the messages as of the latest update, so that CheckLetters can look up what a claimed
    // letter promised.
    _subscriptions.push_back(inbox.InboxUpdated.Subscribe([this, &inbox] { _letters = inbox.Messages(); }));
}

void Books::Check(const PlayerModel& player) {
    // The flag is set before the comparison, so that CheckBalances can clear it again and have the
    // next Check repeat it.
    if (!std::exchange(_isBalanced, true))
        CheckBalances(player);
    CheckBox();
    CheckLetters();
    CheckOrders();
}

// --- Balances --------------------------------------------------------------------------------------------------------

void Books::Book(const std::string& name, std::int64_t amount, const std::string& category, const std::string&) {
    _payments.push_back({name, amount, category});
    if (IsBooked(name))
        _record.Accounts[name] += amount;
    // Spending moves the account above but is no gift.
    if (amount <= 0)
        return;
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
    const std::string kind = type == NONE ? name : LXResourcesUtils::ResourceTypeToName(type);
    Gift& gift = _record.Gifts[kind + " from " + category];
    ++gift.Times;
    // A gift of 4 fireflies, at 25 coins each, adds 100.
    gift.Worth += amount * WorthOf(type);
}

void Books::CheckBalances(const PlayerModel& player) {
    const bool isNew = !std::exchange(_record.HasAccounts, true);
    if (isNew) // what moved before is in what they hold
        _record.Accounts.EraseIf([](const auto&) { return true; });
    for (const auto& [name, held] : player.Resources()) {
        const bool isLook = LXResourcesUtils::ResourceNameToType(name) == VANITY_ITEM;
        if (!isLook && !IsBooked(name))
            continue;
        // The lookup enters a name not seen before with 0, so a resource that came without any
        // event shows up as a difference below. A look's account is only ever raised, so a look
        // that disappears is found as well.
        if (std::int64_t& booked = _record.Accounts[name]; isNew || (isLook && held > booked))
            booked = held; // looks come without an economy event, and stay for good
    }
    for (const auto& [name, booked] : _record.Accounts) {
        const std::int64_t held = player.Resources()[name.Text()];
        if (held == booked)
            continue;
        // While a board is there, these may lag behind their report, so the comparison is put off
        // to the next Check. Once the board is gone, the same difference is a failure.
        if (MovesOnBoard(name.Text()) && Sight::Board())
            _isBalanced = false;
        else
            throw Failure("the player has " + std::to_string(held) + " of " + name.Text() +
                          ", and by the economy events " + std::to_string(booked) + ".");
    }
}

// --- What was promised -----------------------------------------------------------------------------------------------

bool Books::Claim(bool Payment::* claim, const ResourcePool& pool, const std::string& category) {
    // Each booked entry needs a payment of its own with exactly the same name and amount: two
    // prizes of 50 are not covered by one payment of 100. An empty category accepts payments from
    // anywhere, and an empty pool is always satisfied.
    return std::ranges::all_of(pool, [&](const ResourcePool::Entry& entry) {
        if (!IsBooked(entry.Name))
            return true;
        const auto payment = std::ranges::find_if(_payments, [&](const Payment& it) {
            const bool isFromThere = category.empty() || it.Category == category;
            return isFromThere && it.Name == entry.Name && it.Amount == entry.Amount && !(it.*claim);
        });
        // The single equals sign is meant: it marks the payment as claimed and yields true.
        // IsShown and IsOwed are separate marks, so a box and a letter can both point to one
        // payment.
        return payment != _payments.end() && (*payment.*claim = true);
    });
}

void Books::CheckBox() {
    const UI::UIScreen* top = Sight::Top();
    auto* box = top ? top->Get<RewardsAnimationViewController>() : nullptr;
    // A box without its config is not remembered, so it is looked at again in a later frame.
    if (!box || !box->Config() || std::ranges::any_of(_checkedBoxes, [&](const auto& it) { return it == box; }))
        return;
    std::erase_if(_checkedBoxes, [](const auto& checked) { return !checked; });
    _checkedBoxes.emplace_back(box);
    const RewardsAnimationConfig& config = *box->Config();
    const ResourcePool prize = config.ResourcesToGive.value_or(ResourcePool());
    if (!Claim(&Payment::IsShown, prize, config.TrackCategory))
        throw Failure("a box shows " + prize.ToString() + " from '" + config.TrackCategory +
                      "', which were never paid.");
}

void Books::CheckOrders() {
    const auto store = Engine::SandboxStore::Current();
    // Purchases stay in their list until a store is connected, and are checked then.
    if (!store || !store->IsConnected())
        return;
    const GrantedOrders& granted = Service<GrantedOrders>();
    const std::vector<std::string> paid = store->PaidOrders();
    const auto isOpen = [&](const ShortText& id) { return std::ranges::count(paid, std::string_view(id.Text())) > 0; };
    // The lookup enters a new order as not arrived and leaves a known one as it is.
    for (const std::string& id : paid)
        _record.Orders[id];
    size_t arrivals = 0;
    for (auto& [id, hasArrived] : _record.Orders) {
        if (!hasArrived && granted.Contains(id.Text())) {
            hasArrived = true;
            ++arrivals;
        }
        // An order may wait for its goods as long as the store still lists it. Gone from that list
        // without having been granted, it is lost.
        if (!hasArrived && !isOpen(id))
            throw Failure(std::string("the order ") + id.Text() + " was paid, and never brought anything.");
    }
    // An arrived order stays until the store stops listing it. Erased sooner, it would be entered
    // anew by the loop above and counted as a second arrival.
    _record.Orders.EraseIf([&](const auto& order) { return !isOpen(order.Name); });

    const std::vector<Purchase> purchases = std::exchange(_purchases, {});
    // Each purchase since the last check needs an order that arrived in the same check. Two
    // purchases against one arrival mean that the goods came twice.
    if (purchases.size() > arrivals)
        throw Failure("an order has brought its goods twice.");
    const auto isInLetter = [](const ResourcePool& goods) {
        return std::ranges::any_of(Service<InboxHistoryData>().Outbox, [&](const InboxHistoryData::Outgoing& letter) {
            return RewardInboxMessage({}, letter.Payload).Rewards == goods;
        });
    };
    // Goods reach the player at once, as economy events, or by a letter in the outbox with the
    // same rewards.
    for (const auto& [goods, category] : purchases)
        if (!Claim(&Payment::IsOwed, goods, category) && !isInLetter(goods))
            throw Failure("an order should have brought " + goods.ToString() + ".");
}

void Books::CheckLetters() {
    const InboxManager& inbox = Service<InboxManager>();
    _record.HasLetterWithPrize = inbox.HasRewardedMessages();
    const auto& claimed = Service<InboxHistoryData>().ClaimedInboxMessages;
    // The index outlives the call, so each claimed letter is examined once. Letters without a
    // prize, or not in the kept list, are passed over.
    for (; _lettersClaimed < claimed.size(); ++_lettersClaimed) {
        const std::string& id = claimed[_lettersClaimed];
        const auto isThis = [&](const auto& letter) { return letter->MessageId == id; };
        const auto letter = std::ranges::find_if(_letters, isThis);
        const auto* prize = letter == _letters.end() ? nullptr : dynamic_cast<const RewardInboxMessage*>(letter->get());
        if (!prize)
            continue;
        if (std::ranges::count(claimed, id) > 1)
            throw Failure("the letter " + id + " was collected twice.");
        if (!Claim(&Payment::IsOwed, prize->Rewards, prize->Source))
            throw Failure("a letter promised " + prize->Rewards.ToString() + " from '" + prize->Source +
                          "', which were never paid.");
    }
    _lettersClaimed = claimed.size(); // fewer after a change of account
}

} // namespace Lexmoor::Autoplay
