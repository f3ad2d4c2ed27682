#pragma once

// The one source of time. The host advances it once a frame; tests advance it by hand.

#include <cstdint>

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

    /// Seconds of the last frame, scaled as `SetTimeScale` says.
    float DeltaTime() const { return _deltaTime; }
    /// Seconds of the last frame as they passed.
    float UnscaledDeltaTime() const { return _unscaledDeltaTime; }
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
    void PassOutsideFrames(double seconds) { _passedOutside += seconds; }

protected:
    double PassedOutsideFrames() const { return _passedOutside; }

private:
    Clock* _previous;
    double _passedOutside = 0;
    float _deltaTime = 1.0f / 60;
    float _unscaledDeltaTime = 1.0f / 60;
    float _smoothDeltaTime = 1.0f / 60;
    float _timeScale = 1;
    double _time = 0;
    double _unscaledTime = 0;
    std::int64_t _frameCount = 0;
};

/// A clock that stands still until it is advanced: real time follows the frames.
class ManualClock : public Clock {
public:
    double RealTimeSinceStart() const override { return UnscaledTime() + PassedOutsideFrames(); }
    std::int64_t UtcTicks() const override {
        return _utcAtStart + static_cast<std::int64_t>(RealTimeSinceStart() * 1e7);
    }

    void SetUtcTicks(std::int64_t ticks) {
        _utcAtStart = ticks - static_cast<std::int64_t>(RealTimeSinceStart() * 1e7);
    }

private:
    std::int64_t _utcAtStart = 17'000'000'000'000'000;
};

} // namespace Engine
