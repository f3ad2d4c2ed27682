/*
 * Goes from the services to the handler and on to its manager.
 */
#include "framework/ui/screens/canvas/UIScreenManagerHandler.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"

#include "engine/base/Exception.h"

namespace Brindle::UI {

IUIScreenManager* UIScreenManagerHandler::ResolveUIScreenManager() {
    // Callers must handle both outcomes: without services they get null, but with services a
    // missing handler or manager throws.
    if (!Dependency::Services::Instance())
        return nullptr;
    const auto* handler = FindService<IUIScreenManagerHandler>();
    if (!handler)
        throw Exception("uiScreenManagerHandler not resolved.");
    if (IUIScreenManager* manager = handler->UIScreenManager())
        return manager;
    throw Exception("uiScreenManager not resolved.");
}

} // namespace Brindle::UI
