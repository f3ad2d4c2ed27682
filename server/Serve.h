#pragma once

namespace Server {

struct Settings;

/// Runs the server until it is told to end (SIGTERM, SIGINT or SIGHUP). Raises when it can't start.
void Serve(const Settings& settings);

} // namespace Server
