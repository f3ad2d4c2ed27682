/*
 * Logs in by loading the local game data, then passes the outcome to the callback, null meaning
 * success. The loader is optional, and without one the login succeeds with nothing loaded.
 */
#include "framework/login/EmptyLoginService.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IGameDataLoader.h"

namespace Brindle::Login {

void EmptyLoginService::InjectMembers(Dependency::Injector& injector) { injector.Optional(_gameDataLoader); }

void EmptyLoginService::Login(ErrorDelegate callback) {
    LoadGameData().Then([callback = std::move(callback)](const Task<ErrorPtr>& task) {
        if (callback)
            callback(task.Result());
    });
}

Task<ErrorPtr> EmptyLoginService::LoadGameData() {
    try {
        if (_gameDataLoader)
            co_await _gameDataLoader->LoadLocal({});
        co_return nullptr;
    } catch (...) {
        // Exceptions end here, logged and returned as an error, so the callback hears of them
        // through `task.Result()`.
        Log::x(std::current_exception());
        co_return Error::FromException(std::current_exception());
    }
}

} // namespace Brindle::Login
