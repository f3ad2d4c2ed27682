/*
 * Binds a JSON storage and a tree storage under each of the three tags. The persistent JSON
 * storage is built on the other two, which it requests by their tags when its members are
 * injected.
 */
#include "framework/core/storage/StorageInstaller.h"

#include "framework/core/storage/DevicePrefsJsonStorage.h"
#include "framework/core/storage/FileJsonStorage.h"
#include "framework/core/storage/JsonAttrStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/storage/TransitionJsonStorage.h"
#include "framework/dependency/IResolutionContainer.h"

namespace Brindle::Storage {

void StorageInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IJsonStorage>(VolatileTag).ToSingle<DevicePrefsJsonStorage>();
    container.Bind<IJsonStorage>(PersistentTag).ToSingle<TransitionJsonStorage>();
    container.Bind<IJsonStorage>(PlatformPersistentTag).ToSingle<FileJsonStorage>();

    for (const char* tag : {PersistentTag, PlatformPersistentTag, VolatileTag})
        container.Bind<IAttrStorage>(tag).ToSingle<JsonAttrStorage>(
            [tag](Dependency::IResolutionContainer& services, JsonAttrStorage& storage) {
                // Joins each tree storage to the JSON storage of the same tag, so both see the
                // same keys. The tag is captured by value, as the callback may run after the loop
                // has ended.
                storage.JsonStorage = services.Resolve<IJsonStorage>(tag);
            });
}

} // namespace Brindle::Storage
