/*
 * Creates the kept safe area on first use and hands out the same object from then on, so the
 * storage is looked up just once.
 */
#include "framework/runtime/platform/CustomSafeAreaHandler.h"

#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Service.h"

namespace Brindle::SafeArea {

// Qualified, because inside this class the plain name means the method.
Rect CustomSafeAreaHandler::Current() const { return SafeArea::CustomSafeArea::Current(); }

SafeArea::CustomSafeArea& CustomSafeAreaHandler::CustomSafeArea() {
    if (!_customSafeArea)
        _customSafeArea.emplace(FindService<IJsonStorage>(Storage::VolatileTag));
    return *_customSafeArea;
}

} // namespace Brindle::SafeArea
