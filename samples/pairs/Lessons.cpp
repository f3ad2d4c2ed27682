/*
 * Ties the tutorials to this game: their script is a resource, and what was learnt is kept in the
 * player's model. A lesson step shows a note and completes when that is closed. InjectMembers has
 * to run before the model is asked for.
 */
#include "samples/pairs/Lessons.h"

#include "samples/pairs/Note.h"
#include "samples/pairs/Progress.h"

#include "framework/dependency/Injector.h"

#include "engine/assets/Resources.h"
#include "engine/base/Fields.h"

namespace Pairs {

const Tutorial::TutorialManagerConfig* Lessons::TutorialManagerConfig() const {
    // Loaded at the first call; the static keeps hold of the config, so the bare pointer given out
    // stays valid.
    static const auto config = Engine::Resources::Require<Tutorial::TutorialManagerConfig>("lessons/lessons");
    return config.get();
}

Tutorial::ITutorialManagerModel* Lessons::TutorialManagerModel() {
    auto* model = Engine::As<PairsModel>(_model->GameModel());
    return model ? &model->Lessons : nullptr;
}

void Lessons::InjectMembers(Dependency::Injector& injector) { injector.Required(_model); }

void LessonTutorialComponent::Start() {
    // A second Start does not put up another note; Reset drops the view, so the step can start
    // afresh.
    if (_view)
        return;
    _view = MakeNote(_text.Key);
    _view->Show([this](int) { Complete(); });
}

void LessonTutorialComponent::Reset() {
    TutorialComponent::Reset();
    _view = nullptr;
}

void LessonTutorialComponent::VisitFields(Engine::FieldVisitor& fields) {
    fields.Required("text", _text);
    TutorialComponent::VisitFields(fields);
}

} // namespace Pairs
