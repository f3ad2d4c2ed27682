/*
 * Checks how content downloads are measured, confirmed by the player, fetched, cancelled and
 * reported, first for direct requests and then for checkpoints that wait in a queue. A Watcher
 * turns the calls of its delegate interface into one string, so a test can compare a whole course
 * of events at once. Tests publish small bundles, start the service, begin downloads and then play
 * the server with Deliver or Refuse. Order matters throughout, since a request must have gone out
 * before it can be answered.
 */
#include "tests/framework/content/ContentTest.h"

#include "framework/content/downloads/ContentAssetsDownloader.h"
#include "framework/content/downloads/IContentCheckpointDownloader.h"

namespace Brindle::ContentAssets {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

// Words that others may follow end in a space and the name of the result does not. A finished
// download therefore reads "started Succeeded", and "started " with its trailing space means that
// no result has come yet.
struct Watcher : IDownloadOperationDelegate {
    bool AllowInteraction() const override { return mayAsk; }
    void OnDownloadStarted(float size) override { megabytes = size, heard += "started "; }
    void OnDownloadPaused() override { heard += "paused "; }
    void OnDownloadResumed() override { heard += "resumed "; }
    void OnDownloadProgress(std::int64_t bytes, std::int64_t total) override { progress = {bytes, total}; }
    void OnDownloadFailed() override { heard += "failure "; }
    void OnDownloadComplete(DownloadResult result) override { heard += EnumName(result); }

    void InitDownload() override { ++attempts; }
    Task<bool> WaitOperationCompleted() override { co_return accepts; }
    // Counts down with each answer: 2 gives yes, yes, no. The no leaves -1 behind, so asking once
    // more would throw. A test that wants the exception at the first question sets -1 itself.
    Task<bool> WaitForRetry() override {
        if (retries < 0)
            throw IoException("The popup is broken.");
        co_return retries-- > 0;
    }

    bool mayAsk = false;
    bool accepts = true;
    int retries = 0;
    int attempts = 0;
    std::string heard;
    float megabytes = 0;
    std::pair<std::int64_t, std::int64_t> progress;
};

class ContentDownloadsTest : public ContentTest {
protected:
    ContentDownloadsTest() { PublishTexts({"a", "b", "c", "d"}); }

    static std::vector<ContentKey> Keys(std::initializer_list<std::string> texts) {
        std::vector<ContentKey> keys;
        std::ranges::transform(texts, std::back_inserter(keys), KeyOf);
        return keys;
    }
    // Drops the task that DownloadContent returns, as the result also reaches the watcher. The
    // frames let the batch be measured, so on return the download has started, is waiting at the
    // prompt or is already over.
    std::shared_ptr<Watcher> Download(std::initializer_list<std::string> keys, bool mayAsk = false,
                                      CancellationToken token = {}) {
        const auto watcher = std::make_shared<Watcher>();
        watcher->mayAsk = mayAsk;
        Content().DownloadContent(Keys(keys), token, watcher);
        Frames();
        return watcher;
    }
    std::string Size(const std::string& key) const { return std::to_string(SizeOf(key)); }
};

TEST_F(ContentDownloadsTest, AnnouncesItsSizeAsksShowsProgressAndIsTracked) {
    Start();
    const auto watcher = Download({"a", "b", "a"}, true);
    // "a" was asked for twice but counts once, so the total is the size of two bundles and not of
    // three.
    const std::int64_t total = SizeOf("a") + SizeOf("b");
    EXPECT_EQ(watcher->heard, "started paused ");
    EXPECT_FLOAT_EQ(watcher->megabytes, total / 1048576.f);
    // While the prompt is open no request has gone out. Pressing the dialog's button is what sends
    // them.
    EXPECT_THAT(Asked(), IsEmpty());
    _around.dialog->Press();
    EXPECT_THAT(Asked(), ElementsAre("a", "b"));

    // Progress adds up bundles that are complete and those still on their way: all of "a" plus the
    // 50 bytes received of "b".
    _around.requests[kServer + "b"]->received = 50;
    Deliver("a");
    EXPECT_EQ(watcher->progress, std::pair(SizeOf("a") + 50, total));
    // One refused bundle fails the whole batch, although "a" arrived. "failure " comes from
    // OnDownloadFailed and "Failed" from the result that follows it.
    Refuse("b");
    EXPECT_EQ(watcher->heard, "started paused resumed failure Failed");
    EXPECT_THAT(_around.events,
                ElementsAre(StartsWith(R"(content.required_download_popup_shown {"required_download_size":0.000)"),
                            R"(content.download_started {"asset_key":"a","asset_size":)" + Size("a") + "}",
                            StartsWith(R"(content.download_started {"asset_key":"b")"),
                            StartsWith(R"(content.download_completed {"asset_key":"a")"),
                            StartsWith(R"(content.download_failed {"asset_key":"b")")));

    // "a" is in the cache since the failed attempt, so the new batch measures and fetches "b"
    // alone and its total is the size of "b".
    const auto rest = Download({"a", "b"});
    Deliver("b");
    EXPECT_EQ(rest->progress, std::pair(SizeOf("b"), SizeOf("b")));
    EXPECT_EQ(rest->heard, "started Succeeded");
}

TEST_F(ContentDownloadsTest, ThePlayerIsAskedOnlyAboveTheThreshold) {
    // 5 << 20 is 5242880 bytes, exactly the 5 MB of the threshold, and does not lead to a prompt.
    // One byte more does.
    _catalog["bundles"]["a"]["size"] = 5 << 20;
    _catalog["bundles"]["b"]["size"] = (5 << 20) + 1;
    Config().BlockingDownloadSizeThreshold = 5;
    Start();
    EXPECT_EQ(Download({"a"}, true)->heard, "started ");
    // Three things must come together for a prompt: a size above the threshold, a delegate that
    // allows interaction and the setting. The next lines take away one at a time. "b" is never
    // delivered, so it stays missing for all of them.
    EXPECT_EQ(Download({"b"}, false)->heard, "started ");
    Config().PromptUserBeforeBlockingDownload = false;
    EXPECT_EQ(Download({"b"}, true)->heard, "started ");
    Config().PromptUserBeforeBlockingDownload = true;
    EXPECT_EQ(Download({"b"}, true)->heard, "started paused ");
    // 5242881 bytes are 5.00000095 MB, which the message shows with two decimals.
    EXPECT_THAT(_around.dialog->Message(), HasSubstr("(5.00 MB)"));
}

TEST_F(ContentDownloadsTest, WhatIsThereNeedsNoNetworkAndWhatIsUnknownFails) {
    // Asks for "a" at the checkpoint "game_loading" and for nothing at others. The empty list for
    // "shop" makes that download succeed at once, without a delegate.
    struct : Object, IContentDownloadRequester {
        std::vector<ContentKey> GetDownloadRequests(const std::string& checkpoint) override {
            return checkpoint == "game_loading" ? Keys({"a"}) : Keys({});
        }
    } requester;
    Start([&](auto& container) { container.template Bind<IContentDownloadRequester>().ToInstance(&requester); });
    EXPECT_EQ(Content().DownloadContent("shop", {}, nullptr).Result(), DownloadResult::Succeeded);
    const auto loading = Content().DownloadContent("game_loading", {}, nullptr);
    Deliver("a");
    EXPECT_EQ(loading.Result(), DownloadResult::Succeeded);

    const ExpectedLog unknown("no catalog has the key 'x'");
    // One unknown key fails the batch while it is measured. There is no "started ", and the known
    // key "b" is not requested either, as the empty Asked below confirms.
    EXPECT_EQ(Download({"b", "x"})->heard, "Failed");
    _around.connectivity = Hardware::INetworkInfoStatus::NotReachable;
    // "a" is in the cache by now, so it succeeds without a connection. "b" is missing and fails
    // before any prompt or start, even though the delegate allows interaction.
    EXPECT_EQ(Download({"a"}, true)->heard, "Succeeded");
    EXPECT_EQ(Download({"b"}, true)->heard, "Failed");
    EXPECT_THAT(Asked(), IsEmpty());
    // The container was given the address of a local object, so the service has to end before that
    // object goes out of scope.
    End();
}

TEST_F(ContentDownloadsTest, WhatTheCacheCanNotTakeHasFailed) {
    // A plain file takes the path where the cache needs a folder. The bundle itself arrives
    // intact, so the failure comes from storing it.
    WriteWholeFile(_folder / "data/ContentCache", "a file is in the way");
    Start();
    const ExpectedLog full("can't be written to the cache");
    const auto watcher = Download({"a"});
    Deliver("a");
    EXPECT_EQ(watcher->heard, "started failure Failed");
}

TEST_F(ContentDownloadsTest, EachDownloadKeepsItsOwnBatch) {
    Start();
    // Both batches are open at once, one waiting at the prompt and one loading. The button resumes
    // the first alone, and the arrival of "b" completes the second alone.
    const auto asking = Download({"a"}, true), quiet = Download({"b"});
    _around.dialog->Press();
    Deliver("b");
    EXPECT_EQ(quiet->heard, "started Succeeded");
    EXPECT_EQ(asking->heard, "started paused resumed ");
    Deliver("a");
    EXPECT_EQ(asking->heard, "started paused resumed Succeeded");
}

TEST_F(ContentDownloadsTest, ACancelOrARestartClosesThePromptAndStartsNothing) {
    Start();
    const CancellationSource source;
    const auto cancelled = Download({"a"}, true, source.Token());
    source.Cancel();
    EXPECT_EQ(cancelled->heard, "started paused Cancelled");
    EXPECT_FALSE(_around.dialog);

    // The declarations run from left to right: "b" is already requested when the prompt for "a"
    // opens.
    const auto running = Download({"b"}), dropped = Download({"a"}, true);
    // No frame passes between this call and the restart, so the batch is cancelled while still
    // being measured. It has no watcher, which is why the task itself is asked for its result.
    const auto measuring = Content().DownloadContent(Keys({"c"}), {}, nullptr);
    _appEvents->TriggerGameWillRestart();
    EXPECT_EQ(dropped->heard, "started paused Cancelled");
    EXPECT_FALSE(_around.dialog);
    EXPECT_THAT(Asked(), ElementsAre("b"));
    EXPECT_EQ(measuring.Result(), DownloadResult::Cancelled);
    // A restart does not stop a download whose request is out: it still completes and reports
    // success.
    Deliver("b");
    EXPECT_EQ(running->heard, "started Succeeded");
}

TEST_F(ContentDownloadsTest, AKeyThatACatalogDropsMeanwhileIsPassedOver) {
    Config().RemoteCatalogName = "catalog.json";
    Start();
    // Starts a catalog load without keeping its task and then answers the request, so the catalog
    // is in use when the lambda returns.
    const auto load = [this](const std::string& catalog) {
        Content().LoadCatalog({}).Forget();
        Answer("catalog.json", catalog);
    };
    // The copy has to be taken before "late" is published, because loading it again is what drops
    // that key.
    const std::string old = _catalog.dump();
    PublishTexts({"late"});
    load(_catalog.dump());
    const auto watcher = Download({"late", "a"}, true);
    // The catalog changes while the prompt is open. "late" was known when the batch was measured
    // but is gone when the button is pressed, so it is logged and skipped, and the batch succeeds
    // with "a" alone.
    load(old);
    const ExpectedLog gone("No catalog has the key 'late'");
    _around.dialog->Press();
    Deliver("a");
    EXPECT_EQ(watcher->heard, "started paused resumed Succeeded");
}

TEST_F(ContentDownloadsTest, ACancelledDownloadIsNoLongerHeardButArrives) {
    Start();
    const CancellationSource source;
    const auto watcher = Download({"a"}, false, source.Token());
    // Cancelling ends the reports, not the transfer. The watcher's progress stays at its initial
    // 0, yet the bundle is tracked as completed and lands in the cache, so nothing of "a" is
    // missing afterwards.
    source.Cancel();
    Deliver("a");
    EXPECT_EQ(watcher->heard, "started Cancelled");
    EXPECT_EQ(watcher->progress.first, 0);
    EXPECT_THAT(_around.events.back(), StartsWith("content.download_completed"));
    EXPECT_EQ(Missing("a"), 0);
}

TEST_F(ContentDownloadsTest, ABatchIsClosedOnceItIsMeasured) {
    Start();
    const auto batch =
        std::make_shared<DownloadRequestsBatch>(Service<ContentSystem>(), std::vector<IContentDownloadListener*>());
    const ExpectedLog unknown("no catalog has the key 'x'");
    batch->Add("x");
    // The unknown key leaves nothing to fetch, so the task is complete at once. From the call of
    // Download on the batch takes no more keys, and Add throws.
    EXPECT_TRUE(batch->Download({}).IsCompleted());
    EXPECT_TRUE(batch->Failed());
    EXPECT_THROW(batch->Add("a"), InvalidOperationException);
}

class CheckpointsTest : public ContentDownloadsTest, public IPreDownloadRequestListener {
protected:
    // The two slots are set before the service starts, and the game is reported as loaded, so that
    // tests begin with a queue that is being served.
    CheckpointsTest() {
        Config().MaxBackgroundDownloadSlots = 2;
        Start();
        _appEvents->TriggerGameWasLoaded();
    }

    static IContentCheckpointDownloader& Checkpoints() { return Service<IContentCheckpointDownloader>(); }
    /// The checkpoint has the name of its key.
    static auto Queue(const std::string& name) { return Checkpoints().AddPreDownloadToQueue({name, Keys({name})}); }
    static auto Block(const std::string& name, std::shared_ptr<Watcher> watcher, CancellationToken token = {}) {
        return Checkpoints().DownloadBlockingCheckpoint({name, Keys({name})}, watcher, token);
    }
    // Runs frames before it looks, so calling it also moves the queue on. The states come in the
    // order a, b, c, d, and a checkpoint that was never requested reads NotScheduled.
    std::string States() {
        Frames();
        std::string states;
        for (const char* name : {"a", "b", "c", "d"})
            states += (states.empty() ? "" : " ") + EnumName(Checkpoints().GetDownloadStatus(name));
        return states;
    }
    // The prefix leaves out the "content.download" events that the single bundles cause.
    std::vector<std::string> PreDownloadEvents() const {
        std::vector<std::string> events = _around.events;
        std::erase_if(events, [](const std::string& event) { return !event.starts_with("content.predownload"); });
        return events;
    }

    void OnCheckpointPreDownloadStarted(IPreDownloadRequestHandle&) override { _heard += "started "; }
    void OnCheckpointPreDownloadCompleted(IPreDownloadRequestHandle&) override { _heard += "completed "; }
    // Queues the same request again from inside the callback, so the queue has to cope with being
    // changed while it reports a failure.
    void OnCheckpointPreDownloadFailed(IPreDownloadRequestHandle& handle) override {
        _heard += "failed ";
        Checkpoints().AddPreDownloadToQueue(handle.CheckpointRequest());
    }

    std::string _heard;
};

TEST_F(CheckpointsTest, RequestsTakeTurnsInTheSlots) {
    const auto first = Queue("a");
    for (const char* name : {"b", "c", "d"})
        Queue(name);
    // Asking again for a checkpoint that is under way gives back the same handle.
    EXPECT_EQ(Queue("a"), first);
    Queue("c")->AddListener(this);
    EXPECT_EQ(States(), "Started Started Scheduled Scheduled");
    Deliver("a");
    Refuse("b");
    EXPECT_EQ(States(), "Completed Failed Started Started");
    EXPECT_TRUE(Checkpoints().IsDownloadFailed("b"));
    // A completed checkpoint stays completed when it is requested again, while "b", which failed,
    // is scheduled anew below.
    EXPECT_EQ(Queue("a")->State(), PreDownloadState::Completed);

    Queue("b");
    Refuse("c"); // its listener asks for it again
    // "c" and "d" held both slots, so "b" had to wait. When "c" failed, its slot went to "b", and
    // the repeated "c" lined up behind it.
    EXPECT_EQ(States(), "Completed Started Scheduled Started");
    for (const char* name : {"b", "c", "d"})
        Deliver(name);
    EXPECT_EQ(States(), "Completed Completed Completed Completed");
    EXPECT_FALSE(Checkpoints().IsDownloadFailed("b") || Checkpoints().IsDownloadFailed("c"));
    // The second run of "c" is not heard: the listener was added to the first handle and does not
    // carry over to the new request.
    EXPECT_EQ(_heard, "started failed ");
}

TEST_F(CheckpointsTest, TheWholeTimeIsTrackedAndNothingForWhatWasThere) {
    Queue("a");
    Frames();
    // The 75 seconds pass without frames and must still show up as time_sec in the completed
    // event.
    _clock.PassOutsideFrames(75);
    Deliver("a");
    // Its one key is already cached, so this checkpoint completes without a started or completed
    // event.
    Checkpoints().AddPreDownloadToQueue({"again", Keys({"a"})});
    Frames();
    EXPECT_TRUE(Checkpoints().IsDownloadCompleted("again"));
    // Left open at its end: the started event closes it with two braces, the completed event first
    // adds the time.
    const std::string data = R"( {"content":{"checkpoint":"a","download_size_mb":)" +
                             nlohmann::json(SizeOf("a") / 1048576.f).dump() +
                             R"(,"connection_type":"ReachableViaWiFi")";
    EXPECT_THAT(PreDownloadEvents(), ElementsAre("content.predownload_started" + data + "}}",
                                                 "content.predownload_completed" + data + R"(,"time_sec":75}})"));

    // Cleaning removes the bundle from the cache and also forgets the state, so "a" reads
    // NotScheduled and its full size is missing again.
    Checkpoints().CleanPreDownloadCache("a");
    EXPECT_EQ(States(), "NotScheduled NotScheduled NotScheduled NotScheduled");
    EXPECT_EQ(Missing("a"), SizeOf("a"));
}

TEST_F(CheckpointsTest, ARestartPausesThemUntilTheNextRequest) {
    Queue("a")->AddListener(this);
    Queue("b");
    Frames();
    _appEvents->TriggerGameWillRestart();
    // The bundle of "b" still arrives, but its checkpoint stays paused, and the two tracked events
    // are the two starts.
    Deliver("b");
    EXPECT_EQ(States(), "Paused Paused NotScheduled NotScheduled");
    EXPECT_EQ(PreDownloadEvents().size(), 2u);

    Queue("c"); // while the game loads again
    _appEvents->TriggerGameWasLoaded();
    // "b" is found in the cache and completes without occupying a slot for long, so "a" and "c"
    // can both run with two slots.
    EXPECT_EQ(States(), "Started Completed Started NotScheduled");
    Deliver("a");
    Deliver("c");
    EXPECT_EQ(States(), "Completed Completed Completed NotScheduled");
    // "a" had started before its listener was added, and resuming after the restart is not
    // announced as another start.
    EXPECT_EQ(_heard, "completed ");
}

TEST_F(CheckpointsTest, KeysMayBeReplacedAndListenersComeAndGo) {
    struct : Object, IKeyPreprocessor, ICheckpointRegisterListener, IContentCheckpointListener {
        void Preprocess(ContentKey& key) override { key = key->RuntimeKey() == "x" ? KeyOf("a") : key; }
        void OnPreDownloadRegistered(const CheckpointDownloadRequest& request) override { heard += request.Checkpoint; }
        void OnCheckpointPreDownloadStarted(const std::string& name, float) override { heard += " " + name + "+"; }
        void OnCheckpointPreDownloadCompleted(const std::string&, float) override {}
        void OnCheckpointPreDownloadFailed(const std::string&, float) override {}
        void OnCheckpointsUpdated() override {}
        std::string heard;
    } around;
    Start([&](auto& container) {
        container.template Bind<IKeyPreprocessor>().ToInstance(&around);
        container.template Bind<ICheckpointRegisterListener>().ToInstance(&around);
    });
    _appEvents->TriggerGameWasLoaded();
    Checkpoints().AddListener(&around);
    // Added twice on purpose of the strings below: a listener is called once for each time it was
    // added, and one removal takes away one of them.
    Checkpoints().AddListener(&around);
    const auto handle = Queue("x");
    EXPECT_THAT(Asked(), ElementsAre("a"));
    Queue("x");
    // The first "x" is the registration, " x+" twice is the start as told to both entries, and the
    // last "x" is the second registration, which starts nothing. The checkpoint keeps its name
    // while its key was replaced by "a".
    EXPECT_EQ(around.heard, "x x+ x+x");

    Checkpoints().RemoveListener(&around);
    handle->AddListener(this);
    handle->RemoveListener(this);
    Deliver("a");
    Queue("b");
    Frames();
    EXPECT_EQ(around.heard, "x x+ x+xb b+");
    EXPECT_EQ(_heard, "");
    End();
}

TEST_F(CheckpointsTest, AnErrorFreesTheSlot) {
    // Each null key makes its checkpoint fail with an error. Two of them would use up both slots
    // if an error kept its slot, and "c" could not start.
    const ExpectedLog error("requests");
    for (const char* name : {"a", "b"})
        Checkpoints().AddPreDownloadToQueue({name, {nullptr}});
    Queue("c");
    EXPECT_EQ(States(), "Failed Failed Started NotScheduled");
}

TEST_F(CheckpointsTest, ABlockingDownloadGoesFirstAndIsTriedAsOftenAsItsDelegateLikes) {
    Queue("a");
    const auto watcher = std::make_shared<Watcher>();
    watcher->retries = 2;
    const auto blocking = Block("b", watcher);
    Refuse("b");
    Refuse("b");
    // While the blocking download runs, the queued "a" is paused, and it goes on once the result
    // is there. Two refusals and one delivery make three attempts.
    EXPECT_EQ(States(), "Paused NotScheduled NotScheduled NotScheduled");
    Deliver("b");
    EXPECT_EQ(blocking.Result(), DownloadResult::Succeeded);
    EXPECT_EQ(watcher->attempts, 3);
    EXPECT_EQ(States(), "Started Completed NotScheduled NotScheduled");

    watcher->accepts = false;
    const auto refused = Block("c", watcher);
    Deliver("c");
    EXPECT_EQ(refused.Result(), DownloadResult::Failed);
    EXPECT_EQ(States(), "Started Completed Failed NotScheduled");
}

TEST_F(CheckpointsTest, EveryWayOutOfABlockingDownloadServesTheQueueAgain) {
    Queue("a");
    const auto watcher = std::make_shared<Watcher>();
    const CancellationSource cancelled;
    cancelled.Cancel();
    // A token that was cancelled beforehand gives Failed and not Cancelled, sends no request for
    // "b" and leaves the queue running.
    EXPECT_EQ(Block("b", watcher, cancelled.Token()).Result(), DownloadResult::Failed);
    EXPECT_THAT(Asked(), ElementsAre("a"));

    watcher->retries = -1;
    const auto broken = Block("b", watcher);
    Refuse("b");
    // The exception of the delegate reaches the caller through the task. The queue must be served
    // again even then, which the states below show.
    EXPECT_THROW(broken.Result(), IoException);
    Queue("b");
    EXPECT_EQ(States(), "Started Started NotScheduled NotScheduled");
    Deliver("b");
    Checkpoints().CleanPreDownloadCache("b");
    EXPECT_EQ(States(), "Started NotScheduled NotScheduled NotScheduled");
}

} // namespace
} // namespace Brindle::ContentAssets
