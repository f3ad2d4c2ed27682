#pragma once

// The player chooses two languages: the one that the game speaks, and the one of the puzzles.

#include "game/model/languages/Languages.h"
#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Task.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

/// One row, beside its `Button`.
class LanguageChoiceWidget : public Component {
public:
    Event<LanguageChoiceWidget&> OnTryToSelect;

    const LanguageModel& Language() const { return _language; }
    void SetData(const LanguageModel& language);
    void SetSelected(bool isSelected);

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    Ref<Image> _background;
    std::shared_ptr<Sprite> _selectedBackground;
    std::shared_ptr<Sprite> _notSelectedBackground;
    Ref<LocalizedTextBase> _languageName;
    Color _selectedTextColor;
    Color _notSelectedTextColor;
    Ref<SceneObject> _selectedMark;

    LanguageModel _language;
};

/// A popup with a row for each language, of which one is selected.
class LanguageChoiceController : public Component {
public:
    void Close();

    void VisitFields(FieldVisitor& fields) override;

protected:
    void Offer(const std::vector<LanguageModel>& languages, const std::string& current);
    virtual void ConfirmLanguage(const LanguageModel& language) = 0;

private:
    void Select(LanguageChoiceWidget& row);
    void Confirm();

    Ref<LanguageChoiceWidget> _languageChoiceWidget; // the first row; the others are copies
    Ref<SceneObject> _languageContent;
    Ref<LanguageChoiceWidget> _selectedWidget;
};

class UiLanguageChoiceController : public LanguageChoiceController {
public:
    void OnStart() override;

private:
    void ConfirmLanguage(const LanguageModel& language) override { Speak(language.Id).Forget(); }
    Task<> Speak(std::string language);

    bool _isChanging = false;
};

class CampaignLanguageChoiceController : public LanguageChoiceController {
public:
    static constexpr const char* kTemplate = "CampaignLanguagePopup";

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void ConfirmLanguage(const LanguageModel& language) override;
    void PlayIn(const LanguageModel& language);

    std::shared_ptr<Template> _languageLoaderPopup;
};

} // namespace Lexmoor
