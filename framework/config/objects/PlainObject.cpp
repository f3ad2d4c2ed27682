/*
 * Keeps one process-wide table from names to factories, which makes objects by name and finds
 * names by class.
 */
#include "framework/config/objects/PlainObject.h"

namespace Brindle::GameData {

std::map<std::string, std::function<PlainObject()>>& PlainClasses::All() {
    // Never destroyed, so it also works during static initialization and at exit.
    static auto& all = *new std::map<std::string, std::function<PlainObject()>>;
    return all;
}

PlainObject PlainClasses::Make(const std::string& name) {
    const auto found = All().find(name);
    return found == All().end() ? PlainObject() : found->second();
}

std::string PlainClasses::NameOf(const PlainObject& object) {
    // Makes an object of each class just to compare types.
    for (const auto& [name, make] : All())
        if (make().Type() == object.Type())
            return name;
    return {};
}

} // namespace Brindle::GameData
