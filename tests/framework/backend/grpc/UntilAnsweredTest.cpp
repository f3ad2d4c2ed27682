/*
 * Checks that a call waiting for its next try ends as cancelled and never touches its client
 * again.
 */
#include "tests/framework/backend/grpc/FakeCallInvoker.h"

#include "framework/backend/grpc/Clients.h"
#include "framework/backend/grpc/UntilAnswered.h"

#include "engine/base/Clock.h"

#include "BR/Rpc/Cindral/ping_service.pb.h"

#include <gtest/gtest.h>

namespace Brindle::GRPC {
namespace {

Task<> Ask(const PingServiceClient& client, CancellationToken token) {
    const br::rpc::cindral::Ping_Request request;
    co_await UntilAnswered(request, client.PingAsync, {.Cancellation = token});
}

TEST(UntilAnsweredTest, WhoeverHasGoneBetweenTwoTriesCallsNobody) {
    ManualClock clock;
    Tests::FakeCallInvoker backend;
    auto client = std::make_unique<PingServiceClient>(backend);
    const CancellationSource life;
    const Task<> asking = Ask(*client, life.Token());
    // Unavailable is a failure that leads to another try, so the task now waits on the clock.
    backend.Take("Ping")->Fail(StatusCode::Unavailable);

    life.Cancel();
    // The client is destroyed during the wait, so a second try would use a dead object.
    client = nullptr;
    // Goes past the time of the next try; otherwise the missing call would prove nothing.
    clock.Advance(kSecondsToTryAgain + 1);
    MainThread::RunPosted();
    EXPECT_TRUE(asking.IsCancelled());
    EXPECT_EQ(backend.Count("Ping"), 0);
}

} // namespace
} // namespace Brindle::GRPC
