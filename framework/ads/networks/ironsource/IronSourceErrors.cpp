/*
 * Sorts the network's error codes into expected and real failures, and turns them into exceptions.
 */
#include "framework/ads/networks/ironsource/IronSourceErrors.h"

namespace Brindle::Ads::IronSource {

bool IsExpectedLoadFailure(const AdNetworkError& error) {
    // Codes that the enum doesn't list are fine to cast and fall to the default, so an unknown
    // code counts as a real failure.
    switch (static_cast<IronSourceErrorCodes>(error.Code)) {
    case IronSourceErrorCodes::NoAdsToShow:
    case IronSourceErrorCodes::NoInternetConnection:
    case IronSourceErrorCodes::PlacementReachedPaceLimit:
    case IronSourceErrorCodes::UnitReachedDailyCapPerSession:
    case IronSourceErrorCodes::RewardedVideoNotAvailable:
        return true;
    default:
        return false;
    }
}

IronSourceException::IronSourceException(const AdNetworkError& error)
    : Exception(std::to_string(error.Code) + " : " + error.Description), _code(error.Code) {}

std::exception_ptr IronSourceException::Create(const AdNetworkError& error) {
    // The types must be named separately, since make_exception_ptr keeps the static type of its
    // argument, by which handlers catch it.
    if (error.Code == static_cast<int>(IronSourceErrorCodes::CampaignExpired))
        return std::make_exception_ptr(IronSourceCampaignExpiredException(error));
    return std::make_exception_ptr(IronSourceException(error));
}

std::exception_ptr IronSourceException::CompleteLoadFailed(const AdNetworkError& error, PendingRequest<bool>& load) {
    const std::exception_ptr exception = Create(error);
    // Code 509 completes the load with false, 510 fails it with the exception. The listeners'
    // exception is returned either way, even if no load was pending.
    if (IsExpectedLoadFailure(error))
        load.Complete(false);
    else
        load.Fail(exception);
    return exception;
}

} // namespace Brindle::Ads::IronSource
