/*
 * Loads one section of a language's file over HTTP, keeps it as a table in memory and puts it
 * back. The order is `SetTable`, `GetAllLevelsJsonAsync`, then `ReadTable` once the download has
 * succeeded, and `SaveLevels` after edits. Both transfers go through `Send`, which lets one
 * request run at a time. A copy of the levels as last read or saved lets `IsSaved` tell which have
 * changed since.
 */
#include "tools/level_editor/service/ConfigManagerWriter.h"

#include "tools/level_editor/words/WordFreqDictionary.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Exception.h"

namespace Lexmoor::LevelEditor {
namespace {

using namespace Network;

constexpr const char* kProduct = "lm";
constexpr const char* kSection = "levels";

/// Empty for the status that was hoped for.
std::string ErrorMessage(const HttpResponse& response, int expectedStatus, std::string_view failurePattern) {
    // Success has one exact status: loading expects 200, saving expects 204, and anything else
    // becomes a message.
    if (response.StatusCode == expectedStatus)
        return "";
    // A status that isn't the expected one but isn't an error either still has to be reported, so
    // it gets a text of its own.
    if (!response.HasError())
        return Format("StatusCode: {0}\nResponse: {1}", StatusName(response.StatusCode), response.Body);
    std::string failure =
        response.HasConnectionError() ? "The configuration manager can't be reached" : StatusName(response.StatusCode);
    if (!response.Error.Msg.empty())
        failure += ": " + response.Error.Msg;
    // The caller's pattern takes the failure as {0} and the response's body as {1}.
    return Format(failurePattern, failure, response.Body);
}

} // namespace

ConfigManagerWriter::~ConfigManagerWriter() {
    // The callback of a pending request captures `this`, so the connection is released before the
    // object goes away.
    if (_isWaiting && _connection)
        _connection->Release();
}

void ConfigManagerWriter::SetTable(const LanguageConfig& language) {
    _file = language.TableName();
    Table.reset();
}

void ConfigManagerWriter::GetAllLevelsJsonAsync(OnFinish onFinish) {
    // Cleared before sending, so that after a failure `Result` is empty and doesn't hold an
    // earlier download.
    Result.clear();
    Send(SectionRequest(), [this, onFinish](const HttpResponse& response) {
        const std::string error = ErrorMessage(response, HttpStatus::kSuccess, "Error: {0}\nResponse: {1}");
        if (error.empty()) {
            Result = response.Body;
            TableBranch = Branch;
        }
        onFinish(error);
    });
}

void ConfigManagerWriter::ReadTable() {
    // The table and the copy start out equal, so right after reading every level of the table
    // counts as saved.
    Table = SectionData::FromJson(Result);
    _savedLevels = Table->Data;
}

bool ConfigManagerWriter::IsSaved(int level) const {
    // Levels count from 1. Level 0 wraps round to the largest `size_t`, fails the bounds check and
    // so counts as not saved. A table must be in memory when this is called.
    const auto index = static_cast<size_t>(level) - 1;
    return index < _savedLevels.size() && _savedLevels[index] == Table->Level(level);
}

void ConfigManagerWriter::SaveLevels(OnFinish onFinish) {
    // Without a table nothing is sent, and the callback runs at once, before this method returns.
    if (!Table)
        return onFinish("Levels to save are empty");
    // The table is labelled with the same product, branch, file and section that the request's
    // address is built from, so that body and address agree.
    Table->Project = kProduct;
    Table->Local = Branch;
    Table->File = _file;
    Table->Section = kSection;

    HttpRequest request = SectionRequest();
    request.Method = HttpMethod::PUT;
    request.Body = Table->ToJson();
    request.AddHeader(HttpRequest::ContentTypeHeader, "application/json;charset=UTF-8");
    Send(request, [this, onFinish](const HttpResponse& response) {
        const std::string error = ErrorMessage(response, HttpStatus::kNoContent, "Message: {0}\nResponse: {1}");
        // The table is tested again below because `SetTable` may have dropped it while the request
        // was under way.
        if (error.empty()) {
            TableBranch = Branch;
            _savedLevels = Table ? Table->Data : std::vector<LevelData>();
        }
        const auto metadata = response.Headers.find("X-Metadata");
        if (Table && metadata != response.Headers.end())
            Table->Metadata = metadata->second; // else the next save would count as somebody else's
        onFinish(error);
    });
}

HttpRequest ConfigManagerWriter::SectionRequest() const {
    // The branch is escaped because a slash in it would otherwise split the path: "a/b" becomes
    // "a%2Fb" and stays one segment.
    return Settings.Request(Format("{0}/products/{1}/branches/{2}/files/{3}/sections/{4}", Settings.ConfigManagerUrl,
                                   kProduct, StringUtils::EscapeUriData(Branch), _file, kSection));
}

void ConfigManagerWriter::Send(const HttpRequest& request, HttpResponseDelegate onAnswer) {
    if (_isWaiting)
        throw InvalidOperationException("The configuration manager has not answered yet");
    _isWaiting = true;
    _connection = _client.Send(request, [this, onAnswer](const HttpResponse& response) {
        // Reset before the answer is handed on, so that the callback may start the next request
        // without running into the exception above.
        _isWaiting = false;
        onAnswer(response);
    });
}

} // namespace Lexmoor::LevelEditor
