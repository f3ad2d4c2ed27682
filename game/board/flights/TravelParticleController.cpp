/*
 * Shows a gain travelling from the board to the top bar. Each `Animate` packs its caller's
 * callbacks and looks into a `Flight` and hands it to `Init`, which lets the label rise first or,
 * for `OnlyParticle`, sends the icons off at once. Both ways meet in `SpawnParticles`, which
 * starts one particle per icon towards the counter of the resource. The gain is paid by the
 * particle of the last icon, while `OnFinish` waits until the shared count of particles is back at
 * zero.
 */
#include "game/board/flights/TravelParticleController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/hud/TopBarView.h"
#include "game/ui/effects/TravelElementUI.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void TravelParticleController::SetSprite(const std::shared_ptr<Sprite>& sprite) {
    for (const Ref<Image>& icon : _resourceIcons)
        icon->SetSprite(sprite);
}

void TravelParticleController::Init(BaseBoardController& board, Flight flight) {
    _board = &board;
    _flight = std::move(flight);
    _particleLabel->SetText("+" + std::to_string(_flight.Score));
    _particleLabel->Object().SetActive(!_flight.OnlyParticle);
    Audio::Play(_flight.SoundId);
    if (_flight.OnlyParticle)
        SpawnParticles();
    else
        Rise();
}

void TravelParticleController::Rise() {
    // The target is the place the icon has now, and `From` puts it in the middle first, so it
    // travels back to where it was laid out. That takes 0.5 s of the 0.75 s rise, so the icons are
    // in place before `SpawnParticles` reads their positions.
    if (_flight.MoveIconsAtStart)
        for (const Ref<Image>& icon : _resourceIcons)
            Tween::MoveLocalTo(icon, icon->GetTransform().LocalPosition(), 0.5f)
                .From(GetTransform().GetRect().Center());
    Sequence(this)
        .Append(Tween::MoveLocalYTo(this, 90, 0.75f).SetRelative().SetEase(Ease::OutQuart))
        .Join(Tween::FadeTo(_particleLabel, 0, 0.5f).SetEase(Ease::InQuint))
        .Call([this] { SpawnParticles(); });
}

// Needs at least one icon, because `Land` and `OnFinish` are both reached only through a particle.
void TravelParticleController::SpawnParticles() {
    TopBarView& bar = _board->TopBar();
    // A resource without a counter in the bar still gets a goal: the bar itself.
    const auto* counter = bar.GetResourceContainer(_flight.Resource);
    const Vector3 target = (counter ? counter->Icon->GetTransform() : bar.GetTransform()).Position();
    for (const Ref<Image>& icon : _resourceIcons) {
        auto& particle = InstantiateAt<TravelingElementUIExtension>(icon->GetTransform().Position(), &Object(),
                                                                    _flight.TravelTemplate ? _flight.TravelTemplate
                                                                                           : _travelScoreTemplate);
        particle.Setup(icon->Object());
        // Only one particle carries `Land`, so three icons with a score of 3 pay 3 once, not 9. It
        // pays when that particle begins to arrive, which is before its `OnComplete`.
        if (icon == _resourceIcons.back())
            particle.OnStartArrival.Add(_flight.Land);
        particle.OnComplete.Add(Bind<&TravelParticleController::TryComplete>(this));
        // Counted before it leaves, so that its own completion finds it in the count.
        ++_particleCount;
        particle.TravelTo(target);
        // Made transparent only after `Setup` has had the icon as its model; a copy of a
        // transparent icon would not show either.
        icon->SetAlpha(0);
    }
}

void TravelParticleController::TryComplete() {
    // `OnFinish` may destroy this object, so nothing may touch a member after it.
    if (--_particleCount == 0)
        _flight.OnFinish(*this);
}

void TravelParticleController::VisitFields(FieldVisitor& fields) {
    fields.Required("label", _particleLabel);
    fields.Required("icons", _resourceIcons);
    fields.Required("travelTemplate", _travelScoreTemplate);
}

void TravelPointsComboParticleController::Animate(BaseBoardController& board, int score, Finished onFinish,
                                                  bool onlyParticle) {
    // The points are owed to the board from the start: they are added when the last icon lands, or
    // when the board settles before that, and not a second time.
    Init(board, {.Score = score,
                 .Resource = ResourceType::CURRENT_LEVEL_TRAVEL_POINTS,
                 .Land = board.Gains().Owe([&board, score] { board.AddLevelPoints(score); }),
                 .OnFinish = std::move(onFinish),
                 .SoundId = "sfx_travel_point_awarded",
                 .OnlyParticle = onlyParticle});
}

void TravelPointsComboParticleController::Animate(BaseBoardController& board, int score, Callback<> onLanded,
                                                  Lexmoor::ResourceType resourceType, const std::string& eventSmallIcon,
                                                  Finished onFinish, bool onlyParticle) {
    const Flight flight{.Score = score,
                        .Resource = resourceType,
                        .Land = std::move(onLanded),
                        .OnFinish = std::move(onFinish),
                        .SoundId = "sfx_travel_point_awarded",
                        .OnlyParticle = onlyParticle};
    // Either outcome of the loading starts the flight, so a missing picture only disables the
    // first icon, and `onLanded` and `onFinish` still get their turn. Each of the two callbacks
    // holds its own copy of `flight`, which is why it is not moved into them.
    const auto start = [&](bool hasIcon) {
        return Bind(this, [this, &board, flight, hasIcon] {
            _resourceIcons.front()->SetEnabled(hasIcon);
            Init(board, flight);
        });
    };
    TextureLoadManager::LoadTexture(eventSmallIcon, *_resourceIcons.front(),
                                    {.OnSuccess = start(true), .OnError = start(false)});
}

void CustomTravelParticleController::Animate(BaseBoardController& board, int score, Callback<> onLanded,
                                             Finished onFinish, std::shared_ptr<Template> travelingTemplate,
                                             Lexmoor::ResourceType resourceType,
                                             const std::shared_ptr<Sprite>& sprite) {
    // Before `Init`, because the icons show during the rise and are then the models for the
    // particles.
    SetSprite(sprite);
    Init(board, {.Score = score,
                 .Resource = resourceType,
                 .Land = std::move(onLanded),
                 .OnFinish = std::move(onFinish),
                 .TravelTemplate = std::move(travelingTemplate),
                 .MoveIconsAtStart = true});
}

} // namespace Lexmoor
