/*
 * Joins the game's JSON pieces into one tree, remembering the file and line of its data, then lets
 * the real game parse that tree and watches what it asks for. The constructor reads and merges;
 * LetGameRead must run before questions about what was asked have answers. The On... hooks record
 * keys, walks, copies and complaints. Pieces of data are known by the address of their node, so
 * places, copies and asked keys all hang on Identity and SourceOf. Errors are collected during the
 * run and told at its end, leaving out those that another fault already accounts for.
 */
#include "tools/content/check/TableReadings.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerParser.h"
#include "game/model/utils/Documents.h"
#include "tools/content/pack/JsonFaults.h"

#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Service.h"
#include "framework/dependency/Services.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/assets/SceneLoader.h"
#include "engine/assets/language/Faults.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"
#include "engine/host/GameLoop.h"

using namespace Lexmoor;
namespace fs = std::filesystem;

namespace {

/// The same for all handles of one piece of data.
struct Identity : Attr {
    // A member pointer named through a derived type still applies to a plain Attr, so this reaches
    // a Node that only derived types may name.
    static const void* Of(const Attr& data) { return (data.*&Identity::Node)(); }
};

/// Goes through a file's text beside the data that was read from it.
class LineFinder {
public:
    using Found = std::function<void(const Attr& data, int line)>;

    LineFinder(std::string_view text, Found found) : _text(text), _found(std::move(found)) {}

    void Follow(const Attr& data) {
        SkipBlanks();
        _found(data, _line);
        if (data.IsValue())
            return SkipValue();
        _at = std::min(_at + 1, _text.size());
        if (data.IsDic())
            for (const auto& [key, value] : data.AsDic()) {
                SkipBlanks();
                SkipValue();
                Follow(value);
            }
        else
            for (const Attr& item : data.AsList())
                Follow(item);
        SkipBlanks();
        // Steps over the closing bracket. Positions are held within the text, since substr throws
        // for one beyond its end.
        _at = std::min(_at + 1, _text.size());
    }

private:
    void SkipBlanks() {
        // Commas and colons count as blanks, so the next character always starts a key or value or
        // is a bracket.
        const size_t end = std::min(_text.find_first_not_of(" \t\r\n,:", _at), _text.size());
        _line += static_cast<int>(std::count(_text.begin() + _at, _text.begin() + end, '\n'));
        _at = end;
    }
    void SkipValue() {
        if (!_text.substr(_at).starts_with('"')) {
            _at = std::min(_text.find_first_of(" \t\r\n,]}", _at), _text.size());
            return;
        }
        // A backslash moves on by one more, so an escaped quote doesn't end the string. A
        // backslash at the very end can thus step past the text, which the line after the loop
        // puts right.
        for (++_at; _at < _text.size() && _text[_at] != '"'; ++_at)
            _at += _text[_at] == '\\';
        _at = std::min(_at + 1, _text.size());
    }

    std::string_view _text;
    Found _found;
    size_t _at = 0;
    int _line = 1;
};

/// Only what the other doesn't have.
void FillUp(AttrDic whole, const AttrDic& earlier) {
    for (const auto& [key, value] : earlier)
        if (!whole.ContainsKey(key))
            whole.Set(key, value);
        else if (whole[key].IsDic() && value.IsDic())
            FillUp(whole[key].AsDic(), value.AsDic());
}

/// The keys of such a dictionary are most often ids.
bool HasOnlyTables(const AttrDic& dictionary) {
    return std::ranges::none_of(dictionary, [](const auto& entry) { return entry.Node.IsValue(); });
}

/// For what services write.
class PlayerFolder {
public:
    PlayerFolder() {
        // mkdtemp writes the final name over the X's in place, so it needs a buffer that can be
        // changed.
        std::string path = fs::temp_directory_path() / "lexmoor-check-XXXXXX";
        Application::Current().persistentFolder = ::mkdtemp(path.data());
    }
    ~PlayerFolder() {
        // With an error code, a failing removal doesn't throw out of the destructor.
        std::error_code ignored;
        fs::remove_all(Application::Current().persistentFolder, ignored);
    }
    PlayerFolder(const PlayerFolder&) = delete;
};

} // namespace

// A fault without a place is dropped. That is how data that came from none of the pieces stays out
// of the results.
void ContentFaults::Add(const std::string& place, const std::string& fault) {
    if (!place.empty())
        _all.insert(place + ": " + fault);
}

void ContentFaults::AddMissing(const std::string& place, const std::string& kind, const std::string& name) {
    Add(place, "there is no " + kind + " '" + name + "'");
    if (name.size() > 3) // shorter ones stand in many words
        _missing.insert(name);
}

void ContentFaults::AddRefusal(const std::string& place, std::string_view reason) {
    Add(place, "the game won't open: " + std::string(reason));
}

bool ContentFaults::Explain(const std::string& place, std::string_view error) const {
    const auto next = _all.lower_bound(place + ": ");
    return (next != _all.end() && next->starts_with(place + ": ")) ||
           std::ranges::any_of(_missing, [&](const std::string& name) { return error.find(name) != error.npos; });
}

bool ContentFaults::HaveMisspelt(const std::string& key) const {
    const std::string hint = "did you mean '" + key + "'?";
    return std::ranges::any_of(_all, [&](const std::string& fault) { return fault.ends_with(hint); });
}

TableReadings::TableReadings(ContentFaults& faults, const ReadFile& readFile) : _faults(faults) {
    const fs::path& assets = Application::Current().packagedFolder;
    // Sorted, so it doesn't depend on the order of the folder listing which of two pieces counts
    // as the first.
    std::set<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(assets))
        if (entry.path().extension() == ".json" && entry.path().parent_path().filename() == "config")
            files.insert(entry.path());
    bool areAllRead = true;
    for (const fs::path& file : files)
        if (const auto piece = Read(file, readFile(file))) {
            for (const auto& [part, tables] : piece->AsDic())
                if (part != "config" && part != "user")
                    _faults.Add(PlaceOf(tables), "a piece holds \"config\", \"user\" or both");
            Merge(_data, piece->AsDic());
        } else {
            areAllRead = false;
        }
    // When a piece can't be read, its tables come from the packed game.json, so the game can still
    // go through the rest. This data has no places, and what was read from the pieces goes first.
    if (!areAllRead)
        FillUp(_data, Documents::FromJson(ReadWholeFile(assets / "game.json").value_or("{}")).AsDic());
}

std::optional<Attr> TableReadings::Read(const std::string& file, const std::string& text) {
    const std::vector<JsonFault> slips = FindJsonFaults(text);
    for (const JsonFault& slip : slips)
        _faults.Add(file + ":" + std::to_string(slip.Line), slip.Text);
    if (!slips.empty())
        return std::nullopt;
    const Attr data = Documents::FromJson(text);
    LineFinder(text, [&](const Attr& each, int line) {
        if (!each.IsNullOrEmpty())
            _places[Identity::Of(each)] = {file, line};
    }).Follow(data);
    // Places are looked up by address, so the data is held on to; another node at a freed address
    // would get the wrong place.
    _kept.push_back(data);
    return data;
}

// The first piece to set a key keeps it, and the later one gets the fault. Null or empty values
// have no place of their own, so the dictionary around them stands in.
void TableReadings::Merge(AttrDic whole, const AttrDic& piece) {
    for (const auto& [key, value] : piece)
        if (!whole.ContainsKey(key))
            whole.Set(key, value);
        else if (whole[key].IsDic() && value.IsDic())
            Merge(whole[key].AsDic(), value.AsDic());
        else
            _faults.Add(PlaceOf(value.IsNullOrEmpty() ? piece : value),
                        "'" + std::string(key) + "' stands in " + PlaceOf(whole[key]) + ", too");
}

// Leads from a copy to the data it was made from. One step is enough, since OnCopied stores the
// source's own source.
const void* TableReadings::SourceOf(const Attr& data) const {
    const auto source = _sources.find(Identity::Of(data));
    return source == _sources.end() ? Identity::Of(data) : source->second;
}

std::string TableReadings::PlaceOf(const Attr& data) const {
    const auto place = _places.find(SourceOf(data));
    return place == _places.end() ? "" : place->second.File + ":" + std::to_string(place->second.Line);
}

// Gives the place where this text was last met as a key or value, as Note overwrites earlier ones.
std::string TableReadings::PlaceOfText(std::string_view text) const {
    const auto read = _texts.find(std::string(text));
    return read == _texts.end() ? "" : PlaceOf(read->second);
}

// The game reads everything twice: the first pass goes unheard and may fail, the second is
// followed. The folder is declared first, so it outlives the clock and the loop.
void TableReadings::LetGameRead(const std::function<void()>& readMore) {
    const PlayerFolder folder;
    const ManualClock clock;
    GameLoop loop;
    Console::Hide([](std::string_view) { return true; });
    SceneLoader::Load(0);
    while (!FindService<GameParser>())
        loop.Frame(1.0 / 60);
    // Tells a refusal from an ordinary error: what is thrown before both parsers are done means
    // the data won't open, what comes later is noted like a console error.
    bool isAccepted = false;
    const auto read = [&] {
        isAccepted = false;
        Service<GameParser>().Parse(_data);
        Service<PlayerParser>().Parse(_data["user"].AsDic());
        isAccepted = true;
        Service<GameModel>().Init();
        Service<AppEvents::IAppEventsInternal>().TriggerGameWasLoaded();
    };
    Current = this;
    try {
        read(); // the names of resources are known from then on
    } catch (const std::exception&) {
    }
    {
        const Subscription errors = Console::Listen([&](std::string_view text, std::string_view, Console::Kind kind) {
            if (kind != Console::Kind::Log && MainThread::IsCurrent())
                NoteError(text);
        });
        _isListening = true;
        try {
            read();
            readMore();
            _isReadToTheEnd = true;
        } catch (const std::exception& error) {
            if (isAccepted)
                NoteError(error.what());
            else
                _faults.AddRefusal(PlaceOfError(error.what()), error.what());
        }
        _isListening = false;
    }
    Current = nullptr;
    // Only now are all asked keys known, which is what shows a key to be misspelt.
    TellErrors();
    const ProgramEnd end;
    Dependency::Services::Instance()->Clear();
    loop.EndFrame();
    Console::Hide(nullptr);
}

// Returns a reference, also for data nobody asked, so begin and end from two calls belong to the
// same set.
const std::set<std::string>& TableReadings::AskedOf(const Attr& data) const {
    static const std::set<std::string> kNone;
    const auto found = _asked.find(SourceOf(data));
    return found == _asked.end() ? kNone : found->second;
}

void TableReadings::ForEachUnreadIn(const Attr& data, const std::set<std::string>& known, const Unread& action) const {
    if (data.IsList()) {
        std::set<std::string> ofRows;
        // Rows of a list share what was asked: if only the first row was asked for "price", the
        // second row's "price" isn't unread either.
        for (const Attr& row : data.AsList())
            ofRows.insert(AskedOf(row).begin(), AskedOf(row).end());
        for (const Attr& row : data.AsList())
            ForEachUnreadIn(row, ofRows, action);
    }
    if (!data.IsDic())
        return;
    const AttrDic dictionary = data.AsDic();
    const std::set<std::string>& asked = AskedOf(data);
    // Keys that were asked for but aren't there are candidates for what an unread key was meant to
    // be, such as "price" for "prise".
    std::vector<std::string> missing;
    std::ranges::copy_if(asked, std::back_inserter(missing),
                         [&](const std::string& key) { return !dictionary.ContainsKey(key); });
    for (const auto& [key, value] : dictionary) {
        const bool isRead = _walked.contains(SourceOf(data)) || asked.contains(key) || known.contains(key);
        // A dictionary that was asked for nothing and holds only tables is passed over, as its
        // keys are likely ids; its tables are still gone into.
        if (!isRead && (!asked.empty() || !HasOnlyTables(dictionary)))
            action(data, key, missing);
        ForEachUnreadIn(value, {}, action);
    }
}

void TableReadings::OnAsked(const Attr& dictionary, std::string_view key) {
    if (!IsFollowing())
        return;
    // Noted even if the dictionary lacks the key, which is how the missing ones are found later.
    _asked[SourceOf(dictionary)].emplace(key);
    if (_places.contains(SourceOf(dictionary)))
        _currentRow = dictionary;
    // Without a current reader, the lookup below doesn't come back into this hook.
    Current = nullptr;
    Note(std::string(key), dictionary.AsDic()[key]);
    Current = this;
}

void TableReadings::OnWalked(const Attr& container) {
    if (!IsFollowing())
        return;
    Current = nullptr;
    _walked.insert(SourceOf(container));
    if (container.IsList())
        for (const Attr& item : container.AsList())
            Note("", item);
    else
        for (const auto& [key, value] : container.AsDic())
            Note(key, value);
    Current = this;
}

// Data without a place is ignored, so the current value stays the last one that can be pointed to.
void TableReadings::Note(const std::string& key, const Attr& value) {
    if (!_places.contains(SourceOf(value)))
        return;
    _current = _texts[key] = value;
    if (value.IsValue())
        _texts[value.ToString()] = value;
}

void TableReadings::OnCopied(const Attr& from, const Attr& to) {
    if (!IsFollowing() || from.IsNullOrEmpty())
        return;
    _sources[Identity::Of(to)] = SourceOf(from);
    _kept.push_back(to);
}

void TableReadings::OnMisread(std::string_view text, std::string_view wanted) {
    if (!IsFollowing())
        return;
    if (const std::string place = PlaceOfText(text); !place.empty())
        _faults.Add(place, "'" + std::string(text) + "' is no " + std::string(wanted));
}

void TableReadings::OnUnknownName(std::string_view name, const std::vector<std::string>& known) {
    if (!IsFollowing())
        return;
    // What a row is missing for is often named by many.
    if (const std::string place = PlaceOfText(name); !place.empty() && _unknownNames.emplace(name).second)
        _faults.Add(place, "'" + std::string(name) + "' is none of the names that count here" + NearestOf(name, known));
}

void TableReadings::OnRefused(const Attr& data, std::string_view reason) {
    if (!IsFollowing())
        return;
    const std::string place = PlaceOf(data);
    _faults.AddRefusal(place.empty() ? PlaceOf(_current) : place, reason);
}

// Tries each piece between quotes first: "no sound 'bell' here" gives "no sound ", "bell" and "
// here", and the first with a place wins. Then comes the last word, but only if it was read as a
// value and is no number, as numbers say little about where they stand. Otherwise it is the value
// read last, or "assets", so that the error isn't dropped for want of a place.
std::string TableReadings::PlaceOfError(std::string_view text) const {
    for (const std::string_view piece : StringUtils::Split(text, '\''))
        if (const std::string place = piece.empty() ? "" : PlaceOfText(piece); !place.empty())
            return place;
    // Many end with the value that is wrong, without quotes.
    const std::string last(text.substr(text.rfind(' ') + 1));
    const auto read = _texts.find(last);
    const bool isValue = read != _texts.end() && read->second.ToString() == last && !ParseNumber<double>(last);
    const std::string place = PlaceOf(isValue ? read->second : _current);
    return place.empty() ? "assets" : place;
}

void TableReadings::NoteError(std::string_view text) {
    // The place is worked out at once, because the current value and the known texts move on with
    // further reading.
    _errors.push_back({PlaceOfError(text), std::string(text), _currentRow});
}

void TableReadings::TellErrors() {
    ForEachUnread([this](const Attr& row, const std::string& key, const std::vector<std::string>& missing) {
        if (!DidYouMean(key, missing).empty())
            _misspelt.insert(SourceOf(row));
    });
    // An error that is told becomes a fault at its place and so explains later ones there: of
    // several errors at one place, only the first is told.
    for (const auto& [place, text, row] : _errors)
        if (!HasMisspeltKey(row) && !_faults.Explain(place, text))
            _faults.Add(place, text);
}

// Hooks count only in the second pass and on the main thread; the maps they fill have no lock.
bool TableReadings::IsFollowing() const { return _isListening && MainThread::IsCurrent(); }
