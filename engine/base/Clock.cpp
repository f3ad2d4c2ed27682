/*
 * Turns the host's frame lengths into game time, and the system's steady and wall clocks into real
 * time and UTC. Both of the latter also count what passed outside frames. Clocks nest: making one
 * puts it in front of the last, and destroying it brings that one back. Once a file is shared,
 * whatever moves or sets the time also writes the new values into its mapping.
 */
#include "engine/base/Clock.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <fcntl.h>
#include <ratio>
#include <sys/mman.h>
#include <unistd.h>

namespace Engine {
namespace {

const auto kProcessStart = std::chrono::steady_clock::now();
Clock* current = nullptr;

/// In the file: the UTC ticks, and those of real time since the start.
constexpr size_t kSharedBytes = 2 * sizeof(std::int64_t);

} // namespace

Clock::Clock() : _previous(current) { current = this; }

Clock::~Clock() {
    if (_shared)
        munmap(_shared, kSharedBytes);
    if (current == this)
        current = _previous;
}

// The constructor enters the new clock as `current`; nobody deletes it, so it lasts until the
// program ends.
Clock& Clock::Current() {
    if (!current)
        new Clock;
    return *current;
}

// The real length is kept before the cap. With a longest frame of 0.1 and a scale of 2, a frame of
// 0.5 s gives a real delta of 0.5, an unscaled one of 0.1 and a scaled one of 0.2.
void Clock::Advance(double seconds) {
    constexpr float kSmoothing = 0.2f;
    _realDeltaTime = static_cast<float>(seconds);
    seconds = std::min(seconds, _longestFrame);
    _unscaledDeltaTime = static_cast<float>(seconds);
    _deltaTime = _unscaledDeltaTime * _timeScale;
    // Goes a fifth of the way to the new value each frame: from 0.010 towards 0.020 gives 0.012.
    _smoothDeltaTime += (_deltaTime - _smoothDeltaTime) * kSmoothing;
    _unscaledTime += seconds;
    _time += seconds * static_cast<double>(_timeScale);
    ++_frameCount;
    Share();
}

void Clock::PassOutsideFrames(double seconds) {
    _passedOutside += seconds;
    Share();
}

double Clock::RealTimeSinceStart() const {
    return _passedOutside + std::chrono::duration<double>(std::chrono::steady_clock::now() - kProcessStart).count();
}

std::int64_t Clock::UtcTicks() const {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    return _utcShift + static_cast<std::int64_t>(_passedOutside * Ticks::period::den) +
           std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Clock::SetUtcTicks(std::int64_t ticks) {
    // `UtcTicks` already contains the old shift, so only the difference is added. If the clock
    // reads 105 with a shift of 5, setting 200 makes the shift 100.
    _utcShift += ticks - UtcTicks();
    Share();
}

std::int64_t Clock::ParseUtcTicks(const std::string& localTime) {
    std::tm parts{};
    // Lets `mktime` find out whether daylight saving time holds on that date.
    parts.tm_isdst = -1;
    const char* end = strptime(localTime.c_str(), "%Y-%m-%dT%H:%M", &parts);
    // `strptime` gives null for a mismatch, else the first character it did not read; seconds at
    // the end are thus refused too.
    if (!end || *end)
        throw ArgumentException("'" + localTime + "' is no date like 2027-03-02T10:00.");
    return std::mktime(&parts) * 10'000'000;
}

void Clock::ShareThrough(const std::filesystem::path& file) {
    const int descriptor = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Room that a full disk doesn't have would end the program at the first write.
    void* shared = descriptor >= 0 && posix_fallocate(descriptor, 0, kSharedBytes) == 0
                       ? mmap(nullptr, kSharedBytes, PROT_READ | PROT_WRITE, MAP_SHARED, descriptor, 0)
                       : MAP_FAILED;
    // The mapping stays valid without the descriptor.
    if (descriptor >= 0)
        close(descriptor);
    if (shared == MAP_FAILED)
        throw IoException("The clock can't be kept in '" + file.string() + "'.");
    _shared = static_cast<std::int64_t*>(shared);
    Share();
}

void Clock::Share() const {
    if (!_shared)
        return;
    _shared[0] = UtcTicks();
    _shared[1] = static_cast<std::int64_t>(RealTimeSinceStart() * 1e7);
}

} // namespace Engine
