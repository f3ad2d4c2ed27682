/*
 * Gives the server its clock, and small tools for files, secrets, random ids and JSON.
 * `NowInMicroseconds` prefers the time that a game writes to `clockFile`, and else takes the
 * machine's, moved by `clockShift`; `SetNow` and `FollowClock` set this state for the whole
 * process. Secrets are compared by way of `Hash`, and 0 means no id both where ids are made and
 * where they are read.
 */
#include "server/base/Basics.h"

#include <nlohmann/json.hpp>
#include <openssl/crypto.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <array>
#include <charconv>
#include <chrono>
#include <fstream>

namespace Server {
namespace {

// `IsJsonObject` takes 64 levels and refuses 65, before the parser sees the text.
constexpr int kDeepestJson = 64;

// Counts open brackets outside of strings: `{"a":[1]}` gives 2. A backslash in a string skips the
// character after it, so an escaped quote does not end the string. Broken JSON may count wrong,
// but `IsJsonObject` has the parser judge it afterwards.
int NestingOf(std::string_view json) {
    int depth = 0, deepest = 0;
    bool isInText = false;
    for (size_t i = 0; i < json.size(); ++i) {
        if (json[i] == '"')
            isInText = !isInText;
        else if (isInText)
            i += json[i] == '\\';
        else if (json[i] == '[' || json[i] == '{')
            deepest = std::max(deepest, ++depth);
        else if (json[i] == ']' || json[i] == '}')
            --depth;
    }
    return deepest;
}

std::chrono::microseconds clockShift{};
std::filesystem::path clockFile;
bool doPlayersWaitByClock = false;

/// What the game keeps there, in 100 ns: the UTC clock, and the time since its start. 0 before it does.
std::array<std::int64_t, 2> ReadClock() {
    std::array<std::int64_t, 2> ticks{};
    if (!clockFile.empty())
        std::ifstream(clockFile, std::ios::binary).read(reinterpret_cast<char*>(ticks.data()), sizeof ticks);
    return ticks;
}

} // namespace

std::int64_t Now() { return NowInMicroseconds() / 1'000'000; }

std::int64_t NowInMicroseconds() {
    // Ten ticks of 100 ns make a microsecond. A game's time wins over what `SetNow` has set.
    if (const std::int64_t ticks = ReadClock()[0]; ticks != 0)
        return ticks / 10;
    return std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::system_clock::now().time_since_epoch() +
                                                                 clockShift)
        .count();
}

// Adds to the shift in force: at 1000, `SetNow(1600)` adds 600, and the clock runs on from there.
void SetNow(std::int64_t seconds) { clockShift += std::chrono::seconds(seconds - Now()); }

void FollowClock(std::filesystem::path file, bool doPlayersWaitByIt) {
    clockFile = std::move(file);
    doPlayersWaitByClock = doPlayersWaitByIt;
}

std::optional<std::int64_t> GameTime() {
    return doPlayersWaitByClock ? std::optional(ReadClock()[1] / 10) : std::nullopt;
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    if (error)
        return std::nullopt;
    std::string bytes(size, '\0');
    // Also fails when the file has become shorter since its size was taken. An empty file gives an
    // empty string, not `nullopt`.
    if (!std::ifstream(path, std::ios::binary).read(bytes.data(), static_cast<std::streamsize>(size)))
        return std::nullopt;
    return bytes;
}

void Report(std::string_view message) {
    std::fprintf(stderr, "[server] %.*s\n", static_cast<int>(message.size()), message.data());
}

std::string Hash(std::string_view bytes) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    std::string text;
    for (const unsigned char byte : digest)
        text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return text;
}

bool MatchesSecret(std::string_view guess, std::string_view secret) {
    const std::string guessed = Hash(guess), expected = Hash(secret);
    // Both hashes are 64 digits long, and `CRYPTO_memcmp` does not stop at the first difference,
    // so its time tells nothing about the guess. An empty secret matches nothing, not even an
    // empty guess.
    return !secret.empty() && CRYPTO_memcmp(guessed.data(), expected.data(), expected.size()) == 0;
}

bool MatchesBearer(std::string_view authorization, std::string_view secret) {
    constexpr std::string_view kScheme = "Bearer ";
    return authorization.starts_with(kScheme) && MatchesSecret(authorization.substr(kScheme.size()), secret);
}

std::uint64_t RandomId() {
    std::uint64_t id = 0;
    // 0 is drawn again, since `ParseId` returns it for text that is no id.
    while (id == 0)
        if (RAND_bytes(reinterpret_cast<unsigned char*>(&id), sizeof id) != 1)
            throw std::runtime_error("There are no random numbers.");
    return id;
}

std::string RandomToken() { return Hash(std::to_string(RandomId()) + ' ' + std::to_string(RandomId())); }

std::uint64_t ParseId(std::string_view text) {
    std::uint64_t id = 0;
    // `12a` stops early and gives 0. A number too big for 64 bits leaves `id` at 0, as does empty
    // text.
    return std::from_chars(text.begin(), text.end(), id).ptr == text.end() ? id : 0;
}

bool IsJsonObject(std::string_view text) {
    const size_t start = text.find_first_not_of(" \t\r\n");
    // The parser takes a zero byte for the end of the text.
    return start != text.npos && text[start] == '{' && text.find('\0') == text.npos &&
           NestingOf(text) <= kDeepestJson && nlohmann::json::accept(text);
}

} // namespace Server
