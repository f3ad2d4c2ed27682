/*
 * Wraps one parsed message of texts with its file name and tag, built either from a server
 * response or from a file on disk, and copies its entries into a table. The content is shared and
 * constant, so copying the object doesn't copy the texts.
 */
#include "framework/locale/files/LanguageDataFile.h"

#include "framework/locale/files/Messages.h"
#include "framework/locale/table/Localization.h"

#include "BR/Rpc/Locale/LocalizationLanguageFile.pb.h"

#include <filesystem>

namespace Brindle::Locale {
namespace {

std::string Replace(std::string text, std::string_view mark, char character) {
    for (size_t at = 0; (at = text.find(mark, at)) != std::string::npos; ++at)
        text.replace(at, mark.size(), 1, character);
    return text;
}

} // namespace

LanguageDataFile LanguageDataFile::CreateFromHttp(std::string fileName, const Network::HttpResponse& response) {
    return {std::move(fileName), ParseBody<Data>(response), Etag::Parse(response)};
}

LanguageDataFile LanguageDataFile::LoadFromFile(const std::string& filePath, std::optional<Etag> etag) {
    return {std::filesystem::path(filePath).filename(), ReadMessage<Data>(filePath, filePath), std::move(etag)};
}

LanguageDataFile::LanguageDataFile(std::string fileName, std::shared_ptr<const Data> content, std::optional<Etag> etag)
    : _fileName(std::move(fileName)), _content(std::move(content)), _etag(std::move(etag)) {}

void LanguageDataFile::Load(Localization& localization) const {
    // The message holds line breaks and tabs as a backslash and a letter: the four characters a\nb
    // reach the table as three, with a real line break in the middle.
    for (const auto& entry : _content->entries())
        localization.Set(entry.key(), Replace(Replace(entry.value(), "\\n", '\n'), "\\t", '\t'));
}

} // namespace Brindle::Locale
