/*
 * Wraps a parsed version message together with the entity tag it came with. The content comes from
 * a response or a file, and is only read afterwards, so copies can share it. The queries turn the
 * message's map of languages into plain lists of file names.
 */
#include "framework/locale/files/LocalizationVersionFile.h"

#include "framework/locale/files/Messages.h"

#include "BR/Rpc/Locale/LocalizationVersion.pb.h"

namespace Brindle::Locale {

LocalizationVersionFile LocalizationVersionFile::CreateFromHttp(const Network::HttpResponse& response) {
    return {ParseBody<Data>(response), Etag::Parse(response)};
}

LocalizationVersionFile LocalizationVersionFile::LoadFromFile(const std::string& filePath, std::optional<Etag> etag) {
    // The tag is passed in because the version file itself doesn't hold it.
    return {ReadMessage<Data>(filePath, "Localization version file not found at " + filePath), std::move(etag)};
}

// `content` must not be null: the queries read through it without a check.
LocalizationVersionFile::LocalizationVersionFile(std::shared_ptr<const Data> content, std::optional<Etag> etag)
    : _content(std::move(content)), _etag(std::move(etag)) {}

bool LocalizationVersionFile::HasLanguage(const std::string& language) const {
    return _content->languages().contains(language);
}

std::vector<std::string> LocalizationVersionFile::GetLanguageDataFilesForLanguage(const std::string& language) const {
    const auto found = _content->languages().find(language);
    // An unknown language and one without files both give an empty list; `HasLanguage` tells them
    // apart.
    if (found == _content->languages().end())
        return {};
    return {found->second.files().begin(), found->second.files().end()};
}

std::vector<std::string> LocalizationVersionFile::GetLanguageDataFiles() const {
    std::vector<std::string> all;
    // Languages come in the map's unspecified order, with the files of each in their listed order.
    // A file that two languages list is there twice.
    for (const auto& [language, data] : _content->languages())
        all.insert(all.end(), data.files().begin(), data.files().end());
    return all;
}

std::int64_t LocalizationVersionFile::GetTimestamp() const { return _content->last_update(); }

} // namespace Brindle::Locale
