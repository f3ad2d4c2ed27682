/*
 * Builds Java's lists, maps and plain objects from proxies whose methods are lambdas. The lambdas
 * of one list or map share its items through a `shared_ptr`, so each sees what another changed and
 * the items live as long as the methods. The registered constructors ignore their arguments and
 * start empty.
 */
#include "platform/HostClasses.h"

namespace Engine {

JavaObjectPtr MakeJavaObject(std::initializer_list<std::pair<const char*, JavaValue>> getters) {
    auto object = std::make_shared<JavaProxy>();
    for (const auto& [name, value] : getters)
        object->Method(name, [value = value] { return value; });
    return object;
}

JavaObjectPtr MakeJavaList(JavaValue::Array items) {
    const auto shared = std::make_shared<JavaValue::Array>(std::move(items));
    auto list = std::make_shared<JavaProxy>();
    list->Method("size", [shared] { return shared->size(); });
    list->Method("get", [shared](int index) {
        // The sign is checked before the cast, which would turn -1 into a huge number.
        if (index < 0 || static_cast<size_t>(index) >= shared->size())
            throw JavaException("Index out of bounds: " + std::to_string(index));
        return (*shared)[static_cast<size_t>(index)];
    });
    list->Method("add", [shared](const JavaValue& item) {
        shared->push_back(item);
        return true;
    });
    return list;
}

namespace {

/// Keys are texts; they come back in alphabetical order.
JavaObjectPtr MakeJavaMap() {
    const auto entries = std::make_shared<std::map<std::string, JavaValue>>();
    auto map = std::make_shared<JavaProxy>();
    map->Method("size", [entries] { return entries->size(); });
    map->Method("put", [entries](const std::string& key, const JavaValue& value) {
        // `[]` first makes an empty entry for a new key. So the first `put` of a key returns an
        // empty value and the next one returns what the first had stored, as in Java.
        return std::exchange((*entries)[key], value);
    });
    map->Method("get", [entries](const std::string& key) {
        const auto found = entries->find(key);
        return found != entries->end() ? found->second : JavaValue();
    });
    map->Method("keySet", [entries] {
        // A list of the keys as they are now; a later `put` doesn't show in it. Being a list, it
        // can be read by index, which a Java set can't.
        JavaValue::Array keys;
        for (const auto& [key, value] : *entries)
            keys.push_back(key);
        return MakeJavaList(std::move(keys));
    });
    return map;
}

} // namespace

void AddHostCollections(HostRuntime& runtime) {
    runtime.Class("java.util.ArrayList").SetConstructor([](const JavaValue::Array&) { return MakeJavaList({}); });
    runtime.Class("java.util.HashMap").SetConstructor([](const JavaValue::Array&) { return MakeJavaMap(); });
}

} // namespace Engine
