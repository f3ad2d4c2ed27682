#pragma once

#include "framework/Forward.h"

#include "engine/base/Math.h"

namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::SafeArea {

/// A safe area that developers set by hand, kept on the device in pixels. Views always follow the device's own.
class CustomSafeArea {
public:
    /// Without a storage nothing is kept and nothing is set.
    explicit CustomSafeArea(Storage::IJsonStorage* storage) : _storage(storage) {}

    // The device's own safe area, whatever is kept.
    static Rect Current();
    static Rect ScreenRect() { return Current(); }
    /// As large as the smallest area that can be kept, at the origin.
    static Rect MinSafeAreaSize();

    bool Enabled() const;
    void SetEnabled(bool isEnabled);

    /// The device's safe area with every value that is stored in place of its own.
    Rect Custom() const;
    /// Negative values are left as they are. Width and height are at least half the screen's.
    void Save(float x, float y, float width, float height);
    void Clear();

private:
    float Load(const char* key, float deviceValue) const;
    void Save(const char* key, float value, float minimum);

    Storage::IJsonStorage* _storage;
};

} // namespace Brindle::SafeArea
