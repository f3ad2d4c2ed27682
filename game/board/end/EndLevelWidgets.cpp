/*
 * Holds the small parts that the end popups are put together from: a row of stars, a running
 * score, a portrait of a neighbouring player, page buttons and a travelling ball. They work
 * independently of one another and are wired to their templates through VisitFields. The star row
 * has an order to keep: Init creates the stars and sets their number, and StartAnimation then
 * lights that many.
 */
#include "game/board/end/EndLevelWidgets.h"

#include "game/board/end/EndLevelPopupBase.h"
#include "game/contracts/social/Social.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void EndLevelStarWidgetController::Init(int achievedStars) {
    _achievedStars = achievedStars;
    // The stars are created on the first call. Later calls reset the same ones, so Init can be
    // repeated with a new number.
    if (_starWidgets.empty())
        CreateStars();
    for (const Ref<StarWidget>& star : _starWidgets)
        star->Init();
}

void EndLevelStarWidgetController::CreateStars() {
    for (size_t i = 0; i < _starContainers.size(); ++i) {
        // A container without a template of its own gets the common one: with three containers and
        // two templates, the third star uses _starWidgetTemplate.
        auto* star = InstantiateElement<StarWidget>(
            _starContainers[i], i < _starWidgetTemplates.size() ? _starWidgetTemplates[i] : _starWidgetTemplate);
        star->GetTransform().SetSize(_starContainers[i]->GetTransform().GetRect().Size());
        _starWidgets.emplace_back(star);
    }
}

void EndLevelStarWidgetController::StartAnimation() {
    Sequence lighting(this);
    lighting.Wait(_delay);
    // Star i lights after _delay plus i times _interval. The loop stops at the smaller of the two
    // counts, and cmp_less compares the signed with the unsigned number correctly, so a negative
    // count lights nothing.
    for (size_t i = 0; i < _starWidgets.size() && std::cmp_less(i, _achievedStars); ++i)
        lighting.Call([this, i] { Light(i); }).Wait(_interval);
    _animation = lighting;
}

void EndLevelStarWidgetController::Light(size_t index) {
    _starWidgets[index]->SetStarActive(true);
    TransformFxExtension::InstantiateFx(_starContainers[index], _lightFx, 1.5f);
    // There may be fewer sounds than stars; the stars beyond the list light up silently.
    if (index < _sounds.size())
        Audio::Play(_sounds[index]);
}

void EndLevelStarWidgetController::DeleteStars() {
    // The animation goes first, because its pending calls index into _starWidgets, which is
    // emptied next. The empty list also makes the next Init create new stars.
    _animation.Kill();
    for (const Ref<StarWidget>& star : std::exchange(_starWidgets, {}))
        star->Object().Destroy();
}

void EndLevelStarWidgetController::VisitFields(FieldVisitor& fields) {
    fields.Required("containers", _starContainers);
    fields.Required("star", _starWidgetTemplate);
    fields.Field("stars", _starWidgetTemplates);
    fields.Field("lightFx", _lightFx);
    fields.Field("sounds", _sounds);
    fields.Field("delay", _delay);
    fields.Field("interval", _interval);
}

void ScoreWidget::OnStart() {
    _modified = Service<PlayerModel>().Resources().Modified.Subscribe(Bind<&ScoreWidget::UpdateScore>(this));
    // Shows the present score at once, as the subscription reports just later changes.
    UpdateScore();
}

void ScoreWidget::UpdateScore() {
    const std::int64_t points = Service<PlayerModel>().Resources().Get(ResourceType::TRAVEL_POINTS);
    // The label is written only when the points differ from the last value, so changes to other
    // resources leave the text alone.
    if (std::exchange(_currentValue, points) != points)
        Locale::TextLabelExtensions::Set(*_scoreText, std::to_string(points));
}

void ScoreWidget::VisitFields(FieldVisitor& fields) { fields.Required("scoreText", _scoreText); }

void EndLevelPortraitWidget::ShowPlayer(EventModeHandlers& handlers, int level, Side side) {
    int userLevel = 0;
    bool isFound = false;
    // A player with friends sees real ones, and is not given a made-up neighbour even if no friend
    // is found. Without friends the mode's map modifier may supply one; if there is no modifier
    // either, the portrait is hidden.
    if (Service<IFriendsManager>().HasFriends()) {
        const auto show = Bind(this, [this](std::shared_ptr<Texture> picture) {
            // The picture comes through a callback. If it is empty, the portrait keeps the sprite
            // it has.
            if (picture)
                _portrait->SetSprite(std::make_shared<Sprite>(std::move(picture)));
        });
        auto& friends = Service<IGameSocialUserManager>();
        isFound = side == Side::Ahead ? friends.TryDisplayNextFacebookUser(level, userLevel, show)
                                      : friends.TryDisplayPreviousFacebookUser(level, userLevel, show);
    } else if (IMapModifier* map = handlers.MapModifier.get()) {
        isFound = side == Side::Ahead ? map->TryDisplayNextFakeUser(level, *_portrait, userLevel)
                                      : map->TryDisplayPreviousFakeUser(level, *_portrait, userLevel);
    }
    SetPortraitShown(isFound);
    // The level is written even when nobody was found and it is still 0, which does no harm
    // because the text is hidden then.
    _levelText->SetLocalizedTextKey(Locale::LocalizeTextKey(_levelText->Key()).AddParamText(std::to_string(userLevel)));
}

void EndLevelPortraitWidget::SetPortraitShown(bool isShown) {
    // The portrait must sit two levels deep: its parent is switched on or off, and the image on
    // the grandparent stays visible but faded to 0.2 when there is nobody to show.
    SceneObject& holder = *_portrait->Object().Parent();
    holder.SetActive(isShown);
    holder.Parent()->Get<Image>()->SetAlpha(isShown ? 1 : 0.2f);
    _levelText->Object().SetActive(isShown);
}

void EndLevelPortraitWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("levelText", _levelText);
    fields.Required("portrait", _portrait);
}

// The popup is looked up among the parents, so these pages have to be placed somewhere beneath an
// end popup.
void EndLevelPages::GoTo(int page) { Object().GetInParents<EndLevelPopupBase>()->BottomBarGoTo(page); }

void EndLevelPages::VisitFields(FieldVisitor& fields) { fields.Operation<&EndLevelPages::GoTo>("GoTo", this); }

void TravelingBall::OnTravelStart(float animTime) {
    // The scaling takes as long as the journey, so the ball has its final size when it arrives.
    Tween::ScaleTo(VisualReferenceInstance(), _arrivalScale, animTime);
}

void TravelingBall::VisitFields(FieldVisitor& fields) {
    // The base fields must be visited as well, or the coin's own references would stay unbound.
    TravelingCoin::VisitFields(fields);
    fields.Field("arrivalScale", _arrivalScale);
}

} // namespace Lexmoor
