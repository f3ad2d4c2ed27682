/*
 * Takes an absolute address apart and joins such parts again. Parse checks the scheme, then cuts
 * off the fragment, the query and the authority in this order, without unescaping anything. User
 * information and port are left out of the result.
 */
#include "framework/core/utils/Uri.h"

#include "framework/core/utils/Unicode.h"

#include <algorithm>

namespace Brindle {
namespace {

bool IsScheme(std::string_view text) {
    // Setting bit 0x20 turns a capital into its small letter: "A" is 0x41 and becomes 0x61.
    const auto isLetter = [](char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
    const auto isSign = [&](char c) {
        return isLetter(c) || (c >= '0' && c <= '9') || c == '+' || c == '-' || c == '.';
    };
    return !text.empty() && isLetter(text[0]) && std::ranges::all_of(text, isSign);
}

/// Removes what follows the sign, and gives it.
std::string_view CutAt(std::string_view& text, char sign) {
    // A missing sign counts as one at the end: the text stays whole and the rest is empty.
    const size_t at = std::min(text.find(sign), text.size());
    const std::string_view rest = text.substr(std::min(at + 1, text.size()));
    text = text.substr(0, at);
    return rest;
}

} // namespace

std::optional<Uri> Uri::Parse(std::string_view text) {
    const size_t colon = std::min(text.find(':'), text.size());
    const bool hasBlanks = std::ranges::any_of(text, [](unsigned char c) { return c <= ' '; });
    // The last test covers both a text without a colon and one that ends with it.
    if (hasBlanks || !IsScheme(text.substr(0, colon)) || colon + 1 >= text.size())
        return std::nullopt;

    Uri uri;
    uri.Scheme = ToLower(text.substr(0, colon));
    text.remove_prefix(colon + 1);
    // The fragment goes first, so that in "a#b?c" the "?" stays part of it.
    uri.Fragment = CutAt(text, '#');
    uri.Query = CutAt(text, '?');
    if (text.starts_with("//")) {
        text.remove_prefix(2);
        const size_t end = std::min(text.find('/'), text.size());
        std::string_view authority = text.substr(0, end);
        authority.remove_prefix(authority.rfind('@') + 1); // nothing without an "@"
        uri.Host = ToLower(authority.substr(0, authority.find(':')));
        uri.Path = end < text.size() ? text.substr(end) : "/";
    } else {
        uri.Path = text;
    }
    return uri;
}

std::string Uri::ToString() const {
    std::string text = Scheme + "://" + Host + Path;
    if (!Query.empty())
        text += "?" + Query;
    if (!Fragment.empty())
        text += "#" + Fragment;
    return text;
}

} // namespace Brindle
