/*
 * Turns failed logins and links into events for the event tracker. The listeners only choose the
 * event's name; the shared base decides whether an error is worth an event and builds its data.
 */
#include "framework/login/services/ErrorsTrackers.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::Login {

void BaseErrorsTracker::InjectMembers(Dependency::Injector& injector) { injector.Required(_eventTracker); }

void BaseErrorsTracker::TrackError(const std::string& eventName, const ErrorPtr& error) {
    const PlatformError* cause = GRPC::ErrorExtensions::RpcError(error);
    // The null check must come first, as an error needn't carry a platform error and the other
    // conditions look into it.
    if (!cause || cause->has_unavailable_error() || cause->data().tracking_information().id().empty())
        return;
    // The ordered variant keeps the keys as inserted. Link errors are nested under "login" too;
    // only the event's name tells them apart.
    nlohmann::ordered_json data;
    data["error"]["login"] = {{"error_id", cause->data().tracking_information().id()},
                              {"error_details", cause->data().tracking_information().details()},
                              {"error_source", error->Source}};
    // Nobody waits for the event, so reporting doesn't hold up the login or the link.
    _eventTracker->Track(eventName, data, ServerEvents::TrackOptions::System).Forget();
}

// A login that fails during linking has an event name of its own, distinct from the
// "errors.login_error" of `LoginErrorsTracker`.
void LinkingErrorsTracker::OnLinkError(LinkErrorType type, const ErrorPtr& error) {
    switch (type) {
    case LinkErrorType::Login:
        return TrackError("errors.link_login_error", error);
    case LinkErrorType::Link:
        return TrackError("errors.link_account_error", error);
    case LinkErrorType::LinkConfirm:
        return TrackError("errors.link_confirm_error", error);
    case LinkErrorType::LinkMapping:
        return TrackError("errors.link_mapping_error", error);
    }
}

} // namespace Brindle::Login
