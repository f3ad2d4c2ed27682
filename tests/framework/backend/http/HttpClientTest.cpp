/*
 * Runs CurlHttpClient against a local server and checks headers, escaping, unpacking, failures,
 * time limits and cancelling. Most tests put a document at a path, send a request through the
 * fixture and compare the response, or the raw request text that the server recorded. The last
 * tests cancel a request or destroy the client halfway and check that nobody is called back.
 */
#include "tests/framework/backend/http/TestHttpServer.h"

#include "framework/backend/http/CurlHttpClient.h"
#include "framework/backend/http/HttpClientExtensions.h"

#include "engine/base/MainThread.h"

#include <optional>

namespace {

using namespace Brindle;
using namespace Brindle::Network;

/// Whoever knocks here waits for ever, as on a line that has gone dead: the one guest that is let in stays.
class DeafPort {
public:
    // The order matters: the system picks a free port at bind, getsockname writes it into the
    // address, and the guest then connects to that address. Nobody ever accepts, so the guest
    // keeps the only place in the queue and later callers get no reply.
    DeafPort() {
        socklen_t length = sizeof _address;
        _address.sin_family = AF_INET;
        _address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        auto* const address = reinterpret_cast<sockaddr*>(&_address);
        if (bind(_door, address, length) != 0 || listen(_door, 0) != 0 || getsockname(_door, address, &length) != 0 ||
            connect(_guest, address, length) != 0)
            ADD_FAILURE() << "no deaf port";
    }
    ~DeafPort() {
        close(_guest);
        close(_door);
    }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(ntohs(_address.sin_port)); }

private:
    const int _door = socket(AF_INET, SOCK_STREAM, 0), _guest = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in _address{};
};

class HttpClientTest : public testing::Test {
protected:
    HttpResponse Get(const HttpRequest& request) { return Tests::Ask(client, request); }

    // Declared before the client and so destroyed after it: no transfer outlives the server it
    // talks to.
    Tests::TestHttpServer server;
    CurlHttpClient client;
};

TEST_F(HttpClientTest, FetchesWithHeadersAndEntityTags) {
    // The length is given because the body has a zero byte in the middle, where a plain literal
    // would end after "a".
    server.Put("/file", {.body = std::string("a\0b", 3), .tag = "\"one\""});
    const HttpResponse response = Get({.Url = server.Url("/file"), .Headers = {{"X-Wish", "texts"}}});
    EXPECT_EQ(response.StatusCode, 200);
    EXPECT_FALSE(response.HasError());
    EXPECT_EQ(response.Body, std::string("a\0b", 3));
    EXPECT_EQ(response.Headers.at("etag"), "\"one\"");
    EXPECT_NE(server.TakeRequests().at(0).find("X-Wish: texts\r\n"), std::string::npos);

    // Sending the same tag back gives a 304, which must count as success with an empty body.
    const HttpResponse again = Get({.Url = server.Url("/file"), .Headers = {{"If-None-Match", "\"one\""}}});
    EXPECT_EQ(again.StatusCode, HttpStatus::kNotModified);
    EXPECT_FALSE(again.HasError());
    EXPECT_EQ(again.Body, "");
}

TEST_F(HttpClientTest, BlanksInAddressesAreEscapedAndEmptyHeadersSent) {
    Get({.Url = server.Url("/a b?c=d%20e"), .Headers = {{"X-Empty", ""}}});
    const std::string request = server.TakeRequests().at(0);
    // The blank becomes %20, while the %20 already in the address stays as it is and doesn't turn
    // into %2520.
    EXPECT_TRUE(request.starts_with("GET /a%20b?c=d%20e HTTP")) << request;
    EXPECT_NE(request.find("X-Empty:\r\n"), std::string::npos) << request;
}

TEST_F(HttpClientTest, CompressedBodiesArriveUnpacked) {
    const unsigned char packed[] = {0x1f, 0x8b, 8, 0, 0,    0,    0,    0,    0, 3, 0xcb, 0x48, 0xcd,
                                    0xc9, 0xc9, 7, 0, 0x86, 0xa6, 0x10, 0x36, 5, 0, 0,    0};
    server.Put("/packed",
               {.body = std::string(packed, packed + sizeof packed), .headers = "Content-Encoding: gzip\r\n"});
    const HttpResponse response = Get({.Url = server.Url("/packed")});
    EXPECT_EQ(response.Body, "hello");
    // The bytes as they came over the wire stay available beside the unpacked body.
    EXPECT_EQ(response.OriginalBody(), std::string(packed, packed + sizeof packed));
}

TEST_F(HttpClientTest, FailuresAreResponses) {
    const HttpResponse missing = Get({.Url = server.Url("/none")});
    EXPECT_EQ(missing.StatusCode, 404);
    EXPECT_EQ(missing.Error.Code, 404);
    EXPECT_EQ(missing.Error.Msg, "HTTP/1.1 404 Not Found");

    server.Put("/cut", {.body = "0123456789", .isCut = true});
    server.Put("/silent", {.body = "", .isSilent = true});
    // None of these gets a complete HTTP answer: a closed port, an empty address, a scheme other
    // than HTTP, a body that breaks off and a server that stays silent beyond 0.1 seconds. All
    // must give the same status and some message.
    const HttpRequest lost[] = {{.Url = "http://127.0.0.1:1/"},
                                {.Url = ""},
                                {.Url = "file:///etc/passwd"},
                                {.Url = server.Url("/cut")},
                                {.Url = server.Url("/silent"), .Timeout = 0.1f}};
    for (const HttpRequest& request : lost) {
        const HttpResponse response = Get(request);
        EXPECT_EQ(response.StatusCode, HttpStatus::kConnectionFailed) << request.Url;
        EXPECT_NE(response.Error.Msg, "") << request.Url;
    }
}

TEST_F(HttpClientTest, ADeadLineIsGivenUpBeforeTheTransfersTime) {
    server.Put("/silent", {.body = "", .isSilent = true});
    const DeafPort deaf;
    std::vector<Task<HttpResponse>> waiting;
    // One server accepts and says nothing, the other never completes the connection. With 600
    // seconds for the transfer, only the half second allowed without activity can end them in
    // time.
    for (const std::string& url : {server.Url("/silent"), deaf.Url()})
        waiting.push_back(
            HttpClientExtensions::SendAsync(client, {.Url = url, .Timeout = 600, .ActivityTimeout = 0.5f}));
    Tests::WaitUntil([&] { return std::ranges::all_of(waiting, &Task<HttpResponse>::IsOver); });
    for (const auto& request : waiting) {
        EXPECT_EQ(request.Result().StatusCode, HttpStatus::kConnectionFailed);
        EXPECT_GT(request.Result().ConnectionDuration, 0);
        // No byte of a response arrived, so all the time spent counts as connecting.
        EXPECT_EQ(request.Result().TransferDuration, 0);
    }
}

TEST_F(HttpClientTest, CancelledRequestsAreSilent) {
    server.Put("/silent", {.body = "", .isSilent = true});
    const CancellationSource source;
    const auto waiting = HttpClientExtensions::SendAsync(client, {.Url = server.Url("/silent")}, source.Token());
    source.Cancel();
    // The task is over as soon as the source is cancelled, without waiting for the network.
    EXPECT_TRUE(waiting.IsCancelled());

    EXPECT_TRUE(HttpClientExtensions::SendAsync(client, {.Url = server.Url("/late")}, source.Token()).IsCancelled());
    // A later request is carried through to its end, to give a wrongly sent /late time to show up
    // in the server's record.
    Get({.Url = server.Url("/none")});
    for (const std::string& request : server.TakeRequests())
        EXPECT_FALSE(request.starts_with("GET /late")) << "a cancelled request was sent";
}

TEST_F(HttpClientTest, NobodyHearsAfterTheClientsEnd) {
    server.Put("/file", {.body = "x"});
    bool isHeard = false;
    {
        CurlHttpClient shortLived;
        shortLived.Send({.Url = server.Url("/file")}, [&](const HttpResponse&) { isHeard = true; });
        // Waits until the server has the request, so that the client is destroyed with a transfer
        // really under way.
        while (server.TakeRequests().empty())
            std::this_thread::yield();
    }
    // Runs whatever is still queued for the main thread; a callback that had slipped through would
    // be heard here.
    MainThread::RunPosted();
    EXPECT_FALSE(isHeard);
}

} // namespace
