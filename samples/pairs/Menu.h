#pragma once

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/scene/Component.h"

namespace Pairs {

using namespace Brindle;

/// Shows how the start goes on, and leads to the menu.
class LoadingScreen : public Engine::Component {
public:
    void OnCreate() override;
};

class MenuScreen : public Engine::Component {
public:
    void VisitFields(Engine::FieldVisitor& fields) override;
    void OnStart() override;

private:
    void ShowProgress();
    void Play();
    void Buy();
    void Watch();
    void ChangeLanguage();

    Engine::Ref<Locale::LocalizedTextBase> _coins;
    Engine::Ref<Locale::LocalizedTextBase> _play;
};

} // namespace Pairs
