/*
 * Registers the advert network's privacy settings as calls that accept their arguments and do
 * nothing.
 */
#include "platform/HostClasses.h"

namespace Engine {

void AddHostAds(HostRuntime& runtime) {
    runtime.Class("com.facebook.ads.AdSettings")
        .Statics()
        .Method("setMixedAudience", [](bool) {})
        .Method("setDataProcessingOptions", [](const JavaObjectPtr&) {});
}

} // namespace Engine
