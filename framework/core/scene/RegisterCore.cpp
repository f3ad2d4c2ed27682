/*
 * Fills the two registries it is handed, pairing a fixed text with a C++ type on each line. Types
 * that sit on scene objects go into the component registry, installers into the data asset
 * registry. The texts leave out the namespace and are written by hand, so renaming or moving a
 * class leaves its text as it was. Changing a text, however, cuts off the templates and data
 * assets that still use the old one.
 */
#include "framework/core/scene/RegisterCore.h"

#include "framework/core/io/IOInstaller.h"
#include "framework/core/reporting/LogInstaller.h"
#include "framework/core/scene/EngineObjectPool.h"
#include "framework/core/scene/LoginDebugInfoInstaller.h"
#include "framework/core/scene/LoginDebugInfoUI.h"
#include "framework/core/scene/ObjectMover.h"
#include "framework/core/scene/PixelDragThresholdCorrector.h"
#include "framework/core/scene/SingleButtonEventHandler.h"
#include "framework/core/scene/ViewFactory.h"
#include "framework/core/storage/StorageInstaller.h"
#include "framework/core/time/BaseInstaller.h"
#include "framework/core/time/TimeInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle {

void RegisterCore(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<Logging::LoginDebugInfoUI>("LoginDebugInfoUI");
    components.Add<Pooling::EngineObjectPool>("EngineObjectPool");
    components.Add<Utils::ObjectMover>("ObjectMover");
    components.Add<Utils::PixelDragThresholdCorrector>("PixelDragThresholdCorrector");
    components.Add<Utils::SingleButtonEventHandler>("SingleButtonEventHandler");
    components.Add<Utils::ViewFactoryConfigurer>("ViewFactoryConfigurer");

    // Registering an installer only makes it known by name. Its bindings come about later, when
    // its `InstallBindings` is called with a container.
    assets.Add<IO::IOInstaller>("IOInstaller");
    assets.Add<Logging::LogInstaller>("LogInstaller");
    assets.Add<Logging::LoginDebugInfoInstaller>("LoginDebugInfoInstaller");
    assets.Add<Storage::StorageInstaller>("StorageInstaller");
    assets.Add<Time::BaseInstaller>("BaseInstaller");
    assets.Add<Time::TimeInstaller>("TimeInstaller");
}

} // namespace Brindle
