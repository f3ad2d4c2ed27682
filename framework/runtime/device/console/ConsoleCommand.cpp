/*
 * Turns the words after a command's name into option values and runs the command's delegate.
 * SetOptionValues sorts the words into assignments, flags and plain words, and passes each value
 * to SetOptionValue, which looks the option up by name. Options are shared pointers, so a value
 * set here is seen by every command that holds the same option. The values have to be filled
 * before Execute, because the delegate gets only the command and reads them from it.
 */
#include "framework/runtime/device/console/ConsoleCommand.h"

#include <utility>

namespace Brindle::Console {
namespace {

constexpr char kWildcard[] = "*";

/// How many times `part` has to be repeated to give `all`; 0 when it can't.
size_t MatchRepeat(std::string_view all, std::string_view part) {
    // An empty part is refused before the division by its size. "vvv" and "v" give 3, while "vvv"
    // and "vv" give 0.
    if (part.empty() || all.size() % part.size() != 0)
        return 0;
    for (size_t i = 0; i < all.size(); i += part.size())
        if (all.substr(i, part.size()) != part)
            return 0;
    return all.size() / part.size();
}

std::string_view StripDashes(std::string_view word) {
    // Dashes inside the word stay: "--dry-run" gives "dry-run". A word of dashes alone gives an
    // empty view.
    const size_t first = word.find_first_not_of('-');
    return first == std::string_view::npos ? std::string_view()
                                           : word.substr(first, word.find_last_not_of('-') - first + 1);
}

} // namespace

void ConsoleCommand::Execute() {
    if (_delegate)
        _delegate(*this);
}

ConsoleCommand& ConsoleCommand::WithOption(OptionPtr option) {
    _options.push_back(std::move(option));
    return *this;
}

ConsoleCommand& ConsoleCommand::WithOptions(const std::vector<OptionPtr>& options) {
    _options.insert(_options.end(), options.begin(), options.end());
    return *this;
}

ConsoleCommand& ConsoleCommand::WithDescription(std::string text) {
    _description = std::move(text);
    return *this;
}

ConsoleCommand& ConsoleCommand::WithDelegate(Delegate callback) {
    _delegate = std::move(callback);
    return *this;
}

ConsoleCommandOption* ConsoleCommand::operator[](std::string_view name) const {
    for (const OptionPtr& option : _options)
        if (option->HasName(name))
            return option.get();
    return nullptr;
}

void ConsoleCommand::SetOptionValues(const Words& words) {
    _arguments = words;
    // Asked once for all words: either the wildcard collects the plain words or each goes to the
    // option of its position.
    const bool hasWildcard = (*this)[kWildcard] != nullptr;
    std::string rest;
    std::string pendingName;
    int position = 0;
    for (const std::string& word : words) {
        if (word.starts_with('-')) {
            const std::string_view option = StripDashes(word);
            const size_t assignment = option.find('=');
            // A new option drops a name that is still waiting for its word.
            pendingName.clear();
            if (assignment != std::string_view::npos)
                SetOptionValue(option.substr(0, assignment), std::string(option.substr(assignment + 1)));
            else if (!SetOptionValue(option, ""))
                pendingName = option;
        } else if (!pendingName.empty()) {
            // The word goes with the waiting name, so it neither moves the position nor joins the
            // wildcard's text.
            SetOptionValue(std::exchange(pendingName, {}), word);
        } else {
            if (hasWildcard)
                rest.append(rest.empty() ? "" : " ").append(word);
            else
                SetOptionValue(std::to_string(position), word);
            ++position;
        }
    }
    // Set even when no plain word came, so the wildcard then holds an empty text rather than no
    // value.
    if (hasWildcard)
        SetOptionValue(kWildcard, rest);
}

bool ConsoleCommand::SetOptionValue(std::string_view name, const std::string& value) {
    if (ConsoleCommandOption* option = (*this)[name]) {
        option->AddValue(value);
        return true;
    }
    // Only repeats of two or more get here, since a single name was found above. "vvv" adds "3" to
    // the option "v", yet the result stays false.
    if (value.empty())
        for (const OptionPtr& option : _options)
            for (const std::string& shortName : option->Names())
                if (const size_t count = MatchRepeat(name, shortName))
                    option->AddValue(std::to_string(count));
    return false;
}

} // namespace Brindle::Console
