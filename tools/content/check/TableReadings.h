#pragma once

// The tables of the built-in configuration, and how the game reads them: which keys nobody asks for, which texts mean
// nothing to their reader, and on which line each of them stands.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/utils/IReadFollower.h"

#include <filesystem>
#include <functional>
#include <set>
#include <unordered_map>

class TableReadings final : public Brindle::IReadFollower {
public:
    using Attr = Brindle::Attr;
    using AttrDic = Brindle::AttrDic;
    /// With the place, "assets/store/config/store.json:12", and what is wrong there.
    using Report = std::function<void(const std::string& place, const std::string& fault)>;
    using ReadFile = std::function<std::string(const std::filesystem::path& file)>;

    TableReadings(Report report, const ReadFile& readFile);

    /// As the build merges the features' pieces.
    const AttrDic& Data() const { return _data; }
    /// Of the data, or a copy of it; empty for other data.
    std::string PlaceOf(const Attr& data) const;

    /// Starts the game without a window or a player, lets it read all, and reports what it says. Then `readMore` reads
    /// what the game reads only later.
    void LetGameRead(const std::function<void()>& readMore);

    using Unread =
        std::function<void(const Attr& value, const std::string& key, const std::vector<std::string>& missing)>;
    /// With the keys that were asked for beside them, and not found. Says nothing when a fault has ended the reading.
    void ForEachUnread(const Unread& action) const {
        if (_isReadToTheEnd)
            ForEachUnreadIn(_data, action);
    }

    void OnAsked(const Attr& dictionary, std::string_view key) override;
    void OnWalked(const Attr& container) override;
    void OnCopied(const Attr& from, const Attr& to) override;
    void OnMisread(std::string_view text, std::string_view wanted) override;
    void OnUnknownName(std::string_view name, const std::vector<std::string>& known) override;

private:
    struct Place {
        std::string File;
        int Line = 0;
    };

    Attr Read(const std::string& file, const std::string& text);
    const void* SourceOf(const Attr& data) const;
    void Note(const std::string& key, const Attr& value);
    std::string PlaceOfText(std::string_view text) const;
    void ForEachUnreadIn(const Attr& data, const Unread& action) const;

    const Report _report;
    bool _isReadToTheEnd = false;
    AttrDic _data;
    std::unordered_map<const void*, Place> _places;
    std::unordered_map<const void*, const void*> _sources; // of copies
    std::unordered_map<const void*, std::set<std::string>> _asked;
    std::set<const void*> _walked;
    std::unordered_map<std::string, Attr> _texts; // keys and values, each where it was read last
    Attr _current;
    std::vector<Attr> _kept; // so that no other data gets their address
};
