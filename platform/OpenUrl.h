#pragma once

#include <functional>
#include <string_view>

namespace Engine {

/// Shows an address in the player's browser, mail program or store. Addresses come from servers and texts, so only
/// http, https, mailto and the store's own scheme are opened; others are logged and give false.
/// Without a window the address is logged instead.
bool OpenUrl(std::string_view url);

/// Shows addresses inside the program; false for one that it leaves to the system.
using AddressViewer = std::function<bool(std::string_view url)>;

/// Is asked first, by each `OpenUrl`.
void SetAddressViewer(AddressViewer viewer);

} // namespace Engine
