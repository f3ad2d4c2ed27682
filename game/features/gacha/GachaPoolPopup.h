#pragma once

#include "game/model/resources/ResourceType.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"

#include <vector>

namespace Engine {
class RecyclingList;
}

namespace Lexmoor {

/// A line of the pool's list.
struct GachaPoolEntryData {
    /// `GACHA` for a piece, else that of what comes instead.
    Lexmoor::ResourceType ResourceType = Lexmoor::ResourceType::NONE;
    std::string VanityId;
    std::string ResourceName;
    std::int64_t ResourceAmmount = 0;
    /// "33.33 %"
    std::string EntryChancePctString;
};

class GachaPoolEntryController : public Component {
public:
    void UpdateView(const GachaPoolEntryData& data, int itemIndex);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _background;
    Ref<Image> _item;
    Ref<Image> _resource;
    Ref<Text> _amount;
    Ref<Text> _chance;
    Ref<SceneObject> _owned;
};

/// What a pool holds, and how likely each is.
class GachaPoolEntryListPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "Gacha/GachaPoolEntryListPopup";

    static void Show(const std::string& poolId);

    void Init(const std::string& poolId);

    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    Ref<RecyclingList> _list;
    std::vector<GachaPoolEntryData> _entries;
};

} // namespace Lexmoor
