/*
 * Runs the server as a child process and gives tests its address, its folder and its database.
 * `Start` launches it, learns the ports from the first thing it prints, and leaves ports and
 * folder in an environment variable. From there a test's own child process borrows the running
 * server. Restart, `Stop`, `Kill` and the destructor all go through `End`, which forgets the
 * process as it ends it. Clock and faults pass through files in the folder, while `Values` opens
 * the database file directly.
 */
#include "tests/support/TestServer.h"

#include "tests/support/OwnProcess.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <sqlite3.h>
#include <sstream>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Tests {
namespace {

/// For the processes that a test starts.
constexpr const char* kShared = "TEST_SERVER";

/// The process, which ends with this one at the latest; its output goes to `output`.
int Spawn(std::vector<std::string> command, int output) {
    std::vector<char*> arguments;
    for (std::string& argument : command)
        arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    const int process = fork();
    if (process == 0) {
        // The death signal outlasts execv, so it still holds after `env` has replaced itself with
        // the server.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        // The pipe's own ends close at execv; the copy made here doesn't, so the server can print
        // into it.
        dup2(output, STDOUT_FILENO);
        execv(arguments[0], arguments.data());
        // Leaves without the exit handlers and unwritten buffers copied from the test. `Start`
        // then reads the end of the output instead of ports.
        _exit(127);
    }
    return process;
}

} // namespace

TestServer::TestServer(std::vector<std::string> options) : _options(std::move(options)) {
    // The variable alone isn't enough, because `Start` sets it in the first process too, where a
    // second `TestServer` must get a server of its own.
    if (const char* shared = std::getenv(kShared); shared && OwnProcess::Order()) {
        std::istringstream(shared) >> _port >> _httpPort >> _folder;
        _isBorrowed = true;
        return;
    }
    std::string folder = std::filesystem::temp_directory_path() / "lexmoor-server-XXXXXX";
    _folder = mkdtemp(folder.data());
    Start();
}

TestServer::~TestServer() {
    if (_isBorrowed)
        return;
    Stop();
    std::filesystem::remove_all(_folder);
}

void TestServer::Start() {
    // At the first start there is no process, so `End` returns 0 and the expectation in `Stop`
    // holds.
    Stop();
    std::vector<std::string> command{"/usr/bin/env", std::string("LEXMOOR_OPERATOR_TOKEN=") + OperatorToken,
                                     std::string("LEXMOOR_EDITOR_TOKEN=") + EditorToken, SERVER_PROGRAM};
    // Both ports are 0 at first, which leaves the choice to the system; a restart passes the
    // numbers read before, so addresses that tests hold stay good.
    command.insert(command.end(), {"--data", _folder, "--port", std::to_string(_port), "--http-port",
                                   std::to_string(_httpPort), "--clock", _folder / "clock"});
    command.insert(command.end(), _options.begin(), _options.end());

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0)
        throw std::runtime_error("There is no pipe for the server.");
    _process = Spawn(std::move(command), ends[1]);
    // While this copy is open, the read below would wait forever for a server that died without a
    // word.
    close(ends[1]);
    std::FILE* output = fdopen(ends[0], "r");
    const int ports = std::fscanf(output, "http on 127.0.0.1:%d listening on 127.0.0.1:%d", &_httpPort, &_port);
    std::fclose(output);
    if (ports != 2) {
        Kill();
        throw std::runtime_error("The server did not start.");
    }
    std::ostringstream shared;
    shared << _port << ' ' << _httpPort << ' ' << _folder;
    setenv(kShared, shared.str().c_str(), 1);
}

// Zero is waitpid's whole status: exit code 0 and no signal. An exit with 1 would give 256.
void TestServer::Stop() { EXPECT_EQ(End(SIGTERM), 0) << "the server did not end cleanly"; }

void TestServer::Kill() { End(SIGKILL); }

int TestServer::End(int signal) {
    int status = 0;
    if (const int process = std::exchange(_process, 0); process > 0) {
        kill(process, signal);
        waitpid(process, &status, 0);
    }
    return status;
}

std::string TestServer::Address() const { return "127.0.0.1:" + std::to_string(_port); }

std::string TestServer::HttpUrl() const { return "http://127.0.0.1:" + std::to_string(_httpPort); }

void TestServer::FollowClock() const { Engine::Clock::Current().ShareThrough(_folder / "clock"); }

void TestServer::SetFaults(const std::string& json) const { Engine::WriteWholeFile(_folder / "faults.json", json); }

std::vector<std::string> TestServer::Values(const std::string& sql) const {
    std::vector<std::string> values;
    sqlite3* connection = nullptr;
    sqlite3_open((_folder / "server.sqlite").c_str(), &connection);
    // The server may be writing to the same file, so a locked table is waited for, up to ten
    // seconds.
    sqlite3_busy_timeout(connection, 10'000);
    // A NULL comes out as an empty string, like an empty text. Returning 0 asks SQLite for the
    // next row.
    const auto take = [](void* list, int, char** columns, char**) {
        static_cast<std::vector<std::string>*>(list)->emplace_back(columns[0] ? columns[0] : "");
        return 0;
    };
    if (sqlite3_exec(connection, sql.c_str(), take, &values, nullptr) != SQLITE_OK)
        ADD_FAILURE() << sql << ": " << sqlite3_errmsg(connection);
    sqlite3_close(connection);
    return values;
}

std::string TestServer::Value(const std::string& sql) const {
    const std::vector<std::string> values = Values(sql);
    return values.empty() ? "" : values.front();
}

} // namespace Tests
