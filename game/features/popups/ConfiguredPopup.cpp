/*
 * Turns a row of the configuration into the look of a popup. The row is read once into optional
 * parts, and InitLook hands each to its widget, passing on an empty one where the row has nothing.
 * The countdown is the one part that acts by itself: when it ends, the popup closes.
 */
#include "game/features/popups/ConfiguredPopup.h"

#include "game/model/config/TableRows.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

// Members are initialised in the order of their declaration and Image uses Background, so
// Background must stay declared before it.
PopupDisplayData::PopupDisplayData(const AttrDic& row)
    : Background(row.GetValue("background").ToString()),
      Image(DownloadableUiAsset(Background, UiAsset(row["image"].AsDic()))), Title(TextUiAsset::GetAsset(row, "title")),
      Header(TextUiAsset::GetAsset(row, "header")), Description(TextUiAsset::GetAsset(row, "description")),
      Timer(UiAsset::GetAsset(row, "timer")), CloseButton(UiAsset::GetAsset(row, "close_button")) {
    // The next number is the count so far plus one, so the numbering must start at 1 without gaps:
    // with decoration_1 and decoration_3 only the first is read.
    while (auto decoration = DownloadableUiAsset::GetAsset(row, "decoration_" + std::to_string(Decorations.size() + 1)))
        Decorations.push_back(*decoration);
}

std::map<std::string, PopupDisplayData> PopupDisplayData::ReadAll(const AttrDic& featureConfig) {
    std::map<std::string, PopupDisplayData> all;
    // With a repeated id the first row stays, as emplace doesn't overwrite.
    ForEachRow("popup_visuals", featureConfig["popup_visuals"],
               [&all](const AttrDic& row) { all.emplace(row.GetValue("id").ToString(), PopupDisplayData(row)); });
    return all;
}

TimeWindow::TimeWindow(const AttrDic& row)
    : Start(row.GetValue("start_ts").ToLong()), End(row.GetValue("end_ts").ToLong()) {}

void ConfiguredPopup::InitLook(const PopupDisplayData& display, const Texts& texts,
                               std::optional<std::int64_t> secondsLeft) {
    _background->Init(display.Image);
    _title->SetTextKey(texts.TitleTid);
    _header->SetTextKey(texts.HeaderTid);
    _description->SetTextKey(texts.DescriptionTid);
    _titleAsset->Init(display.Title);
    _headerAsset->Init(display.Header);
    _descriptionAsset->Init(display.Description);
    // The layout sets the number of places. With three places and five decorations the last two
    // aren't shown; with one decoration the other two places get nothing.
    for (size_t i = 0; i < _decorations.size(); ++i)
        _decorations[i]->Init(i < display.Decorations.size() ? std::optional(display.Decorations[i]) : std::nullopt);

    _counterAsset->Init(secondsLeft ? display.Timer : std::nullopt);
    // A row without a timer gets no countdown, and its popup doesn't close by itself.
    if (secondsLeft && display.Timer) {
        _counter->OnTimeEnded.Add(Bind(this, [this] { Close(); }));
        // The window can run out between the choice of the row and this call. A remainder of -3
        // becomes 1, so the popup still closes through the counter.
        _counter->SetUpWithDuration(std::max<std::int64_t>(*secondsLeft, 1), true,
                                    CounterComponent::DisplayType::SHORT);
    }
}

void ConfiguredPopup::Close() { PopPopup(*this); }

void ConfiguredPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("title", _title);
    fields.Required("header", _header);
    fields.Required("description", _description);
    fields.Required("titleAsset", _titleAsset);
    fields.Required("headerAsset", _headerAsset);
    fields.Required("descriptionAsset", _descriptionAsset);
    fields.Field("decorations", _decorations);
    fields.Required("counter", _counter);
    fields.Required("counterAsset", _counterAsset);
}

} // namespace Lexmoor
