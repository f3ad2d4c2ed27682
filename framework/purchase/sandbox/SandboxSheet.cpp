/*
 * Feeds the platform's sandbox store from a catalogue asset and lets the player decide how a
 * purchase ends. Open gives the store two callbacks that share the catalogue: one lists the
 * products, the other puts a sheet on the screen and passes it the store's answer callback. The
 * buttons and the back key all end in Answer, which takes the sheet away and calls the store back
 * at most once.
 */
#include "framework/purchase/sandbox/SandboxSheet.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/assets/Resources.h"
#include "engine/base/Fields.h"

namespace Brindle::Purchase {

void SandboxItem::VisitFields(FieldVisitor& fields) {
    fields.Field("id", Id);
    fields.Field("price", Price);
    fields.Field("title", Title);
    fields.Field("amount", Amount);
    fields.Field("period", Period);
}

// An amount of 0 leaves the title without a parameter. Otherwise it is grouped in the manner of
// the active culture, so 1500 reads "1,500" in English.
std::string SandboxItem::LocalizedTitle() const {
    Locale::LocalizeTextKey title(Title.Key);
    if (Amount)
        title.AddParamText(Format(Service<Locale::ILocalizationManager>().ActiveCultureInfo(), "{0:#,##0}", Amount));
    return title.Localize();
}

void SandboxCatalogue::VisitFields(FieldVisitor& fields) {
    fields.Field("items", Items);
    fields.Field("sheet", Sheet);
    DataAsset::VisitFields(fields);
}

// Both callbacks hold the catalogue by shared pointer, so it lives as long as the store keeps
// either of them.
void SandboxCatalogue::Open(HostRuntime& runtime, std::shared_ptr<const SandboxCatalogue> catalogue) {
    SandboxStore::AddTo(
        runtime, {
                     .products = [catalogue] { return catalogue->Products(); },
                     .showSheet = [catalogue](const SandboxProduct& product,
                                              auto answered) { catalogue->ShowSheet(product, std::move(answered)); },
                 });
}

std::vector<SandboxProduct> SandboxCatalogue::Products() const {
    std::vector<SandboxProduct> products;
    for (const SandboxItem& item : Items)
        products.push_back(
            {.id = item.Id, .title = item.LocalizedTitle(), .priceMicros = item.Price, .period = item.Period});
    return products;
}

void SandboxCatalogue::ShowSheet(const SandboxProduct& product, std::function<void(SandboxAnswer)> answered) const {
    // The player may have changed the language since the products were loaded.
    const auto item = std::ranges::find(Items, product.id, &SandboxItem::Id);
    const auto page = Sheet ? Sheet : Resources::Require<Template>("purchase/sheet");
    auto* sheet = page->Instantiate(nullptr, CopyName::Same).Get<SandboxSheet>();
    sheet->Ask(item->LocalizedTitle(), product.FormattedPrice(), std::move(answered));
}

void SandboxSheet::Ask(const std::string& product, const std::string& price,
                       std::function<void(SandboxAnswer)> answered) {
    _product->SetTextValue(product);
    _price->SetTextValue(price);
    _answered = std::move(answered);
    // The store waits for an answer, so a change of scene must not take the sheet away before
    // there is one.
    Object().KeepAcrossScenes();
    Show();
}

void SandboxSheet::OnUpdate() {
    if (HearsBackKey())
        Cancel();
}

void SandboxSheet::Answer(SandboxAnswer answer) {
    // Emptying the field first makes a second press find nothing to call. The callback now lives
    // in a local, so nothing of the sheet is needed once it is removed.
    if (const auto answered = std::exchange(_answered, nullptr)) {
        Remove();
        answered(answer);
    }
}

void SandboxSheet::VisitFields(FieldVisitor& fields) {
    fields.Required("product", _product);
    fields.Required("price", _price);
    fields.Operation<&SandboxSheet::GetIt>("GetIt", this);
    fields.Operation<&SandboxSheet::PayLater>("PayLater", this);
    fields.Operation<&SandboxSheet::Decline>("Decline", this);
    fields.Operation<&SandboxSheet::Cancel>("Cancel", this);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

} // namespace Brindle::Purchase
