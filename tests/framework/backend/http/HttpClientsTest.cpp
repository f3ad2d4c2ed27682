/*
 * Checks the layers around the plain transfer: body encodings, the editing of requests, response
 * figures, queueing and retries. The encoding and request tests need no network. The client tests
 * send to a local server and compare status codes, since each client reports the same failure in
 * its own way. The retry test replaces the network with a scripted list of answers, and the last
 * one repeats the case through the installer and a real connection.
 */
#include "tests/framework/backend/http/TestHttpServer.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/backend/http/HttpClientExtensions.h"
#include "framework/backend/http/HttpClientInstaller.h"
#include "framework/backend/http/HttpClients.h"
#include "framework/backend/http/HttpEncoding.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Service.h"

#include <gtest/gtest.h>

namespace {

using namespace Brindle;
using namespace Brindle::Network;
using namespace std::string_literals;

TEST(HttpEncodingTest, BodiesComeBackAndDamagedOnesAreRefused) {
    for (const char* encoding : HttpEncoding::CompressedEncodings) {
        // An empty body, a short one and a long one that shrinks well are tried with each
        // encoding. Without its last byte the packed form must be refused, even for the empty
        // body.
        for (const std::string& data : {""s, "0123456789abcdef"s, std::string(100'000, 'x')}) {
            const std::string packed = HttpEncoding::Encode(data, encoding);
            EXPECT_EQ(HttpEncoding::Decode(packed, encoding), data) << encoding;
            EXPECT_THROW(HttpEncoding::Decode(packed.substr(0, packed.size() - 1), encoding), HttpDecodingException);
        }
    }
    EXPECT_EQ(HttpEncoding::Encode("", "lz4"), std::string(8, '\0'));
    // The data follows two sizes of four bytes each. Here both are 3, so "abc" is stored as it is.
    // The s suffix keeps the zero bytes, at which a plain literal would be cut.
    EXPECT_EQ(HttpEncoding::Encode("abc", "lz4"), "\3\0\0\0\3\0\0\0abc"s);
    EXPECT_EQ(HttpEncoding::Decode("\x78\x9c\xcb\x48\xcd\xc9\xc9\x07\x00\x06\x2c\x02\x15"s, "deflate"), "hello");
    // Encoding names are compared with their case, so the capital form counts as unknown.
    EXPECT_THROW(HttpEncoding::Decode("x", "GZIP"), NotSupportedException);
    // Two gzip streams, one behind the other, must unpack as one body and not stop after the
    // first.
    EXPECT_EQ(
        HttpEncoding::Decode(HttpEncoding::Encode("joined ", "gzip") + HttpEncoding::Encode("files", "gzip"), "gzip"),
        "joined files");
}

TEST(HttpEncodingTest, NoBodyUnpacksBeyondTheCeiling) {
    // The size claimed at the front is enough for a refusal, although hardly any data follows. It
    // must be reported as too large and not as damaged.
    EXPECT_THROW(HttpEncoding::Decode("\xff\xff\xff\x7f\1\0\0\0x"s, "lz4"), HttpBodyTooLargeException);
    // One byte above the ceiling. Zeros pack to very little, so the limit has to be applied to the
    // unpacked size.
    const std::string bomb = HttpEncoding::Encode(std::string(HttpEncoding::kMaxBodySize + 1, '\0'), "gzip");
    EXPECT_THROW(HttpEncoding::Decode(bomb, "gzip"), HttpBodyTooLargeException);
}

TEST(HttpRequestTest, ParametersGoWhereTheMethodWantsThem) {
    HttpRequest get{.Url = "http://host/path?a=1#end"};
    // The parameter goes into the query and ahead of the fragment: ?a=1#end grows by b=x%26y and,
    // once "a" is removed, reads ?b=x%26y#end.
    get.AddParam("b", AttrValue("x&y"));
    get.RemoveParam("a");
    EXPECT_EQ(get.Url, "http://host/path?b=x%26y#end");

    HttpRequest post{.Url = "http://host", .Method = HttpMethod::POST};
    // With POST the same call writes to the body and sets the matching content type, leaving the
    // address alone.
    post.AddParam("a", AttrValue(1));
    EXPECT_EQ(post.Body, "a=1");
    EXPECT_EQ(post.GetHeader("Content-Type"), HttpRequest::ContentTypeUrlencoded);

    HttpRequest copy;
    copy.FromAttr(post.ToAttr());
    EXPECT_EQ(copy.ToString(), post.ToString());
    EXPECT_EQ(copy.Body, "a=1");

    post.AddParam("b", AttrValue(2));
    EXPECT_TRUE(post.HasParam("b"));
    post.RemoveParam("b");
    EXPECT_FALSE(post.HasParam("b") || post.CompressBody());
    post.SetCompressBody(true);
    EXPECT_TRUE(post.CompressBody());
    post.BeforeSend();
    // The second call must not pack the body again, as unpacking it once has to give "a=1".
    post.BeforeSend();
    EXPECT_EQ(HttpEncoding::Decode(post.Body, *post.GetHeader("Content-Encoding")), "a=1");
    // Once the body is packed, compression can no longer be switched off and the attempt throws.
    EXPECT_THROW(post.SetCompressBody(false), InvalidOperationException);

    // The entry with the leading blank is not taken for "deflate": it stays through both calls,
    // and a plain "deflate" is added beside it. The empty entry disappears, and "gzip" is listed
    // once.
    post.Headers["Accept-Encoding"] = " deflate,,gzip";
    post.SetAcceptCompressed(false);
    EXPECT_FALSE(post.AcceptCompressed());
    post.SetAcceptCompressed(true);
    EXPECT_EQ(post.GetHeader("Accept-Encoding"), " deflate,deflate,gzip,lz4");
}

TEST(HttpResponseTest, TellsWhenAFileChangedAndHowFastItCame) {
    HttpResponse response{.DownloadSize = 3000, .ConnectionDuration = 500, .TransferDuration = 1000};
    EXPECT_EQ(response.Duration(), 1500);
    // The speed is taken over the whole duration: 3000 / (500 + 1000) = 2, and not 3 as for the
    // transfer alone.
    EXPECT_EQ(response.DownloadSpeed(), 2);
    EXPECT_EQ(response.LastModified(), std::nullopt);
    response.Headers["last-modified"] = "Mon, 02 Jan 2006 15:04:05 GMT";
    // The expected text keeps the 24-hour clock and adds PM to it.
    EXPECT_EQ(response.LastModified(), "Monday, 02 January 2006 15:04:05 PM");
    response.Headers["last-modified"] = "x";
    // A missing header gives no value, but one that can't be read as a date throws.
    EXPECT_THROW(response.LastModified(), FormatException);
}

using Tests::Ask;

class HttpClientsTest : public testing::Test {
protected:
    Tests::TestHttpServer server;
    EngineWebRequestHttpClient client;
};

TEST_F(HttpClientsTest, OneAtATimeAndTheUrgentFirst) {
    std::string heard;
    // The callback copies the name because it runs after this lambda has returned. The fault
    // thrown for "a" must be logged and must not stop the queue.
    const auto send = [&](const std::string& name, HttpRequestPriority priority) {
        return client.Send({.Url = server.Url("/" + name), .Priority = priority},
                           [&, name](const HttpResponse& response) {
                               heard += name + std::to_string(response.StatusCode) + " ";
                               if (name == "a")
                                   throw InvalidOperationException("a caller's fault");
                           });
    };
    const Tests::ExpectedLog log("a caller's fault");
    send("a", HttpRequestPriority::Normal);
    send("b", HttpRequestPriority::Low);
    // The cancelled request still hears a 475, and only when its turn comes, after "e". The
    // released "d" is never heard.
    send("c", HttpRequestPriority::Normal)->Cancel();
    send("d", HttpRequestPriority::Normal)->Release();
    send("e", HttpRequestPriority::High);
    // "b" has the lowest priority and so comes last; once it is heard, the others are done.
    Tests::WaitUntil([&] { return heard.ends_with("b404 "); });
    // "a" had already started when the urgent "e" was added, so it stays first.
    EXPECT_EQ(heard, "a404 e404 c475 b404 ");
    EXPECT_EQ(server.TakeRequests().size(), 4);
    EXPECT_EQ(Ask(client, {.Url = ""}).StatusCode, HttpStatus::kBadRequest);
}

TEST_F(HttpClientsTest, ABodyThatCannotBeUnpackedStaysAsItCameUnlessItIsTooLarge) {
    // The first two bodies can't be unpacked, one being no gzip and the other in an unsupported
    // encoding, and both are passed on as they came. The third claims a size above the ceiling and
    // becomes an error response.
    server.Put("/plain", {.body = "plain", .headers = "content-encoding: gzip\r\n"});
    server.Put("/strange", {.body = "plain", .headers = "Content-Encoding: br\r\n"});
    server.Put("/huge", {.body = "\xff\xff\xff\x7f\1\0\0\0x"s, .headers = "Content-Encoding: lz4\r\n"});
    EXPECT_EQ(Ask(client, {.Url = server.Url("/plain")}).Body, "plain");
    EXPECT_EQ(Ask(client, {.Url = server.Url("/strange")}).Body, "plain");
    EXPECT_EQ(Ask(client, {.Url = server.Url("/huge")}).StatusCode, HttpStatus::kBadResponse);
}

TEST_F(HttpClientsTest, TheStreamClientsTellFailuresApart) {
    server.Put("/cut", {.body = "0123456789", .isCut = true});
    server.Put("/silent", {.body = "", .isSilent = true});
    WebRequestHttpClient queued;
    ImmediateWebRequestHttpClient immediate;
    EXPECT_EQ(Ask(queued, {.Url = server.Url("/silent"), .Timeout = 0.1f}).StatusCode, 408);
    const Tests::ExpectedLog log("getting stream from request 'http://127.0.0.1:1/'");
    for (IHttpClient* each : std::initializer_list<IHttpClient*>{&queued, &immediate}) {
        EXPECT_EQ(Ask(*each, {.Url = server.Url("/cut")}).StatusCode, 475);
        // A GET that finds no connection gives 600, while the POST to the same port gives 475 like
        // a body that breaks off.
        EXPECT_EQ(Ask(*each, {.Url = "http://127.0.0.1:1/"}).StatusCode, 600);
        EXPECT_EQ(Ask(*each, {.Url = "http://127.0.0.1:1/", .Method = HttpMethod::POST, .Body = "x"}).StatusCode, 475);
        // Clears the earlier requests from the record, so that the first entry read below is the
        // PUT.
        server.TakeRequests();
        const HttpRequest put{.Url = server.Url("/none"),
                              .Headers = {{"range", "bytes=1-"}, {"content-type", "text/plain"}},
                              .Method = HttpMethod::PUT,
                              .Body = "12345"};
        const HttpResponse missing = Ask(*each, put);
        EXPECT_EQ(missing.Body, "none");
        EXPECT_EQ(missing.Error.Msg, "Not Found");
        const std::string sent = server.TakeRequests().at(0);
        EXPECT_TRUE(sent.starts_with("PUT /none") && sent.find("Content-Length: 5") != std::string::npos) << sent;
        EXPECT_EQ(sent.find("range"), std::string::npos);
        // The search minds case: the caller's header is in small letters, so a hit would mean that
        // the client had added its own.
        EXPECT_EQ(sent.find("Content-Type"), std::string::npos) << "a second one";
    }
}

TEST(RetryHttpClientTest, SendsFourTimesAtMostAndCallsOnlyAFailureOne) {
    // Answers at once with the next status. One try too many runs past the end of the list and
    // throws, which fails the test.
    struct Scripted : IHttpClient {
        std::shared_ptr<IHttpConnection> Send(const HttpRequest&, HttpResponseDelegate del) override {
            del({.StatusCode = statuses.at(sent++)});
            return nullptr;
        }
        std::vector<int> statuses;
        size_t sent = 0;
    };
    // 404 is final at the first try, while 475, 503 and 408 are tried again. A success on the
    // fourth try is no failure; a 500 on it is reported once. In each case the caller hears the
    // last status and nothing before it.
    const std::pair<std::vector<int>, int> cases[] = {
        {{404}, 0}, {{475, 200}, 0}, {{503, 408, 503, 200}, 0}, {{503, 503, 503, 500}, 1}};
    for (const auto& [statuses, expectedFailures] : cases) {
        Scripted server;
        server.statuses = statuses;
        RetryHttpClient client(server);
        int failures = 0;
        std::vector<int> heard;
        client.RetryFailed = [&](auto&, auto&) { ++failures; };
        client.Send({.Url = "http://host"},
                    [&](const HttpResponse& response) { heard.push_back(response.StatusCode); });
        EXPECT_EQ(heard, std::vector{statuses.back()});
        EXPECT_EQ(server.sent, statuses.size());
        EXPECT_EQ(failures, expectedFailures);
    }
}

TEST_F(HttpClientsTest, AGamesClientTriesAgainWhenItsInstallerSaysSo) {
    const Tests::TestServices services([](auto& container) {
        const auto installer = std::make_shared<HttpClientInstaller>();
        installer->EnableRetry = true;
        container.Install(installer);
    });
    server.Put("/cut", {.body = "0123456789", .isCut = true});
    EXPECT_EQ(Ask(Service<IHttpClient>(), {.Url = server.Url("/cut")}).StatusCode, 475);
    // A body that breaks off gives 475, which is tried again, so the server sees all four tries
    // while the caller gets a single response.
    EXPECT_EQ(server.TakeRequests().size(), 4);
}

} // namespace
