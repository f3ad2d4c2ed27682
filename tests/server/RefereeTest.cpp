/*
 * Checks how a duel's referee finds words on a board, awards each to its first claimant and
 * refuses malformed levels.
 */
#include "server/duels/Referee.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Server {
namespace {

using Json = nlohmann::ordered_json;

TEST(RefereeTest, WordsAreRunsAcrossAndDownAndGoToTheFirstClaim) {
    // The board holds TÜR across, and TOR and RAD down; the lone O is no word.
    Referee referee(Json::parse(R"({"data": {"board": [["T", "Ü", "R"], ["O", "", "A"], ["R", "", "D"]]}})"));
    EXPECT_EQ(referee.Take(0, "TÜR", 4), Referee::Claim::Won);
    EXPECT_EQ(referee.Take(1, "TÜR", 4), Referee::Claim::Late);
    EXPECT_EQ(referee.Take(0, "O", 0), Referee::Claim::NoWord);
    EXPECT_EQ(referee.Take(1, "RAD", 0), Referee::Claim::Won);
    EXPECT_FALSE(referee.IsDone());
    EXPECT_EQ(referee.Take(1, "TOR", 0), Referee::Claim::Won);
    EXPECT_TRUE(referee.IsDone());
    // Player 0 has 3 letters plus 4 extra, player 1 has 3 + 3. Counting bytes would give TÜR 4 and
    // a total of 8.
    EXPECT_EQ(referee.Scores(), (std::array<std::int64_t, 2>{7, 6})) << "letters count, not bytes";
}

TEST(RefereeTest, WhatIsNoLevelIsRefused) {
    for (const char* level : {"{}", "[]", R"({"board": []})", R"({"board": [["A", "B"], ["C"]]})", R"({"board": 5})"})
        EXPECT_ANY_THROW(Referee(Json::parse(level))) << level;
}

} // namespace
} // namespace Server
