#pragma once

// The player's accounts. What they own moves only by what the economy events say. Each prize that a box shows or a
// letter promises was paid, and each order that the store calls paid brings its goods once.

#include "game/model/resources/ResourcePool.h"

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <memory>
#include <vector>

namespace Lexmoor {
class BaseInboxMessage;
class RewardsAnimationViewController;
} // namespace Lexmoor

namespace Lexmoor::Autoplay {

struct Record;

class Books {
public:
    explicit Books(Record& record) : _record(record) {}

    /// Once the game has its services.
    void ListenToGame();
    /// Raises a `Failure` at what doesn't balance.
    void Check(const PlayerModel& player);

private:
    /// An economy event. Who shows it and who owes it claim it once each.
    struct Payment {
        std::string Name;
        std::int64_t Amount;
        std::string Category;
        bool IsShown = false;
        bool IsOwed = false;
    };

    struct Purchase {
        ResourcePool Goods;
        /// Of its economy events.
        std::string Category;
    };

    void Book(const std::string& name, std::int64_t amount, const std::string& category,
              const std::string& subcategory);
    void CheckBalances(const PlayerModel& player);
    void CheckBox();
    void CheckOrders();
    void CheckLetters();
    /// False when there is no such payment that was not claimed before.
    bool Claim(bool Payment::* claim, const ResourcePool& pool, const std::string& category);

    Record& _record;
    bool _isBalanced = false;
    std::vector<Payment> _payments;
    /// A box that another screen has covered comes to the top again.
    std::vector<Ref<RewardsAnimationViewController>> _checkedBoxes;
    /// Since the last frame.
    std::vector<Purchase> _purchases;
    std::vector<std::shared_ptr<const BaseInboxMessage>> _letters;
    size_t _lettersClaimed = 0;
    std::vector<Subscription> _subscriptions;
};

} // namespace Lexmoor::Autoplay
