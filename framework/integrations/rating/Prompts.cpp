/*
 * Puts the question of a rating to the player, or takes them to where they can give one. The
 * prompt builds a dialog from localized texts and returns a task that a button press completes.
 * The native reviews ask nothing themselves: one runs the review client's two steps, the other
 * calls the device's own review function. Injection must come before the other calls, since the
 * pointers are null until then.
 */
#include "framework/integrations/rating/Prompts.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/table/Localization.h"
#include "framework/runtime/device/INativeUtils.h"
#include "framework/ui/alerts/IAlertView.h"

#include "platform/services/ReviewClient.h"

namespace Brindle::Rating {

void DefaultAppRaterPrompt::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_alertViews);
    injector.Optional(_localizationManager);
}

// Falls back to the default text when there is no manager, or when the manager has no table.
std::string DefaultAppRaterPrompt::GetText(const char* key, const char* defaultText) const {
    const auto* texts = _localizationManager ? _localizationManager->Localization() : nullptr;
    return texts ? texts->Get(key, defaultText) : defaultText;
}

Task<RatePromptResult> DefaultAppRaterPrompt::Show(bool showLaterButton, CancellationToken) {
    _alert = _alertViews->Create({});
    // `Delay` and not `Decline`, because the player was never asked.
    if (!_alert)
        return Task<RatePromptResult>::FromResult(RatePromptResult::Delay);
    std::vector<std::string> buttons = {GetText(_keys.Ok, "Ok"), GetText(_keys.Cancel, "Cancel")};
    if (showLaterButton)
        buttons.push_back(GetText(_keys.Later, "Later"));
    _alert->SetTitle(GetText(_keys.Title, "Rate this app"));
    _alert->SetMessage(GetText(_keys.Message, "Help us rating this app"));
    _alert->SetButtons(std::move(buttons));

    const TaskCompletion<RatePromptResult> completion;
    _alert->Show([completion](int button) {
        // The button's position picks the answer: 0 is `Accept`, 1 `Decline`, 2 `Delay`. The
        // button list above must keep this order, with "Later" last because it may be missing.
        // Another number leaves the task open.
        constexpr RatePromptResult kAnswers[] = {RatePromptResult::Accept, RatePromptResult::Decline,
                                                 RatePromptResult::Delay};
        if (button >= 0 && button < 3)
            completion.TrySetResult(kAnswers[button]);
    });
    return completion.GetTask();
}

void AndroidNativeAppReview::InjectMembers(Dependency::Injector& injector) { injector.Required(_client); }

Task<> AndroidNativeAppReview::DisplayReviewDialog() {
    // Turns an error text into an exception, so that a failed request skips the launch. If the
    // first step returns "busy", the log reads "DisplayReviewDialog: RequestReviewFlow failed with
    // error busy".
    const auto require = [](const char* step, const std::string& error) {
        if (!error.empty())
            throw InvalidOperationException(std::string(step) + " failed with error " + error);
    };
    try {
        require("RequestReviewFlow", co_await _client->RequestReviewFlow());
        require("LaunchReviewFlow", co_await _client->LaunchReviewFlow());
    } catch (const std::exception& error) {
        Logging::Log::e(std::string("DisplayReviewDialog: ") + error.what());
    }
}

void EmptyNativeAppReview::InjectMembers(Dependency::Injector& injector) { injector.Required(_nativeUtils); }

void EmptyNativeAppReview::TryShow() { _nativeUtils->OpenReview(); }

} // namespace Brindle::Rating
