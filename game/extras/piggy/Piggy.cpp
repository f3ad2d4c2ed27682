/*
 * Hooks the piggy bank into the game. InstallPiggy binds its config, its saved state, its schedule
 * and the sources of its widgets and popups; RegisterPiggy makes its controllers known by name.
 * The tutorial's condition is defined here, too, and reaches the game through that registry alone.
 */
#include "game/extras/piggy/Piggy.h"

#include "game/extras/piggy/PiggyBankPlaces.h"
#include "game/extras/piggy/PiggyBankPopupController.h"

#include "framework/dependency/Service.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/assets/Registry.h"
#include "engine/scene/World.h"

namespace Lexmoor {
namespace {

/// The bank's button is there, and something in the bank.
class IsPiggyBankTutorialComponent : public Tutorial::TutorialComponent {
    bool Completed() const override {
        const auto& bank = Bank();
        // A single coin is enough here; the bank needn't be worth emptying yet. The search through
        // the world comes last, so it runs only when all else holds.
        return bank.Active() && !bank.CurrentContent().IsEmpty() &&
               Service<PiggyBankScheduleManager>().IsScheduleRunning() && World::Current().FindObject(_buttonName);
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("buttonName", _buttonName); }

    std::string _buttonName;
};

} // namespace

void InstallPiggy(Dependency::IBindingContainer& container) {
    BindConfigSection<PiggyBankModel>(container);
    container.Bind<PiggyBankScheduleManager>().ToSingle();
    BindPlayerSection<PiggyBankManager>(container);
    // Leads to the manager bound above, so that users of the interface and of Bank() share one
    // bank.
    container.Bind<IPiggyBank>().ToLookup<PiggyBankManager>();

    container.Bind<IMapWidgetSource>().ToSingle<PiggyBankButtonOnMap>();
    container.Bind<IEndLevelWidgetSource>().ToSingle<PiggyBankAfterLevel>();
    container.Bind<IPopupInserterSource>().ToSingle<PiggyBankPopups>();
}

void RegisterPiggy(Registry& registry) {
    registry.Add<PiggyBankStateComponentController>("PiggyBankStateComponentController");
    registry.Add<PiggyBankProgressComponentController>("PiggyBankProgressComponentController");
    registry.Add<PiggyBankMainAnimationController>("PiggyBankMainAnimationController");
    registry.Add<PiggyBankFreeProgressComponentController>("PiggyBankFreeProgressComponentController");
    registry.Add<PiggyBankFreeController>("PiggyBankFreeController");
    registry.Add<PiggyBankPopupController>("PiggyBankPopupController");
    registry.Add<PiggyBankPopupTutorialController>("PiggyBankPopupTutorialController");
    registry.Add<PiggyBankButtonController>("PiggyBankButtonController");
    registry.Add<PiggyBankContributionController>("PiggyBankContributionController");
    // The class is local to this file, so it can be registered only from here.
    registry.Add<IsPiggyBankTutorialComponent>("IsPiggyBankTutorialComponent");
}

} // namespace Lexmoor
