#pragma once

namespace Lexmoor {

class PlayerModel;

/// A saved level that has all its words is won on entering it again. This wins it without a board: the player gets all
/// that its end popup gives.
void CompleteSolvedLevel(PlayerModel& player);

} // namespace Lexmoor
