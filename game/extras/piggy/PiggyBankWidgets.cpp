/*
 * Draws the piggy bank: the bar with its amounts, the parts that depend on the bank's state, and
 * the animated piggy. ShowPiggyBank works out one state and hands it to the components under a
 * view, while a piggy that loads by itself follows the bank's Modified event. A state may arrive
 * before the figure is loaded, so it is stored and becomes a skin once the figure is ready.
 * One-shot clips report their end through AnimationFinished and then go over into the idle loop.
 */
#include "game/extras/piggy/PiggyBankWidgets.h"

#include "game/contracts/events/EventSkins.h"
#include "game/cosmetics/VanityManager.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/effects/Figure.h"

#include <cmath>

namespace Lexmoor {
namespace {

using enum PiggyBankVisualState;

/// Of the bar, as soon as anything is in the bank.
constexpr double kLeastShare = 0.05;

constexpr float kHideSeconds = 0.2f;

PiggyBankVisualState GetVisualState(const PiggyBank& bank) {
    // This test comes first, so a bank that is not worth emptying is EMPTY here even with
    // something in it.
    if (!Bank().IsWorthEmptying(bank))
        return EMPTY;
    return bank.IsFull() ? FULL : READY_TO_COLLECT;
}

const char* SkinOf(PiggyBankVisualState state) {
    // Indexed by the enum's value: EMPTY takes skin1, READY_TO_COLLECT skin2 and FULL skin3. A new
    // or moved state needs a matching change here.
    constexpr const char* kSkins[] = {"skin1", "skin2", "skin3"};
    return kSkins[static_cast<size_t>(state)];
}

} // namespace

void ShowPiggyBank(const SceneObject& view, const PiggyBank& bank) {
    const auto& model = Service<PiggyBankModel>();
    const PiggyBankVisualState state = GetVisualState(bank);
    // Inactive parts are searched too, because a part hidden for the last state must hear of the
    // new one to come back.
    for (auto* part : view.GetAllInChildren<PiggyBankStateComponentController>(Search::WithInactive))
        part->UpdateActiveState(state);
    for (auto* part : view.GetAllInChildren<PiggyBankProgressComponentController>(Search::WithInactive))
        part->UpdateProgress(LXResourcesUtils::GetResourceAmount(model.FillMaxAmount),
                             LXResourcesUtils::GetResourceAmount(model.FillMinPurchaseAmount),
                             LXResourcesUtils::GetResourceAmount(bank.Content()));
    for (auto* piggy : view.GetAllInChildren<PiggyBankMainAnimationController>(Search::WithInactive))
        piggy->UpdateState(state);
}

void PiggyBankProgressComponentController::UpdateProgress(std::int64_t maximum, std::int64_t minimum,
                                                          std::int64_t current) {
    const auto show = [](Text* text, std::int64_t amount) {
        if (text)
            text->SetText(std::to_string(amount));
    };
    show(_currentText, current);
    show(_maximumText, maximum);
    show(_minimumText, minimum);
    if (!_progressBar)
        return;
    // A share of the maximum, not of the length chosen below. With a maximum of 1000 and a minimum
    // of 600, a content of 10 is raised to 50 and set against 1200, 300 makes a quarter of 1200,
    // and 601 is set against 1000. An empty bank stays at 0.
    const auto least = static_cast<std::int64_t>(std::nearbyint(kLeastShare * static_cast<double>(maximum)));
    // Half of the bar until the bank can be emptied.
    const std::int64_t length = current > minimum || minimum == 0 ? maximum : 2 * minimum;
    _progressBar->Init(static_cast<int>(current > 0 ? std::max(current, least) : 0), static_cast<int>(length));
}

void PiggyBankProgressComponentController::VisitFields(FieldVisitor& fields) {
    fields.Field("currentText", _currentText);
    fields.Field("maximumText", _maximumText);
    fields.Field("minimumText", _minimumText);
    fields.Field("progressBar", _progressBar);
}

// --- The piggy -------------------------------------------------------------------------------------------------------

void PiggyBankMainAnimationController::OnStart() {
    if (!_loadsByItself)
        return;
    // The first update runs before Load, so the right state is already stored when the figure
    // becomes ready.
    const Callback<> update = Bind(this, [this] { UpdateState(GetVisualState(Bank().Now())); });
    Bank().Modified.Add(update);
    update();
    Load();
}

void PiggyBankMainAnimationController::Load() {
    const SkeletalAssetData& between = *Service<IEventsSkinsModel>().DefaultSkinData().PiggyAssetData;
    // The default skin's piggy serves if it has textures, else the asset named piggy. A chosen
    // costume without textures counts as no costume.
    const SkeletalAssetData usual = between.Textures.empty() ? SkeletalAssetData::Named("piggy") : between;
    const auto look = Service<VanityManager>().PiggyLook();
    _animation->Get<SkeletalLoader>()->LoadAsset(look && !look->Textures.empty() ? *look : usual, usual);
    _animation->SetOnSkeletalAnimationReady(Bind(this, [this] {
        UpdateState(_state);
        // A figure that is already shown is not faded in again. Hide clears _shown, so after it
        // even the same figure fades in at the next ready call.
        if (_shown.Get() != _animation->GetFigure()) {
            _shown = _animation->GetFigure();
            _animation->Get<CanvasGroup>()->SetAlpha(0);
            Fade(1, _appearFadeDuration);
        }
        // A clip may be running by now, and idle must not cut it off.
        if (!_animation->IsPlayingAnimation())
            PlayIdle();
    }));
}

void PiggyBankMainAnimationController::Hide() {
    _shown = nullptr;
    Fade(0, kHideSeconds);
}

void PiggyBankMainAnimationController::Fade(float alpha, float seconds) {
    // Two fades at once would both write the alpha.
    _fade.Kill();
    _fade = Tween::FadeTo(_animation->Get<CanvasGroup>(), alpha, seconds).SetId("PiggyBank::Alpha");
}

void PiggyBankMainAnimationController::UpdateState(PiggyBankVisualState state) {
    _state = state;
    if (_animation->IsSkeletalAnimationReady())
        _animation->GetFigure()->SetSkin(SkinOf(state));
}

void PiggyBankMainAnimationController::PlayIdle() {
    if (_standsStill)
        _animation->GetFigure()->Stop();
    else
        _animation->Play("PiggyBank::Idle").DoAnimation("idle", true);
}

void PiggyBankMainAnimationController::Play(const char* clip, const char* sound, float mixSeconds) {
    Audio::Play(sound);
    // The callback sits between the clip and the looping idle; behind the loop its turn would not
    // come.
    _animation->Play(std::string("PiggyBank::") + clip)
        .DoAnimation(clip, false, mixSeconds)
        .DoCallback(Bind(this, [this] { AnimationFinished(); }))
        .DoAnimation("idle", true);
}

void PiggyBankMainAnimationController::PlayContribution() {
    Play("contributing_empty", "sfx_piggy_bank_contribute", 0);
}
void PiggyBankMainAnimationController::PlayContributionFull() {
    Play("contributing_full", "sfx_piggy_bank_contribute_full", 0);
}
float PiggyBankMainAnimationController::PlayOpenBank() {
    constexpr const char* kClip = "open_the_piggy_bank";
    Play(kClip, "sfx_piggy_bank_open", Figure::kUsualMix);
    return _animation->GetAnimationDuration(kClip);
}

void PiggyBankMainAnimationController::VisitFields(FieldVisitor& fields) {
    fields.Required("animation", _animation);
    fields.Field("autoLoad", _loadsByItself);
    fields.Field("appearFadeDuration", _appearFadeDuration);
    fields.Field("standsStill", _standsStill);
}

} // namespace Lexmoor
