/*
 * Starts small routines on a runner: delayed actions, reports on a scene load, and picture
 * downloads. The public methods choose the wait or the kind of report and leave the rest to the
 * routines above them, which take their arguments by value because they run on after the caller
 * has returned.
 */
#include "framework/runtime/scenes/EngineRoutineRunnerExtensions.h"

#include "framework/backend/http/CurlHttpClient.h"
#include "framework/backend/http/HttpClientExtensions.h"

#include "engine/graphics/Texture.h"

namespace Brindle::Scheduler {
namespace {

Routine RunAfter(Wait wait, std::function<void()> action) {
    co_await std::move(wait);
    action();
}

// Without an action nothing is started and the handle is empty. A time of zero or less swaps the
// given wait for the next frame, so the action doesn't run inside this call.
RoutineHandle StartDelayed(IRoutineRunner& runner, std::function<void()> action, float time, Wait wait) {
    if (!action)
        return {};
    return runner.StartRoutine(RunAfter(time > 0 ? std::move(wait) : NextFrame(), std::move(action)));
}

// A load that is found unfinished three times is reported four times with progress, the last time
// when it is over, and once without.
Routine CheckAsyncOp(SceneOperation load, bool isProgressWanted, EngineRoutineRunnerExtensions::SceneCallback report) {
    while (!load.IsOver()) {
        if (isProgressWanted)
            report(load);
        co_await NextFrame();
    }
    report(load);
}

/// Pictures come from all over the net, so they have a client apart from the backend's.
Network::IHttpClient& PictureClient() {
    // Created at the first download and never destroyed, so no destructor at program exit can take
    // it from a download still running.
    static auto& client = *new Network::CurlHttpClient;
    return client;
}

Routine DownloadTextureRoutine(std::string url, EngineRoutineRunnerExtensions::TextureCallback cbk) {
    const Network::HttpRequest request{.Url = std::move(url)};
    const auto download = Network::HttpClientExtensions::SendAsync(PictureClient(), request);
    co_await download;
    // Without a callback the download still runs to its end; its result is dropped.
    if (!cbk)
        co_return;
    const Network::HttpResponse& response = download.Result();
    if (response.HasError())
        cbk(nullptr, std::make_shared<ErrorHandling::Error>(response.Error.Msg));
    else if (const auto texture = Texture::FromFile(response.Body))
        cbk(texture, nullptr);
    else
        cbk(nullptr, std::make_shared<ErrorHandling::Error>("Could not load texture."));
}

} // namespace

SceneOperation EngineRoutineRunnerExtensions::Watch(IRoutineRunner& runner, SceneOperation load, Report report,
                                                    SceneCallback callback) {
    // An operation that is none, as for a missing scene, starts no routine, so the callback is
    // never called for it.
    if (load && callback)
        runner.StartRoutine(CheckAsyncOp(load, report == Report::EveryFrame, std::move(callback)));
    return load;
}

RoutineHandle EngineRoutineRunnerExtensions::DownloadTexture(IRoutineRunner& runner, std::string url,
                                                             TextureCallback cbk) {
    return runner.StartRoutine(DownloadTextureRoutine(std::move(url), std::move(cbk)));
}

RoutineHandle EngineRoutineRunnerExtensions::ActionDelayerWithScaledTime(IRoutineRunner& runner,
                                                                         std::function<void()> action, float time) {
    return StartDelayed(runner, std::move(action), time, Seconds(static_cast<double>(time)));
}

RoutineHandle EngineRoutineRunnerExtensions::ActionDelayerWithRealSeconds(IRoutineRunner& runner,
                                                                          std::function<void()> action, float time) {
    return StartDelayed(runner, std::move(action), time, RealSeconds(static_cast<double>(time)));
}

} // namespace Brindle::Scheduler
