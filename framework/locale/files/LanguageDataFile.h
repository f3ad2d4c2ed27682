#pragma once

#include "framework/locale/files/Etag.h"

#include <memory>
#include <optional>
#include <string>

namespace br::protobuf::locale {
class LanguageFileData;
}

namespace Brindle::Locale {

class Localization;

/// The texts of a part of one language.
class LanguageDataFile {
public:
    using Data = br::protobuf::locale::LanguageFileData;

    // Raise an `InvalidDataException` for damaged content, and a `FileNotFoundException`.
    static LanguageDataFile CreateFromHttp(std::string fileName, const Network::HttpResponse& response);
    static LanguageDataFile LoadFromFile(const std::string& filePath, std::optional<Etag> etag);

    LanguageDataFile(std::string fileName, std::shared_ptr<const Data> content, std::optional<Etag> etag);

    const std::string& FileName() const { return _fileName; }
    const Data& Content() const { return *_content; }
    const std::optional<Etag>& GetEtag() const { return _etag; }

    /// Adds the texts to the table; of equal keys the last one counts.
    void Load(Localization& localization) const;

private:
    std::string _fileName;
    std::shared_ptr<const Data> _content;
    std::optional<Etag> _etag;
};

} // namespace Brindle::Locale
