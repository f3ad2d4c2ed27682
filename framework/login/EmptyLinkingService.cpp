#include "framework/login/EmptyLinkingService.h"

namespace Brindle::Login {

void EmptyLinkingService::LoginLinks(ErrorDelegate callback) {
    if (callback)
        callback(std::make_shared<Error>("Linking not supported"));
}

} // namespace Brindle::Login
