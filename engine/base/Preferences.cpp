/*
 * Keeps keyed values in memory as one JSON object, read from the file at first use and written
 * back as a whole. Reads and changes go through `Loaded`. A change sets a flag and posts `Save`;
 * the first `Save` writes everything, and further ones of the same frame find the flag cleared and
 * do nothing. No lock guards the store, so it belongs to one thread.
 */
#include "engine/base/Preferences.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"

#include <nlohmann/json.hpp>

namespace Engine {
namespace {

struct Store {
    nlohmann::json values = nlohmann::json::object();
    bool isLoaded = false;
    bool isChanged = false;
    bool isUnreadable = false; // the file may hold what we don't know, so it stays as it is
};

std::filesystem::path File() { return Application::Current().persistentFolder / "preferences.json"; }

Store& Loaded() {
    static auto& store = *new Store;
    if (store.isLoaded)
        return store;
    store = {.isLoaded = true};
    std::error_code ignored;
    if (const auto text = ReadWholeFile(File())) {
        // With `false`, broken text gives a discarded value instead of an exception. That is no
        // object, and neither is valid JSON such as a list, so both count as damaged.
        auto values = nlohmann::json::parse(*text, nullptr, false);
        if (values.is_object()) {
            store.values = std::move(values);
        } else {
            // Moved aside so that the next save doesn't replace what might still be rescued.
            std::filesystem::rename(File(), File() += ".damaged", ignored);
            Console::Warning("The preferences are damaged and start anew: " + File().string());
        }
    } else if (std::filesystem::exists(File(), ignored)) {
        store.isUnreadable = true;
        Console::Warning("The preferences can't be read, and changes are not kept: " + File().string());
    }
    return store;
}

void NoteChange() {
    Loaded().isChanged = true;
    MainThread::Post(&Preferences::Save);
}

void Set(const std::string& key, nlohmann::json value) {
    // A missing key is inserted as null, which equals no text or integer, so a new key counts as a
    // change.
    auto& place = Loaded().values[key];
    if (place == value)
        return;
    place = std::move(value);
    NoteChange();
}

} // namespace

bool Preferences::Has(const std::string& key) { return Loaded().values.contains(key); }

std::optional<std::string> Preferences::GetText(const std::string& key) {
    const auto& values = Loaded().values;
    const auto found = values.find(key);
    // A value of another type reads as if the key were missing.
    return found != values.end() && found->is_string() ? std::optional(found->get<std::string>()) : std::nullopt;
}

std::int64_t Preferences::GetInteger(const std::string& key, std::int64_t fallback) {
    const auto& values = Loaded().values;
    const auto found = values.find(key);
    return found != values.end() && found->is_number_integer() ? found->get<std::int64_t>() : fallback;
}

void Preferences::SetText(const std::string& key, std::string value) { Set(key, std::move(value)); }

void Preferences::SetInteger(const std::string& key, std::int64_t value) { Set(key, value); }

void Preferences::Delete(const std::string& key) {
    if (Loaded().values.erase(key) > 0)
        NoteChange();
}

void Preferences::DeleteAll() {
    Loaded().values = nlohmann::json::object();
    NoteChange();
}

void Preferences::Save() {
    auto& store = Loaded();
    if (!store.isChanged || store.isUnreadable)
        return;
    // Bytes that are not valid UTF-8 are written as replacement characters; by default `dump`
    // would throw and nothing would be saved.
    const auto text = store.values.dump(4, ' ', false, nlohmann::json::error_handler_t::replace);
    WriteWholeFile(File(), text);
    // Cleared only after the write: when that throws, the change stays noted and a later `Save`
    // tries again.
    store.isChanged = false;
}

void Preferences::Reload() { Loaded().isLoaded = false; }

} // namespace Engine
