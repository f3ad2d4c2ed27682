/*
 * Shows the current page by dots, or by a text with two numbers once there are more pages than
 * `_maxDots`. `Init` must come first: it stores the amount, builds the dots anew and selects page
 * 0. `ActivatePage` then switches the dots or fills in the text, depending on that stored amount.
 */
#include "game/ui/parts/PaginationWidget.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void PaginationPage::SetActive(bool active) {
    _activeImage->Object().SetActive(active);
    _inactiveImage->Object().SetActive(!active);
}

void PaginationPage::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("activeImage", _activeImage);
    fields.Required("inactiveImage", _inactiveImage);
}

void PaginationWidget::Init(int pageAmount) {
    _pageAmount = pageAmount;
    // The exchange leaves `_pages` empty, so a second `Init` doesn't add its dots to those of the
    // first.
    for (PaginationPage* page : std::exchange(_pages, {}))
        if (page)
            page->Object().Destroy();
    _text->Object().SetActive(false);
    // With `_maxDots` at 10, ten pages give ten dots, and eleven give none and leave the display
    // to the text.
    for (int i = 0; i < pageAmount && !MustDisplayText(pageAmount); ++i) {
        SceneObject& dot = _pageTemplate->Instantiate(_dots);
        dot.GetTransform().SetSize(_pageSize->GetTransform().GetRect().Size());
        _pages.push_back(dot.Get<PaginationPage>());
    }
    ActivatePage(0);
}

void PaginationWidget::ActivatePage(int page) {
    // A page past the end changes nothing. With an amount of 0 even the call from `Init` stops
    // here, and the text stays hidden.
    if (page >= _pageAmount)
        return;
    for (int i = 0; PaginationPage * dot : _pages)
        dot->SetActive(i++ == page);
    if (!MustDisplayText(_pageAmount))
        return;
    // A key set on the label wins over the standard one. The numbers of the page before are
    // cleared first, or they would pile up; page 2 of 12 passes "3" and "12".
    LocalizeTextKey text = _text->GetLocalizedTextKey();
    if (text.IsEmpty())
        text = LocalizeTextKey("pagination_text");
    _text->SetLocalizedTextKey(
        text.ClearParams().AddParamText(std::to_string(page + 1)).AddParamText(std::to_string(_pageAmount)));
    _text->Object().SetActive(true);
}

void PaginationWidget::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("maxDots", _maxDots);
    fields.Required("dots", _dots);
    fields.Required("pageTemplate", _pageTemplate);
    fields.Required("pageSize", _pageSize);
    fields.Required("text", _text);
}

} // namespace Lexmoor
