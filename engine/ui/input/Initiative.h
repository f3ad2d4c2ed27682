#pragma once

#include <utility>

namespace Engine {

/// Whose wish it is that something happens now. It is the player's while a tap or a key of theirs is answered, and the
/// game's in the rest of a frame. Outside of frames, whoever calls speaks for the player.
class Initiative {
public:
    static bool IsPlayers() { return _isPlayers; }

    /// For as long as it lives.
    static Initiative OfPlayer() { return Initiative(true); }
    static Initiative OfGame() { return Initiative(false); }

    Initiative(const Initiative&) = delete;
    ~Initiative() { _isPlayers = _wasPlayers; }

private:
    explicit Initiative(bool isPlayers) : _wasPlayers(std::exchange(_isPlayers, isPlayers)) {}

    static inline bool _isPlayers = true;
    const bool _wasPlayers;
};

} // namespace Engine
