/*
 * A piggy bank that is neither active nor scheduled, fills by 0 and recognizes no item as its own.
 */
#pragma once

#include "game/contracts/features/Features.h"

namespace Lexmoor {

class NoPiggyBank : public Object, public IPiggyBank {
public:
    bool Active() const override { return false; }
    bool IsScheduleRunning() const override { return false; }
    int64_t LevelBankFillAmount() const override { return 0; }
    bool IsPiggyBankPurchase(const StoreItem&) const override { return false; }
    // The pool is empty and the caller's string stays as it was.
    ResourcePool EmptyBankForInbox(std::string&) override { return {}; }
};

} // namespace Lexmoor
