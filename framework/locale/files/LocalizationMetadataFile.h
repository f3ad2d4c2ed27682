#pragma once

#include "framework/locale/files/Etag.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace br::protobuf::locale {
class Metadata;
}

namespace Brindle::Locale {

/// Remembers the entity tags of the files in a cache folder. Changes count once they are saved.
class LocalizationMetadataFile {
public:
    static constexpr const char* MetadataFileName = "metadata.pb.bin";

    /// Raises a `FileNotFoundException`. Of a damaged file only what can be read counts, until the next `Save` replaces
    /// it.
    static LocalizationMetadataFile Load(const std::string& folderPath);
    static LocalizationMetadataFile LoadOrCreate(const std::string& folderPath);

    std::optional<Etag> GetEtag(const std::string& fileName) const;
    /// None removes the file's.
    void SetEtag(const std::string& fileName, const std::optional<Etag>& etag);
    /// The names of files with tags.
    std::vector<std::string> GetFiles() const;
    bool Remove(const std::string& fileName);

    /// Raises an `IoException` when it fails.
    void Save() const;

private:
    using Data = br::protobuf::locale::Metadata;

    explicit LocalizationMetadataFile(std::string filePath);

    std::string _filePath;
    std::shared_ptr<Data> _content;
};

} // namespace Brindle::Locale
