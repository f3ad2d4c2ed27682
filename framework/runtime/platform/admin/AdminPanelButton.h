/*
 * Holds a button that deactivates its own object on start, and separately the options of such a
 * button, whose listeners are told when they are set.
 */
#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brindle::AdminPanel {

/// Opens the panel for developers. Players have none, so it hides itself.
class AdminPanelButton : public Component {
public:
    void OnStart() override { Object().SetActive(false); }
};

class AdminPanelButtonSettings {
public:
    struct ButtonOptions {
        bool Visible = true;
    };

    const ButtonOptions& Options() const { return _options; }
    void SetOptions(const ButtonOptions& options) {
        // Stored before the event, so a listener that asks Options gets the new value. Equal
        // options raise it too.
        _options = options;
        _settingsChanged.Raise(_options);
    }
    Event<const ButtonOptions&>& SettingsChanged() { return _settingsChanged; }

private:
    ButtonOptions _options;
    Event<const ButtonOptions&> _settingsChanged;
};

} // namespace Brindle::AdminPanel
