#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brindle::Locale {

/// On a row or grid that is read like a line of text: in a language that runs from the right its children change sides.
/// Those that are bars fill from the right. What is inside of them stays as it is, and no picture is turned round.
class ReadingDirection : public Engine::Component {
public:
    void OnStart() override;
    void VisitFields(Engine::FieldVisitor& fields) override;

private:
    void FollowLanguage();

    bool _isMirrored = false;
    Engine::Subscription _languageDataLoaded;
};

} // namespace Brindle::Locale
