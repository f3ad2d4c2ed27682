/*
 * Keeps the latest sync errors as short texts and carries them inside the player's document. The
 * manager gives each provider its own entry under one shared key, for reading and for writing. The
 * sync provider listens for handled errors, turns each into a line of text and passes it to Store,
 * which sets the limits; texts read back from a document go the same way.
 */
#include "game/bootstrap/session/ErrorStorage.h"

#include "game/model/dates/DateUtils.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/backend/messages/ProtobufJson.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Lexmoor {
namespace {

constexpr const char* kErrorsKey = "errors_info";
constexpr const char* kErrorsListKey = "errors_list";
constexpr size_t kMaxSyncErrorStorage = 10;
// Counted in code points, not bytes.
constexpr size_t kMaxDataCharSize = 256;

std::string ContextOf(const ErrorPtr& error) {
    // A platform error is described in full; otherwise the context counts only if it holds a
    // std::string. The pointer form of any_cast gives null for other types instead of throwing.
    if (const auto* platformError = GRPC::ErrorExtensions::RpcError(error))
        return GRPC::ProtobufJson::ToDiagnosticString(*platformError);
    const auto* text = error ? std::any_cast<std::string>(&error->Context) : nullptr;
    return text ? *text : "";
}

std::string SessionId() {
    const auto* users = FindService<Login::IUserService>();
    // Empty while nobody is logged in.
    return users && users->User() ? std::to_string(users->User()->SessionId) : "";
}

} // namespace

void GameErrorStorageManager::InjectMembers(Dependency::Injector& injector) { injector.OptionalList(_providers); }

void GameErrorStorageManager::Parse(const AttrDic& document) {
    // A provider without an entry in the document isn't called, and keeps what it holds.
    for (IErrorStorageDataProvider* provider : _providers)
        if (const auto data = document[kErrorsKey].AsDic().TryGet(provider->Key()))
            provider->ParseErrorData(data->AsDic());
}

void GameErrorStorageManager::Serialize(AttrDic& document) const {
    AttrDic errors;
    for (const IErrorStorageDataProvider* provider : _providers)
        if (AttrDic data; provider->TrySerializeErrorData(data))
            errors.Set(provider->Key(), data);
    // Without errors the document gets no entry at all.
    if (errors.Count() > 0)
        document.Set(kErrorsKey, errors);
}

void SyncErrorStorageDataProvider::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_errorEvents);
    injector.Initializer<&SyncErrorStorageDataProvider::OnDependencyReady>(this);
}

void SyncErrorStorageDataProvider::OnDependencyReady() {
    _errorEvents->SyncErrorHandled.Add(Bind<&SyncErrorStorageDataProvider::OnSyncErrorHandled>(this));
}

void SyncErrorStorageDataProvider::OnSyncErrorHandled(const ErrorPtr& error, SyncErrorResponse response) {
    const DateTime now = DateUtils::NowServer();
    const std::string time =
        Format("{0}/{1}/{2} {3}:{4}:{5}", now.Year(), now.Month(), now.Day(), now.Hour(), now.Minute(), now.Second());
    // Time and action come first, so the cut in Store falls on the context and the session id.
    Store(Format("{0} Action: {1} - Error: {2} - Session Id: {3}", time, response, ContextOf(error), SessionId()));
}

void SyncErrorStorageDataProvider::Store(std::string_view text) {
    // The eleventh text pushes out the first, so ten remain.
    if (_errors.size() == kMaxSyncErrorStorage)
        _errors.pop_front();
    // Cutting by code points never splits a character's bytes: 256 characters of two bytes each
    // are kept whole, as 512 bytes.
    _errors.push_back(FromCodePoints(ToCodePoints(text).substr(0, kMaxDataCharSize)));
}

void SyncErrorStorageDataProvider::ParseErrorData(const AttrDic& data) {
    // Without a list the present errors stay; with one, even an empty one, they are replaced.
    if (!data.ContainsKey(kErrorsListKey))
        return;
    _errors.clear();
    // Through Store, so the limits hold for saved texts too: of twelve, the third to the twelfth
    // remain.
    for (const Attr& text : data[kErrorsListKey].AsList())
        Store(text.AsValue().ToString());
}

// False tells the manager to leave this provider out, and `data` is then untouched.
bool SyncErrorStorageDataProvider::TrySerializeErrorData(AttrDic& data) const {
    if (!_errors.empty())
        data.Set(kErrorsListKey, AttrList::Of({_errors.begin(), _errors.end()}));
    return !_errors.empty();
}

} // namespace Lexmoor
