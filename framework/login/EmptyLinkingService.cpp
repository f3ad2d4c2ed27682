/*
 * Answers every request with the same error before the call returns; user requests also get an
 * empty list, and empty callbacks are skipped.
 */
#include "framework/login/EmptyLinkingService.h"

namespace Brindle::Login {
namespace {

ErrorPtr NotSupported() { return std::make_shared<Error>("Linking not supported"); }

} // namespace

void EmptyLinkingService::LoginLinks(ErrorDelegate callback) {
    if (callback)
        callback(NotSupported());
}

void EmptyLinkingService::Refuse(const UsersDelegate& callback) {
    if (callback)
        callback({}, NotSupported());
}

} // namespace Brindle::Login
