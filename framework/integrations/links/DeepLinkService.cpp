/*
 * Carries links from whatever opened the program to the game's handlers, and writes new links for
 * players to share. An incoming source goes to the recoverers in turn, or is left to one that
 * reads links of that host by itself; either way the link ends in a queue. The queue is emptied
 * into the handlers only once the game has loaded. For writing, the player is filled in as
 * referrer and the generators are asked until one gives a link. The installer at the end binds the
 * service, its built-in forms and the listeners that register plug-ins.
 */
#include "framework/integrations/links/DeepLinkService.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Unicode.h"
#include "framework/core/utils/Uri.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/settings/UrlSchemeSettings.h"
#include "framework/integrations/IUserProfile.h"
#include "framework/integrations/links/DeepLinkForms.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Brindle::Deeplink {
namespace {

template <class List, class T>
bool Contains(const List& list, T* object) {
    // Keeps registration free of duplicates: a handler held twice would be given each link twice.
    for (T* each : list)
        if (IsSameObject(each, object))
            return true;
    return false;
}

void FillIfEmpty(std::string& text, const std::string& value) {
    if (text.empty())
        text = value;
}

} // namespace

void DeepLinkService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    // Both may be missing; the referrer then lacks the parts they would supply.
    injector.Optional(_userService);
    injector.Optional(_userProfileProvider);
    injector.Initializer<&DeepLinkService::Init>(this);
}

void DeepLinkService::Init() {
    _appEvents->GameWasLoaded().Add(Bind<&DeepLinkService::OnGameLoaded>(this));
    _appEvents->GameWillRestart().Add(Bind<&DeepLinkService::OnGameWillRestart>(this));
    _appEvents->ReceivedAppSource().Add(Bind<&DeepLinkService::OnAppSource>(this));
}

void DeepLinkService::AddGenerator(IDeepLinkInternalGenerator* generator) {
    // The priority is read at this moment, so a later change of it doesn't move the generator.
    if (!Contains(_generators, generator))
        _generators.Add(generator->Priority(), generator);
}

void DeepLinkService::AddRecoverer(IDeepLinkInternalRecoverer* recoverer) {
    // Has to come before the subscription, or a recoverer added again would have its links queued
    // twice.
    if (Contains(_internalRecoverers, recoverer))
        return;
    recoverer->DeepLinkRecovered().Add(Bind<&DeepLinkService::OnDeepLinkRecovered>(this));
    _internalRecoverers.push_back(recoverer);
}

void DeepLinkService::AddRecoverer(IDeepLinkInternalAppSourceRecoverer* recoverer) {
    if (!Contains(_appSourceRecoverers, recoverer))
        _appSourceRecoverers.Add(recoverer->Priority(), recoverer);
}

void DeepLinkService::AddHandler(IDeepLinkHandler* handler) {
    if (!Contains(_handlers, handler))
        _handlers.push_back(handler);
}

// --- Reading ---------------------------------------------------------------------------------------------------------

bool DeepLinkService::IsSound(const std::string& link) {
    // The text is checked unescaped, since an escape such as "%FF" can stand for a byte that is no
    // valid text. Such bytes don't survive the way to code points and back. The length is that of
    // the link as it came.
    const std::string plain = StringUtils::UnescapeUriData(link);
    return link.size() <= MaxLinkLength && FromCodePoints(ToCodePoints(plain)) == plain;
}

void DeepLinkService::OnAppSource(const AppEvents::AppSource& source) {
    if (!IsSound(source.Url()))
        return;
    // An address that can't be parsed gives an empty host. The source still goes on to the
    // recoverers, as its link may sit in a launch parameter.
    const std::string host = Uri::Parse(source.Url()).value_or(Uri()).Host;
    const auto isTheirs = [&](const auto* recoverer) {
        return std::ranges::find(recoverer->Hosts(), host) != recoverer->Hosts().end();
    };
    // A recoverer that claims this host reports the link through its own event, and reading it
    // here too would queue it twice.
    if (std::ranges::none_of(_internalRecoverers, isTheirs))
        RecoverDeepLink(source).Forget();
}

// Takes the source by value, because the coroutine may go on after the event's reference has gone.
Task<> DeepLinkService::RecoverDeepLink(AppEvents::AppSource source) {
    for (IDeepLinkInternalAppSourceRecoverer* recoverer : _appSourceRecoverers) {
        // The first answer ends the search. Of the built-in two, "raw" (-1) is asked before
        // "param" (-10), so a readable address beats a launch parameter.
        if (const auto data = co_await recoverer->RecoverDeepLink(source, {})) {
            OnDeepLinkRecovered(*data);
            co_return;
        }
    }
}

void DeepLinkService::OnDeepLinkRecovered(const DeepLinkData& data) {
    // Queued even when the game has loaded, so early and late links take the same path and keep
    // their order.
    _pendingDeepLinks.push_back(data);
    TryHandleDeepLinks();
}

void DeepLinkService::OnGameLoaded() {
    _gameLoaded = true;
    TryHandleDeepLinks();
}

void DeepLinkService::TryHandleDeepLinks() {
    if (!_gameLoaded)
        return;
    // The queue is emptied before the handlers run. A handler that brings in another link thus
    // adds to a new queue, not to the list being walked; the copy of the handlers likewise allows
    // one to be added meanwhile.
    for (const DeepLinkData& data : std::exchange(_pendingDeepLinks, {})) {
        for (IDeepLinkHandler* handler : std::vector(_handlers)) {
            try {
                handler->HandleDeepLink(data);
            } catch (...) {
                // Logged and passed over, so one failing handler doesn't keep the link from the
                // rest.
                Logging::Log::x(std::current_exception());
            }
        }
    }
}

// --- Writing ---------------------------------------------------------------------------------------------------------

Task<std::string> DeepLinkService::GenerateDeepLink(DeepLinkData data, CancellationToken cancellation) {
    // Changes this method's own copy, before the first generator sees it.
    UpdateDeepLink(data);
    for (IDeepLinkInternalGenerator* generator : _generators) {
        // An empty Type lets all generators try, while "raw" leaves only those of that name.
        if (!data.Type.empty() && data.Type != generator->Name())
            continue;
        std::string link;
        try {
            link = co_await generator->GenerateDeepLink(data, cancellation);
        } catch (const TaskCancelledException&) {
            // Cancellation ends the whole request, not just this generator's turn. Other errors go
            // on to the caller.
            co_return std::string();
        }
        if (!link.empty())
            co_return link;
    }
    // Reached when no generator fits the type, or when those that do gave an empty link.
    throw InvalidOperationException("could not generate deep link");
}

void DeepLinkService::UpdateDeepLink(DeepLinkData& data) const {
    const auto* profile = _userProfileProvider ? _userProfileProvider->OwnUserProfile() : nullptr;
    // Created only if there is something to put in, which also makes the accesses below valid:
    // each needs the service or the profile that led to it.
    if (!data.Referrer && (_userService || profile))
        data.Referrer.emplace();
    if (_userService)
        FillIfEmpty(data.Referrer->Id, std::to_string(_userService->UserId()));
    if (profile) {
        FillIfEmpty(data.Referrer->Name, profile->Name());
        FillIfEmpty(data.Referrer->Image, profile->PortraitId());
    }
}

// --- The installer ---------------------------------------------------------------------------------------------------

namespace {

constexpr const char* kRaw = "raw";
// Below zero, so that plug-ins with a priority of zero or more are asked first.
constexpr int kRawPriority = -1;

// Makes a new converter per call, since generator and recoverer each own theirs. Both use the
// scheme from the build settings, so the game can read what it writes.
std::unique_ptr<HostDeepLinkConverter> MakeRawConverter() {
    return std::make_unique<HostDeepLinkConverter>(
        Dependency::BuildTimeSettings::Load<Dependency::UrlSchemeSettings>()->UrlScheme);
}

} // namespace

void DeepLinkInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<DeepLinkService>().ToSingle();
    // A lookup, so whoever asks for the generator gets the one service that also holds the
    // registered plug-ins.
    container.Bind<IDeepLinkGenerator>().ToLookup<DeepLinkService>();

    container.Listen<DeepLinkService, IDeepLinkInternalGenerator>().Then(
        [](auto&, DeepLinkService* links, auto* generator) { links->AddGenerator(generator); });
    container.Listen<DeepLinkService, IDeepLinkInternalRecoverer>().Then(
        [](auto&, DeepLinkService* links, auto* recoverer) { links->AddRecoverer(recoverer); });
    container.Listen<DeepLinkService, IDeepLinkInternalAppSourceRecoverer>().Then(
        [](auto&, DeepLinkService* links, auto* recoverer) { links->AddRecoverer(recoverer); });
    // Needs only the handler as its trigger and fetches the service itself.
    container.Listen<IDeepLinkHandler>().Then([](Dependency::IResolutionContainer& services, auto* handler) {
        services.Resolve<DeepLinkService>()->AddHandler(handler);
    });

    container.Bind<DeepLinkConverterGenerator>().ToMethod(
        [] { return std::make_unique<DeepLinkConverterGenerator>(kRaw, kRawPriority, MakeRawConverter()); });
    container.Bind<IDeepLinkInternalGenerator>().ToLookup<DeepLinkConverterGenerator>();
    // Creates the generator along with the service. The lookup above makes it visible to the
    // listener that registers generators.
    container.Listen<DeepLinkService>().ThenResolve<DeepLinkConverterGenerator>();

    container.Bind<DeepLinkConverterRecoverer>().ToMethod(
        [] { return std::make_unique<DeepLinkConverterRecoverer>(kRaw, kRawPriority, MakeRawConverter()); });
    container.Bind<IDeepLinkInternalAppSourceRecoverer>().ToLookup<DeepLinkConverterRecoverer>();
    container.Listen<DeepLinkService>().ThenResolve<DeepLinkConverterRecoverer>();

    // Reads the form without a scheme: "invite?campaign=spring" in this parameter gives the action
    // "invite" and the campaign "spring".
    container.Bind<ParamDeepLinkRecoverer>().ToMethod([] {
        return std::make_unique<ParamDeepLinkRecoverer>("param", -10, "br_deeplink",
                                                        std::make_unique<QueryDeepLinkConverter>());
    });
    container.Bind<IDeepLinkInternalAppSourceRecoverer>().ToLookup<ParamDeepLinkRecoverer>();
    container.Listen<DeepLinkService>().ThenResolve<ParamDeepLinkRecoverer>();
}

void DeepLinkInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved for its effect alone: making the service subscribes it to the app's events and
    // brings in the built-in forms.
    container.Resolve<DeepLinkService>();
}

} // namespace Brindle::Deeplink
