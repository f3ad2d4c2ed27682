/*
 * Runs the demo adverts once they are on the screen. DemoOverlayController carries what videos and
 * surveys share: it stops the game's time, watches the back key and hands the result to a callback
 * once; its subclasses fill OnOpen and decide when the advert is done. The audio advert and the
 * banner lie beside the game and leave its time alone. Clocks here count unscaled time, since the
 * game's own stands still under an overlay.
 */
#include "game/adverts/demo/DemoViews.h"

#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/AudioDevice.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/canvas/Text.h"
#include "platform/ads/AudioAdNetwork.h"

#include <cmath>

namespace Lexmoor {
namespace {

struct DemoShop {
    const char* Name;
    const char* Line;
    const char* Animal;
    const char* Background;
};

constexpr DemoShop kShops[] = {
    {"demo_shop.otter", "demo_shop.otter_line", "Avatars/otter", "worlds/lake_dawn"},
    {"demo_shop.badger", "demo_shop.badger_line", "Avatars/badger", "worlds/forest_noon"},
    {"demo_shop.owl", "demo_shop.owl_line", "Avatars/owl", "worlds/moor_night"},
    {"demo_shop.hare", "demo_shop.hare_line", "Avatars/hare", "worlds/fields_noon"},
    {"demo_shop.bee", "demo_shop.bee_line", "Avatars/bee", "worlds/garden_noon"},
    {"demo_shop.sheep", "demo_shop.sheep_line", "Avatars/sheep", "worlds/peaks_dawn"},
};

/// Unseen, it still takes the second half of a double click, which would press what lies below.
Routine Vanish(EngineExtensions::ScreenSpaceOverlayViewController& advert) {
    advert.GetOrAdd<CanvasGroup>().SetAlpha(0.001f); // what is faded out takes nothing
    // Counted in real time, so a jingle that ends under an overlay, where the game's time is at 0,
    // still goes away.
    co_await RealSeconds(0.4);
    advert.Remove();
}

} // namespace

void DemoShopView::ShowNext() {
    // One counter for all the views, so a banner and the video after it show different shops. The
    // seventh call gives 6 % 6 = 0, the otter again.
    static size_t next = 0;
    const DemoShop& shop = kShops[next++ % std::size(kShops)];
    // Optional, unlike the other three: a view may go without a picture behind it.
    if (_background)
        TextureLoadManager::LoadTexture(shop.Background, *_background);
    TextureLoadManager::LoadTexture(shop.Animal, *_animal);
    _name->SetTextKey(shop.Name);
    _line->SetTextKey(shop.Line);
}

void DemoShopView::VisitFields(FieldVisitor& fields) {
    fields.Field("background", _background);
    fields.Required("animal", _animal);
    fields.Required("name", _name);
    fields.Required("line", _line);
}

DemoOverlayController::~DemoOverlayController() {
    // An overlay destroyed without Close would leave the game standing still. The callback isn't
    // called then.
    if (_isOpen)
        Clock::Current().SetTimeScale(1);
}

void DemoOverlayController::Open(std::function<void(bool isDone)> onClosed) {
    _onClosed = std::move(onClosed);
    _isOpen = true;
    Object().KeepAcrossScenes();
    Clock::Current().SetTimeScale(0);
    _collect->SetActive(false);
    OnOpen();
    Show();
}

void DemoOverlayController::OnUpdate() {
    // The key counts only while a button can be seen, or it would close an interstitial before its
    // time.
    if (HearsBackKey() && (_close->IsActive() || _collect->IsActive()))
        Leave();
}

void DemoOverlayController::SetDone() {
    if (std::exchange(_isDone, true))
        return;
    _close->SetActive(false);
    _collect->SetActive(true);
}

void DemoOverlayController::Close(bool isDone) {
    // A second press while the advert vanishes ends here, so the callback runs once.
    if (!std::exchange(_isOpen, false))
        return;
    Clock::Current().SetTimeScale(1);
    StartRoutine(Vanish(*this));
    std::exchange(_onClosed, nullptr)(isDone);
}

void DemoOverlayController::VisitFields(FieldVisitor& fields) {
    fields.Required("close", _close);
    fields.Required("collect", _collect);
    fields.Operation<&DemoOverlayController::Leave>("Leave", this);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

void DemoVideoController::OnOpen() {
    _shop->ShowNext();
    _close->SetActive(_closableAfter <= 0);
}

void DemoVideoController::OnUpdate() {
    DemoOverlayController::OnUpdate();
    if (IsDone())
        return;
    _time += Clock::Current().UnscaledDeltaTime();
    _ring->SetFillAmount(1 - _time / _duration);
    // Rounded up, so 0 appears only at the end: at 4.2 of 5 seconds the text says 1, while the
    // ring is still 0.16 full.
    _secondsLeft->SetText(std::to_string(static_cast<int>(std::ceil(std::max(0.0f, _duration - _time)))));
    // Without _endsByItself the advert stays and offers the collect button, and it is for the
    // player to leave.
    if (_time >= _duration)
        _endsByItself ? Close(true) : SetDone();
    else if (_time >= _closableAfter)
        _close->SetActive(true);
}

void DemoVideoController::VisitFields(FieldVisitor& fields) {
    fields.Required("shop", _shop);
    fields.Required("ring", _ring);
    fields.Required("secondsLeft", _secondsLeft);
    fields.Field("duration", _duration);
    fields.Field("closableAfter", _closableAfter);
    fields.Field("endsByItself", _endsByItself);
    DemoOverlayController::VisitFields(fields);
}

void DemoSurveyController::OnOpen() {
    for (size_t i = 0; i < _questions.size(); ++i)
        _questions[i]->SetActive(i == 0);
}

void DemoSurveyController::Answer() {
    // Further presses would otherwise count past the last question. With three, _question goes 0,
    // 1, 2, 3, and at 3 SetDone is called.
    if (IsDone())
        return;
    _questions[_question++]->SetActive(false);
    if (_question == _questions.size())
        SetDone();
    else
        _questions[_question]->SetActive(true);
}

void DemoSurveyController::VisitFields(FieldVisitor& fields) {
    fields.Required("questions", _questions);
    fields.Operation<&DemoSurveyController::Answer>("Answer", this);
    DemoOverlayController::VisitFields(fields);
}

void DemoAudioController::Open(bool isSkippable, std::function<void(AudioEnd)> onEnd) {
    _onEnd = std::move(onEnd);
    Object().KeepAcrossScenes();
    _skip->SetActive(isSkippable);
    if (auto* device = AudioDevice::Current())
        device->Announce(_jingle);
    SetPaused(false);
    Show();
}

void DemoAudioController::SetPaused(bool isPaused) {
    _isPaused = isPaused;
    _pauseSign->SetActive(!isPaused);
    _resumeSign->SetActive(isPaused);
    if (auto* device = AudioDevice::Current())
        device->SetAnnouncementPaused(isPaused);
}

/// By way of the network, which tells the game that it may be heard again.
void DemoAudioController::TogglePause() {
    auto& network = Service<AudioAdNetwork>();
    // Changes nothing in this view: the signs and _isPaused turn only when SetPaused is called.
    _isPaused ? network.Resume() : network.Pause();
}

void DemoAudioController::OnUpdate() {
    // While paused the time isn't added to, so a pause doesn't shorten the jingle's run.
    if (!_isPaused && (_time += Clock::Current().UnscaledDeltaTime()) >= _duration)
        End(AudioEnd::Finished);
}

void DemoAudioController::End(AudioEnd how) {
    // _onEnd also tells whether the advert is still running: once it is empty, neither a press on
    // skip nor the clock, which may go on while the view vanishes, ends it twice. Open therefore
    // needs a callback that isn't empty.
    if (!_onEnd)
        return;
    if (auto* device = AudioDevice::Current())
        device->StopAnnouncement();
    StartRoutine(Vanish(*this));
    std::exchange(_onEnd, nullptr)(how);
}

void DemoAudioController::VisitFields(FieldVisitor& fields) {
    fields.Required("jingle", _jingle);
    fields.Required("skip", _skip);
    fields.Required("pauseSign", _pauseSign);
    fields.Required("resumeSign", _resumeSign);
    fields.Field("duration", _duration);
    fields.Operation<&DemoAudioController::TogglePause>("TogglePause", this);
    fields.Operation<&DemoAudioController::Skip>("Skip", this);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

void DemoBannerController::Open() {
    Object().KeepAcrossScenes();
    _shop->ShowNext();
    Show();
}

void DemoBannerController::VisitFields(FieldVisitor& fields) {
    fields.Required("shop", _shop);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

} // namespace Lexmoor
