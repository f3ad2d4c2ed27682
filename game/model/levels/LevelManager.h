#pragma once

// The level content of the language being played. It comes in tabs, one for each mode: from the server where that has
// something new, else from the copies on this device (LevelFiles.h).

#include "game/model/levels/LevelCollections.h"
#include "game/words/AlphabetConstraints.h"
#include "game/words/WordValueSet.h"

#include "engine/base/Event.h"
#include "engine/base/Task.h"

namespace Lexmoor {

/// The server's side.
class ILevelContentSource {
public:
    struct Tab {
        std::string Id;
        std::string Hash;
        /// A JSON list of rows; one without rows says that the hash which was sent still holds.
        std::string Data = {};
    };

    virtual ~ILevelContentSource() = default;
    /// None when the call has failed or was cancelled.
    virtual Task<std::optional<std::vector<Tab>>> GetPartial(std::string language, std::vector<Tab> tabs,
                                                             CancellationToken cancellationToken) = 0;
};

class LevelManager : public Object {
public:
    enum class LevelType {
        Standard,
        Daily,
        MultiPlayer,
        Trivia,
        TriviaExtraQuestion,
        BonusGameChoice,
        AltStandard,
        WordRow,
        RidoZud,
        Count,
    };

    class LevelDataHandler {
    public:
        virtual ~LevelDataHandler() = default;
        virtual void HandleData(const AttrList& rows) = 0;
        /// The server has nothing new; `load` hands over the local copy, whenever it is wanted.
        virtual void SetLazyHandleCall(std::function<void()> load) = 0;
    };

    struct LevelsConfigInfo {
        std::string LanguageId;
        std::string TabName;
    };
    struct LevelsDataInfo {
        std::string DataType;
        std::string Origin;
    };

    LevelManager();
    ~LevelManager() override;

    StandardLevelModelCollection Levels;
    // The word sets follow a few frames after the levels; one that couldn't be loaded is absent.
    std::optional<WordValueSet> BonusWordsValues;
    std::optional<WordValueSet> OffensiveWordsValues;
    Lexmoor::AlphabetConstraints AlphabetConstraints;
    bool IsFetchingWordSets() const { return _wordSetFetch != nullptr; }

    /// Seconds that the server has for its answer.
    double RequestTimeout = 10;

    /// Takes a language's `Config` and `Id`. A load under way ends, and calls nobody.
    void LoadLanguage(const std::string& language, const std::string& languageId, Callback<> onFinish);
    /// Waits no longer, and finishes the load from the local copies.
    void CancelLoad();

    /// The handler stays its owner's. Tabs without one are passed over.
    void RegisterDataHandler(LevelType levelType, const std::shared_ptr<LevelDataHandler>& levelDataHandler);
    /// Empty for `Count`, which any unknown name is.
    static std::string GetTabName(LevelType type);
    static LevelType GetLevelType(std::string_view name);

    Event<> LevelConfigRequestStart;
    Event<> LevelConfigRequestEnd;
    Event<> LevelConfigParseStart;
    Event<> LevelConfigParseEnd;
    Event<const LevelsConfigInfo&, const LevelsDataInfo&> LanguageDataToAttrStart;
    Event<const LevelsConfigInfo&, const LevelsDataInfo&> LanguageDataToAttrEnd;
    Event<const LevelsConfigInfo&> LanguageAttrParseStart;
    Event<const LevelsConfigInfo&> LanguageAttrParseEnd;

private:
    class StandardLevelDataHandler;
    class StandardAltLevelDataHandler;
    struct Load;
    struct TabOf;

    Task<> Request(std::weak_ptr<Load> load, std::vector<ILevelContentSource::Tab> tabs);
    void OnPartialConfigSuccess(const std::vector<ILevelContentSource::Tab>& reply);
    void HandleReply(const TabOf& tab, const ILevelContentSource::Tab& node);
    void LoadLocalData();
    void LoadLocalDataForTab(const TabOf& tab);
    AttrList ParseRows(const TabOf& tab, const std::string& text, const LevelsDataInfo& origin);
    void HandleLanguageTabData(const TabOf& tab, const AttrList& rows, const std::string& hash);
    void SetSource(const TabOf& tab, const std::string& hash);
    void LoadingDone();
    Task<> FetchWordSets(std::weak_ptr<const std::string> fetch);
    std::shared_ptr<LevelDataHandler> HandlerOf(LevelType type) const;

    std::map<LevelType, std::weak_ptr<LevelDataHandler>> _dataHandlers;
    std::shared_ptr<StandardLevelDataHandler> _standardLevelDataHandler;
    std::shared_ptr<LevelDataHandler> _standardAltLevelDataHandler;
    // What is under way. A late answer finds its load gone.
    std::shared_ptr<Load> _load;
    std::shared_ptr<const std::string> _wordSetFetch;
};

} // namespace Lexmoor
