/*
 * Stores a hand-set safe area under separate keys, next to a switch, and reads it back over the
 * device's own values. Saving and loading go key by key, so part of the area may be stored without
 * the rest. The switch is only kept here: Custom returns the stored values whether it is on or
 * off.
 */
#include "framework/runtime/platform/CustomSafeArea.h"

#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/runtime/platform/DeviceScreen.h"

#include <algorithm>

namespace Brindle::SafeArea {
namespace {

constexpr const char* kEnabled = "CustomSafeAreaEnabled";
constexpr const char* kX = "CustomSafeAreaX";
constexpr const char* kY = "CustomSafeAreaY";
constexpr const char* kWidth = "CustomSafeAreaWidth";
constexpr const char* kHeight = "CustomSafeAreaHeight";

} // namespace

Rect CustomSafeArea::Current() { return Hardware::DeviceScreen::SafeArea(); }

Rect CustomSafeArea::MinSafeAreaSize() {
    const Vector2 smallest = Hardware::DeviceScreen::Size() / 2;
    return {0, 0, smallest.x, smallest.y};
}

bool CustomSafeArea::Enabled() const { return _storage && LoadValue(*_storage, kEnabled, false); }

void CustomSafeArea::SetEnabled(bool isEnabled) {
    if (_storage)
        SaveValue(*_storage, kEnabled, isEnabled);
}

// After Save(20, -1, -1, -1) on an empty storage, x is 20 and the rest comes from the device.
Rect CustomSafeArea::Custom() const {
    const Rect device = Current();
    return {Load(kX, device.x), Load(kY, device.y), Load(kWidth, device.width), Load(kHeight, device.height)};
}

float CustomSafeArea::Load(const char* key, float deviceValue) const {
    return _storage ? LoadValue(*_storage, key, deviceValue) : deviceValue;
}

void CustomSafeArea::Save(float x, float y, float width, float height) {
    // Read ahead of the first write, so an invalid screen raises its exception before anything is
    // stored.
    const Rect smallest = MinSafeAreaSize();
    Save(kX, x, 0);
    Save(kY, y, 0);
    Save(kWidth, width, smallest.width);
    Save(kHeight, height, smallest.height);
}

void CustomSafeArea::Save(const char* key, float value, float minimum) {
    // NaN fails this test as well. On a screen 1080 wide the minimum width is 540, so 300 is
    // stored as 540.
    if (_storage && value >= 0)
        SaveValue(*_storage, key, std::max(value, minimum));
}

void CustomSafeArea::Clear() {
    if (!_storage)
        return;
    for (const char* key : {kEnabled, kX, kY, kWidth, kHeight})
        _storage->Remove(key);
}

} // namespace Brindle::SafeArea
