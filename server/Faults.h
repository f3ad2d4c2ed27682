#pragma once

// Trouble on demand. "faults.json" in the data folder is read at each request; the first entry that fits counts:
//
//     [{"method": "Login", "times": 2, "error": {"forceUpgradeError": {"title": "Too old"}}},
//      {"method": "Login", "answer": {"genericData": {"message": {"title": "News"}}}, "without": "game_data"},
//      {"method": "Packet", "times": 1, "drop": true},
//      {"method": "Ranking", "odd": 10},
//      {"method": "SignIn", "held": true},
//      {"method": "Packet", "times": 1, "push": {"name": "gift", "data": {"gold": 5}}},
//      {"method": "/bundles/moor", "delay": 2.5, "status": 503},
//      {"method": "/content/production/winter.zip", "rate": 20000, "cut": 50000}]
//
// Without "times" an entry holds for ever. Writing the file anew starts its counts anew.

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace Server {

struct Fault {
    /// A method's name, or the path of an HTTP request.
    std::string Method;
    std::optional<int> Times;
    /// Seconds until the answer leaves.
    double Delay = 0;
    /// It doesn't leave before the file holds no such entry for the method any more.
    bool IsHeld = false;
    /// Answered in place of the work: an `Error` as JSON, or an HTTP status.
    std::string Error;
    int Status = 0;
    /// The work is done, but the caller learns only that the server is unavailable.
    bool Drop = false;
    /// A file leaves at so many bytes a second, and breaks off after so many; 0 for no such limit.
    size_t Rate = 0;
    size_t Cut = 0;
    /// JSON that is merged into the answer, and a field that is taken out of it.
    std::string Answer;
    std::string Without;
    /// Of the fields in an answer, or in what a stream tells, one in so many goes missing or holds an odd value.
    int Odd = 0;
    /// A command for the caller's game.
    std::string PushName;
    std::string PushData;
};

class Faults {
public:
    explicit Faults(std::filesystem::path file) : _file(std::move(file)) {}

    /// A fault that does nothing when there is none.
    Fault Take(const std::string& method);
    bool Holds(const std::string& method);

private:
    void ReadWhenChanged();

    std::filesystem::path _file;
    std::filesystem::file_time_type _written;
    std::string _text;
    std::vector<Fault> _faults;
};

} // namespace Server
