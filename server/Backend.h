#pragma once

#include "server/Faults.h"
#include "server/Settings.h"
#include "server/base/Database.h"
#include "server/base/Worker.h"
#include "server/content/Content.h"
#include "server/definitions/Dictionaries.h"
#include "server/duels/Duels.h"
#include "server/rpc/Topics.h"

namespace Server {

/// What all services share. Only used inside a transaction of `Store`.
struct Backend {
    explicit Backend(const Server::Settings& settings) : Settings(settings) {}

    const Server::Settings Settings;
    Database Store{Settings.Data / "server.sqlite"};
    Server::Content Content{Settings.Assets, Store};
    Server::Dictionaries Dictionaries{Settings.Assets / "dictionary/definitions"};
    Server::Topics Topics;
    Server::Faults Faults{Settings.Data / "faults.json"};
    Server::Duels Duels{*this};
    /// Handles all calls. The last member, since its jobs use the others.
    Server::Worker Worker;
};

} // namespace Server
