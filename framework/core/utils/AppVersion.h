#pragma once

#include "framework/Forward.h"

#include <array>
#include <compare>
#include <functional>
#include <string>
#include <string_view>

namespace Brindle {

/// A version of two to four numbers, "1.2" or "1.2.0.4". Compares by its numbers, also with texts: 1.10 comes after
/// "1.9".
class AppVersion {
public:
    /// The zero version, "0.0".
    AppVersion() = default;
    /// Text that is no version gives the zero version.
    explicit AppVersion(std::string_view versionStr);
    /// A negative number gives the zero version.
    AppVersion(int major, int minor, int revision = 0, int build = 0);

    /// Becomes the version of the text. The zero version stays what it is.
    AppVersion& Parse(std::string_view versionStr);

    int Major() const { return _numbers[0]; }
    int Minor() const { return _numbers[1]; }
    int Revision() const { return _numbers[2]; }
    int Build() const { return _numbers[3]; }

    auto operator<=>(const AppVersion& other) const { return _numbers <=> other._numbers; }
    bool operator==(const AppVersion& other) const { return _numbers == other._numbers; }
    auto operator<=>(std::string_view other) const { return *this <=> AppVersion(other); }
    bool operator==(std::string_view other) const { return *this == AppVersion(other); }

    /// As it was given.
    const std::string& ToString() const { return _versionStr; }

private:
    std::array<int, 4> _numbers{};
    std::string _versionStr = "0.0";
};

} // namespace Brindle

template <>
struct std::hash<Brindle::AppVersion> {
    size_t operator()(const Brindle::AppVersion& version) const {
        const auto byte = [](int number, int place) { return (static_cast<unsigned>(number) & 255) << place; };
        return byte(version.Major(), 28) | byte(version.Minor(), 20) | byte(version.Revision(), 12) |
               byte(version.Build(), 0);
    }
};
