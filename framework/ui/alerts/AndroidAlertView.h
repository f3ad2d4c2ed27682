#pragma once

#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Ref.h"
#include "platform/JavaObject.h"

namespace Brindle::Alert {

/// The phone's own dialog, shown by the framework's plugin.
class AndroidAlertView : public EngineObject, public IAlertView {
public:
    static constexpr const char* AndroidBridge = "es.brindle.keystone.alert.AlertViewBridge";

    ~AndroidAlertView() override { Hide(); }

    std::string InputText() const override { return _inputText; }
    void Show(std::function<void(int button)> callback) override;
    void Hide() override;

private:
    void CreateDialog();
    /// What the plugin calls when a button was pressed.
    JavaObjectPtr MakeListener();
    void OnClick(int which, const std::string& input);

    std::string _inputText;
    std::function<void(int button)> _callback;
    JavaObjectPtr _dialog;
    int _showCount = 0; // tells what belongs to an earlier dialog
};

class AndroidAlertViewFactory : public Object, public IAlertViewFactory {
public:
    std::unique_ptr<IAlertView> Create(const std::string&) override { return std::make_unique<AndroidAlertView>(); }
};

} // namespace Brindle::Alert
