/*
 * Declares a dialog that asks for a rating and two ways to the store's own review. All three get
 * their services through injection, and don't own what the raw pointers lead to. `MayNotShow`
 * tells the two reviews apart for the caller, who uses it to decide whether to ask first.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/rating/IAppRater.h"

#include "engine/base/Object.h"

namespace Engine {
class IReviewClient;
}
namespace Brindle::Alert {
class IAlertView;
class IAlertViewFactory;
} // namespace Brindle::Alert
namespace Brindle::Hardware {
class INativeUtils;
}
namespace Brindle::Locale {
class ILocalizationManager;
}

namespace Brindle::Rating {

/// A plain dialog. Games may give it their own texts.
class DefaultAppRaterPrompt : public Object, public IAppRaterPrompt, public Dependency::IInjectable {
public:
    // Keys into the localization table. Only the pointers are copied, so texts that a game passes
    // in must live as long as the prompt; string literals do.
    struct Keys {
        const char* Title = "app_rater.prompt_title";
        const char* Message = "app_rater.prompt_message";
        const char* Ok = "app_rater.prompt_ok";
        const char* Cancel = "app_rater.prompt_cancel";
        const char* Later = "app_rater.prompt_later";
    };

    DefaultAppRaterPrompt() : DefaultAppRaterPrompt(Keys()) {}
    explicit DefaultAppRaterPrompt(const Keys& keys) : _keys(keys) {}

    void InjectMembers(Dependency::Injector& injector) override;
    /// `Delay` where no dialog can be shown.
    Task<RatePromptResult> Show(bool showLaterButton, CancellationToken cancellation) override;

private:
    std::string GetText(const char* key, const char* defaultText) const;

    Keys _keys;
    Alert::IAlertViewFactory* _alertViews = nullptr;
    // Optional: stays null in a game without localization, and the dialog then shows its English
    // defaults.
    Locale::ILocalizationManager* _localizationManager = nullptr;
    // Keeps the view after `Show` has returned, while the player is still deciding. The next
    // `Show` replaces it.
    std::shared_ptr<Alert::IAlertView> _alert;
};

class AndroidNativeAppReview : public Object, public INativeAppReview, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    bool MayNotShow() const override { return true; }
    // Doesn't wait for the flow. The caller learns neither whether a dialog appeared nor whether a
    // step failed; failures end in the log.
    void TryShow() override { DisplayReviewDialog().Forget(); }

private:
    Task<> DisplayReviewDialog();

    IReviewClient* _client = nullptr;
};

/// For stores without a review dialog.
class EmptyNativeAppReview : public Object, public INativeAppReview, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    bool MayNotShow() const override { return false; }
    void TryShow() override;

private:
    Hardware::INativeUtils* _nativeUtils = nullptr;
};

} // namespace Brindle::Rating
