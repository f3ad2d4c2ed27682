/*
 * Builds the sandbox payment sheet straight from its template, asks it about one catalogue item at
 * a fixed price, looks at it and checks that Escape takes it away.
 */
#include "tests/gallery/Gallery.h"

#include "framework/purchase/sandbox/SandboxSheet.h"

namespace Lexmoor {
namespace {

class Purchases : public Gallery<Tests::LoadedGameTest> {};

TEST_F(Purchases, PaymentSheet) {
    Load();
    // The catalogue needs at least six items, as the sheet asks about index 5.
    const auto catalogue = Resources::Load<Purchase::SandboxCatalogue>("purchase/sandbox");
    const auto page = Resources::Require<Template>("purchase/sheet");
    auto* sheet = page->Instantiate(nullptr, CopyName::Same).Get<Purchase::SandboxSheet>();
    sheet->Ask(catalogue->Items[5].LocalizedTitle(), "$49.99", [](auto) {});
    Look("sheet");
    Play("key Escape");
    EXPECT_FALSE(IsShown("payment"));
}

} // namespace
} // namespace Lexmoor
