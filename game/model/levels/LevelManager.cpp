/*
 * Brings one language's level content to the handlers of the game modes, tab by tab. LoadLanguage
 * sends the hashes of the local copies; the reply, or the local copies where there is none, then
 * reaches the registered handlers as rows or as a call that reads them later. Both paths end in
 * LoadingDone, which reports to the caller and starts fetching the word sets. _load and
 * _wordSetFetch own what is under way and the coroutines hold them weakly, so replacing either
 * makes the older work stop after its wait.
 */
#include "game/model/levels/LevelManager.h"

#include "game/model/levels/LevelFiles.h"
#include "game/model/utils/Documents.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/assets/TextAsset.h"

namespace Lexmoor {
namespace {

using Tab = ILevelContentSource::Tab;

/// In the order of the types.
constexpr std::string_view kTabs[] = {
    "levels",     "daily_puzzles", "multiplayer", "trivia", "trivia_extra_question", "bonus_game_choice",
    "alt_levels", "wordrow",       "ridozud"};

// Takes the name by value, because the coroutine has to keep it across the wait. No bundle
// service, no asset and a damaged set all give the same empty result.
Task<std::optional<WordValueSet>> LoadWordSet(std::string name) {
    auto* bundles = FindService<AssetBundleManager>();
    if (!bundles)
        co_return std::nullopt;
    const auto asset = co_await bundles->LoadAsset<TextAsset>(name + "_bytes", name);
    try {
        if (asset)
            co_return WordValueSet::Read(asset->Text());
    } catch (const SerializationException& error) {
        Log::e("The word set " + name + " is damaged: " + error.what());
    }
    co_return std::nullopt;
}

} // namespace

// What one LoadLanguage call needs until it is answered. Its end cancels the request, so a second
// lasting owner besides _load would keep a replaced request running.
struct LevelManager::Load {
    Load(std::string language, std::string languageId, Callback<> onFinish)
        : Language(std::move(language)), LanguageId(std::move(languageId)), OnFinish(std::move(onFinish)) {}
    /// A load's request ends with it.
    ~Load() { Cancellation.Cancel(); }

    std::string Language;
    std::string LanguageId;
    Callback<> OnFinish;
    std::map<std::string, std::string> SentHashes;
    CancellationSource Cancellation;
};

/// One tab of one language.
struct LevelManager::TabOf : LevelsConfigInfo {
    // Copies its strings, since the lazy calls capture a TabOf and may run long after the Load is
    // gone.
    TabOf(const Load& load, std::string_view tab)
        : LevelsConfigInfo{load.LanguageId, std::string(tab)}, Language(load.Language), Type(GetLevelType(tab)) {}

    std::string Language;
    LevelType Type;
};

class LevelManager::StandardLevelDataHandler : public LevelDataHandler {
public:
    explicit StandardLevelDataHandler(StandardLevelModelCollection& levels) : _levels(levels) {}

    void HandleData(const AttrList& rows) override { _levels.HandleStandardLevels(rows, Source); }
    // Source has to be set before this call, for the partition is looked up by it. When the
    // collection can't start from that partition, the rows are loaded on the spot.
    void SetLazyHandleCall(std::function<void()> load) override {
        if (!_levels.TryToInitLevelPartition(Source, load))
            load();
    }

    /// Of what it is handed next.
    StandardLevelModelCollection::Source Source;

private:
    StandardLevelModelCollection& _levels;
};

class LevelManager::StandardAltLevelDataHandler : public LevelDataHandler {
public:
    explicit StandardAltLevelDataHandler(StandardLevelModelCollection& levels) : _levels(levels) {}

    void HandleData(const AttrList& rows) override { _levels.HandleStandardAltLevels(rows); }
    void SetLazyHandleCall(std::function<void()> load) override { load(); }

private:
    StandardLevelModelCollection& _levels;
};

// The map holds handlers weakly, so the two made here live through their own members. They refer
// to Levels, which is declared before them and so is built before and destroyed after them.
LevelManager::LevelManager()
    : _standardLevelDataHandler(std::make_shared<StandardLevelDataHandler>(Levels)),
      _standardAltLevelDataHandler(std::make_shared<StandardAltLevelDataHandler>(Levels)) {
    RegisterDataHandler(LevelType::Standard, _standardLevelDataHandler);
    RegisterDataHandler(LevelType::AltStandard, _standardAltLevelDataHandler);
}

LevelManager::~LevelManager() = default;

void LevelManager::RegisterDataHandler(LevelType levelType, const std::shared_ptr<LevelDataHandler>& levelDataHandler) {
    _dataHandlers[levelType] = levelDataHandler;
}

std::shared_ptr<LevelManager::LevelDataHandler> LevelManager::HandlerOf(LevelType type) const {
    const auto found = _dataHandlers.find(type);
    return found == _dataHandlers.end() ? nullptr : found->second.lock();
}

std::string LevelManager::GetTabName(LevelType type) {
    const auto index = static_cast<size_t>(type);
    return std::string(index < std::size(kTabs) ? kTabs[index] : "");
}

// An unknown name ends the search at index 9, which is Count; "trivia" is found at 3, which is
// Trivia. This holds while kTabs and the enum agree in order and length.
LevelManager::LevelType LevelManager::GetLevelType(std::string_view name) {
    return static_cast<LevelType>(std::ranges::find(kTabs, name) - std::begin(kTabs));
}

void LevelManager::LoadLanguage(const std::string& language, const std::string& languageId, Callback<> onFinish) {
    _load = std::make_shared<Load>(language, languageId, std::move(onFinish));
    std::vector<Tab> tabs;
    for (const std::string_view tab : kTabs) {
        const std::string name(tab);
        const std::string hash = HandlerOf(GetLevelType(tab)) ? LevelFiles::GetLocalLevelHash(language, name) : "";
        tabs.push_back({name, _load->SentHashes[name] = hash});
    }
    LevelConfigRequestStart();
    Request(_load, std::move(tabs));
}

// Holds the load weakly: a shared pointer here would keep a replaced load alive, and its request
// would not be cancelled. No source, a failed call and a timeout all leave the reply empty and
// lead to the local copies.
Task<> LevelManager::Request(std::weak_ptr<Load> load, std::vector<Tab> tabs) {
    std::optional<std::vector<Tab>> reply;
    if (auto* source = FindService<ILevelContentSource>()) {
        _load->Cancellation.CancelAfter(RequestTimeout);
        try {
            reply = co_await source->GetPartial(_load->Language, std::move(tabs), _load->Cancellation.Token());
        } catch (const TaskCancelledException&) {
        } catch (...) {
            Log::x(std::current_exception());
        }
    }
    // Has to come before members are used again, because CancelLoad, a newer LoadLanguage or the
    // manager's own end may have removed the load during the wait.
    if (load.expired())
        co_return;
    if (!reply)
        co_return LoadLocalData();
    LevelConfigRequestEnd();
    LevelConfigParseStart();
    OnPartialConfigSuccess(*reply);
    LevelConfigParseEnd();
}

void LevelManager::CancelLoad() {
    if (_load)
        LoadLocalData();
}

// Goes through the tabs the game knows, not those in the reply. Each has its own try, so a tab
// that fails falls back to its local copy while the others keep the server's rows.
void LevelManager::OnPartialConfigSuccess(const std::vector<Tab>& reply) {
    for (const std::string_view name : kTabs) {
        const TabOf tab(*_load, name);
        const auto node = std::ranges::find(reply, name, &Tab::Id);
        try { // what the reply leaves out stays in use as it is
            HandleReply(tab, node == reply.end() ? Tab() : *node);
        } catch (...) {
            Log::x(std::current_exception());
            LoadLocalDataForTab(tab);
        }
    }
    LoadingDone();
}

void LevelManager::HandleReply(const TabOf& tab, const Tab& node) {
    const auto handler = HandlerOf(tab.Type);
    if (!handler)
        return;
    const AttrList rows = ParseRows(tab, node.Data, {"bytes", "backend"});
    // The copy is stored after the handler has taken the rows, so rows that make it throw don't
    // replace the copy that is read in their place.
    if (rows.Count() > 0) {
        HandleLanguageTabData(tab, rows, node.Hash);
        LevelFiles::UpdateLocalData(tab.Language, tab.TabName, {node.Data, node.Hash});
    } else {
        // Nothing new, so the source gets the hash that was sent for the local copy.
        SetSource(tab, _load->SentHashes[tab.TabName]);
        handler->SetLazyHandleCall([this, tab] { LoadLocalDataForTab(tab); });
    }
}

void LevelManager::LoadLocalData() {
    for (const std::string_view name : kTabs) {
        const TabOf tab(*_load, name);
        if (tab.Type == LevelType::Standard || tab.Type == LevelType::AltStandard)
            LoadLocalDataForTab(tab);
        else if (const auto handler = HandlerOf(tab.Type)) // the mode may never be played
            handler->SetLazyHandleCall([this, tab] { LoadLocalDataForTab(tab); });
    }
    LoadingDone();
}

void LevelManager::LoadLocalDataForTab(const TabOf& tab) {
    if (!HandlerOf(tab.Type))
        return;
    // The built-in copy is tried when reading, parsing or handling the local one throws. If both
    // throw, the handler gets nothing.
    for (const auto read : {LevelFiles::LocalCopy, LevelFiles::BuiltInCopy}) {
        try {
            const LevelFiles::Copy copy = read(tab.Language, tab.TabName);
            if (copy.Text.empty())
                Log::e("No levels data found in Cache or Bundle!!!");
            return HandleLanguageTabData(tab, ParseRows(tab, copy.Text, {"string", "local"}), copy.Hash);
        } catch (...) {
            Log::x(std::current_exception());
        }
    }
}

AttrList LevelManager::ParseRows(const TabOf& tab, const std::string& text, const LevelsDataInfo& origin) {
    LanguageDataToAttrStart(tab, origin);
    const Attr rows = text.empty() ? Attr() : Documents::FromJson(text);
    LanguageDataToAttrEnd(tab, origin);
    return rows.IsList() ? rows.AsList() : AttrList();
}

// Needs a live handler, which both callers look for first. The source is set before the rows go
// out, because the standard handler passes it along with them.
void LevelManager::HandleLanguageTabData(const TabOf& tab, const AttrList& rows, const std::string& hash) {
    SetSource(tab, hash);
    LanguageAttrParseStart(tab);
    HandlerOf(tab.Type)->HandleData(rows);
    LanguageAttrParseEnd(tab);
}

void LevelManager::SetSource(const TabOf& tab, const std::string& hash) {
    if (tab.Type == LevelType::Standard)
        _standardLevelDataHandler->Source = {StandardLevelModelCollection::GetLevelPartitionBasePath(tab.Language),
                                             hash};
}

void LevelManager::LoadingDone() {
    _wordSetFetch = std::make_shared<const std::string>(_load->LanguageId);
    // The callback is copied out because the Load dies in this statement. With _load already empty
    // and onFinish called last, the callback can start another load without having it wiped here.
    const Callback<> onFinish = std::exchange(_load, nullptr)->OnFinish;
    FetchWordSets(_wordSetFetch);
    onFinish();
}

Task<> LevelManager::FetchWordSets(std::weak_ptr<const std::string> fetch) {
    const std::string code = *fetch.lock();
    std::optional<WordValueSet> valid, offensive;
    const bool hasAlphabet = Lexmoor::AlphabetConstraints::HasLang(code);
    if (hasAlphabet) {
        const auto validWords = LoadWordSet("wordvalues_" + code), offensiveWords = LoadWordSet("offensive_" + code);
        valid = co_await validWords;
        offensive = co_await offensiveWords;
        // A newer fetch fills the members now; going on would put back the older language.
        if (fetch.expired())
            co_return;
    }
    // All at once, so that no word is looked up in the sets of one language by the alphabet of another.
    BonusWordsValues = std::move(valid);
    OffensiveWordsValues = std::move(offensive);
    AlphabetConstraints = hasAlphabet ? Lexmoor::AlphabetConstraints::Lang(code) : Lexmoor::AlphabetConstraints();
    _wordSetFetch = nullptr;
}

} // namespace Lexmoor
