/*
 * Listens on loopback and answers GET, HEAD and PUT, with httplib speaking the protocol. A request
 * passes the pre-routing check, becomes an `HttpRequest` and goes to `Answer`, which asks the
 * editor's side first and the files second. A fault taken for the path can delay the answer,
 * replace it, or slow and cut its body. All threads watch `_isEnding`, which breaks off waits and
 * connections when the server stops.
 */
#include "server/http/HttpServer.h"

#include "server/Backend.h"
#include "server/base/Basics.h"
#include "server/http/Connection.h"
#include "server/http/Http.h"

#include <httplib.h>

namespace Server {
namespace {

constexpr size_t kLargestBody = 30 << 20;
/// Of somebody who may write nothing; it is passed over, so that they hear the answer.
constexpr size_t kLargestIgnoredBody = 1 << 20;
constexpr size_t kPiecesPerSecond = 20;
/// As many callers are answered at a time; the others wait.
constexpr size_t kThreads = 32;
constexpr const char* kHost = "127.0.0.1";

HttpRequest Read(const httplib::Request& request) {
    // HEAD is answered as GET; the library sends the headers and leaves out the body.
    return {request.method == "HEAD" ? "GET" : request.method,
            request.path,
            request.params,
            request.get_header_value("Authorization"),
            request.get_header_value("Accept-Encoding"),
            request.get_header_value("If-None-Match"),
            ""};
}

/// False when it is too large, also once it is unpacked.
bool ReadBody(const httplib::ContentReader& read, bool isKept, std::string& body) {
    size_t size = 0;
    read([&](const char* bytes, size_t count) {
        size += count;
        if (isKept)
            body.append(bytes, count);
        // False makes the library stop reading, so a body is given up at the first piece beyond
        // its limit.
        return size <= (isKept ? kLargestBody : kLargestIgnoredBody);
    });
    // An ignored body is never reported as too large: its sender goes on to `respond` and hears
    // why the request is refused, not 413.
    return !isKept || size <= kLargestBody;
}

} // namespace

class HttpServer::Listener {
public:
    explicit Listener(Backend& backend) : _backend(backend) {
        const auto respond = [this](const HttpRequest& request, httplib::Response& response) {
            Fault fault;
            const HttpResponse answer = Answer(request, fault);
            response.status =
                answer.Status == 200 ? -1 : answer.Status; // the library knows whether a part is asked for
            for (const auto& [name, value] : answer.Headers)
                response.set_header(name, value);
            if (answer.Body.empty())
                return;
            // The length announced is that of the whole body, also when `Trickle` will cut it, so
            // the caller sees a transfer that broke off.
            if (fault.Rate > 0 || fault.Cut > 0)
                response.set_content_provider(answer.Body.size(), answer.Type, Trickle(answer.Body, fault));
            else
                response.set_content(answer.Body, answer.Type);
        };
        _server.Get(".*", [respond](const auto& request, auto& response) { respond(Read(request), response); });
        _server.Put(".*", [respond, this](const auto& request, auto& response, const auto& readContent) {
            HttpRequest read = Read(request);
            // Checked before the body is read, since it decides whether up to 30 MiB are kept or
            // up to 1 MiB is passed over.
            const bool isEditor = MatchesBearer(read.Authorization, _backend.Settings.EditorToken);
            if (ReadBody(readContent, isEditor, read.Body))
                respond(read, response);
            else
                response.status = 413;
        });
        _server.set_pre_routing_handler([](const auto& request, auto& response) {
            const bool isKnown = request.method == "GET" || request.method == "HEAD" || request.method == "PUT";
            if (isKnown && request.ranges.size() <= 1)
                return httplib::Server::HandlerResponse::Unhandled;
            response.status = isKnown ? 416 : 405; // else the library would read the whole body first
            return httplib::Server::HandlerResponse::Handled;
        });
        _server.new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
        _server.set_payload_max_length(kLargestBody);
        _server.set_socket_options([](int socket) { // the library's own choice lets a second server share the port
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });

        const int wanted = backend.Settings.HttpPort;
        // With 0 the system picks a free port and the library returns its number. For a fixed port
        // it only tells whether binding worked, so the number is filled in here, or -1 for
        // failure.
        Port = wanted == 0 ? _server.bind_to_any_port(kHost) : _server.bind_to_port(kHost, wanted) ? wanted : -1;
        if (Port < 0)
            throw std::runtime_error("Can't listen on port " + std::to_string(wanted) + ".");
        // Started after the last throw: a running thread destroyed while the constructor unwinds
        // would end the process.
        _thread = std::thread([this] { _server.listen_after_bind(); });
        while (!_server.is_running()) // until then it can't be stopped
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    ~Listener() {
        // Set before the join, because the listening thread returns only when its workers are
        // done, and those may be in a fault's delay or with a slow caller.
        _isEnding = true;
        _server.stop();
        _thread.join();
    }

    int Port = 0;

private:
    HttpResponse Answer(const HttpRequest& request, Fault& fault) {
        try {
            std::optional<HttpResponse> answer;
            {
                // The inner block ends the transaction before the delay and the reading of files,
                // so neither takes place inside it.
                Database::Transaction transaction(_backend.Store);
                fault = _backend.Faults.Take(request.Path);
                // A fault with a status keeps the editor's side from being asked at all: a PUT
                // that meets one saves nothing.
                answer = fault.Status != 0 ? HttpResponse{fault.Status} : AnswerEditor(_backend, request);
                transaction.Commit();
            }
            Wait(fault.Delay);
            return answer ? *answer : AnswerWithFile(_backend, request);
        } catch (const std::exception& error) {
            Report(error.what());
            return {500, "The server has failed."};
        }
    }

    /// Sends a body as slowly, and as far, as the fault says.
    httplib::ContentProvider Trickle(std::string body, const Fault& fault) const {
        if (fault.Cut > 0 && fault.Cut < body.size())
            body.resize(fault.Cut);
        return
            [this, body = std::move(body), rate = fault.Rate](size_t offset, size_t length, httplib::DataSink& sink) {
                // False ends the transfer: with a cut at 100 of 500 bytes, the call at offset 100
                // stops here.
                if (_isEnding || offset >= body.size())
                    return false;
                // A rate of 1000 gives pieces of 1000 / 20 + 1 = 51 bytes, each after a twentieth
                // of a second. The 1 keeps rates below 20 from giving empty pieces, which would
                // never get on.
                const size_t piece =
                    std::min({length, body.size() - offset, rate > 0 ? rate / kPiecesPerSecond + 1 : length});
                if (rate > 0)
                    Wait(1.0 / kPiecesPerSecond);
                return sink.write(body.data() + offset, piece);
            };
    }

    // Sleeps in short steps to notice the server's end; 0 seconds return at once.
    void Wait(double seconds) const {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!_isEnding && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }

    /// The library's, but for its patience.
    class PatientServer : public httplib::Server {
    public:
        explicit PatientServer(const std::atomic<bool>& isEnding) : _isEnding(isEnding) {}

    private:
        // Replaces the library's handling of a socket, so that all reading and writing obeys the
        // deadline of `Connection`, which also closes the socket on leaving this scope.
        bool process_and_close_socket(int socket) override {
            Connection connection(socket, _isEnding);
            return Process(connection, [&](auto&) { connection.EndHead(); });
        }

        /// Later versions of the library ask who speaks with whom, too. Nobody here wants to know.
        template <class OnHead>
        bool Process(Connection& connection, const OnHead& onHead) {
            bool isClosed = false;
            // Only in a template is the branch that doesn't fit the library dropped instead of
            // failing to compile. The `true` asks for the connection to be closed after this one
            // request.
            if constexpr (requires { process_request(connection, "", 0, "", 0, true, isClosed, onHead); })
                return process_request(connection, "", 0, "", 0, true, isClosed, onHead);
            else
                return process_request(connection, true, isClosed, onHead);
        }

        const std::atomic<bool>& _isEnding;
    };

    Backend& _backend;
    // Declared before `_server`, which keeps a reference to it and so has to be destroyed first.
    std::atomic<bool> _isEnding = false;
    PatientServer _server{_isEnding};
    std::thread _thread;
};

HttpServer::HttpServer(Backend& backend) : _listener(std::make_unique<Listener>(backend)) {}
// Defined here, where `Listener` is complete: `std::unique_ptr` can't delete a type that is only
// declared.
HttpServer::~HttpServer() = default;

int HttpServer::Port() const { return _listener->Port; }

} // namespace Server
