/*
 * Turns the callbacks of a purchase into analytics events and log lines. BeforePurchaseRequest
 * draws a fresh session id for the product, and the later steps look it up again, so that their
 * events share one client_uid. Event data is built by PurchaseData or ErrorData and leaves through
 * Track, while TrackFunnel reports how far a purchase has come. Exceptions are filtered before
 * they reach the log, but not before they are sent as events. InjectMembers has to run before the
 * first callback, because the injected pointers are used without a check.
 */
#include "framework/purchase/PurchaseServiceTracker.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/json/JsonToken.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/purchase/PurchaseErrors.h"
#include "framework/purchase/PurchaseExtensions.h"

#include <nlohmann/json.hpp>

namespace Brindle::Purchase {
namespace {

constexpr const char* kTag = "PurchaseServiceTracker";

constexpr const char* kInitFail = "monetization.init_fail";
constexpr const char* kLoadProductsStart = "monetization.load_products_start";
constexpr const char* kLoadProductsSuccess = "monetization.load_products_success";
constexpr const char* kLoadProductsFail = "monetization.load_products_fail";
constexpr const char* kUpdatePurchasesSuccess = "monetization.update_purchases_success";
constexpr const char* kUpdatePurchasesFail = "monetization.update_purchases_fail";
constexpr const char* kTransactionStart = "monetization.transaction_start";
constexpr const char* kTransactionFail = "monetization.transaction_fail";
constexpr const char* kTransactionSuccess = "monetization.transaction_success";
constexpr const char* kTransactionValidationFail = "monetization.transaction_validation_fail";
constexpr const char* kTransactionCancel = "monetization.transaction_cancel";
constexpr const char* kTransactionFunnel = "monetization.transaction_funnel";

// These go out as strings, not as numbers.
constexpr const char* kStepRequestStart = "900";
constexpr const char* kStepRequestEnd = "910";
constexpr const char* kStepPurchaseCanceled = "930";
constexpr const char* kStepPurchaseDeferred = "940";
constexpr const char* kStepValidation = "960";
constexpr const char* kStepFailed = "970";
constexpr const char* kStepGranted = "980";
constexpr const char* kStepPurchased = "1000";

Json::JsonToken ErrorData(const std::exception_ptr& e) {
    Json::JsonToken data = Json::JsonToken::object();
    const ErrorPtr error = PurchaseErrorExtensions::ToPurchaseError(e);
    // An empty error leaves the object without an "error" key, so the event is still sent, only
    // without a reason.
    if (!Error::IsNullOrEmpty(error))
        data["error"] = {{"code", error->Code}, {"message", error->Msg}, {"detail", error->Detail}};
    return data;
}

} // namespace

void PurchaseServiceTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_eventTracker);
    injector.Required(_products);
}

void PurchaseServiceTracker::BeforePurchaseRequest(const ProductId& productId) {
    // This must come before the funnel step, or the start would carry the id of the product's
    // previous purchase, or null for its first. Buying the same product again overwrites the old
    // id.
    _purchaseSessions[productId] = RandomUtils::GetUuid("N");
    TrackFunnel(productId, kStepRequestStart);
}

void PurchaseServiceTracker::AfterPurchaseRequest(const ProductId& productId) {
    // The session is kept here, since validation, grant and failure still need it.
    TrackFunnel(productId, kStepRequestEnd);
}

void PurchaseServiceTracker::BeforeValidation(const ProductId& productId, const std::string& orderId) {
    TrackFunnel(productId, kStepValidation);
    // The transaction starts for analytics at validation, not when the request opens: a purchase
    // canceled before that shows up in the funnel and as a cancel, without a start.
    Track(kTransactionStart, PurchaseData(productId, orderId));
}

void PurchaseServiceTracker::AfterValidation(const ProductId& productId, const std::string& orderId,
                                             const ValidationResult& result) {
    // Success sends nothing here; transaction_success waits for OnPurchaseGranted.
    if (Error::IsNullOrEmpty(result.Error))
        return;
    // This picks the overload for an ErrorPtr, which skips the filter for critical failures, so a
    // refused validation is always logged.
    Log("AfterValidation " + productId.ToString() + " " + orderId, result.Error);
    Track(kTransactionValidationFail, PurchaseData(productId, orderId, result.Error));
}

void PurchaseServiceTracker::OnPurchaseGranted(const ProductId& productId, const std::string& orderId,
                                               const PurchaseContext&, bool deferred) {
    TrackFunnel(productId, kStepGranted);
    Json::JsonToken data = PurchaseData(productId, orderId);
    // The flag sits beside "order" in the event, not inside it.
    data["deferred"] = deferred;
    Track(kTransactionSuccess, data);
}

void PurchaseServiceTracker::OnPurchaseException(const ProductId& productId, const std::string& orderId,
                                                 const std::exception_ptr& e) {
    OnFailure(productId, orderId, e);
}

void PurchaseServiceTracker::OnPurchaseException(const ProductId& productId, const PurchaseContext&,
                                                 const std::exception_ptr& e) {
    // No order is known on this path, so the id is empty and OnFailure leaves it out of the log
    // line.
    OnFailure(productId, {}, e);
}

void PurchaseServiceTracker::OnFailure(const ProductId& productId, const std::string& orderId,
                                       const std::exception_ptr& e) const {
    const Json::JsonToken data = PurchaseData(productId, orderId, PurchaseErrorExtensions::ToPurchaseError(e));
    Log("OnPurchaseException " + productId.ToString() + (orderId.empty() ? "" : " " + orderId), e);
    // Sent for each failure that comes here, even when the log line above was filtered out as not
    // critical.
    Track(kTransactionFail, data);
    TrackFunnel(productId, kStepFailed);
}

void PurchaseServiceTracker::AfterInit(bool success, const std::exception_ptr& e) {
    Log(std::string("AfterInit ") + (success ? "True" : "False"), e);
    // The event depends on the flag, the log line on the exception: a failed init without an
    // exception is still tracked.
    if (!success)
        Track(kInitFail, ErrorData(e));
}

void PurchaseServiceTracker::BeforeLoadProducts(const std::vector<ProductId>&) { Track(kLoadProductsStart, {}); }

void PurchaseServiceTracker::AfterLoadProducts(const std::exception_ptr& e) {
    Log("AfterLoadProducts", e);
    // One callback serves both outcomes, and a null exception means success. Success carries no
    // data.
    Track(e ? kLoadProductsFail : kLoadProductsSuccess, e ? ErrorData(e) : Json::JsonToken());
}

void PurchaseServiceTracker::AfterPurchase(const ProductId& productId, const PurchaseContext&,
                                           const DetailedPurchaseResult& result) {
    // Failures don't come this way but through OnPurchaseException. There is no default, so a
    // state added later is not tracked until it gets a case here.
    switch (result.State) {
    case PurchaseResultState::Deferred:
        return TrackFunnel(productId, kStepPurchaseDeferred);
    case PurchaseResultState::Canceled:
        Track(kTransactionCancel, PurchaseData(productId, result.OrderId));
        return TrackFunnel(productId, kStepPurchaseCanceled);
    case PurchaseResultState::Finished:
        // Only the funnel step is sent, because transaction_success belongs to OnPurchaseGranted.
        return TrackFunnel(productId, kStepPurchased);
    }
}

void PurchaseServiceTracker::AfterUpdatePurchases(const std::exception_ptr& e) {
    Log("AfterUpdatePurchases", e);
    Track(e ? kUpdatePurchasesFail : kUpdatePurchasesSuccess, e ? ErrorData(e) : Json::JsonToken());
}

// A restore is only logged; no event is sent for it.
void PurchaseServiceTracker::AfterRestorePurchases(const std::exception_ptr& e) { Log("AfterRestorePurchases", e); }

void PurchaseServiceTracker::Track(const char* name, const Json::JsonToken& data) const {
    // Nobody waits for the sending, so the purchase is not held up by analytics.
    _eventTracker->Track(name, data, ServerEvents::TrackOptions::System).Forget();
}

void PurchaseServiceTracker::TrackFunnel(const ProductId& productId, const char* step) const {
    // The double braces matter: a list of name and value pairs becomes a JSON object, while a
    // single {"step", step} would become an array. Step "900" gives {"order": {"client_uid": ...,
    // "id": ...}, "funnel": {"step": "900"}}.
    Track(kTransactionFunnel,
          {{"order", {{"client_uid", SessionOf(productId)}, {"id", productId.Name}}}, {"funnel", {{"step", step}}}});
}

Json::JsonToken PurchaseServiceTracker::SessionOf(const ProductId& productId) const {
    const auto session = _purchaseSessions.find(productId);
    // Null when the product had no request since this tracker was made, as for an order that was
    // paid in an earlier run. The lookup adds no entry.
    return session == _purchaseSessions.end() ? Json::JsonToken() : Json::JsonToken(session->second);
}

Json::JsonToken PurchaseServiceTracker::PurchaseData(const ProductId& productId, const std::string& orderId,
                                                     const ErrorPtr& error) const {
    // The ids are there in any case, price and error only when they are known.
    Json::JsonToken order = {{"client_uid", SessionOf(productId)},
                             {"product_id", productId.Name},
                             {"store_specific_id", productId.StoreSpecificId},
                             {"transaction_id", Json::TextOrNull(orderId)}};
    // An order can be settled while its product is not in the provider's list; the event then goes
    // out without amount, currency and payment provider.
    if (const Product* product = PurchaseProductProviderExtensions::GetProduct(_products, productId)) {
        order["amount_gross"] = product->Price.To<double>();
        order["currency"] = product->Currency;
        order["payment_provider"] = product->PaymentProvider;
    }
    if (!Error::IsNullOrEmpty(error)) {
        // The message is what goes out as the type; the code and the detail have keys of their
        // own.
        order["error_type"] = error->Msg;
        order["error_code"] = error->Code;
        order["error_detail"] = error->Detail;
    }
    return {{"order", order}};
}

void PurchaseServiceTracker::Log(const std::string& line, const std::exception_ptr& e) const {
    // Callers pass their exception even after a success, so this check alone decides whether a
    // line is written.
    if (PurchaseErrorExtensions::IsCriticalForPurchase(e))
        Log(line, PurchaseErrorExtensions::ToPurchaseError(e));
}

void PurchaseServiceTracker::Log(const std::string& line, const ErrorPtr& error) const {
    // Written at error level without a filter. Without an error, or with one that has no message,
    // the line stands alone.
    Logging::Log::e(kTag, error && !error->Msg.empty() ? line + " error: " + error->ToString() : line);
}

} // namespace Brindle::Purchase
