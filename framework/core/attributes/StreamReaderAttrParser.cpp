/*
 * Builds a tree by recursive descent over the tokens of a reader. ParseDocument moves to the first
 * token and demands that nothing follows the element; ParseElement expects the reader to stand on
 * that token already and leaves it on the element's last one. Containers gather their children on
 * two stacks that nested ones share, so each must cut its stack back to where it found it.
 */
#include "framework/core/attributes/StreamReaderAttrParser.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include "engine/base/Exception.h"

#include <span>

namespace Brindle::Attributes {
namespace {

using Json::StreamToken;

AttrValue ReadValue(const StreamReader& reader) {
    switch (reader.Token()) {
    case StreamToken::Int:
    case StreamToken::Long:
    case StreamToken::Double:
    case StreamToken::String:
    case StreamToken::Boolean:
        return std::visit([](const auto& value) { return AttrValue(AttrPayload(value)); }, reader.Value());
    case StreamToken::Null:
        return {};
    // Reached by stray tokens too, such as a property name or the end of an object inside a list.
    default:
        throw InvalidOperationException("Unsupported attr value.");
    }
}

/// Gathers what is in a container before making it, so that each takes just the memory it needs.
class TreeBuilder {
public:
    explicit TreeBuilder(StreamReader& reader) : _reader(reader) {}

    Attr ReadElement() {
        switch (_reader.Token()) {
        case StreamToken::None:
            return {};
        case StreamToken::ObjectStart:
            return ReadObject();
        case StreamToken::ArrayStart:
            return ReadArray();
        default:
            return ReadValue(_reader);
        }
    }

private:
    AttrDic ReadObject() {
        // Marks where this object's entries begin. In {"a":1,"c":{"d":2}} the inner object starts
        // at 1, adds d there and cuts back to 1 before c is added.
        const size_t first = _entries.size();
        for (Next(); _reader.Token() != StreamToken::ObjectEnd; Next()) {
            if (_reader.Token() != StreamToken::PropertyName)
                throw InvalidOperationException("Trying to parse object without property name.");
            // Copied before Next, since the view need not outlive the token it came from.
            std::string key(std::get<std::string_view>(_reader.Value()));
            Next();
            Attr node = ReadElement();
            _entries.push_back({std::move(key), std::move(node)});
        }
        AttrDic dictionary;
        dictionary.Reserve(static_cast<int>(_entries.size() - first));
        for (auto& [key, node] : std::span(_entries).subspan(first))
            dictionary.Set(key, std::move(node));
        _entries.resize(first);
        return dictionary;
    }

    AttrList ReadArray() {
        const size_t first = _items.size();
        for (Next(); _reader.Token() != StreamToken::ArrayEnd; Next()) {
            Attr node = ReadElement();
            _items.push_back(std::move(node));
        }
        const auto begin = std::make_move_iterator(_items.begin() + static_cast<std::ptrdiff_t>(first));
        std::vector<Attr> items(begin, std::make_move_iterator(_items.end()));
        _items.resize(first);
        return AttrList(std::move(items));
    }

    void Next() {
        if (!_reader.Read())
            throw InvalidDataException("The data ends inside an open object or list.");
    }

    StreamReader& _reader;
    /// Of all open containers, one after the other.
    std::vector<AttrEntry> _entries;
    std::vector<Attr> _items;
};

} // namespace

Attr ParseElement(StreamReader& reader) { return TreeBuilder(reader).ReadElement(); }

Attr ParseDocument(StreamReader& reader) {
    try {
        // The result isn't checked: a reader whose token is None gives the empty value, not an
        // error.
        reader.Read();
        Attr tree = ParseElement(reader);
        // Thrown inside the try, so this error gets wrapped like those of the reader.
        if (reader.Read())
            throw SerializationException("not all tokens were read when parsing the element");
        return tree;
    } catch (const std::exception&) {
        throw SerializationException("Error reading data", std::current_exception());
    }
}

} // namespace Brindle::Attributes
