/*
 * Prepares the process, builds the backend and its two servers, then sleeps in `sigwait` until an
 * end signal comes. Signals, limits, file mask and clock are settled before the `Backend` is made,
 * so they hold for what it opens and starts. At the end the locals go in reverse order: the
 * servers before the router and the backend they use.
 */
#include "server/Serve.h"

#include "server/base/Basics.h"
#include "server/http/HttpServer.h"
#include "server/rpc/RpcServer.h"
#include "server/services/Services.h"

#include <csignal>
#include <sys/resource.h>
#include <sys/stat.h>

namespace Server {
namespace {

constexpr double kKeepAliveSeconds = 15;

void AddServices(Router& router, Database& store) {
    for (const auto add :
         {AddUserService, AddLocalAccountService, AddLinkService, AddLegalAgreementService, AddPacketService,
          AddTrackService, AddPingService, AddNotificationService, AddConfigService, AddConfigCatalogService,
          AddDictionaryService, AddSocialService, AddLeaderboardService, AddTournamentService, AddInboxService,
          AddCPAFlagService, AddUserProfileService, AddPurchaseService, AddMultiPlayerService})
        add(router, store);
}

// Posts itself again for 15 seconds later, so one such job is waiting at a time and the topics are
// touched on the worker.
void KeepStreamsAlive(Backend& backend) {
    backend.Topics.KeepAlive();
    backend.Worker.Post([&] { KeepStreamsAlive(backend); }, kKeepAliveSeconds);
}

/// Threads that start afterwards leave these to `sigwait`.
sigset_t HoldBackEndSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGTERM, SIGINT, SIGHUP})
        sigaddset(&signals, signal);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    // A write to a closed connection then fails with an error instead of ending the process.
    std::signal(SIGPIPE, SIG_IGN);
    return signals;
}

/// A connection takes a file; without one, gRPC would never listen again.
void AllowManyConnections() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

} // namespace

void Serve(const Settings& settings) {
    const sigset_t endSignals = HoldBackEndSignals();
    AllowManyConnections();
    umask(077); // sessions and progress are nobody else's business
    std::filesystem::create_directories(settings.Data);
    // Has to come before `FollowClock`: `SetNow` measures its shift against `Now()`, which would
    // otherwise read the game's file.
    if (settings.Date)
        SetNow(*settings.Date);
    FollowClock(settings.Clock, settings.WaitsByClock);

    Backend backend(settings);
    backend.Content.GameDocument(); // a damaged one would fail each login
    Router router(backend);
    AddServices(router, backend.Store);
    backend.Worker.Post([&] { KeepStreamsAlive(backend); });

    const HttpServer http(backend);
    const RpcServer rpc(settings, backend.Worker, router);
    std::printf("http on 127.0.0.1:%d\nlistening on 127.0.0.1:%d\n", http.Port(), rpc.Port());
    // Output to a pipe is buffered; a program that waits there for the ports would not see them
    // yet.
    std::fflush(stdout);

    int signal = 0;
    sigwait(&endSignals, &signal);
}

} // namespace Server
