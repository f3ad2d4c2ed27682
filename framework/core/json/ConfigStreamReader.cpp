/*
 * Wraps the tokens of a bare document in two outer objects by counting calls. The first four calls
 * open the envelope, the following ones pass the document through, and its end starts the closing
 * braces.
 */
#include "framework/core/json/ConfigStreamReader.h"

namespace Brindle::Json {

bool ConfigStreamReader::Read() {
    ++_count;
    if (_isOver)
        return _count <= 2 ? Deliver(StreamToken::ObjectEnd) : !Deliver(StreamToken::None);
    switch (_count) {
    case 1:
    case 3:
        return Deliver(StreamToken::ObjectStart);
    case 2:
        return Deliver(StreamToken::PropertyName, kGameData);
    case 4:
        return Deliver(StreamToken::PropertyName, kConfig);
    default:
        break;
    }
    if (_document.Read())
        return Deliver(_document.Token(), _document.Value());
    _isOver = true;
    // This brace counts as the first: the next call makes 2 and closes the outer object, later
    // ones give None and false.
    _count = 1;
    return Deliver(StreamToken::ObjectEnd);
}

bool ConfigStreamReader::Deliver(StreamToken token, StreamValue value) {
    _token = token;
    _value = value;
    return true;
}

} // namespace Brindle::Json
