#pragma once

// The player's accounts. What they own moves only by what the economy events say, and each prize that a box shows was
// paid once.

#include "game/model/resources/ResourceType.h"

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <vector>

namespace Lexmoor {
class RewardsAnimationViewController;
}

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
    /// An economy event that no box has shown yet.
    struct Payment {
        std::string Name;
        std::int64_t Amount;
        std::string Category;
    };

    void CheckBalances(const PlayerModel& player);
    void CheckBox();

    Record& _record;
    std::vector<Payment> _payments;
    /// One that another screen has covered comes to the top again.
    std::vector<Ref<RewardsAnimationViewController>> _checkedBoxes;
    Subscription _tracked;
};

} // namespace Lexmoor::Autoplay
