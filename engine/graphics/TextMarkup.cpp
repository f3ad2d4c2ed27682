/*
 * Turns text with tags into plain text, a list of parts with one look each, and the links.
 * `Reader` walks the source once: it adds what stands before a bracket, lets `ReadTag` cut out the
 * tag and `Apply` change the current look, which the next `Add` compares with that of the last
 * part. Each opening tag saves the look before it in `_opened`, and its end takes one field back
 * from there. What was left open or not understood remains for `FaultOfTags`, so that is asked
 * after `Read`.
 */
#include "engine/graphics/TextMarkup.h"

#include "engine/base/ColorText.h"
#include "engine/base/Enum.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <map>
#include <utility>

namespace Engine {
namespace {

/// Texts also come from servers, and letters larger than this take seconds to draw.
constexpr float kLargestSize = 400;

struct Tag {
    std::string name; // in small letters; closing ones start with a slash
    // Points into the source text, which has to outlive the tag.
    std::string_view value;
    size_t length;
};

std::string InSmallLetters(std::string_view text) {
    std::string small(text);
    // Goes through unsigned char, since `tolower` is undefined for the negative values that bytes
    // beyond ASCII can have.
    std::transform(small.begin(), small.end(), small.begin(),
                   [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    return small;
}

/// The tag that `text` starts with; none when the bracket stands for itself.
std::optional<Tag> ReadTag(std::string_view text) {
    // Another "<" before the ">" means that this bracket is plain: in "1 < 2 <b>" only the second
    // one starts a tag.
    const size_t end = text.find_first_of("<>", 1);
    if (end == std::string_view::npos || text[end] != '>')
        return std::nullopt;
    const std::string_view inside = text.substr(1, end - 1);
    // Without "=" the name is all there is and the value stays empty; `color="red"` gives color
    // and red, without the quotes.
    const size_t equals = std::min(inside.find('='), inside.size());
    std::string_view value = inside.substr(std::min(equals + 1, inside.size()));
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);
    return Tag{InSmallLetters(inside.substr(0, equals)), value, end + 1};
}

// Each instance has the same signature, so the table below can hold them as plain function
// pointers.
template <auto Field>
void Restore(LetterLook& look, const LetterLook& before) {
    look.*Field = before.*Field;
}

struct TagEnd {
    std::string_view name;
    void (*restore)(LetterLook& look, const LetterLook& before);
};

// An end that is not listed here, such as `</alpha>`, counts as no tag and shows as it stands.
constexpr TagEnd kEnds[] = {
    {"b", Restore<&LetterLook::isBold>},        {"i", Restore<&LetterLook::isItalic>},
    {"u", Restore<&LetterLook::underline>},     {"s", Restore<&LetterLook::strike>},
    {"color", Restore<&LetterLook::color>},     {"size", Restore<&LetterLook::size>},
    {"align", Restore<&LetterLook::alignment>}, {"link", Restore<&LetterLook::link>},
};

LetterLook LookOf(const TextStyle& style) {
    LetterLook look;
    look.color = style.color;
    look.size = style.size;
    look.isBold = style.isBold;
    look.isItalic = style.isItalic;
    return look;
}

/// Follows the tags from the start of a text to its end.
class Reader {
public:
    explicit Reader(const TextStyle& style) : _style(style), _ownLook(LookOf(style)), _look(_ownLook) {}

    MarkedText Read(std::string_view source) {
        while (!source.empty()) {
            // `_isPlain` serves as the position to search from: after a bracket that opens no tag
            // it is 1, so that bracket goes out as text instead of being found again without end.
            // "1<2" is added as "1" and then "<2".
            const size_t length = _style.hasTags ? std::min(source.find('<', _isPlain), source.size()) : source.size();
            Add(source.substr(0, length));
            source.remove_prefix(length);
            const auto tag = source.empty() ? std::nullopt : ReadTag(source);
            _isPlain = !tag || !Apply(*tag);
            if (!_isPlain)
                source.remove_prefix(tag->length);
            else if (tag && _unread.empty())
                _unread = source.substr(0, tag->length);
        }
        // Even an empty text gets one part, so that the index from `PartAt` is valid.
        if (_result.parts.empty())
            _result.parts.push_back({0, _look});
        return std::move(_result);
    }

    /// Of what was read.
    std::string FaultOfTags() const {
        if (!_unread.empty())
            return "shows its " + std::string(_unread) + " as it stands";
        // Closed tags leave empty lists behind, which don't count. The map is sorted, so of
        // several open tags the first by name is told, not the first in the text.
        const auto tag = std::ranges::find_if(_opened, [](const auto& entry) { return !entry.second.empty(); });
        return tag == _opened.end() ? "" : "doesn't close its <" + tag->first + ">";
    }

private:
    void Add(std::string_view text) {
        if (text.empty())
            return;
        // Tags that change nothing in the end, as in "a<b></b>c", start no new part.
        if (_result.parts.empty() || _result.parts.back().look != _look)
            _result.parts.push_back({_result.text.size(), _look});
        _result.text += text;
    }

    /// Remembers the look and changes one thing in it.
    template <class T, class V>
    bool Open(std::string_view name, T LetterLook::* field, V value) {
        // Saved before the change, as `ApplyEnd` takes the old value from this entry.
        _opened[std::string(name)].push_back(_look);
        _look.*field = std::move(value);
        return true;
    }

    bool Apply(const Tag& tag) {
        const std::string_view name = tag.name;
        if (name == "br" || name == "lt") {
            Add(name == "br" ? "\n" : "<");
            return true;
        }
        return name.starts_with('/') ? ApplyEnd(name.substr(1)) : ApplyStart(name, tag.value);
    }

    // False means an unknown tag or a value that can't be read; the look is then unchanged and the
    // tag is shown as text.
    bool ApplyStart(std::string_view name, std::string_view value) {
        if (name == "b")
            return Open(name, &LetterLook::isBold, true);
        if (name == "i")
            return Open(name, &LetterLook::isItalic, true);
        if (name == "u") // the line keeps the colour from before it, whatever its letters get
            return Open(name, &LetterLook::underline, _look.color);
        if (name == "s")
            return Open(name, &LetterLook::strike, _look.color);
        if (name == "color") {
            const auto color = ParseColor(value);
            return color && Open(name, &LetterLook::color, *color);
        }
        if (name == "alpha") {
            // "#80" is read as "#00000080", of which only the alpha is used. Nothing is saved in
            // `_opened`, so an alpha never counts as left open.
            const auto alpha = value.size() == 3 ? ParseColor("#000000" + std::string(value.substr(1))) : std::nullopt;
            if (alpha)
                _look.color.a = alpha->a;
            return alpha.has_value();
        }
        if (name == "size") {
            const auto size = ReadSize(value);
            return size && Open(name, &LetterLook::size, *size);
        }
        if (name == "align") {
            const auto alignment = ReadAlignment(value);
            return alignment && Open(name, &LetterLook::alignment, alignment);
        }
        if (name == "link") {
            _result.links.emplace_back(value);
            return Open(name, &LetterLook::link, static_cast<int>(_result.links.size()) - 1);
        }
        return false;
    }

    /// Gives back what the last such tag changed. An end without a start returns to the text's own look: so `</color>`
    /// also ends an `<alpha>`.
    bool ApplyEnd(std::string_view name) {
        // Only the one field goes back, so tags may overlap: after `<b><i></b>` the letters are
        // still italic.
        const auto restore =
            std::find_if(std::begin(kEnds), std::end(kEnds), [name](const TagEnd& end) { return end.name == name; });
        if (restore == std::end(kEnds))
            return false;
        auto& opened = _opened[std::string(name)];
        restore->restore(_look, opened.empty() ? _ownLook : opened.back());
        if (!opened.empty())
            opened.pop_back();
        return true;
    }

    // Percentages refer to the style's size, not to a tag around this one: with a style of 40,
    // "150%" gives 60, "50" gives 50 and "900" is cut to 400. A style that is itself larger than
    // 400 raises the limit to its own size.
    std::optional<float> ReadSize(std::string_view value) const {
        float size = 0;
        const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), size);
        const std::string_view rest = value.substr(static_cast<size_t>(end - value.data()));
        // `from_chars` also accepts "inf" and "nan", hence the test for finite numbers.
        if (error != std::errc() || !std::isfinite(size) || size <= 0 || (!rest.empty() && rest != "%"))
            return std::nullopt;
        return std::min(rest.empty() ? size : _style.size * size / 100, std::max(kLargestSize, _style.size));
    }

    static std::optional<HorizontalAlignment> ReadAlignment(std::string_view value) {
        const std::string wanted = InSmallLetters(value);
        for (const auto& entry : EnumEntries<HorizontalAlignment>())
            if (InSmallLetters(entry.name) == wanted)
                return entry.value;
        return std::nullopt;
    }

    // Only a reference, so the style must live as long as the reader.
    const TextStyle& _style;
    const LetterLook _ownLook;
    LetterLook _look;
    std::map<std::string, std::vector<LetterLook>> _opened; // the looks before each tag that has not ended
    bool _isPlain = false;                                  // the next character is a bracket that opens no tag
    std::string_view _unread;                               // the first that looks like a tag, but is none
    MarkedText _result;
};

} // namespace

std::string EscapeMarkup(std::string_view text) {
    std::string escaped;
    // Replacing "<" is enough, since a ">" without one before it is plain text to `ReadTag`.
    for (const char letter : text)
        escaped += letter == '<' ? std::string_view("<lt>") : std::string_view(&letter, 1);
    return escaped;
}

std::string FaultOfTags(std::string_view text) {
    const TextStyle style;
    Reader reader(style);
    reader.Read(text);
    return reader.FaultOfTags();
}

MarkedText MarkedText::Read(std::string_view source, const TextStyle& style) { return Reader(style).Read(source); }

size_t MarkedText::PartAt(size_t byte) const {
    // Finds the first part that starts behind the byte; the one before it holds the byte. With
    // starts 0, 5 and 9, byte 5 gives index 1.
    const auto after = std::upper_bound(parts.begin(), parts.end(), byte,
                                        [](size_t position, const TextPart& part) { return position < part.start; });
    return static_cast<size_t>(std::max<std::ptrdiff_t>(after - parts.begin(), 1) - 1);
}

} // namespace Engine
