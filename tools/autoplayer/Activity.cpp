/*
 * Collects the activities and expected errors that other files declare as global objects, whose
 * constructors enter them into two shared lists.
 */
#include "tools/autoplayer/Activity.h"

#include <algorithm>

namespace Lexmoor::Autoplay {
namespace {

// Built at the first call, so a global in another file can register whatever the order of
// initialization.
std::vector<const Activity*>& List() {
    static std::vector<const Activity*> list;
    return list;
}

std::vector<std::string>& ExpectedErrors() {
    static std::vector<std::string> texts;
    return texts;
}

} // namespace

Activity::Activity(std::string name, std::function<void(Player&)> action)
    : Name(std::move(name)), Do(std::move(action)) {
    // The list holds the object's address, so an activity must stay where it was built.
    List().insert(std::ranges::upper_bound(List(), Name, {}, &Activity::Name), this);
}

const std::vector<const Activity*>& Activity::All() { return List(); }

ExpectedError::ExpectedError(std::string text) { ExpectedErrors().push_back(std::move(text)); }

bool ExpectedError::Holds(std::string_view error) {
    return std::ranges::any_of(ExpectedErrors(),
                               [&](const std::string& text) { return error.find(text) != error.npos; });
}

} // namespace Lexmoor::Autoplay
