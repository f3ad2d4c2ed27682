#include "framework/purchase/ios/NativeInterface.h"

#include "framework/core/json/JsonToken.h"
#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::Purchase::IOS {
namespace {

JsonToken Parse(const std::string& text) { return text.empty() ? JsonToken() : Json::ParseToken(text); }

template <class Record>
std::vector<Record> ReadList(const JsonToken& list) {
    std::vector<Record> records;
    for (const JsonToken& item : list)
        records.push_back(Record::FromJson(item));
    return records;
}

/// An error that says nothing is none.
void CheckError(const NativeSerializedResponse& response) {
    const auto error = NSError::FromJson(Parse(response.Error));
    if (error && !error->LocalizedDescription.empty())
        throw NSErrorException(error);
}

} // namespace

void NativeInterface::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_serialized);
    injector.Required(_delegate);
}

Task<RequestProductsResponse> NativeInterface::RequestProducts(std::vector<std::string> productIds,
                                                               CancellationToken cancellation) {
    const NativeSerializedResponse response = co_await _serialized->RequestProducts(productIds, cancellation);
    CheckError(response);
    co_return RequestProductsResponse::FromJson(Parse(response.Data));
}

std::string NativeInterface::Receipt() {
    const JsonToken response = Parse(_serialized->ReceiptResponse());
    if (response.is_null())
        return {};
    if (const auto error = NSError::FromJson(response.value("error", JsonToken())))
        throw NSErrorException(error);
    const JsonToken receipt = response.value("receipt", JsonToken());
    return receipt.is_null() ? "" : receipt.get<std::string>();
}

Task<> NativeInterface::RefreshReceipt(CancellationToken cancellation) {
    CheckError(co_await _serialized->RefreshReceipt(cancellation));
}

Task<> NativeInterface::RestoreCompletedTransactions(std::string appUser, CancellationToken cancellation) {
    CheckError(co_await _serialized->RestoreCompletedTransactions(appUser, cancellation));
}

std::vector<SKPaymentTransaction> NativeInterface::Transactions() {
    return ReadList<SKPaymentTransaction>(Parse(_serialized->Transactions()));
}

void NativeInterface::OnTransactionsUpdated(const std::string& transactionsJson) {
    _delegate->OnTransactionsUpdated(ReadList<SKPaymentTransaction>(Parse(transactionsJson)));
}

} // namespace Brindle::Purchase::IOS
