/*
 * Finds out how the device is connected, which proxy it uses and what its own address is. The
 * engine's variant asks the engine and the system's resolver; the Android variant replaces only
 * the proxy lookup. That lookup tries three sources in turn, where an empty string means "nothing
 * here, go on", and its answer is kept in a cache.
 */
#include "framework/runtime/device/NetworkInfo.h"

#include "framework/core/logging/Log.h"
#include "framework/runtime/platform/AndroidContext.h"

#include "engine/base/Network.h"
#include "platform/SystemInfo.h"

#include <arpa/inet.h>

#include <memory>
#include <netdb.h>
#include <unistd.h>

namespace Brindle::Hardware {
namespace {

using Platform::AndroidContext;

/// The first IPv4 address of a host; empty when there is none.
std::string ResolveHost(const char* host) {
    // The hints must be zero apart from the fields in use. Asking for AF_INET alone is what makes
    // the cast to sockaddr_in below valid.
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    addrinfo* found = nullptr;
    if (getaddrinfo(host, nullptr, &wanted, &found) != 0)
        return {};
    // Taken over only after success, when there is a list to free; it is released on return.
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> addresses(found, freeaddrinfo);
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr, text, sizeof text);
    return text;
}

std::string JoinHostAndPort(const std::string& host, const std::string& port) {
    return host.empty() || port.empty() ? host : host + ":" + port;
}

std::string ReadProxyOfSettings() {
    // Settings.Global exists from API level 17; older systems keep the value in Settings.Secure.
    const bool isGlobal = AndroidContext::SDKVersion() > 16;
    try {
        return JavaClass::Find(isGlobal ? "android.provider.Settings$Global" : "android.provider.Settings$Secure")
            .Call<std::string>("getString", AndroidContext::ContentResolver(), "http_proxy");
    } catch (const JavaException& e) {
        Log::e(e.what());
        // An empty result rather than an exception lets ReadProxy go on to the next source.
        return {};
    }
}

std::string ReadProxyOfProperties() {
    JavaClass& system = JavaClass::Find("java.lang.System");
    return JoinHostAndPort(system.Call<std::string>("getProperty", "http.proxyHost"),
                           system.Call<std::string>("getProperty", "http.proxyPort"));
}

std::string ReadProxyOfPlatform() {
    JavaClass& proxy = JavaClass::Find("android.net.Proxy");
    const JavaObjectPtr activity = AndroidContext::CurrentActivity();
    const int port = proxy.Call<int>("getPort", activity);
    // A port of 0 or less counts as not set and leaves the bare host.
    return JoinHostAndPort(proxy.Call<std::string>("getHost", activity), port > 0 ? std::to_string(port) : "");
}

std::string ReadProxy() {
    std::string proxy = ReadProxyOfSettings();
    if (proxy.empty())
        proxy = ReadProxyOfProperties();
    if (proxy.empty())
        proxy = ReadProxyOfPlatform();
    // The sources give host and port without a scheme, so it is added once here; an empty result
    // must stay empty to mean "no proxy".
    return proxy.empty() ? proxy : "http://" + proxy;
}

} // namespace

INetworkInfoStatus EngineNetworkInfo::Connectivity() {
    switch (SystemInfo::Current().reachability()) {
    case Reachability::NotReachable: // a server on this machine needs no network
        return IsLoopback(ServerOptions::Current().host) ? INetworkInfoStatus::ReachableViaWiFi
                                                         : INetworkInfoStatus::NotReachable;
    case Reachability::CarrierNetwork:
        return INetworkInfoStatus::ReachableViaWWAN;
    case Reachability::LocalNetwork:
        return INetworkInfoStatus::ReachableViaWiFi;
    }
    return INetworkInfoStatus::Unknown;
}

std::string EngineNetworkInfo::Proxy() {
    const std::string proxy = SystemProxy();
    return proxy.empty() ? proxy : "http://" + proxy;
}

std::string EngineNetworkInfo::IpAddress() {
    char name[256] = "";
    // One byte is held back because a name that is cut off may come without its end; the array
    // starts zeroed, so the last byte closes the text.
    gethostname(name, sizeof name - 1);
    const std::string address = ResolveHost(name);
    // A host name that doesn't resolve falls back to the loopback address.
    return address.empty() ? ResolveHost("localhost") : address;
}

std::string AndroidNetworkInfo::Proxy() {
    try {
        return _proxy.Get(ReadProxy);
    } catch (const Exception& e) {
        Log::e("Device proxy could not be retrieved. " + std::string(e.what()));
        return {};
    }
}

} // namespace Brindle::Hardware
