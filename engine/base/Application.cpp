/*
 * Makes the one application on first use and never destroys it, so destructors that run at exit
 * can still reach it.
 */
#include "engine/base/Application.h"

namespace Engine {

Application& Application::Current() {
    static auto& application = *new Application;
    return application;
}

} // namespace Engine
