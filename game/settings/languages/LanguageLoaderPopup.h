#pragma once

#include "game/model/languages/Languages.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// Covers the menu while the levels of another puzzle language load.
class LanguageLoaderPopup : public Component {
public:
    void Init(const LanguageModel& language);

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { _backKey.Take(*this); }
    void OnStart() override { StartRoutine(Load()); }

private:
    Routine Load();

    Ref<LocalizedTextBase> _description;
    float _timeout = 10; // seconds; then the levels on the device count
    float _minDisplaySeconds = 1;

    LanguageModel _languageModel;
    bool _languageLoaded = false;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
