#pragma once

// What is wrong with a file, each with its line. Reading goes on after a fault, so one look shows all of them.

#include <exception>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Faults {
public:
    /// `file` lies in the packaged folder.
    explicit Faults(const std::string& file);

    void Add(int line, std::string message);
    /// Runs `action`; an error becomes a fault of the line.
    template <class Action>
    void Collect(int line, Action&& action) {
        try {
            action();
        } catch (const std::exception& error) {
            Add(line, error.what());
        }
    }

    bool IsEmpty() const { return _faults.empty(); }
    /// Writes them to the console in line order: "assets/popups/offer.template:12: message".
    void Log() const;

private:
    std::string _file;
    std::multimap<int, std::string> _faults; // by line
};

/// "; did you mean 'color'?" when a known name comes near; else empty.
std::string DidYouMean(std::string_view name, const std::vector<std::string>& known);

/// The same, or a list of what is known when nothing comes near.
std::string NearestOf(std::string_view name, const std::vector<std::string>& known);

} // namespace Engine
