/*
 * Gathers words by regular expression from the templates, the configuration tables and the
 * sources, and takes them away from the names that DescribeClasses lists and from the tables'
 * columns. What is left goes to standard output in four lists. Names are compared as bare words,
 * without regard to where they stand, so a field counts as used as soon as any template holds the
 * same word. AddMatches fills the sets, which must be complete before PrintUnused goes through the
 * description, and that single pass relies on each class standing before its members.
 */
#include "tools/content/check/Unused.h"

#include "framework/core/utils/StringUtils.h"

#include "engine/assets/language/Describe.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <vector>

using namespace Engine;
using Brindle::StringUtils;
namespace fs = std::filesystem;

namespace {

using Words = std::set<std::string, std::less<>>;

// Only the first group of a match is kept, so each pattern needs one. Calls add to `words`, which
// lets several folders share a set.
template <class Wanted>
void AddMatches(Words& words, const fs::path& folder, const std::regex& pattern, const Wanted& isWanted) {
    // The iterator throws if the folder doesn't exist.
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file() || !isWanted(entry.path()))
            continue;
        // The matches point into this string, so it has to be a variable that outlives the loop. A
        // file that can't be read counts as empty.
        const std::string text = ReadWholeFile(entry.path()).value_or("");
        for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match)
            words.insert(match->str(1));
    }
}

void Print(const char* title, const Words& names) {
    std::printf("%s\n", title);
    for (const std::string& name : names)
        std::printf("    %s\n", name.c_str());
}

/// Many classes inherit the same member.
void Print(const char* title, const std::map<std::string, std::vector<std::string>>& ownersOfNames) {
    std::printf("%s\n", title);
    // An entry only comes into being with its first owner, so front() is there. Three owners A, B
    // and C print as "Name of A and 2 more".
    for (const auto& [name, owners] : ownersOfNames)
        std::printf("    %s of %s%s\n", name.c_str(), owners.front().c_str(),
                    owners.size() == 1 ? "" : (" and " + std::to_string(owners.size() - 1) + " more").c_str());
}

} // namespace

void PrintUnused() {
    const fs::path assets = Application::Current().packagedFolder, code = assets.parent_path();
    const auto isTemplate = [](const fs::path& file) {
        return file.extension() == ".template" || file.extension() == ".scene" || file.extension() == ".asset";
    };
    const auto isSource = [](const fs::path& file) { return file.extension() == ".cpp" || file.extension() == ".h"; };
    const auto isTable = [](const fs::path& file) {
        return file.extension() == ".json" && file.parent_path().filename() == "config";
    };

    Words inTemplates, added, texts, columns;
    // Splits at whatever is no letter, digit or underscore: "ui.title-bar" gives ui, title and
    // bar.
    AddMatches(inTemplates, assets, std::regex(R"((\w+))"), isTemplate);
    AddMatches(columns, assets, std::regex(R"re("(\w+)"\s*:)re"), isTable);
    for (const char* folder : {"framework", "game"}) {
        // Not its own registration: `registry.Add<Tile>("Tile")`.
        AddMatches(added, code / folder,
                   std::regex(R"re((?:Add|AddChild|GetOrAdd|Make|make_shared|SceneSingleton)<(\w+)>(?!\("))re"),
                   isSource);
        AddMatches(texts, code / folder, std::regex(R"re("([\w.]+)")re"), isSource);
    }

    // A class stands at the start of a line, its operations and fields below it.
    Words classes;
    std::map<std::string, std::vector<std::string>> operations, fields;
    std::string owner;
    // The lines and contents below are views into this string, so it must stay alive through the
    // loop.
    const std::string described = DescribeClasses();
    for (const std::string_view line : StringUtils::Split(described, '\n')) {
        const std::string_view content = StringUtils::Trim(line);
        // The name ends at the first colon or bracket: "Move(x)" gives "Move". Without either it
        // is the whole content.
        const std::string name(content.substr(0, content.find_first_of(":(")));
        const bool isClass = !line.starts_with(' ');
        if (isClass)
            owner = name;
        // A class that is used leaves here without entering `classes`, and `owner` is already set
        // by then, so its members are still looked at.
        if (name.empty() || inTemplates.contains(name) || (isClass && added.contains(name)))
            continue;
        // Members of an unused class are left out, since the class itself is listed. For the
        // others, a bracket right behind the name marks an operation, and anything else is a
        // field.
        if (isClass)
            classes.insert(name);
        else if (!classes.contains(owner))
            (content.substr(name.size()).starts_with('(') ? operations : fields)[name].push_back(owner);
    }
    std::erase_if(columns, [&](const std::string& column) { return texts.contains(column); });

    Print("Components and data assets:", classes);
    Print("Operations:", operations);
    Print("Fields:", fields);
    Print("Columns:", columns);
}
