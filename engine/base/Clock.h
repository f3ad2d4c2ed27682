#pragma once

// The one source of time. The host advances it once a frame; tests advance it by hand.

#include <cstdint>
#include <filesystem>
#include <limits>
#include <string>

namespace Engine {

class Clock {
public:
    Clock();
    virtual ~Clock();
    Clock(const Clock&) = delete;
    Clock& operator=(const Clock&) = delete;

    /// The clock of the running engine. There is always one: the real clock when nobody made another.
    static Clock& Current();

    /// Begins a frame that took `seconds` of real time.
    void Advance(double seconds);
    /// No frame counts for more, so that after a hitch what moves goes on from where it was seen last.
    void SetLongestFrame(double seconds) { _longestFrame = seconds; }

    /// Seconds of the last frame, scaled as `SetTimeScale` says.
    float DeltaTime() const { return _deltaTime; }
    /// Seconds of the last frame, whatever the scale.
    float UnscaledDeltaTime() const { return _unscaledDeltaTime; }
    /// Seconds that the last frame really took, with its hitch.
    float RealDeltaTime() const { return _realDeltaTime; }
    /// `DeltaTime`, evened out over the last frames.
    float SmoothDeltaTime() const { return _smoothDeltaTime; }
    /// Scaled seconds since start, as of this frame.
    double Time() const { return _time; }
    /// Unscaled seconds since start, as of this frame.
    double UnscaledTime() const { return _unscaledTime; }
    std::int64_t FrameCount() const { return _frameCount; }

    void SetTimeScale(float scale) { _timeScale = scale; }

    /// Seconds since start at this very moment, also between frames.
    virtual double RealTimeSinceStart() const;
    /// The device's UTC clock in 100 ns steps since 1970-01-01.
    virtual std::int64_t UtcTicks() const;

    /// Lets real time jump, as it does while no frame runs.
    void PassOutsideFrames(double seconds);

    /// Sets the device's UTC clock.
    void SetUtcTicks(std::int64_t ticks);
    /// From "2027-03-02T10:00" in the device's time zone. Raises an `ArgumentException` for what is no such date.
    static std::int64_t ParseUtcTicks(const std::string& localTime);

    /// Keeps the UTC clock in this file from now on. A local server that is given it lives in the same time.
    void ShareThrough(const std::filesystem::path& file);

protected:
    double PassedOutsideFrames() const { return _passedOutside; }
    std::int64_t UtcShift() const { return _utcShift; }

private:
    void Share() const;

    Clock* _previous;
    std::int64_t _utcShift = 0;
    std::int64_t* _shared = nullptr;
    double _passedOutside = 0;
    double _longestFrame = std::numeric_limits<double>::infinity();
    float _realDeltaTime = 1.0f / 60;
    float _deltaTime = 1.0f / 60;
    float _unscaledDeltaTime = 1.0f / 60;
    float _smoothDeltaTime = 1.0f / 60;
    float _timeScale = 1;
    double _time = 0;
    double _unscaledTime = 0;
    std::int64_t _frameCount = 0;
};

/// A clock that stands still until it is advanced: real time follows the frames. It begins on 2023-11-14 at 22:13:20.
class ManualClock : public Clock {
public:
    double RealTimeSinceStart() const override { return UnscaledTime() + PassedOutsideFrames(); }
    std::int64_t UtcTicks() const override {
        return 17'000'000'000'000'000 + UtcShift() + static_cast<std::int64_t>(RealTimeSinceStart() * 1e7);
    }
};

} // namespace Engine
