#pragma once

// The counter of the store that sells for nothing: what it has, and how it asks.

#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/locale/table/LocalizationKey.h"
#include "framework/locale/text/LocalizedTextMesh.h"

#include "engine/assets/Template.h"
#include "engine/base/Asset.h"
#include "platform/SandboxStore.h"

namespace Brindle::Purchase {

struct SandboxItem {
    std::string Id;
    /// Millionths of a dollar.
    std::int64_t Price = 0;
    Locale::LocalizationKey Title;
    /// Fills the title's placeholder.
    int Amount = 0;
    /// Of a subscription: "P1M".
    std::string Period;

    void VisitFields(FieldVisitor& fields);
    std::string LocalizedTitle() const;
};

class SandboxCatalogue : public DataAsset {
public:
    std::vector<SandboxItem> Items;
    /// Asks for the payment; the framework brings one for whoever names none.
    std::shared_ptr<Template> Sheet;

    /// Puts the store in the place of the phone's.
    static void Open(HostRuntime& runtime, std::shared_ptr<const SandboxCatalogue> catalogue);

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<SandboxProduct> Products() const;
    void ShowSheet(const SandboxProduct& product, std::function<void(SandboxAnswer)> answered) const;
};

class SandboxSheet : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    void Ask(const std::string& product, const std::string& price, std::function<void(SandboxAnswer)> answered);

    void GetIt() { Answer(SandboxAnswer::GetIt); }
    void PayLater() { Answer(SandboxAnswer::PayLater); }
    void Decline() { Answer(SandboxAnswer::Decline); }
    void Cancel() { Answer(SandboxAnswer::Cancel); }

    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Answer(SandboxAnswer answer);

    Ref<Locale::LocalizedTextMesh> _product;
    Ref<Locale::LocalizedTextMesh> _price;
    std::function<void(SandboxAnswer)> _answered;
};

} // namespace Brindle::Purchase
