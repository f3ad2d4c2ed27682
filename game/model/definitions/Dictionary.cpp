/*
 * Finds the definitions for a list of words, from a cache or a remote service, and reports
 * dictionary use to tracking. StartQuery makes a query, gives it the cached words at once and has
 * the dictionary load the rest. The controller asks the service in a coroutine and raises a
 * success or failure event for each word. The manager listens to such events, caches the successes
 * and passes both kinds to the queries that are still alive. Each query ticks off its own words
 * and calls back when it has finished.
 */
#include "game/model/definitions/Dictionary.h"

#include "game/model/config/GameModel.h"
#include "game/model/definitions/LanguageInPlay.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"
#include "game/model/utils/LXUtils.h"
#include "game/services/Clients.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"

#include "Lexmoor/Rpc/dictionary_service.pb.h"

namespace Lexmoor {
namespace {

void Track(const std::string& eventName, std::string_view key, const std::string& value) {
    // The localization manager may be absent here, but a PlayerModel has to be registered.
    const auto* texts = FindService<Locale::ILocalizationManager>();
    AttrDic data;
    data.SetValue(key, value);
    data.SetValue("puzzle_language", FindService<PlayerModel>()->CampaignLanguage());
    data.SetValue("ui_language", texts ? texts->ActiveLanguage() : "");
    Documents::Track(eventName, Documents::Wrap("request_data", data));
}

const LanguageModel* SpokenLanguage(const GameModel& game) {
    // A language set for the levels in play goes before the player's campaign language. If the
    // configuration doesn't list it, the result is null, with no fallback to the campaign.
    const std::string levels = LanguageInPlay::Levels();
    if (levels.empty())
        return game.CampaignLanguage();
    const auto& languages = game.LanguageModelCollection.LanguageModels;
    const auto found = std::ranges::find(languages, levels, &LanguageModel::Config);
    return found == languages.end() ? nullptr : &*found;
}

/// None when the call fails.
Task<std::optional<lexmoor::rpc::Dictionary::Response>> AskService(std::string dictionaryId,
                                                                   std::vector<std::string> words) {
    // Without a request context no call is made, and the caller sees the same result as for a
    // failed one.
    const auto* context = FindService<GRPC::IGRPCRequestContext>();
    if (!context)
        co_return std::nullopt;
    lexmoor::rpc::Dictionary::Request request;
    *request.mutable_context() = context->Create();
    request.set_language(dictionaryId);
    request.mutable_words()->Add(words.begin(), words.end());
    try {
        // Only an RpcException turns into none; any other exception travels on to the coroutine
        // that awaits this one.
        co_return co_await FindService<DictionaryServiceClient>()->DefineWordsAsync(request);
    } catch (const GRPC::RpcException&) {
        co_return std::nullopt;
    }
}

} // namespace

DictionaryQuery::DictionaryQuery(std::string dictionaryId, const std::vector<std::string>& words, Finished onFinished)
    : _dictionaryId(std::move(dictionaryId)), _awaited(words.begin(), words.end()), _onFinished(std::move(onFinished)) {
}

void DictionaryQuery::Dispose() {
    // With no word awaited, a result that arrives later stops at the check in OnResult and can't
    // reach the callback.
    _isDisposed = true;
    _awaited.clear();
    _successfulWords.clear();
}

void DictionaryQuery::OnResult(const std::string& dictionaryId, const std::string& word,
                               const DictionaryWordData* data) {
    // The erase both tests and ticks off. A result for another dictionary, for a word not asked
    // for or for one already answered ends here, so it can't trigger the callback again.
    if (dictionaryId != _dictionaryId || _awaited.erase(word) == 0)
        return;
    // A failed word is ticked off too, but adds nothing. The query can therefore finish with fewer
    // successful words than it asked for.
    if (data)
        _successfulWords.push_back(*data);
    if (HasFinished())
        _onFinished(*this);
}

void DictionaryQueryManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_dictionary);
    injector.Required(_game);
    injector.Initializer<&DictionaryQueryManager::OnDependencyReady>(this);
}

void DictionaryQueryManager::OnDependencyReady() {
    _dictionary->OnWordLoadSuccess.Add(Bind<&DictionaryQueryManager::OnWordSuccess>(this));
    _dictionary->OnWordLoadFailure.Add(Bind<&DictionaryQueryManager::OnWordFailure>(this));
}

std::shared_ptr<DictionaryQuery> DictionaryQueryManager::StartQuery(const std::vector<std::string>& words,
                                                                    DictionaryQuery::Finished onFinished) {
    const LanguageModel* language = SpokenLanguage(*_game);
    const std::string dictionaryId = language ? language->DictionaryId : "";
    // The callback is copied, not moved, because an empty list of words needs it again below.
    const auto query = std::make_shared<DictionaryQuery>(dictionaryId, words, onFinished);
    // The test for expired comes first, since lock() would give null for such an entry.
    std::erase_if(_activeQueries, [](const auto& active) { return active.expired() || active.lock()->HasFinished(); });
    // Registered before anything is loaded, so that Deliver finds the query however soon an answer
    // comes. The list holds weak pointers only: the caller must keep the returned query, or it
    // hears nothing more.
    _activeQueries.push_back(query);

    std::vector<std::string> toLoad;
    for (const std::string& word : words) {
        // If all words are cached, the last of these calls finishes the query, and the callback
        // runs before StartQuery has returned.
        if (const auto cached = _wordsCache.find({dictionaryId, word}); cached != _wordsCache.end())
            query->OnResult(dictionaryId, word, &cached->second);
        else
            toLoad.push_back(word);
    }
    // A query without words never gets a result that could finish it, so the callback is called
    // directly. One answered wholly from the cache has already called back and must not do so
    // twice.
    if (!toLoad.empty())
        _dictionary->LoadDefinition(dictionaryId, toLoad);
    else if (words.empty())
        onFinished(*query);
    return query;
}

void DictionaryQueryManager::OnWordSuccess(const std::string& dictionaryId, const DictionaryWordData& data) {
    // Cached before delivery, so a query started from a callback finds the word. The first
    // definition for a key stays, as emplace doesn't replace it. Failures aren't cached, and a
    // later query asks for those words again.
    _wordsCache.emplace(std::pair(dictionaryId, data.Word), data);
    Deliver(dictionaryId, data.Word, &data);
}

void DictionaryQueryManager::OnWordFailure(const std::string& dictionaryId, const std::string& word) {
    Deliver(dictionaryId, word, nullptr);
}

void DictionaryQueryManager::Deliver(const std::string& dictionaryId, const std::string& word,
                                     const DictionaryWordData* data) {
    // The locked pointer keeps a query alive through its own callback, even if its owner lets go
    // of it there.
    for (const auto& active : std::vector(_activeQueries)) // a finished one may start the next
        if (const auto query = active.lock())
            query->OnResult(dictionaryId, word, data);
}

void DictionaryTracker::TrackDictionaryOpen(DictionaryRequestSource source) {
    Track("dictionary.open", "source", LXUtils::GetEnumStringLowercaseInvariant(source));
}

void DictionaryTracker::TrackDefinitionFound(const std::string& word) {
    Track("dictionary.definition_found", "word", word);
}

void DictionaryTracker::TrackDefinitionMissing(const std::string& word) {
    Track("dictionary.definition_missing", "word", word);
}

void OxfordGameDictionaryController::LoadDefinition(const std::string& dictionaryId,
                                                    const std::vector<std::string>& words) {
    if (!words.empty())
        Define(dictionaryId, words);
}

// The arguments are taken by value because the coroutine can outlast the call to LoadDefinition,
// whose references may then be gone.
Task<> OxfordGameDictionaryController::Define(std::string dictionaryId, std::vector<std::string> words) {
    // The controller may be destroyed while the service is answering. This weak pointer shows it
    // without touching the object, so it has to be taken before the wait and checked before any
    // event is raised.
    const std::weak_ptr<void> life = _life;
    const auto response = co_await AskService(dictionaryId, words);
    if (life.expired())
        co_return;
    // Goes through the words asked for, not those in the answer, so that a word the service passes
    // over still gets a result and no query is left waiting for it.
    for (const std::string& word : words) {
        if (!response) {
            // One failed call fails all its words. They aren't tracked as missing, since nothing
            // is known about them.
            OnWordLoadFailure(dictionaryId, word);
            continue;
        }
        // A word that the answer lacks still counts as loaded, not as failed, so the manager
        // caches that result as well.
        const auto found = response->definitions().find(word);
        const std::string definition = found == response->definitions().end() ? "" : found->second;
        OnWordLoadSuccess(dictionaryId, {word, definition});
        if (definition.empty())
            DictionaryTracker::TrackDefinitionMissing(word);
        else
            DictionaryTracker::TrackDefinitionFound(word);
    }
}

} // namespace Lexmoor
