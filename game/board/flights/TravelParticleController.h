#pragma once

// A gain on its way to the top bar: "+3" rises, then its icons fly to their counter. It lands with the last one. Its
// maker destroys it when it has finished.

#include "game/board/Forward.h"
#include "game/model/resources/ResourceType.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

class TravelParticleController : public Component {
public:
    using Finished = Callback<TravelParticleController&>;

    void SetSprite(const std::shared_ptr<Sprite>& sprite);

    void VisitFields(FieldVisitor& fields) override;

protected:
    struct Flight {
        int Score = 0;
        Lexmoor::ResourceType Resource = Lexmoor::ResourceType::NONE;
        /// Gives the score to the player.
        Callback<> Land = {};
        Finished OnFinish = {};
        /// Of the icons' flights; none takes the template's own.
        std::shared_ptr<Template> TravelTemplate = {};
        /// The icons come out of the middle.
        bool MoveIconsAtStart = false;
        std::string SoundId = {};
        /// No label, no rise.
        bool OnlyParticle = false;
    };

    void Init(BaseBoardController& board, Flight flight);

    std::vector<Ref<Image>> _resourceIcons;

private:
    void Rise();
    void SpawnParticles();
    void TryComplete();

    Ref<Text> _particleLabel;
    std::shared_ptr<Template> _travelScoreTemplate;

    Ref<BaseBoardController> _board;
    Flight _flight;
    int _particleCount = 0;
};

class TravelPointsComboParticleController : public TravelParticleController {
public:
    /// Points of the level.
    void Animate(BaseBoardController& board, int score, Finished onFinish, bool onlyParticle);
    /// Points of an event, with its picture.
    void Animate(BaseBoardController& board, int score, Callback<> onLanded, Lexmoor::ResourceType resourceType,
                 const std::string& eventSmallIcon, Finished onFinish, bool onlyParticle);
};

/// The coins of a bag.
class CustomTravelParticleController : public TravelParticleController {
public:
    void Animate(BaseBoardController& board, int score, Callback<> onLanded, Finished onFinish,
                 std::shared_ptr<Template> travelingTemplate, Lexmoor::ResourceType resourceType,
                 const std::shared_ptr<Sprite>& sprite);
};

} // namespace Lexmoor
