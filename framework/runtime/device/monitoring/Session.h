/*
 * Declares a single-use measurement that owns its trace, its data and its samples, and borrows the
 * services it measures with. The scheduler drives it through two small handler objects, one for
 * each frame and one for the slower figures. Both events hand out the session's own SessionData by
 * reference, so a handler that needs it later has to copy it.
 */
#pragma once

#include "framework/runtime/device/monitoring/FrameRates.h"
#include "framework/runtime/device/monitoring/ITrace.h"
#include "framework/runtime/device/monitoring/SampledData.h"
#include "framework/runtime/device/monitoring/SessionData.h"
#include "framework/runtime/device/monitoring/Stopwatch.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Event.h"

#include <functional>

namespace Brindle::Hardware {
class IDeviceInfo;
class IMemoryInfo;
class IStorageInfo;
} // namespace Brindle::Hardware

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::Monitoring {

/// What a session measures with.
struct SessionServices {
    // Plain pointers that the session does not own. Start, Stop and the destructor use them
    // without a check, so they must be set and outlive the session.
    Scheduler::IUpdateScheduler* Scheduler = nullptr;
    Hardware::IDeviceInfo* DeviceInfo = nullptr;
    Hardware::IMemoryInfo* MemoryInfo = nullptr;
    Hardware::IStorageInfo* StorageInfo = nullptr;
};

/// Measures the game from `Start` to `Stop`, once: every frame's rate, and now and then memory and storage.
class Session {
public:
    static constexpr float LowFrequencyUpdateInterval = 5; // seconds

    Session(std::string name, std::unique_ptr<ITrace> trace, const SessionServices& services);
    ~Session();
    // Copying is ruled out because the scheduler holds the addresses of the handlers, whose
    // lambdas capture this; a copy's handlers would call the original.
    Session(const Session&) = delete;
    Session& operator=(const Session&) = delete;

    const std::string& Name() const { return _sessionData.Name; }
    // Changes the name in the data only; the trace was already created when the session got it.
    void SetName(std::string name) { _sessionData.Name = std::move(name); }
    void SetAdditionalData(const nlohmann::ordered_json& data);
    void SetPlayerLevel(int level);

    void Start();
    void Stop();

    Event<const SessionData&>& Started() { return _started; }
    Event<const SessionData&>& Stopped() { return _stopped; }

private:
    // Lets the scheduler, which calls IUpdateable objects, run a private method of the session.
    class UpdateHandler : public Scheduler::IUpdateable {
    public:
        explicit UpdateHandler(std::function<void()> action) : _action(std::move(action)) {}
        void Update() override { _action(); }

    private:
        std::function<void()> _action;
    };

    void RecordDevice();
    void UpdateFrame();
    void UpdateLowFrequency();
    void StopUpdates();
    void RecordFigures();
    void ReportToTrace();

    SessionServices _services;
    std::unique_ptr<ITrace> _trace;
    SessionData _sessionData;
    Stopwatch _timer;
    UpdateHandler _deltaTimeUpdateHandler{[this] { UpdateFrame(); }};
    UpdateHandler _lowFrequencyUpdateHandler{[this] { UpdateLowFrequency(); }};

    FrameRates _frames;
    // -1 stands for no previous frame, so the first one adds nothing to the variability.
    int _previousFrameRate = -1;
    SampledData _frameRateVariability;
    SampledData _usedMemory;
    SampledData _usedStorage;
    SampledData _usedAssetBundlesCache;

    Event<const SessionData&> _started;
    Event<const SessionData&> _stopped;
};

} // namespace Brindle::Monitoring
