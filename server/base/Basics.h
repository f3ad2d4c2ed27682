#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Server {

/// Seconds since 1970.
std::int64_t Now();
std::int64_t NowInMicroseconds();
/// As if it were then, from now on.
void SetNow(std::int64_t seconds);
/// From now on the time is what a game keeps in this file, once it does.
void FollowClock(std::filesystem::path file, bool doPlayersWaitByIt);
/// For how many microseconds that game has run; none unless players have to wait by it (`Settings::WaitsByClock`).
std::optional<std::int64_t> GameTime();

/// None when it is no file or can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

/// A line on the console. Never give it a token.
void Report(std::string_view message);

/// SHA-256 in hexadecimal. Tokens are kept only in this form.
std::string Hash(std::string_view bytes);
/// Takes as long for any guess. Nothing matches an empty secret.
bool MatchesSecret(std::string_view guess, std::string_view secret);
/// The same for the value of an "Authorization" header.
bool MatchesBearer(std::string_view authorization, std::string_view secret);
/// Can't be guessed, and is never 0.
std::uint64_t RandomId();
std::string RandomToken();
/// 0 for a text that is no id.
std::uint64_t ParseId(std::string_view text);

/// The text is one JSON object, and is not nested deeper than any of the game's.
bool IsJsonObject(std::string_view text);

} // namespace Server
