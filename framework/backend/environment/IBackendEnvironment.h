#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <string>
#include <vector>

namespace Engine {
class FieldVisitor;
}

namespace Brindle::Base {

enum class EnvironmentType { Production, PreProduction, QA, Localization, Development, Localhost };
ENUM_NAMES(EnvironmentType, Production, PreProduction, QA, Localization, Development, Localhost)

} // namespace Brindle::Base

namespace Brindle {
using Base::EnvironmentType;
} // namespace Brindle

namespace Brindle::Backend {

/// One deployment of the backend.
struct Environment {
    static constexpr int DefaultLocalhostPort = 11001;
    static constexpr int DefaultSecurePort = 443;
    static constexpr int DefaultInsecurePort = 80;

    std::string Name = {};
    EnvironmentType Type = EnvironmentType::Production;
    /// A host's name and no more.
    std::string Server = {};
    bool UseTLS = false;
    /// Of a server named on the command line; else 0.
    int NamedPort = 0;
    int NamedHttpPort = 0;

    int Port() const;
    /// Where a server named on the command line serves files, without a "/" at the end; empty for all others.
    std::string FilesUrl() const;

    // For those who edit the settings: false comes with a message.
    static bool ValidateServer(const std::string& server, std::string& errorMessage);
    bool ValidateEnvironmentType(EnvironmentType type, std::string& errorMessage) const;
    bool ValidateTLS(std::string& errorMessage) const;

    void VisitFields(FieldVisitor& fields);
};

/// Knows the names of the environment to use.
class IBackendEnvironmentStorage {
public:
    virtual ~IBackendEnvironmentStorage() = default;

    virtual std::string Default() const = 0;
    /// Empty for the default one.
    virtual std::string Selected() const = 0;
    virtual void SetSelected(const std::string& name) = 0;
};

/// Knows which deployment the program talks to.
class IBackendEnvironment {
public:
    virtual ~IBackendEnvironment() = default;

    virtual const std::vector<Backend::Environment>& Environments() const = 0;
    virtual IBackendEnvironmentStorage& Storage() const = 0;
    virtual Backend::Environment Environment() const = 0;
};

} // namespace Brindle::Backend
