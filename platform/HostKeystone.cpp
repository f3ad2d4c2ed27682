/*
 * Answers the framework's plugin with what the desktop has: memory from `/proc` and `Memory`,
 * storage from the file system, and the clipboard for sharing. Callers reach the components by
 * name through `getComponent`, which constructs the class that the runtime has under it. For
 * sharing and launch sources that yields one lasting object, for the hardware a new one each time.
 */
#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "platform/HostClasses.h"
#include "platform/JavaValue.h"
#include "platform/LaunchSources.h"
#include "platform/Memory.h"

#include <SDL.h>
#include <fstream>
#include <unistd.h>

namespace Engine {
namespace {

std::uint64_t ReadUsedMemory() {
    std::uint64_t virtualPages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> virtualPages >> residentPages;
    // `statm` counts in pages: 5000 resident pages of 4096 bytes are 20480000 bytes. If the file
    // can't be read, the result is 0.
    return residentPages * static_cast<std::uint64_t>(sysconf(_SC_PAGESIZE));
}

std::filesystem::space_info ReadStorage() {
    const std::filesystem::path& folder = Application::Current().persistentFolder;
    std::error_code error;
    // An empty folder name would be an error, so the current folder takes its place. Failures come
    // back as a code, to be raised as the exception of a Java call.
    const std::filesystem::space_info space = std::filesystem::space(folder.empty() ? "." : folder, error);
    if (error)
        throw JavaException("The storage can't be read: " + error.message());
    return space;
}

std::shared_ptr<JavaProxy> MakeHardware() {
    auto hardware = std::make_shared<JavaProxy>();
    hardware->Method("totalMemory", [] { return Memory::Read().total; });
    hardware->Method("freeMemory", [] { return Memory::Read().free; });
    hardware->Method("usedMemory", ReadUsedMemory);
    hardware->Method("totalStorage", [] { return ReadStorage().capacity; });
    hardware->Method("freeStorage", [] { return ReadStorage().available; });
    // `free` also counts blocks reserved for the system, which `available` leaves out. With a
    // capacity of 100, 10 free and 5 available, 90 are used and `freeStorage` tells 5, so the two
    // needn't add up to the total.
    hardware->Method("usedStorage", [] { return ReadStorage().capacity - ReadStorage().free; });
    hardware->Field("lowMemory", [] { return Memory::Read().IsLow(); });
    return hardware;
}

std::shared_ptr<JavaProxy> MakeShareUtils() {
    auto share = std::make_shared<JavaProxy>();
    share->Method("share", [](const std::string&, const std::string&, const std::string& body,
                              const std::vector<std::string>& attachments) {
        // SDL's clipboard belongs to its video part. Without that the text only goes to the
        // console, where the attachments' names go in either case.
        if (SDL_WasInit(SDL_INIT_VIDEO))
            SDL_SetClipboardText(body.c_str());
        Console::Info("Shared to the clipboard: " + body);
        for (const std::string& attachment : attachments)
            Console::Info("Shared file: " + attachment);
    });
    return share;
}

std::shared_ptr<JavaProxy> MakeAppSourceHandler() {
    auto handler = std::make_shared<JavaProxy>();
    handler->Method("collectAppSources", LaunchSources::Collect);
    return handler;
}

/// A component is the one object of its class.
void AddComponent(HostRuntime& runtime, const std::string& name, std::shared_ptr<JavaProxy> component) {
    runtime.Class(name).SetConstructor([component](const JavaValue::Array&) { return component; });
}

} // namespace

void AddHostKeystone(HostRuntime& runtime) {
    runtime.Class("es.brindle.keystone.base.Keystone")
        .Statics()
        .Method("getComponent", [&runtime](const std::string& name) {
            // Looked up at the call, so a class may be registered later than this method. An
            // unknown name gives null instead of an exception. The runtime is held by reference
            // and must outlive the method.
            return runtime.Has(name) ? runtime.FindClass(name).New() : nullptr;
        });
    AddComponent(runtime, "es.brindle.keystone.base.KeystoneShareUtils", MakeShareUtils());
    AddComponent(runtime, "es.brindle.keystone.appevents.KeystoneAppSourceHandler", MakeAppSourceHandler());
    runtime.Class("es.brindle.keystone.hardware.KeystoneHardware").SetConstructor([](const JavaValue::Array&) {
        return MakeHardware();
    });
}

} // namespace Engine
