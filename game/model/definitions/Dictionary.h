#pragma once

// What words mean, from the game's dictionary service, in the player's puzzle language:
//
//     _query = _queries->StartQuery(words, Bind(this, [this](const DictionaryQuery& query) {
//         Show(query.SuccessfulWords());
//     }));

#include "game/model/Forward.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <map>
#include <set>

namespace Lexmoor {

struct DictionaryWordData {
    std::string Word;
    /// Empty when the service has none.
    std::string Definition;
    /// For the screen that shows it.
    bool Hidden = false;
};

enum class DictionaryRequestSource { TILE, UI_LEVEL, DEFINITION_BOOSTER, MORE_BUTTON };
ENUM_NAMES(DictionaryRequestSource, TILE, UI_LEVEL, DEFINITION_BOOSTER, MORE_BUTTON)

class IGameDictionary {
public:
    virtual ~IGameDictionary() = default;

    /// Each word ends in `OnWordLoadSuccess` or `OnWordLoadFailure`.
    virtual void LoadDefinition(const std::string& dictionaryId, const std::vector<std::string>& words) = 0;

    // With the dictionary's id.
    Event<const std::string&, const DictionaryWordData&> OnWordLoadSuccess;
    Event<const std::string&, const std::string&> OnWordLoadFailure;
};

class DictionaryQuery {
public:
    using Finished = Callback<const DictionaryQuery&>;

    DictionaryQuery(std::string dictionaryId, const std::vector<std::string>& words, Finished onFinished);

    /// In the order they arrived. Offline there are none.
    const std::vector<DictionaryWordData>& SuccessfulWords() const { return _successfulWords; }
    bool HasFinished() const { return _awaited.empty(); }
    bool IsDisposed() const { return _isDisposed; }
    /// The listener hears no more, as when nobody holds the query any longer.
    void Dispose();

private:
    friend class DictionaryQueryManager;

    /// No data is a failure.
    void OnResult(const std::string& dictionaryId, const std::string& word, const DictionaryWordData* data);

    std::string _dictionaryId;
    std::set<std::string> _awaited;
    std::vector<DictionaryWordData> _successfulWords;
    Finished _onFinished;
    bool _isDisposed = false;
};

/// Remembers every answer, and no failure.
class DictionaryQueryManager : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// Keep the query. `onFinished` runs once every word has a result, which may be before this returns.
    [[nodiscard]] std::shared_ptr<DictionaryQuery> StartQuery(const std::vector<std::string>& words,
                                                              DictionaryQuery::Finished onFinished);

private:
    void OnDependencyReady();
    void OnWordSuccess(const std::string& dictionaryId, const DictionaryWordData& data);
    void OnWordFailure(const std::string& dictionaryId, const std::string& word);
    void Deliver(const std::string& dictionaryId, const std::string& word, const DictionaryWordData* data);

    IGameDictionary* _dictionary = nullptr;
    GameModel* _game = nullptr;
    std::vector<std::weak_ptr<DictionaryQuery>> _activeQueries;
    /// By dictionary and word.
    std::map<std::pair<std::string, std::string>, DictionaryWordData> _wordsCache;
};

class DictionaryTracker : public Object {
public:
    static void TrackDictionaryOpen(DictionaryRequestSource source);
    static void TrackDefinitionFound(const std::string& word);
    static void TrackDefinitionMissing(const std::string& word);
};

/// Asks the dictionary service.
class OxfordGameDictionaryController : public Object, public IGameDictionary {
public:
    void LoadDefinition(const std::string& dictionaryId, const std::vector<std::string>& words) override;

private:
    Task<> Define(std::string dictionaryId, std::vector<std::string> words);

    std::shared_ptr<void> _life = std::make_shared<char>();
};

} // namespace Lexmoor
