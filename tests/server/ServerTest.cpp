/*
 * Helpers shared by the server tests: gzip packing, plain HTTP requests to the local test server,
 * and saving a table section as an editor.
 */
#include "tests/server/ServerTest.h"

#include <httplib.h>
#include <zlib.h>

namespace Tests {

std::string Gzip(std::string bytes) {
    // A single deflate call has to finish, so the buffer takes zlib's upper bound plus room for
    // the larger gzip header.
    std::string packed(compressBound(bytes.size()) + 100, '\0');
    z_stream stream{};
    // 31 is the largest window, 15, plus 16 for a gzip wrapper.
    deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, 31, 8, Z_DEFAULT_STRATEGY);
    stream.next_in = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    EXPECT_EQ(deflate(&stream, Z_FINISH), Z_STREAM_END);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

HttpAnswer ServerTest::Http(const std::string& path, const std::multimap<std::string, std::string>& headers,
                            const std::optional<std::string>& bodyToPut) {
    httplib::Client client("127.0.0.1", server.HttpPort());
    client.set_read_timeout(60);
    const httplib::Headers sent(headers.begin(), headers.end());
    // A body turns the request into a PUT; without one it is a GET.
    const auto result = bodyToPut ? client.Put(path, sent, *bodyToPut, "application/json") : client.Get(path, sent);
    // Without a connection there is no result, and the caller gets a default answer.
    return result ? HttpAnswer{result->status, result->body, result->get_header_value("ETag"),
                               result->get_header_value("X-Metadata")}
                  : HttpAnswer();
}

void ServerTest::SaveTable(const std::string& file, const std::string& section, const nlohmann::json& rows) {
    EXPECT_EQ(Http("/products/lm/branches/master/files/" + file + "/sections/" + section,
                   {{"Authorization", std::string("Bearer ") + TestServer::EditorToken}},
                   nlohmann::json{{"data", rows}}.dump())
                  .Status,
              204);
}

} // namespace Tests
