/*
 * Declares switches that shift timestamps and force errors in rewarded ads, with an implementation
 * that keeps them in memory. Callers read and write through the interface; in this implementation
 * a value that was set lasts as long as the object and is never written anywhere.
 */
#pragma once

#include "framework/Forward.h"

#include "engine/base/Object.h"

#include <cstdint>

namespace Brindle::AdminPanel {

/// Switches with which developers make the game behave oddly. Offsets are in seconds.
class IDebugDevicePrefs {
public:
    virtual ~IDebugDevicePrefs() = default;

    virtual bool FakeTimestampEnabled() const = 0;
    virtual void SetFakeTimestampEnabled(bool isEnabled) = 0;
    // Signed, so the offset can point to the past as well as to the future. Server and local time
    // have one each.
    virtual std::int64_t FakeTimestampServerOffset() const = 0;
    virtual void SetFakeTimestampServerOffset(std::int64_t offset) = 0;
    virtual std::int64_t FakeTimestampLocalOffset() const = 0;
    virtual void SetFakeTimestampLocalOffset(std::int64_t offset) = 0;
    virtual bool RewardedAdsForcedLoadError() const = 0;
    virtual void SetRewardedAdsForcedLoadError(bool isForced) = 0;
    virtual bool RewardedAdsForcedShowError() const = 0;
    virtual void SetRewardedAdsForcedShowError(bool isForced) = 0;

    // Separate from the setters, so several changes can be made before one call to keep them.
    virtual void Save() = 0;
};

/// All off at every start.
class DebugDevicePrefsEmpty : public Object, public IDebugDevicePrefs {
public:
    // The setters do take effect here, despite the class's name: each getter returns what was last
    // set. Setting an offset doesn't turn FakeTimestampEnabled on, nor does turning that off clear
    // the offsets.
    bool FakeTimestampEnabled() const override { return _fakeTimestampEnabled; }
    void SetFakeTimestampEnabled(bool isEnabled) override { _fakeTimestampEnabled = isEnabled; }
    std::int64_t FakeTimestampServerOffset() const override { return _fakeTimestampServerOffset; }
    void SetFakeTimestampServerOffset(std::int64_t offset) override { _fakeTimestampServerOffset = offset; }
    std::int64_t FakeTimestampLocalOffset() const override { return _fakeTimestampLocalOffset; }
    void SetFakeTimestampLocalOffset(std::int64_t offset) override { _fakeTimestampLocalOffset = offset; }
    bool RewardedAdsForcedLoadError() const override { return _rewardedAdsForcedLoadError; }
    void SetRewardedAdsForcedLoadError(bool isForced) override { _rewardedAdsForcedLoadError = isForced; }
    bool RewardedAdsForcedShowError() const override { return _rewardedAdsForcedShowError; }
    void SetRewardedAdsForcedShowError(bool isForced) override { _rewardedAdsForcedShowError = isForced; }

    // Nothing to write, as the values live in the fields below alone.
    void Save() override {}

private:
    bool _fakeTimestampEnabled = false;
    std::int64_t _fakeTimestampServerOffset = 0;
    std::int64_t _fakeTimestampLocalOffset = 0;
    bool _rewardedAdsForcedLoadError = false;
    bool _rewardedAdsForcedShowError = false;
};

} // namespace Brindle::AdminPanel
