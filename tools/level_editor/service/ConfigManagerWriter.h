#pragma once

// Fetches a language's level table from the configuration manager and sends it back.

#include "tools/level_editor/levels/LevelTable.h"
#include "tools/level_editor/service/ServiceSettings.h"

#include <functional>
#include <memory>

namespace Brindle::Network {
class IHttpClient;
class IHttpConnection;
struct HttpResponse;
} // namespace Brindle::Network

namespace Lexmoor::LevelEditor {

struct LanguageConfig;

class ConfigManagerWriter {
public:
    /// Gets an empty message on success.
    using OnFinish = std::function<void(const std::string& errorMessage)>;

    ConfigManagerWriter(Network::IHttpClient& client, ServiceSettings settings)
        : Settings(std::move(settings)), _client(client) {}
    ~ConfigManagerWriter();

    /// Turns to the language's file and drops the table in memory.
    void SetTable(const LanguageConfig& language);
    bool IsWaiting() const { return _isWaiting; }

    /// Downloads the section into `Result`.
    void GetAllLevelsJsonAsync(OnFinish onFinish);
    /// Takes it from `Result`.
    void ReadTable();
    void SaveLevels(OnFinish onFinish);
    /// The service has this level as it is in memory.
    bool IsSaved(int level) const;

    ServiceSettings Settings;
    std::string Branch = "master";
    std::string Result;
    std::optional<SectionData> Table;
    /// The branch that holds the table as it was last loaded or saved.
    std::string TableBranch;

private:
    Network::HttpRequest SectionRequest() const;
    void Send(const Network::HttpRequest& request, std::function<void(const Network::HttpResponse&)> onAnswer);

    Network::IHttpClient& _client;
    std::string _file;
    std::vector<LevelData> _savedLevels;
    std::shared_ptr<Network::IHttpConnection> _connection;
    bool _isWaiting = false;
};

} // namespace Lexmoor::LevelEditor
