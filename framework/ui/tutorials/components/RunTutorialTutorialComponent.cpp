/*
 * Runs another tutorial, built from `_tutorialConfig`, in one of two ways chosen in Start(). If it
 * is waited for, the component holds it in `_tutorial`, passes its own updates on to it and
 * completes with it. If not, a Companion holds it and takes its updates from the scheduler, so
 * `_tutorial` stays null and the component counts as completed while the other tutorial goes on.
 */
#include "framework/ui/tutorials/components/RunTutorialTutorialComponent.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/ui/tutorials/Tutorial.h"
#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

/// Goes on until it is over, or the game restarts.
class RunTutorialTutorialComponent::Companion : public Scheduler::IDeltaUpdateable<> {
public:
    explicit Companion(std::shared_ptr<const TutorialConfig> config) : _tutorial(std::move(config), false) {
        _tutorial.Start();
        if (auto* scheduler = FindService<Scheduler::IUpdateScheduler>())
            scheduler->Add(this);
        if (auto* events = FindService<AppEvents::IAppEvents>())
            events->GameWillRestart().Add(Bind<&Tutorial::Reset>(&_tutorial));
    }
    // The scheduler and the restart event were given pointers into this object, so both have to
    // let go of them before `_tutorial` is destroyed.
    ~Companion() override {
        if (auto* scheduler = FindService<Scheduler::IUpdateScheduler>())
            scheduler->Remove(this);
        if (auto* events = FindService<AppEvents::IAppEvents>())
            events->GameWillRestart().Remove(Bind<&Tutorial::Reset>(&_tutorial));
    }

    bool IsOver() const { return _tutorial.Completed() || _tutorial.State() == Tutorial::StateType::Stopped; }
    void Update(float elapsed) override {
        if (!IsOver())
            _tutorial.Update(elapsed);
    }

private:
    Tutorial _tutorial;
};

// Constructor and destructor are defined here because the unique_ptrs need Companion and Tutorial
// as complete types to delete them.
RunTutorialTutorialComponent::RunTutorialTutorialComponent() = default;
RunTutorialTutorialComponent::~RunTutorialTutorialComponent() = default;

void RunTutorialTutorialComponent::Load(ITutorial& tutorial, ITutorialManager& manager) {
    if (_tutorialConfig)
        _tutorialConfig->LoadComponents(tutorial, manager);
}

void RunTutorialTutorialComponent::Start() {
    if (!_tutorialConfig)
        return;
    if (!_waitForCompletion) {
        if (!_companion || _companion->IsOver()) // a tutorial that repeats itself would never let it end
            _companion = std::make_unique<Companion>(_tutorialConfig);
        return;
    }
    _tutorial = std::make_unique<Tutorial>(_tutorialConfig, false);
    _tutorial->Start();
}

// Without `_tutorial` there is nothing to wait for: no config was given, or a companion has taken
// over. One that isn't enabled isn't waited for either.
bool RunTutorialTutorialComponent::Completed() const {
    return !_tutorial || !_tutorial->Enabled() || _tutorial->Completed();
}

void RunTutorialTutorialComponent::Update(float elapsed) {
    if (Completed()) // it would begin again while others are waited for
        return;
    // A stopped tutorial that hasn't completed gets no more updates from here; the exception
    // reports it instead of waiting on silently.
    if (_tutorial->State() == Tutorial::StateType::Stopped)
        throw InvalidOperationException("The tutorial '" + _tutorial->Name() + "' was given up");
    _tutorial->Update(elapsed);
}

// A companion is left alone here and goes on after the reset.
void RunTutorialTutorialComponent::Reset() {
    if (_tutorial)
        _tutorial->Reset();
}

void RunTutorialTutorialComponent::VisitFields(FieldVisitor& fields) {
    fields.Field("tutorial", _tutorialConfig);
    fields.Field("waitForCompletion", _waitForCompletion);
}

} // namespace Brindle::Tutorial
