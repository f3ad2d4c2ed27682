#pragma once

#include "framework/locale/files/Etag.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace br::protobuf::locale {
class VersionFileData;
}

namespace Brindle::Locale {

/// Lists which files make up each language.
class LocalizationVersionFile {
public:
    using Data = br::protobuf::locale::VersionFileData;

    static constexpr const char* VersionFileName = "version.pb.bin";

    // Raise an `InvalidDataException` for damaged content, and a `FileNotFoundException`.
    static LocalizationVersionFile CreateFromHttp(const Network::HttpResponse& response);
    static LocalizationVersionFile LoadFromFile(const std::string& filePath, std::optional<Etag> etag);

    LocalizationVersionFile(std::shared_ptr<const Data> content, std::optional<Etag> etag);

    const Data& Content() const { return *_content; }
    const std::optional<Etag>& GetEtag() const { return _etag; }

    /// Its list of files may be empty.
    bool HasLanguage(const std::string& language) const;
    /// In the order in which they are loaded; empty when the language isn't there.
    std::vector<std::string> GetLanguageDataFilesForLanguage(const std::string& language) const;
    /// Of all languages.
    std::vector<std::string> GetLanguageDataFiles() const;
    /// A newer version has a larger one.
    std::int64_t GetTimestamp() const;

private:
    std::shared_ptr<const Data> _content;
    std::optional<Etag> _etag;
};

} // namespace Brindle::Locale
