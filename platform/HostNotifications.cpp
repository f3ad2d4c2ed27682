/*
 * Keeps reminders until they are due and then shows them through the desktop's notification
 * service over D-Bus. The bridge's `schedule` adds a notice and sets `ShowWhatIsDue` as background
 * work, which shows what is due and answers how long to wait for the next. A tap arrives on a
 * thread of GDBus, which only stores its number and wakes SDL. The next `ShowWhatIsDue` finds the
 * notice by that number, passes its params on as a launch source and brings the window back.
 */
#include "engine/base/Application.h"
#include "engine/base/BackgroundWork.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "platform/HostClasses.h"
#include "platform/LaunchSources.h"
#include "platform/Permissions.h"

#include <gio/gio.h>

#include <SDL.h>
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <map>

namespace Engine {
namespace {

using Params = std::map<std::string, std::string>;

struct Notice {
    // In seconds, on the scale of `Now`.
    double due = 0;
    std::string title;
    std::string text;
    std::string picture; // a file
    Params params;
};

Params ReadMap(const JavaObjectPtr& map) {
    Params params;
    // Without a map there are no keys, and the result is empty.
    const JavaObjectPtr keys = map ? map->Call<JavaObjectPtr>("keySet") : nullptr;
    for (int i = 0; keys && i < keys->Call<int>("size"); ++i) {
        const auto key = keys->Call<std::string>("get", i);
        params[key] = map->Call<std::string>("get", key);
    }
    return params;
}

// Ten million ticks make a second: 25000000 become 2.5.
double Now() { return static_cast<double>(Clock::Current().UtcTicks()) / 1e7; }

/// Services may read the text as markup. Those that don't would show an apostrophe's entity as it is written.
std::string EscapeMarkup(const std::string& text) {
    std::string escaped;
    // Goes once over the original letters, so the ampersand of an entity just written isn't
    // escaped again.
    for (const char letter : text)
        escaped += letter == '&' ? "&amp;" : letter == '<' ? "&lt;" : std::string(1, letter);
    return escaped;
}

/// The desktop's notification service, where there is one. It is asked, never started.
class Desktop {
public:
    static bool IsThere() {
        const char* runtime = std::getenv("XDG_RUNTIME_DIR");
        // Without an address or a socket GIO could try to launch a bus of its own, so this is
        // asked before connecting.
        return Window() && (std::getenv("DBUS_SESSION_BUS_ADDRESS") ||
                            (runtime && std::filesystem::exists(std::filesystem::path(runtime) / "bus")));
    }

    /// The number to close it by; none when the desktop didn't take it.
    static std::optional<guint32> Show(const Notice& notice) {
        // Pairs of a key and a label, closed by a null. "default" is the key for a tap on the
        // notice itself.
        constexpr const char* kTap[] = {"default", "", nullptr};
        const std::string icon = notice.picture.empty() ? "" : "file://" + notice.picture;
        // The 0 asks for a new notice instead of replacing one, the null stands for no hints, and
        // -1 leaves the duration to the service.
        GVariant* answer =
            Call(kNotifications, "Notify",
                 g_variant_new("(susss^asa{sv}i)", Application::Current().name.c_str(), 0U, icon.c_str(),
                               notice.title.c_str(), EscapeMarkup(notice.text).c_str(), kTap, nullptr, -1));
        if (!answer)
            return std::nullopt;
        guint32 id = 0;
        g_variant_get(answer, "(u)", &id);
        g_variant_unref(answer);
        return id;
    }
    static void Close(guint32 id) { Tell(kNotifications, "CloseNotification", g_variant_new("(u)", id)); }

    /// The number of the last notice that was tapped; each is told once.
    static guint32 TakeTapped() { return _tapped.exchange(0); }
    static void BringProgramBack() {
        SDL_RestoreWindow(Window());
        SDL_RaiseWindow(Window());
    }

private:
    struct Service {
        const char* name;
        const char* path;
    };
    static constexpr Service kNotifications{"org.freedesktop.Notifications", "/org/freedesktop/Notifications"};
    static constexpr Service kBus{"org.freedesktop.DBus", "/org/freedesktop/DBus"};

    static SDL_Window* Window() { return SDL_GetWindowFromID(1); }

    static void Tell(const Service& service, const char* method, GVariant* arguments) {
        // The answer is of no interest, but it is owned here and has to be released.
        if (GVariant* answer = Call(service, method, arguments))
            g_variant_unref(answer);
    }

    static GVariant* Call(const Service& service, const char* method, GVariant* arguments) {
        // The call blocks its thread, so this bounds how long a silent service can hold it up.
        constexpr int kLongestWait = 1000; // milliseconds
        GError* error = nullptr;
        GVariant* answer = nullptr;
        // A new variant has a floating reference, which the bus call would take over. Owning it
        // here lets the one `unref` below free it even when there is no connection.
        g_variant_ref_sink(arguments);
        if (GDBusConnection* bus = Connect(&error))
            answer =
                g_dbus_connection_call_sync(bus, service.name, service.path, service.name, method, arguments, nullptr,
                                            G_DBUS_CALL_FLAGS_NO_AUTO_START, kLongestWait, nullptr, &error);
        g_variant_unref(arguments);
        // Set by `Connect` or by the call; either way the answer is null.
        if (error) {
            Console::Info(std::string("The desktop shows no notifications: ") + error->message);
            g_error_free(error);
        }
        return answer;
    }

    /// Stays open: taps are told only to who listens.
    static GDBusConnection* Connect(GError** error) {
        static GDBusConnection* bus = nullptr;
        if (bus)
            return bus;
        // Stored in the static before `Tell` runs below, since that comes back here through `Call`
        // and must find the connection. After a failure it stays null, and the next call tries
        // again.
        bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, error);
        if (!bus)
            return nullptr;
        // GIO would otherwise end the whole program when the session bus closes.
        g_dbus_connection_set_exit_on_close(bus, FALSE);
        // Added before the match rule, so the filter is in place when the first signal comes.
        g_dbus_connection_add_filter(bus, ListenForTaps, nullptr, nullptr);
        Tell(kBus, "AddMatch",
             g_variant_new("(s)", "type='signal',interface='org.freedesktop.Notifications',member='ActionInvoked'"));
        return bus;
    }

    /// On a thread of GDBus.
    static GDBusMessage* ListenForTaps(GDBusConnection*, GDBusMessage* message, gboolean, gpointer) {
        GVariant* body = g_dbus_message_get_body(message);
        // The filter sees every message of the connection, replies too, so name and shape are
        // checked before the number is read.
        if (g_strcmp0(g_dbus_message_get_member(message), "ActionInvoked") == 0 && body &&
            g_variant_is_of_type(body, G_VARIANT_TYPE("(us)"))) {
            guint32 id = 0;
            g_variant_get_child(body, 0, "u", &id);
            // Stored before the event is pushed, so that whoever wakes up finds it.
            _tapped = id;
            SDL_Event wakeUp{.type = SDL_USEREVENT};
            SDL_PushEvent(&wakeUp);
        }
        // Passes the message on; a null would swallow it.
        return message;
    }

    // 0 means no tap, as the service never gives that number. A second tap before the first is
    // taken replaces it.
    static inline std::atomic<guint32> _tapped = 0;
};

/// Keeps the schedule while the program is in the background. What is due after its end is never shown.
class Schedule {
public:
    void Add(Notice notice) { _pending.push_back(std::move(notice)); }
    void CancelPending() { _pending.clear(); }
    void ClearReceived() {
        for (const auto& [id, params] : _shown)
            Desktop::Close(id);
        // A late tap on one of these finds no entry any more and does nothing.
        _shown.clear();
    }

    /// In the background this is called whenever something has happened.
    std::optional<double> ShowWhatIsDue() {
        // Without a tap the number is 0, which no entry has. Taps on other programs' notices
        // arrive as well and are passed over in the same way.
        if (const auto tapped = _shown.find(Desktop::TakeTapped()); tapped != _shown.end()) {
            LaunchSources::Add("local_notification", tapped->second);
            Desktop::BringProgramBack();
        }
        // `Add` only appends, so the order is made here; the loop and the result rely on the
        // earliest being in front.
        std::ranges::sort(_pending, {}, &Notice::due);
        while (!_pending.empty() && _pending.front().due <= Now()) {
            const Notice notice = std::move(_pending.front());
            _pending.erase(_pending.begin());
            Console::Info("Notification: " + notice.title + " - " + notice.text);
            // A notice that the desktop doesn't take is not tried again: it has left the list and
            // remains only in the console.
            if (Desktop::IsThere())
                if (const auto id = Desktop::Show(notice))
                    _shown[*id] = notice.params;
        }
        // The seconds until the next one: due at 130 and now 100 gives 30. None when nothing
        // waits.
        return _pending.empty() ? std::nullopt : std::optional(_pending.front().due - Now());
    }

private:
    std::vector<Notice> _pending;
    std::map<guint32, Params> _shown;
};

} // namespace

void AddHostNotifications(HostRuntime& runtime) {
    // Shared by the lambdas below, which keep it alive.
    const auto schedule = std::make_shared<Schedule>();
    runtime.Class("es.brindle.keystone.notifications.NotificationBridge")
        .Statics()
        .Method("setupChannels", [](const std::vector<std::string>&, const std::vector<std::string>&,
                                    const std::vector<std::string>&) {})
        .Method("schedule",
                [schedule](std::int32_t, std::int64_t delay, const std::string& title, const std::string& text,
                           const std::string& picture, const std::string&, const JavaObjectPtr& params) {
                    // The delay counts in seconds from this call. The params are copied now, so
                    // later changes to the Java map don't reach the notice.
                    schedule->Add({Now() + static_cast<double>(delay), title, text, picture, ReadMap(params)});
                    BackgroundWork::Set([schedule] { return schedule->ShowWhatIsDue(); });
                })
        .Method("clearReceived", [schedule] { schedule->ClearReceived(); })
        .Method("cancelPending", [schedule] { schedule->CancelPending(); })
        .Method("areNotificationsEnabled", [] { return Permissions::Has("android.permission.POST_NOTIFICATIONS"); });
}

} // namespace Engine
