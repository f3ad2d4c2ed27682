#include "framework/runtime/platform/CustomSafeAreaHandler.h"

#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Services.h"
#include "framework/runtime/platform/DeviceScreen.h"

namespace Brindle::SafeArea {

using Dependency::Services;

Rect CustomSafeAreaHandler::Current() const { return Hardware::DeviceScreen::SafeArea(); }

SafeArea::CustomSafeArea& CustomSafeAreaHandler::CustomSafeArea() {
    if (!_customSafeArea)
        _customSafeArea.emplace(Services::Instance() ? Services::Resolve<IJsonStorage>(Storage::VolatileTag) : nullptr);
    return *_customSafeArea;
}

} // namespace Brindle::SafeArea
