#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace Tests {

/// A new, empty folder, which goes with all that was put into it.
class TemporaryFolder {
public:
    TemporaryFolder() { mkdtemp(_path.data()); }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(_path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;

    const std::string& Path() const { return _path; }
    std::string operator/(const std::string& name) const { return _path + "/" + name; }

private:
    std::string _path = std::filesystem::temp_directory_path() / "lexmoor-XXXXXX";
};

} // namespace Tests
