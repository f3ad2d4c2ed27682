/*
 * Fills a bar with the points of a level or a daily puzzle and lights a star at each threshold.
 * Either Init picks the resource to watch and calls SetUp, which clears old stars and sparks and
 * makes new stars from a template. OnResourcesUpdate then compares the player's amount with the
 * last one seen, switches the stars and moves the bar, by an animation if it is visible. Stars and
 * sparks are placed by the reading direction, so a change of language places the stars anew.
 */
#include "game/hud/ButterflyPointsContanier.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/effects/Fx.h"

#include "framework/dependency/Service.h"
#include "framework/extensions/Easing.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/TimelineDirector.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

/// Bars fill in the direction in which the player reads.
float FromLeft(float share) { return Locale::TextLabelExtensions::IsRightToLeft() ? 1 - share : share; }

} // namespace

void StarWidget::Init() {
    _isActive = false;
    _starIcon->Object().SetActive(false);
    _emptyStarIcon->Object().SetActive(true);
}

void StarWidget::SetStarActive(bool isActive) {
    // An unchanged state ends here, so the lighting effect isn't replayed at each update.
    if (std::exchange(_isActive, isActive) == isActive)
        return;
    _starIcon->Object().SetActive(isActive);
    if (isActive && _lighting) {
        // Stopped first so that a star lit again plays from the start.
        _lighting->Stop();
        _lighting->Play();
    }
}

Image& StarWidget::StarIcon() const { return *_starIcon; }

void StarWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("empty", _emptyStarIcon);
    fields.Required("star", _starIcon);
    fields.Field("lighting", _lighting);
}

void ButterflyPointsContanier::OnStart() {
    _languageChanged = Service<Locale::ILocalizationManager>().LanguageDataLoaded().Subscribe(
        Bind<&ButterflyPointsContanier::PlaceStars>(this));
}

void ButterflyPointsContanier::Init(const std::vector<int>& starPoints) {
    ResourceType = ResourceType::CURRENT_LEVEL_TRAVEL_POINTS;
    // The third threshold is the full bar, and at() throws if there are fewer than three.
    SetUp(starPoints.at(2), starPoints, *_pointsStarTemplate);
}

void ButterflyPointsContanier::Init(int words, const std::vector<int>& wordsPerReward) {
    ResourceType = ResourceType::BUTTERFLY_POINTS;
    SetUp(words, wordsPerReward, *_butterflyStarTemplate);
}

void ButterflyPointsContanier::SetUp(int full, const std::vector<int>& thresholds, Template& star) {
    // A filling still running would add its rest to the new bar, so routines end before anything
    // is reset.
    StopRoutines();
    _fxContainer->DestroyChildren();
    for (const Ref<StarWidget>& old : std::exchange(_starList, {}))
        old->Object().Destroy();
    // At least 1, because the shares of the bar are divided by it.
    _maxWords = std::max(full, 1);
    _starsWords = thresholds;
    _lastButterliesCount = 0;
    SetFillBarValue(0);
    // Reads _maxWords and _starsWords, so both are set above.
    const Vector2 size = StarSize();
    for (size_t i = 0; i < thresholds.size(); ++i) {
        SceneObject& mark = star.Instantiate(&_fillBar->Object());
        mark.GetTransform().SetSizeDelta(size);
        _starList.emplace_back(mark.Get<StarWidget>())->Init();
    }
    PlaceStars();
}

void ButterflyPointsContanier::PlaceStars() {
    for (size_t i = 0; i < _starList.size(); ++i) {
        // A threshold of 5 out of 20 sits at 0.25 of the width, or at 0.75 for right-to-left text.
        const Vector2 place{FromLeft(static_cast<float>(_starsWords[i]) / _maxWords), 0.5f};
        _starList[i]->GetTransform().SetAnchors(place, place);
    }
}

/// Smaller where two would touch, as on a level of three words.
Vector2 ButterflyPointsContanier::StarSize() const {
    constexpr float kAir = 4;
    const float step = _fillBar->GetTransform().Width() / _maxWords;
    float width = _starSize.x;
    for (size_t i = 1; i < _starsWords.size(); ++i)
        if (const int apart = _starsWords[i] - _starsWords[i - 1]; apart > 0)
            width = std::min(width, apart * step - kAir);
    // On a bar 150 wide with thresholds 1, 2 and 3 the step is 50, so a star of 64 shrinks to 46.
    // At 90 wide, 26 would be left, but the floor of one half keeps it at 32.
    return _starSize * std::max(width / _starSize.x, 0.5f);
}

void ButterflyPointsContanier::OnResourcesUpdate() {
    const std::int64_t amount = LXResourcesUtils::GetResource(FindService<PlayerModel>(), ResourceType);
    const std::int64_t previous = std::exchange(_lastButterliesCount, amount);
    if (amount == previous || _maxWords == 0)
        return;
    for (size_t i = 0; i < _starList.size(); ++i)
        _starList[i]->SetStarActive(amount >= _starsWords[i]);
    // Points beyond the bar's end don't move it, neither when they come nor when they go.
    const auto onBar = [this](std::int64_t points) { return std::min<std::int64_t>(points, _maxWords); };
    // With a full bar at 20, going from 18 to 25 fills 2, and going back from 25 to 22 moves
    // nothing.
    if (Object().IsActiveInHierarchy())
        StartRoutine(Fill(onBar(amount) - onBar(previous)));
    else
        SetFillBarValue(static_cast<float>(amount) / _maxWords);
}

/// Adds to whatever the bar shows, so that fillings may overlap.
Routine ButterflyPointsContanier::Fill(std::int64_t won) {
    constexpr float kFillingDuration = 0.5f, kSparksLife = 2;
    const Ref<SceneObject> sparks = TransformFxExtension::InstantiateFx(_fxContainer, _travelFxTemplate, kSparksLife);
    const float toAdd = static_cast<float>(won) / _maxWords;
    float given = 0;
    for (float time = 0; time < kFillingDuration; time += Clock::Current().DeltaTime()) {
        const float due = Utils::Easing::CubicEaseInOut(time, 0, toAdd, kFillingDuration);
        // Only the growth since the last frame is added, so two fillings sum up instead of
        // overwriting each other.
        SetFillBarValue(FillBarValue() + due - std::exchange(given, due));
        co_await NextFrame();
    }
    // The loop ends before the curve reaches its end, so the remainder is added here.
    _fillBar->SetValue(FillBarValue() + toAdd - given);
    if (sparks)
        ParticleEmitter::StopAll(*sparks);
}

void ButterflyPointsContanier::SetFillBarValue(float value) {
    _fillBar->SetValue(value);
    _fxContainer->GetTransform().SetPosition(GetProgressBarExtremity(RequestedHeight::BOTTOM));
}

float ButterflyPointsContanier::FillBarValue() const { return _fillBar->Value(); }

Vector3 ButterflyPointsContanier::GetProgressBarExtremity(RequestedHeight height) const {
    const Transform& bar = _fillBar->GetTransform();
    const Rect area = bar.GetRect();
    return bar.ToWorld(
        {area.x + area.width * FromLeft(FillBarValue()), height == RequestedHeight::BOTTOM ? area.y : area.Center().y});
}

/// A filling that is cut short must not leave the bar behind.
void ButterflyPointsContanier::OnDisable() {
    _fxContainer->DestroyChildren();
    if (_maxWords > 0)
        _fillBar->SetValue(static_cast<float>(_lastButterliesCount) / _maxWords);
}

void ButterflyPointsContanier::VisitFields(FieldVisitor& fields) {
    fields.Required("bar", _fillBar);
    fields.Required("fxContainer", _fxContainer);
    fields.Required("butterflyStar", _butterflyStarTemplate);
    fields.Required("pointsStar", _pointsStarTemplate);
    fields.Field("travelFx", _travelFxTemplate);
    fields.Field("starSize", _starSize);
}

} // namespace Lexmoor
