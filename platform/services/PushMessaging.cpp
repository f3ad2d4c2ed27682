/*
 * Takes the place of the phone's messaging class: components are added to a list, and a request to
 * register sends them the token. The token is made when the file has none, and read from there
 * afterwards. The two methods share the list through the pointer that their lambdas hold.
 */
#include "platform/services/PushMessaging.h"

#include "framework/core/utils/RandomUtils.h"

#include "engine/base/Files.h"
#include "engine/base/MainThread.h"
#include "platform/services/ServicesFolder.h"

namespace Engine {
namespace {

std::string GetToken() {
    const auto file = ServicesFolder() / "push_token";
    std::string token = ReadWholeFile(file).value_or("");
    if (token.empty()) {
        token = "local-" + Brindle::RandomUtils::GetUuid("N");
        TryWriteFile(file, token);
    }
    return token;
}

} // namespace

void AddHostPushMessaging(HostRuntime& runtime) {
    const auto components = std::make_shared<std::vector<JavaObjectPtr>>();
    runtime.Class("es.brindle.keystone.extensions.pushnotifications.KeystoneFirebaseMessagingService")
        .Statics()
        .Method("addComponent", [components](const JavaObjectPtr& component) { components->push_back(component); })
        .Method("registerForRemote", [components] {
            // The list is read when the posted work runs, so a component added shortly after the
            // request gets the token as well.
            MainThread::Post([components] {
                for (const JavaObjectPtr& component : *components)
                    component->Call("onTokenReceived", GetToken());
            });
        });
}

} // namespace Engine
