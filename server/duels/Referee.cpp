/*
 * Reads a crossword board into its set of words, then gives each word to the first player who
 * claims it. The constructor gathers runs of letters along rows and columns, and `Take` checks
 * claims against all words and the open ones.
 */
#include "server/duels/Referee.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <vector>

namespace Server {
namespace {

/// Letters in UTF-8; empty ones separate words.
using Line = std::vector<std::string>;

std::ptrdiff_t LengthOf(const std::string& word) {
    // Continuation bytes are skipped, so each character counts once: "né" has three bytes and
    // gives 2.
    return std::ranges::count_if(word, [](char byte) { return (byte & 0xC0) != 0x80; });
}

void AddWords(const Line& line, std::set<std::string>& words) {
    std::string run;
    const auto end = [&] {
        if (LengthOf(run) > 1)
            words.insert(run);
        run.clear();
    };
    for (const std::string& letter : line)
        letter.empty() ? end() : void(run += letter);
    end();
}

} // namespace

Referee::Referee(const nlohmann::ordered_json& level) {
    const auto rows = (level.contains("data") ? level["data"] : level).at("board").get<std::vector<Line>>();
    for (const Line& row : rows)
        AddWords(row, _words);
    for (size_t column = 0; column < rows.at(0).size(); ++column) {
        Line line;
        for (const Line& row : rows)
            line.push_back(row.at(column));
        AddWords(line, _words);
    }
    _openWords = _words;
}

Referee::Claim Referee::Take(int player, const std::string& word, int extraPoints) {
    if (!_words.contains(word))
        return Claim::NoWord;
    // The word is known to be on the board, so nothing left to erase means that it was won before.
    if (_openWords.erase(word) == 0)
        return Claim::Late;
    _scores[player] += LengthOf(word) + extraPoints;
    return Claim::Won;
}

} // namespace Server
