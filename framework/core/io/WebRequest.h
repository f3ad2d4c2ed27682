#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::IO {

/// What an address holds. The calling thread waits, so this is for small local things, not for the backend.
/// Raises an `IoException` when the request fails, also when the server answers with an error.
std::string ReadUrl(const std::string& url);

/// The address that a relative one means beside `base`.
std::string ResolveUrl(const std::string& base, const std::string& relative);

/// Whether the address answers without an error.
bool ExistsUrl(const std::string& url);

} // namespace Brindle::IO
