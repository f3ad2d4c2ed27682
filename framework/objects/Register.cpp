#include "framework/objects/Register.h"

#include "framework/core/io/IOInstaller.h"
#include "framework/core/reporting/LogInstaller.h"
#include "framework/core/storage/StorageInstaller.h"
#include "framework/core/time/BaseInstaller.h"
#include "framework/core/time/TimeInstaller.h"
#include "framework/objects/EngineObjectPool.h"
#include "framework/objects/LoginDebugInfoInstaller.h"
#include "framework/objects/LoginDebugInfoUI.h"
#include "framework/objects/ObjectMover.h"
#include "framework/objects/PixelDragThresholdCorrector.h"
#include "framework/objects/SingleButtonEventHandler.h"
#include "framework/objects/ViewFactory.h"

#include "engine/assets/Registry.h"

namespace Brindle {

void RegisterObjects(Registry& registry) {
    registry.Add<Logging::LoginDebugInfoUI>("LoginDebugInfoUI");
    registry.Add<Pooling::EngineObjectPool>("EngineObjectPool");
    registry.Add<Utils::ObjectMover>("ObjectMover");
    registry.Add<Utils::PixelDragThresholdCorrector>("PixelDragThresholdCorrector");
    registry.Add<Utils::SingleButtonEventHandler>("SingleButtonEventHandler");
    registry.Add<Utils::ViewFactoryConfigurer>("ViewFactoryConfigurer");

    registry.Add<IO::IOInstaller>("IOInstaller");
    registry.Add<Logging::LogInstaller>("LogInstaller");
    registry.Add<Logging::LoginDebugInfoInstaller>("LoginDebugInfoInstaller");
    registry.Add<Storage::StorageInstaller>("StorageInstaller");
    registry.Add<Time::BaseInstaller>("BaseInstaller");
    registry.Add<Time::TimeInstaller>("TimeInstaller");
}

} // namespace Brindle
