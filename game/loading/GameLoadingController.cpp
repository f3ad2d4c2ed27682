/*
 * Drives the loading screen until the next screen replaces it. OnCreate registers a source of two
 * operations: the first loads the levels of the campaign language, the second loads the scene, and
 * both end by calling Finish on the step they were handed. Once the scene is in and the intro is
 * gone, the next screen is pushed, the player and the map are set up, and this screen is popped.
 * The active flag of the intro's object is shared state: while it is on, the loading text stands
 * still and the scene step stays open.
 */
#include "game/loading/GameLoadingController.h"

#include "game/contracts/adverts/IIdfaManager.h"
#include "game/contracts/store/Store.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/config/GameModel.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/modes/GameFlowHelper.h"
#include "game/modes/popups/UserAgreementPopupInserter.h"
#include "game/settings/SettingsPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/startup/steps/LoadingOperation.h"
#include "framework/startup/steps/LoadingRun.h"
#include "framework/ui/alerts/IAlertView.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/assets/SceneLoader.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/canvas/Text.h"
#include "platform/SystemInfo.h"

#include <cstdio>

namespace Lexmoor {
namespace {

using GameLoading::LoadingOperation;

std::string Localized(const char* key) { return Locale::LocalizeTextKey(key).Localize(); }

} // namespace

// --- The screen ------------------------------------------------------------------------------------------------------

void GameLoadingController::OnCreate() {
    ShowIdentity(*_userIdLabel, *_versionInfoLabel);
    if (!IsDeviceValid())
        return ShowDeviceIsNotValid();
    // A refused device has returned by now, so its alert stays up and this screen offers no
    // operations.
    Service<GameLoading::ILoadingManager>().SetGameOperationsSource(
        [self = Ref(this)] { return self->CreateLoadingOperations(); });
    _loadingText = LoadingTextAnimation(Localized("loading_text"));
    _backKey.Take(*this);
    if (_intro)
        _intro->Object().SetActive(_showIntroAnimation);
    // The intro waits for Shown, so its sound doesn't start while the screen is still being
    // created. At its end the object is switched off, and that flag is what IsIntroShown reads.
    if (IsIntroShown())
        Get<UI::UIScreen>()->Shown.Add(Bind(
            this, [this](UI::UIScreen&) { _intro->Init([intro = _intro] { intro->Object().SetActive(false); }); }));
}

void GameLoadingController::OnUpdate() {
    // On a refused device _loadingText is still the empty default, for which Advance returns an
    // empty string.
    if (!IsIntroShown())
        _loadingTextLabel->SetText(_loadingText.Advance(Clock::Current().DeltaTime()));
}

bool GameLoadingController::IsDeviceValid() {
    constexpr std::uint64_t kMinimumMemory = 650'932'736;
    auto* memory = FindService<Hardware::IMemoryInfo>();
    // Desktop passes whatever its memory, and so does a device without the memory service. Exactly
    // the minimum is enough.
    return SystemInfo::Current().platform == RuntimePlatform::Desktop || !memory ||
           memory->TotalMemory() >= kMinimumMemory;
}

void GameLoadingController::ShowDeviceIsNotValid() {
    const std::shared_ptr<Alert::IAlertView> alert = Service<Alert::IAlertViewFactory>().Create({});
    alert->SetTitle(Localized("alert_invalid_device_title"));
    alert->SetMessage(Localized("alert_invalid_device_message"));
    alert->SetButtons({Localized("alert_ok")});
    alert->Show([](int) {});
    // The local pointer ends with this function, so the member has to keep the alert alive.
    _alert = alert;
}

// --- The game's steps ------------------------------------------------------------------------------------------------

GameLoading::ILoadingManager::Operations GameLoadingController::CreateLoadingOperations() {
    const auto step = [this](const char* name, float expectedSeconds, void (GameLoadingController::*start)(Step)) {
        // The operation is handed on as a shared_ptr, because both steps finish later, from a
        // callback or a coroutine, and must hold it until then.
        return std::make_shared<LoadingOperation>(
            name, expectedSeconds,
            [self = Ref(this), start](LoadingOperation& it) { (*self.*start)(it.shared_from_this()); });
    };
    return {step("Levels Update", 5, &GameLoadingController::OnLoadAndUpdateLevels),
            step("Load Scene", 1, &GameLoadingController::OnLoadSceneStart)};
}

void GameLoadingController::OnLoadAndUpdateLevels(Step step) {
    GameLoading::LoadingRun::SetMessage(*step, "loading.levels", "updating game levels...");
    const LanguageModel* language = Service<GameModel>().CampaignLanguage();
    if (!language)
        throw InvalidOperationException("The configuration has no language with a campaign.");
    // The callback owns a copy of step and finishes it when the levels are in. After the throw
    // above, nothing here finishes it.
    Service<LevelManager>().LoadLanguage(language->Config, language->Id, [step] { step->Finish(); });
}

void GameLoadingController::OnLoadSceneStart(Step step) {
    GameLoading::LoadingRun::SetMessage(*step, "loading.main_scene", "loading main scene...");
    // Both names are checked before the coroutine starts, so a bad setup throws from the start of
    // the step and no scene begins to load.
    if (_sceneToLoad.empty())
        throw InvalidOperationException("Next scene to load cannot be empty");
    if (_nextScreen.empty())
        throw InvalidOperationException("Next screen cannot be null");
    StartRoutine(LoadScene(std::move(step)));
}

// Takes step by value, since the coroutine's frame must own it across the waits.
Routine GameLoadingController::LoadScene(Step step) {
    co_await SceneLoader::LoadAsync(_sceneToLoad, SceneMode::Single);
    // Looks once a frame, so that a quick load doesn't cut the intro short. An intro that never
    // switched its object off would keep the step open.
    while (IsIntroShown())
        co_await NextFrame();
    step->Finish();
    // Before that, nobody knows whether terms are due.
    co_await Until([] { return Service<UserAgreementDisplayChecker>().IsGameLoaded(); });
    UI::Screens().Push(Resources::Require<Template>(_nextScreen),
                       Bind<&GameLoadingController::OnNextScreenCreated>(this));
}

void GameLoadingController::OnNextScreenCreated(UI::UIScreen& screen) {
    auto* menu = screen.Get<PortraitMenuControl>();
    if (!menu)
        return;
    PlayerModel& player = Service<PlayerModel>();
    // Read once, before a nameless player is entered as a guest, so that the map's setup and the
    // tutorial below go by the same answer.
    const bool fastPlay = GameFlowHelper::IsFastPlayActive(player);
    if (player.Name().empty())
        player.EnterAsAGuest(RandomUtils::GetUuid());
    FindService<IGameStorePurchaseHandler>(); // hears of purchases from now on
    Service<IIdfaManager>().TryShowIDFAPermissionPopup(IdfaPopupPlacement::SESSION_START);
    if (menu->GetSagaMap().SetupView(false, _background->GetTexture(), false, fastPlay))
        UI::Screens().Show(&screen, true);
    if (fastPlay)
        Service<Tutorial::ITutorialManager>().ForceComplete("old_map_tutorial");
    // Comes last, because the map's setup above still reads this screen's background.
    PopPopup(*this);
}

// The labels and the background are used above without a null check, while _intro may be missing
// and is tested first.
void GameLoadingController::VisitFields(FieldVisitor& fields) {
    fields.Field("intro", _intro);
    fields.Field("showIntroAnimation", _showIntroAnimation);
    fields.Field("sceneToLoad", _sceneToLoad);
    fields.Required("nextScreen", _nextScreen);
    fields.Required("userId", _userIdLabel);
    fields.Required("version", _versionInfoLabel);
    fields.Required("background", _background);
    fields.Required("loadingText", _loadingTextLabel);
}

// --- The loading text ------------------------------------------------------------------------------------------------

LoadingTextAnimation::LoadingTextAnimation(std::string_view text) : _characters(SplitCharacters(text)) {}

// After the hold, characters before _index are opaque, the one at _index is fading in and the rest
// are transparent. From a fresh start, 0.1 seconds make 300 steps: _index goes to 1 and 44 steps
// remain, so "Loa" shows L, then o with alpha 2c, then a hidden a.
std::string LoadingTextAnimation::Advance(float seconds) {
    constexpr int kStepsPerSecond = 3000, kSteps = 256;
    const size_t count = _characters.size();
    // The remainder goes on falling below zero during the fade, which keeps this branch shut until
    // the wrap below sets it again.
    if ((_holdRemaining -= seconds) > 0 || count == 0)
        return Characters(0, count);
    _charProgress += static_cast<int>(seconds * kStepsPerSecond);
    _index += static_cast<size_t>(_charProgress / kSteps);
    _charProgress %= kSteps;
    // A space has nothing to fade, so its turn passes to the next character. A space at the end
    // moves _index to count, which the wrap catches.
    if (_index < count && _characters[_index] == " ")
        ++_index;
    // A long frame can jump over several characters, hence the test for greater as well as equal.
    if (_index >= count) {
        _index = 0;
        _holdRemaining = kHold;
        return Characters(0, count);
    }
    // Two hex digits and the terminator fit, since the modulo above keeps the progress below 256.
    char alpha[3];
    std::snprintf(alpha, sizeof alpha, "%02x", static_cast<unsigned char>(_charProgress));
    // The hidden rest stays in the string with zero alpha, so the text keeps its full length while
    // it fades in.
    return Characters(0, _index) + "<color=#ffffff" + alpha + ">" + _characters[_index] + "</color><color=#ffffff00>" +
           Characters(_index + 1, count) + "</color>";
}

// The range excludes to, so equal bounds give an empty string, as happens behind the last
// character.
std::string LoadingTextAnimation::Characters(size_t from, size_t to) const {
    std::string text;
    for (size_t i = from; i < to; ++i)
        text += _characters[i];
    return text;
}

// --- The intro -------------------------------------------------------------------------------------------------------

void LMIntroSceneController::Init(Callback<> onFinish) {
    // Stored first, because without a sound Finish runs inside this very call.
    _onFinish = std::move(onFinish);
    if (_introSound.empty())
        return Finish();
    Audio::Play(_introSound);
    StartRoutine(FinishAfter(Audio::Length(_introSound)));
}

Routine LMIntroSceneController::FinishAfter(float seconds) {
    co_await Seconds(seconds);
    Finish();
}

void LMIntroSceneController::Finish() {
    // Nothing here bars a second call, so the callback must bear being repeated. The one from the
    // loading screen only switches the object off.
    _finished = true;
    _onFinish();
}

void LMIntroSceneController::VisitFields(FieldVisitor& fields) {
    fields.Field("sound", _introSound);
    // Lets Finish be called by name too, besides the end of the sound.
    fields.Operation<&LMIntroSceneController::Finish>("Finish", this);
}

} // namespace Lexmoor
