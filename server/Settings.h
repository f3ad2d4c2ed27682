#pragma once

#include <filesystem>
#include <optional>
#include <span>
#include <string>

namespace Server {

/// What the command line and the environment ask for.
struct Settings {
    std::filesystem::path Data;
    std::filesystem::path Assets = "assets";
    /// Whose purchases are valid here.
    std::string Package = "com.lexmoor.game";
    /// 0 takes any that is free.
    int Port = 11001;
    int HttpPort = 11002;
    /// With both, calls travel over TLS.
    std::filesystem::path Certificate;
    std::filesystem::path Key;
    /// What needs one of these is refused while it is empty.
    std::string OperatorToken;
    std::string EditorToken;
    /// The test link may dictate the answer to its own request.
    bool ObeysTestLinks = false;
    /// The time at the start, in seconds since 1970; else the machine's.
    std::optional<std::int64_t> Date;
    /// A file in which a game keeps the time, for the server as well.
    std::filesystem::path Clock;
    /// Duels wait for players by that time, which stands still while the game does.
    bool WaitsByClock = false;
    /// The mock store may dictate whether its purchases are valid.
    bool ObeysMockPurchases = false;
    /// Frozen callers are noticed so many times sooner.
    double Hurry = 1;
    bool WantsHelp = false;

    /// Raises `std::invalid_argument` with what it does not understand.
    static Settings Parse(std::span<const char* const> arguments);
    static const char* Help();
};

} // namespace Server
