#pragma once

// Invites others through the phone's share sheet, with a link of the player's own.

#include "game/contracts/social/Social.h"

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/links/DeepLinkPlugins.h"

#include "engine/base/Task.h"

namespace Brindle::Platform {
class IShareService;
}

namespace Lexmoor {

class ConfigModel;
class IPlayerData;

class ShareController : public Object, public IShareController, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    bool IsAvailable() const override { return true; }
    void Share(ShareType type);
    /// Any text in front of the link. With `trackAsInvite` analytics hear that an invitation begins.
    void ShareWithCustomText(const std::string& text, ShareType type, bool trackAsInvite);
    void ScreenShotShare(ShareType type, IBoardTrackingInfoHelper* board) override;

private:
    /// What goes out beside the link.
    struct Content {
        std::string Text;
        std::string LinkKey;
        std::string Attachment;
        std::string Subject;
        bool IsInvitation;
    };

    Task<> GenerateLinkAndShare(Content content);
    /// The link's own end, behind the address that the configuration may name.
    std::string FormatLink(const std::string& inviteLink) const;

    ConfigModel* _config = nullptr;
    IPlayerData* _playerData = nullptr;
    Platform::IShareService* _shareService = nullptr;
    Deeplink::IDeepLinkGenerator* _links = nullptr;
    /// Of the link that is being made.
    CancellationSource _generation;
};

} // namespace Lexmoor
