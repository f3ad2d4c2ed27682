#pragma once

// A player that is a program. `Phone` runs the game and is its only way in, `Sight` says what is on the screen,
// `Player` wins levels, `Mischief` gets in between, and `Referee` watches every frame.

namespace Lexmoor::Autoplay {

struct Options;

/// Plays until the levels are won or something is wrong, and prints how it went. Each start of the game is a process of
/// its own, as on a phone; so this comes before any thread is started.
bool Run(const Options& options);

} // namespace Lexmoor::Autoplay
