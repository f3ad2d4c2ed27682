/*
 * Covers the small platform helpers: task continuations, cancellation sources, Java conversions,
 * permissions, the keychain, the installer and unmanaged copies. Much of it turns on when work
 * happens, since continuations and permission answers are posted to the main thread and arrive
 * only when MainThread::RunPosted is called. Java classes and permission answers are simulated, so
 * the Android paths run without a phone.
 */
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/IShareService.h"
#include "framework/runtime/platform/AndroidContext.h"
#include "framework/runtime/platform/AndroidPermissionsService.h"
#include "framework/runtime/platform/CancellationTokenUtils.h"
#include "framework/runtime/platform/KeychainJsonStorage.h"
#include "framework/runtime/platform/PlatformInstaller.h"
#include "framework/runtime/platform/TaskExtensions.h"
#include "framework/runtime/platform/ThreadsInfo.h"
#include "framework/runtime/platform/UnmanagedMarshaledObject.h"

#include "platform/HostClasses.h"
#include "platform/Permissions.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <thread>

using namespace Brindle;
using namespace Brindle::Platform;
using testing::ElementsAre;

TEST(TaskExtensions, ContinuesOnTheMainThreadInTheNextFrame) {
    const TaskCompletion<int> completion;
    bool wasMainThread = false;
    const Task<int> doubled =
        TaskExtensions::ContinueWithOnMainThread(completion.GetTask(), [&](const Task<int>& task) {
            wasMainThread = MainThread::IsCurrent();
            return task.Result() * 2;
        });
    // Joining first makes sure the result is there, so doubled can only be unfinished because no
    // posted work has run yet.
    std::thread([&] { completion.TrySetResult(4); }).join();
    EXPECT_FALSE(doubled.IsOver());
    // The continuation runs in these passes on the main thread and turns 4 into 8, although the
    // result was set on another thread.
    MainThread::RunPosted();
    MainThread::RunPosted();
    EXPECT_EQ(doubled.Result(), 8);
    EXPECT_TRUE(wasMainThread);

    // Even with nothing left to wait for, the continuation is not run inside this call, so callers
    // can rely on one order of events.
    const auto next = TaskExtensions::ContinueWithOnMainThread(doubled, [](const Task<int>&) {});
    EXPECT_FALSE(next.IsOver()) << "Also after a task that is over";
    MainThread::RunPosted();
    EXPECT_TRUE(next.IsCompleted());
}

TEST(TaskExtensions, OnlyTheContinuationsOwnErrorCounts) {
    const auto failed = Task<int>::FromException(std::make_exception_ptr(InvalidOperationException("first")));
    // A continuation runs for a failed task as well and can look at its error. Having handled it,
    // the new task completes normally with true.
    const auto seen =
        TaskExtensions::ContinueWithOnMainThread(failed, [](const Task<int>& task) { return !!task.Error(); });
    // The new task carries "second", not the "first" of the task before it.
    const auto raising = TaskExtensions::ContinueWithOnMainThread(
        failed, [](const Task<int>&) { throw InvalidOperationException("second"); });
    // With this option a failed task leaves the continuation out, and the new task ends as
    // cancelled rather than failed.
    const auto skipped = TaskExtensions::ContinueWithOnMainThread(
        failed, [](const Task<int>&) {}, ContinuationOptions::OnlyWhenCompleted);
    MainThread::RunPosted();
    EXPECT_TRUE(seen.Result());
    EXPECT_EQ(MessageOf(raising.Error()), "second");
    EXPECT_TRUE(skipped.IsCancelled());
}

TEST(TaskExtensions, ACancelledTokenKeepsTheContinuationFromRunning) {
    const TaskCompletion<int> completion;
    const CancellationSource source;
    bool hasRun = false;
    const auto task = TaskExtensions::ContinueWithOnMainThread(
        completion.GetTask(), [&](const Task<int>&) { hasRun = true; }, source.Token());
    // Cancelled before the result is set, so the token has to win although the first task itself
    // completes with 1.
    source.Cancel();
    completion.TrySetResult(1);
    MainThread::RunPosted();
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_FALSE(hasRun);
}

TEST(CancellationTokenUtils, CancelsTheSourceBeforeItIsReplaced) {
    CancellationTokenUtils::Source source;
    // Releasing an empty source is allowed, so owners need not check before they clean up.
    CancellationTokenUtils::Release(source);
    CancellationTokenUtils::Refresh(source);
    // Taken before the next Refresh, which replaces the source; the token is then the only way to
    // see that the old one was cancelled.
    const CancellationToken first = source->Token();
    const CancellationSource parent;
    // The new source is linked to the parent: it starts out uncancelled and follows when the
    // parent is cancelled.
    CancellationTokenUtils::Refresh(source, parent.Token());
    EXPECT_TRUE(first.IsCancelled());
    EXPECT_FALSE(source->IsCancelled());
    parent.Cancel();
    EXPECT_TRUE(source->IsCancelled());
    CancellationTokenUtils::Release(source);
    EXPECT_FALSE(source);
}

TEST(AndroidJavaExtensions, ReadsListsAndWritesMaps) {
    const JavaObjectPtr list = MakeJavaList({"a", "b"});
    EXPECT_THAT(AndroidJavaExtensions::ReadAsList<std::string>(list), ElementsAre("a", "b"));
    // A null Java list reads as an empty one, so callers need no check of their own.
    EXPECT_TRUE(AndroidJavaExtensions::ReadAsList<std::string>(nullptr).empty());
    const JavaObjectPtr map = AndroidJavaExtensions::ConvertDictionaryToJavaMap({{"key", "value"}});
    EXPECT_EQ(map->Call<std::string>("get", "key"), "value");
}

TEST(AndroidPermissionsService, AsksOnlyForWhatIsNotGranted) {
    struct Listener : IPermissionResponseListener {
        // Collects one mark for each answer: + for granted, - for denied and ! for denied for
        // good. "a+ a! " is thus a grant followed by a final refusal.
        std::string answers;
        void PermissionGranted(const std::string& name) override { answers += name + "+ "; }
        void PermissionDenied(const std::string& name) override { answers += name + "- "; }
        void PermissionDeniedAndDontAskAgain(const std::string& name) override { answers += name + "! "; }
    } listener;
    AndroidPermissionsService service;
    // The permission is already granted here, so the answer comes within the call, without a frame
    // in between.
    service.RequestPermission("a", &listener);
    EXPECT_EQ(listener.answers, "a+ ");

    Permissions::Simulate(PermissionAnswer::DeniedAndDontAskAgain);
    EXPECT_FALSE(service.HasPermission("a"));
    service.RequestPermission("a", &listener);
    // A request without a listener is valid; its answer is simply heard by nobody.
    service.RequestPermission("a", nullptr);
    // A permission that has to be asked for is answered through posted work, so nothing new is
    // heard until it runs.
    EXPECT_EQ(listener.answers, "a+ ");
    MainThread::RunPosted();
    EXPECT_EQ(listener.answers, "a+ a! ");

    // The temporary service is gone at the end of this statement, before its answer is delivered.
    // The listener must then hear nothing.
    AndroidPermissionsService().RequestPermission("a", &listener);
    MainThread::RunPosted();
    EXPECT_EQ(listener.answers, "a+ a! ") << "the answer came after the game had restarted";
    // The simulated answer is static state and would otherwise carry over into later tests.
    Permissions::Simulate(std::nullopt);
}

TEST(KeychainJsonStorage, SaysThatThisSystemHasNone) {
    // Building the storage succeeds on this system; only its operations throw.
    KeychainJsonStorage storage("group", "service");
    const std::function<void()> operations[] = {
        [&] { storage.Load("key"); },        [&] { storage.Save("key", 1); }, [&] { storage.Remove("key"); },
        [&] { storage.ContainsKey("key"); }, [&] { storage.Clear(); },
    };
    for (const auto& operation : operations)
        EXPECT_THAT(operation, testing::ThrowsMessage<NotImplementedException>("Keychain is only supported on Ios"));
}

TEST(PlatformInstaller, BindsThePhonesServices) {
    HostRuntime phone;
    std::vector<std::string> shared;
    auto share = std::make_shared<JavaProxy>();
    // The Java method takes caption, subject, body and attachments, while Share takes the body
    // first and the caption last. The expected list at the end would show a mix-up of the two
    // orders.
    share->Method("share", [&](const std::string& caption, const std::string& subject, const std::string& body,
                               const std::vector<std::string>& attachments) {
        shared = {caption, subject, body};
        shared.insert(shared.end(), attachments.begin(), attachments.end());
    });
    // Ignores the constructor's arguments and gives out the same proxy, so the call made by the
    // share service lands in shared.
    phone.Class("es.brindle.keystone.base.KeystoneShareUtils").SetConstructor([&](auto&) { return share; });

    Dependency::DependencyContainer container;
    const auto installer = std::make_shared<PlatformInstaller>();
    container.Install(installer);
    // Comes after Install, and the services are resolved only after both steps.
    installer->Initialize(container);
    const IThreadsInfo* threads = container.Resolve<IThreadsInfo>();
    EXPECT_TRUE(threads->IsMainThread());
    // Joined at once, because the lambda uses the container's service and its check must be over
    // before the test goes on.
    std::thread([&] { EXPECT_FALSE(threads->IsMainThread()); }).join();

    container.Resolve<IShareService>()->Share("body", {"a.png"}, {.Subject = "subject", .ChooserCaption = "caption"});
    EXPECT_THAT(shared, ElementsAre("caption", "subject", "body", "a.png"));
}

TEST(UnmanagedMarshaledObject, IsACopyUntilItIsDisposed) {
    int number = 7;
    UnmanagedMarshaledObject<int> object(number);
    number = 8;
    // Still 7 although number is 8 by now, so the object holds its own copy and not a pointer to
    // the variable.
    EXPECT_EQ(*static_cast<int*>(static_cast<void*>(object)), 7);
    object.Dispose();
    // The pointer is null after Dispose, so it must not be read through any more.
    EXPECT_EQ(static_cast<void*>(object), nullptr);
}
