#pragma once

// The tables of the built-in configuration, and how the game reads them: which keys nobody asks for, which texts mean
// nothing to their reader, and on which line each of them stands.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/utils/IReadFollower.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <set>
#include <unordered_map>

/// What is wrong, each with its place: "assets/store/config/store.json:12: there is no text 'offer'".
class ContentFaults {
public:
    /// Without a place it speaks of what stands in for a broken piece, and was told when that was built.
    void Add(const std::string& place, const std::string& fault);
    /// Of a text or picture, or whatever kind of thing the place names.
    void AddMissing(const std::string& place, const std::string& kind, const std::string& name);
    /// For what the game refuses its whole configuration.
    void AddRefusal(const std::string& place, std::string_view reason);
    /// Whether an error only follows from what was told: it has the same place, or names what is missing.
    bool Explain(const std::string& place, std::string_view error) const;
    /// Whether a key was told that should be this one.
    bool HaveMisspelt(const std::string& key) const;
    const std::set<std::string>& All() const { return _all; }

private:
    std::set<std::string> _all;
    std::set<std::string> _missing;
};

class TableReadings final : public Brindle::IReadFollower {
public:
    using Attr = Brindle::Attr;
    using AttrDic = Brindle::AttrDic;
    using ReadFile = std::function<std::string(const std::filesystem::path& file)>;

    TableReadings(ContentFaults& faults, const ReadFile& readFile);

    /// As the build merges the features' pieces. What the last build had stands in for a piece that can't be read.
    const AttrDic& Data() const { return _data; }
    /// A file of its own, whose data have places from then on. Nothing when it can't be read, which is told.
    std::optional<Attr> Read(const std::string& file, const std::string& text);
    /// Of the data, or a copy of it; empty for other data.
    std::string PlaceOf(const Attr& data) const;

    /// Starts the game without a window or a player, lets it read all, and reports what it says. Then `readMore` reads
    /// what the game reads only later.
    void LetGameRead(const std::function<void()>& readMore);

    using Unread =
        std::function<void(const Attr& row, const std::string& key, const std::vector<std::string>& missing)>;
    /// With the keys that were asked for beside them, and not found. Says nothing when a fault has ended the reading.
    void ForEachUnread(const Unread& action) const {
        if (_isReadToTheEnd)
            ForEachUnreadIn(_data, {}, action);
    }
    /// One that comes near to a missing one. What the row lacks only follows from that.
    bool HasMisspeltKey(const Attr& row) const { return _misspelt.contains(SourceOf(row)); }

    void OnAsked(const Attr& dictionary, std::string_view key) override;
    void OnWalked(const Attr& container) override;
    void OnCopied(const Attr& from, const Attr& to) override;
    void OnMisread(std::string_view text, std::string_view wanted) override;
    void OnUnknownName(std::string_view name, const std::vector<std::string>& known) override;
    void OnRefused(const Attr& data, std::string_view reason) override;

private:
    struct Place {
        std::string File;
        int Line = 0;
    };
    struct Error {
        std::string Place, Text;
        Attr Row; // that was being read
    };

    void Merge(AttrDic whole, const AttrDic& piece);
    const void* SourceOf(const Attr& data) const;
    void Note(const std::string& key, const Attr& value);
    std::string PlaceOfText(std::string_view text) const;
    /// An error speaks of what it names, else of what was read last.
    std::string PlaceOfError(std::string_view text) const;
    void NoteError(std::string_view text);
    /// What the game logs often only follows from a slip that was told.
    void TellErrors();
    bool IsFollowing() const;
    /// `known` are the keys that other rows of the same list were asked for.
    void ForEachUnreadIn(const Attr& data, const std::set<std::string>& known, const Unread& action) const;
    const std::set<std::string>& AskedOf(const Attr& data) const;

    ContentFaults& _faults;
    bool _isListening = false;
    bool _isReadToTheEnd = false;
    AttrDic _data;
    std::unordered_map<const void*, Place> _places;
    std::unordered_map<const void*, const void*> _sources; // of copies
    std::unordered_map<const void*, std::set<std::string>> _asked;
    std::set<const void*> _walked;
    std::unordered_map<std::string, Attr> _texts; // keys and values, each where it was read last
    Attr _current, _currentRow;
    std::vector<Error> _errors;
    std::set<const void*> _misspelt; // rows with a misspelt key
    std::set<std::string, std::less<>> _unknownNames;
    std::vector<Attr> _kept; // so that no other data gets their address
};
