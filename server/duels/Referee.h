#pragma once

#include <nlohmann/json_fwd.hpp>

#include <array>
#include <cstdint>
#include <set>
#include <string>

namespace Server {

/// One crossword for two: whoever claims a word first has it.
class Referee {
public:
    /// From a row of a language's level content. Raises `nlohmann::json::exception` when it is none.
    explicit Referee(const nlohmann::ordered_json& level);

    enum class Claim { Won, Late, NoWord };
    /// `player` is 0 or 1. A word is worth its letters and the extra points.
    Claim Take(int player, const std::string& word, int extraPoints);

    bool IsDone() const { return _openWords.empty(); }
    const std::array<std::int64_t, 2>& Scores() const { return _scores; }

private:
    std::set<std::string> _words;
    std::set<std::string> _openWords;
    std::array<std::int64_t, 2> _scores{};
};

} // namespace Server
