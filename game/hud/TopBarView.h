#pragma once

// The strip at the top of a screen: counters, the level's number, and the buttons that lead away.

#include "engine/scene/Component.h"
#include "game/model/Forward.h"
#include "game/model/resources/ResourceType.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/Forward.h"

#include <vector>

namespace Lexmoor {

class BaseBoardController;

class TopBarView : public Component {
public:
    struct ResourceContainer {
        Lexmoor::ResourceType ResourceType = Lexmoor::ResourceType::NONE;
        Ref<SceneObject> Container;
        Ref<Image> Icon;
        Ref<Text> AmountLabel;

        void VisitFields(FieldVisitor& fields);
    };

    Ref<Button> BackButton;
    Ref<Button> HomeButton;
    Ref<Button> BonusWordsButton;
    Ref<Button> DictionaryButton;
    /// The board under the bar.
    BaseBoardController* BaseBoard = nullptr;

    /// None for a resource that it doesn't count.
    ResourceContainer* GetResourceContainer(ResourceType type);
    void UpdateView();
    void UpdateLevel(int level);
    /// The points of the level as a bar with these three stars; with none, as a number.
    void ShowStarPoints(const std::vector<int>& starPoints);

    void MakeDictionaryAppear() {}
    void MakeDictionaryDisappear(bool /*instant*/) {}
    void ShowDictionaryButtonAlert(bool /*isShown*/) {}
    void ActivateMoreButton() {}
    void SetInteractable(bool isInteractable);
    void OnDisappear() {}
    void OnBackPressed();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    std::vector<ResourceContainer> _containers;
    Ref<LocalizedTextBase> _levelNumTxt;
    BackButtonLock _backKey;
};

class TopBarController : public Component {
public:
    TopBarView& View() const { return *Get<TopBarView>(); }
};

} // namespace Lexmoor
