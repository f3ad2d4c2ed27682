/*
 * Keeps the one work in a function-local static, which is empty until `Set` fills it.
 */
#include "engine/base/BackgroundWork.h"

namespace Engine {

BackgroundWork::Work& BackgroundWork::Slot() {
    static Work work;
    return work;
}

} // namespace Engine
