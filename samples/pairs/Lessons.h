#pragma once

#include "framework/config/GameDataProviders.h"
#include "framework/dependency/IInjectable.h"
#include "framework/locale/table/LocalizationKey.h"
#include "framework/ui/alerts/IAlertView.h"
#include "framework/ui/tutorials/TutorialConfig.h"
#include "framework/ui/tutorials/TutorialManagerModel.h"

#include "engine/base/Object.h"

#include <memory>

namespace Pairs {

using namespace Brindle;

/// Tells the tutorials where their script is, and where they remember what the player has learnt.
class Lessons : public Engine::Object,
                public Tutorial::ITutorialManagerConfigSource,
                public Tutorial::ITutorialManagerModelSource,
                public Dependency::IInjectable {
public:
    const Tutorial::TutorialManagerConfig* TutorialManagerConfig() const override;
    Tutorial::ITutorialManagerModel* TutorialManagerModel() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    GameData::IBaseGameModelProvider* _model = nullptr;
};

/// A step that says something in the player's language, until that is closed.
class LessonTutorialComponent : public Tutorial::TutorialComponent {
public:
    void Start() override;
    void Reset() override;
    void VisitFields(Engine::FieldVisitor& fields) override;

private:
    Locale::LocalizationKey _text;
    std::unique_ptr<Alert::IAlertView> _view;
};

} // namespace Pairs
