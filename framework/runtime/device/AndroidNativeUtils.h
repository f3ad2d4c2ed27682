/*
 * Declares two sets of native helpers behind one interface: one that works through Android, and
 * one for platforms where there is nothing to open. PlatformAvailable is static, so the choice can
 * be made before either is created.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/device/INativeUtils.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

class IAppInfo;

class AndroidNativeUtils : public Object, public INativeUtils, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    static bool PlatformAvailable();

    bool IsInstalled(const std::string& appId) override;
    void OpenApp(const std::string& appId) override;
    void OpenStore(const std::string& appId) override;
    void OpenStore() override;
    // Upgrade and review both lead to the app's own store page, so they need the injected app info
    // too.
    void OpenUpgrade() override { OpenStore(); }
    void OpenReview() override { OpenStore(); }

    // The reference points into this object, and SetShortcutItems changes what it shows; copy the
    // list to keep it.
    const std::vector<ShortcutItem>& ShortcutItems() const override { return _shortcutItems; }
    void SetShortcutItems(std::vector<ShortcutItem> items) override { _shortcutItems = std::move(items); }

    [[noreturn]] void ForceCrash() override;

private:
    // Null until InjectMembers has run. Not owned.
    IAppInfo* _appInfo = nullptr;
    std::vector<ShortcutItem> _shortcutItems;
};

/// Opens nothing.
class EmptyNativeUtils : public Object, public INativeUtils {
public:
    // Answers false for every id, so callers that check first never get to OpenApp.
    bool IsInstalled(const std::string&) override { return false; }
    void OpenApp(const std::string&) override {}
    void OpenStore(const std::string&) override {}
    void OpenStore() override {}
    void OpenUpgrade() override {}
    void OpenReview() override {}
    bool SupportsReviewDialog() const { return false; }
    void DisplayReviewDialog() {}

    const std::vector<ShortcutItem>& ShortcutItems() const override { return _shortcutItems; }
    void SetShortcutItems(std::vector<ShortcutItem> items) override { _shortcutItems = std::move(items); }

    /// Raises an error instead.
    void ForceCrash() override;

private:
    // Still remembered, so a list that is set can be read back here as well.
    std::vector<ShortcutItem> _shortcutItems;
};

} // namespace Brindle::Hardware
