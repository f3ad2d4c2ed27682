#pragma once

// For a feature whose runs begin when the player meets them: which one is on, and which may begin again. The feature
// keeps it in its part of the player document. It goes by the local clock.

#include "game/Forward.h"

#include "framework/core/attributes/AttrList.h"

#include <limits>
#include <vector>

namespace Lexmoor {

class StartHistory {
public:
    /// `idKey` is what the document calls a run's id.
    explicit StartHistory(const char* idKey) : _idKey(idKey) {}

    void Start(int id);
    /// Of the latest run; before the first, one that no run has.
    int LastId() const { return _starts.empty() ? kNoId : _starts.back().Id; }
    std::int64_t LastTimestamp() const { return _starts.empty() ? 0 : _starts.back().Timestamp; }
    /// Of the latest run, which lasts so long in all. Not above 0 once it is over.
    std::int64_t SecondsLeft(std::int64_t duration) const;
    /// Whether the run was never on, or its cooldown since the end is over, too.
    bool MayStart(int id, std::int64_t duration, std::int64_t cooldown) const;

    void Parse(const AttrList& starts);
    AttrList Serialize() const;

private:
    struct Entry {
        int Id;
        std::int64_t Timestamp;
    };
    static constexpr int kNoId = std::numeric_limits<int>::min();

    const char* _idKey;
    /// The latest ones, the oldest first.
    std::vector<Entry> _starts;
};

} // namespace Lexmoor
