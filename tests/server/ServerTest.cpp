#include "tests/server/ServerTest.h"

#include <httplib.h>

namespace Tests {

HttpAnswer ServerTest::Http(const std::string& path, const std::multimap<std::string, std::string>& headers,
                            const std::optional<std::string>& bodyToPut) {
    httplib::Client client("127.0.0.1", server.HttpPort());
    client.set_read_timeout(60);
    const httplib::Headers sent(headers.begin(), headers.end());
    const auto result = bodyToPut ? client.Put(path, sent, *bodyToPut, "application/json") : client.Get(path, sent);
    return result ? HttpAnswer{result->status, result->body, result->get_header_value("ETag")} : HttpAnswer();
}

} // namespace Tests
