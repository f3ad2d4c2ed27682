#pragma once

// A popup whose looks the configuration gives: a picture with texts, decorations and a countdown, each where and how
// its row in "popup_visuals" says. What the row leaves out is hidden.

#include "game/ui/loading/UiAsset.h"

#include "framework/core/attributes/AttrDic.h"

#include <map>
#include <vector>

namespace Lexmoor {

class CounterComponent;

struct PopupDisplayData {
    std::string Background;
    std::optional<DownloadableUiAsset> Image;
    std::optional<TextUiAsset> Title;
    std::optional<TextUiAsset> Header;
    std::optional<TextUiAsset> Description;
    std::optional<UiAsset> Timer;
    std::optional<UiAsset> CloseButton;
    std::vector<DownloadableUiAsset> Decorations;

    explicit PopupDisplayData(const AttrDic& row);
    /// By the ids of the table's "popup_visuals".
    static std::map<std::string, PopupDisplayData> ReadAll(const AttrDic& featureConfig);
};

class ConfiguredPopup : public Component {
public:
    struct Texts {
        std::string TitleTid;
        std::string HeaderTid;
        std::string DescriptionTid;
    };

    void VisitFields(FieldVisitor& fields) override;

protected:
    /// Before it is shown. Without seconds there is no countdown; at its end the popup closes.
    void InitLook(const PopupDisplayData& display, const Texts& texts, std::optional<std::int64_t> secondsLeft);
    virtual void Close();

private:
    Ref<DownloadableUiAssetController> _background;
    Ref<LocalizedTextBase> _title, _header, _description;
    Ref<TextUiAssetController> _titleAsset, _headerAsset, _descriptionAsset;
    std::vector<Ref<DownloadableUiAssetController>> _decorations;
    Ref<CounterComponent> _counter;
    Ref<UiAssetController> _counterAsset;
};

/// Of a row with "start_ts" and "end_ts"; 0 or a missing one is no bound.
struct TimeWindow {
    std::int64_t Start = 0;
    std::int64_t End = 0;

    TimeWindow() = default;
    explicit TimeWindow(const AttrDic& row);
    bool Contains(std::int64_t now) const { return now >= Start && (End == 0 || now < End); }
};

} // namespace Lexmoor
