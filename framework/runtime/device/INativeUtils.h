#pragma once

#include "framework/Forward.h"

#include <string>
#include <vector>

namespace Brindle::Hardware {

/// An entry of the menu that the program's icon opens.
struct ShortcutItem {
    std::string Type;
    std::string Title;
    std::string Subtitle;
    std::string Icon;
};

/// Leads out of the program.
class INativeUtils {
public:
    virtual ~INativeUtils() = default;

    virtual bool IsInstalled(const std::string& appId) = 0;
    /// Does nothing when the program is not installed.
    virtual void OpenApp(const std::string& appId) = 0;
    virtual void OpenStore(const std::string& appId) = 0;
    /// This program's own page.
    virtual void OpenStore() = 0;
    virtual void OpenUpgrade() = 0;
    virtual void OpenReview() = 0;

    virtual const std::vector<Hardware::ShortcutItem>& ShortcutItems() const = 0;
    virtual void SetShortcutItems(std::vector<Hardware::ShortcutItem> items) = 0;

    /// Ends the process with a fault.
    virtual void ForceCrash() = 0;
};

} // namespace Brindle::Hardware
