#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Brindle::Locale {

/// A component that puts its object on the right side by itself.
class IKnowsReadingDirection {
public:
    virtual ~IKnowsReadingDirection() = default;
};

/// On a row or grid that is read like a line of text: in a language that runs from the right its children change sides.
/// What is inside of them stays as it is, and of pictures only `arrows` are turned round. On a bar, only the filling
/// changes its direction, and on a `RecyclingList` the order of its items.
class ReadingDirection : public Engine::Component {
public:
    /// Mirrors a place within its parent.
    static void ChangeSides(Engine::Transform& place);

    void OnStart() override;
    void VisitFields(Engine::FieldVisitor& fields) override;

private:
    void FollowLanguage();

    std::vector<Engine::Ref<Engine::SceneObject>> _arrows;
    bool _isMirrored = false;
    Engine::Subscription _languageDataLoaded;
};

} // namespace Brindle::Locale
