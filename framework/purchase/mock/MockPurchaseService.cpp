#include "framework/purchase/mock/MockPurchaseService.h"

#include "framework/backend/sync/Command.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/ui/alerts/AlertInstaller.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::Purchase {

using Json::JsonToken;
using Platform::CancellationTokenUtils;

void MockPurchaseService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_alertViewFactory, Alert::AlertViewServiceTags::Engine);
    injector.Optional(_mockedProductProvider, "mock");
    injector.Optional(_storage, Storage::VolatileTag);
    BasePlatformPurchaseService::InjectMembers(injector);
}

Task<bool> MockPurchaseService::Init(CancellationToken cancellation) {
    co_await CancellationTokenUtils::Delay(InitDelayMillis / 1000.0, cancellation);
    co_return true;
}

void MockPurchaseService::Reset(ResetCause cause) {
    _alert = nullptr;
    if (const auto open = std::exchange(_answer, std::nullopt))
        open->TrySetCanceled();
    BasePlatformPurchaseService::Reset(cause);
}

Task<ProductList> MockPurchaseService::LoadProducts(std::vector<ProductId> productIds, CancellationToken cancellation) {
    co_await CancellationTokenUtils::Delay(InitDelayMillis / 1000.0, cancellation);
    if (ForceLoadProductsException)
        std::rethrow_exception(ForceLoadProductsException);
    const ProductList* provided = _mockedProductProvider ? _mockedProductProvider->Products() : nullptr;
    ProductList products = provided ? *provided : ProductList();
    for (const ProductId& id : productIds) {
        if (std::ranges::find(products, id, &Product::Id) != products.end())
            continue;
        const bool isSubscription = id.ProductType == PurchaseProductType::Subscription;
        products.push_back({
            .Id = id,
            .Title = "Mocked " + id.ToString(),
            .Price = Decimal(10, 1),
            .Currency = "$",
            .FormattedPrice = "$1.00",
            .Description = id.ToString() + " description",
            .BillingPeriod = isSubscription ? std::optional(IsoDuration(0, 1, 0, 0)) : std::nullopt,
            .BillingPeriodCount = 1,
            .PaymentProvider = "mock",
        });
    }
    co_return products;
}

// Buying

Task<MockedPurchaseResponse> MockPurchaseService::ShowPurchasePopUp(ProductId productId) {
    if (_answer)
        _answer->TrySetResult(MockedPurchaseResponse::Cancel); // the new question takes the old one's place
    _answer.reset();
    _alert = _alertViewFactory->Create("");
    if (!_alert) // nobody can be asked
        return Task<MockedPurchaseResponse>::FromResult(MockedPurchaseResponse::Error);
    _answer.emplace();
    const Task<MockedPurchaseResponse> answer = _answer->GetTask();
    _alert->SetTitle("Select payment mode");
    _alert->SetMessage("Select payment result for " + productId.ToString());
    std::vector<std::string> buttons;
    for (const auto& response : EnumEntries<MockedPurchaseResponse>())
        buttons.emplace_back(response.name);
    _alert->SetButtons(std::move(buttons));
    _alert->Show([this](int button) {
        _alert = nullptr;
        std::exchange(_answer, std::nullopt)->TrySetResult(static_cast<MockedPurchaseResponse>(button));
    });
    return answer;
}

Task<DetailedPurchaseResult> MockPurchaseService::Purchase(ProductId productId) {
    _delegate->BeforePurchaseRequest(productId);
    const MockedPurchaseResponse response =
        PurchaseResponse ? *PurchaseResponse : co_await ShowPurchasePopUp(productId);
    _delegate->AfterPurchaseRequest(productId);
    const MockedPurchase purchase{RandomUtils::GetUuid()};
    switch (response) {
    case MockedPurchaseResponse::Error:
        throw Exception("Payment failed");
    case MockedPurchaseResponse::Cancel:
        co_return DetailedPurchaseResult{PurchaseResultState::Canceled, purchase.OrderId};
    case MockedPurchaseResponse::Pending:
        co_return DetailedPurchaseResult{PurchaseResultState::Deferred, purchase.OrderId};
    case MockedPurchaseResponse::Success:
        break;
    }
    std::vector<PendingPurchase> pending = LoadPendingPurchases();
    pending.push_back({productId, purchase.OrderId});
    SavePendingPurchases(pending);
    co_await CancellationTokenUtils::Delay(PurchaseDelayMillis / 1000.0, GameToken());
    co_return co_await Finish(productId, purchase.OrderId, GameToken());
}

Task<> MockPurchaseService::Consume(ProductId productId, MockedPurchase purchase, CancellationToken) {
    std::vector<PendingPurchase> pending = LoadPendingPurchases();
    std::erase(pending, PendingPurchase{productId, purchase.OrderId});
    SavePendingPurchases(pending);
    co_return;
}

Task<DetailedPurchaseResult> MockPurchaseService::Finish(ProductId productId, std::string orderId,
                                                         CancellationToken cancellation) {
    co_await FinishPurchase(productId, {orderId, ValidationStatus}, cancellation);
    co_return DetailedPurchaseResult{PurchaseResultState::Finished, orderId};
}

Task<std::vector<ProductId>> MockPurchaseService::UpdatePurchases(CancellationToken cancellation) {
    std::vector<ProductId> held;
    for (const PendingPurchase& pending : LoadPendingPurchases()) {
        held.push_back(pending.ProductId);
        co_await Answer(pending.ProductId, pending.OrderId, Finish(pending.ProductId, pending.OrderId, cancellation));
    }
    co_return held;
}

std::vector<MockPurchaseService::PendingPurchase> MockPurchaseService::LoadPendingPurchases() const {
    std::vector<PendingPurchase> purchases;
    const auto stored = _storage ? _storage->Load(PendingPurchasesStorageKey) : std::nullopt;
    if (!stored || !stored->is_array())
        return purchases;
    for (const JsonToken& entry : *stored) {
        try {
            const JsonToken& id = entry.at("ProductId");
            purchases.push_back({ProductId(id.at("Name"), id.at("StoreSpecificId"),
                                           static_cast<PurchaseProductType>(id.at("ProductType").get<int>())),
                                 entry.at("OrderId")});
        } catch (const std::exception&) {
            continue; // the next save drops it
        }
    }
    return purchases;
}

void MockPurchaseService::SavePendingPurchases(const std::vector<PendingPurchase>& purchases) const {
    JsonToken list = JsonToken::array();
    for (const PendingPurchase& purchase : purchases)
        list.push_back({{"ProductId",
                         {{"Name", purchase.ProductId.Name},
                          {"StoreSpecificId", purchase.ProductId.StoreSpecificId},
                          {"ProductType", static_cast<int>(purchase.ProductId.ProductType)}}},
                        {"OrderId", purchase.OrderId}});
    if (_storage)
        _storage->Save(PendingPurchasesStorageKey, list);
}

// Validation

Task<ValidationResult> MockPurchaseService::ValidatePurchase(ProductId productId, MockedPurchase purchase,
                                                             CancellationToken cancellation) {
    if (!SkipValidation)
        return BasePlatformPurchaseService::ValidatePurchase(productId, purchase, cancellation);
    purchaseV2::ValidationResponse response;
    response.set_status(static_cast<purchaseV2::ValidationResponse::Status>(purchase.ValidationStatus));
    return Task<ValidationResult>::FromResult(ValidationResult::FromResponse(&response));
}

Task<purchaseV2::ValidationResponse>
MockPurchaseValidator::ValidatePurchase(ProductId productId, MockedPurchase purchase, CancellationToken cancellation) {
    if (ForceException)
        std::rethrow_exception(ForceException);
    purchaseV2::ValidationRequest request;
    request.mutable_mock()->set_status(static_cast<purchaseV2::ValidationResponse::Status>(purchase.ValidationStatus));
    return DoValidatePurchase(productId, request, cancellation);
}

Task<> MockPurchaseValidator::SyncPurchase(MockedPurchase purchase) {
    return DoSyncPurchase(std::make_shared<ServerSync::PurchaseCommand>(purchase.OrderId, "mock"));
}

} // namespace Brindle::Purchase
