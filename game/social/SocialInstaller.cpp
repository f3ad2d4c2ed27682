#include "game/social/SocialInstaller.h"

#include "game/modes/popups/PopupPool.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/inbox/InboxPopupController.h"

namespace Lexmoor {

namespace {

class SocialPopups : public Object, public IPopupInserterSource {
public:
    std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool) override {
        switch (kind) {
        case AutoPopup::InboxReward:
            return std::make_shared<InboxRewardPopupInserter>();
        default:
            return nullptr;
        }
    }
};

} // namespace

void SocialInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);

    BindPlayerSection<InboxHistoryData>(container);
    container.Bind<InboxManager>().ToSingle();
    container.Bind<IInbox>().ToLookup<InboxManager>();
    container.Bind<ICompensationInbox>().ToLookup<InboxManager>();
    container.Bind<CustomDataParser>().ToLookup<InboxManager>();

    container.Bind<IPopupInserterSource>().ToSingle<SocialPopups>();
}

void SocialInstaller::Initialize(Dependency::IResolutionContainer& container) { container.Resolve<InboxManager>(); }

} // namespace Lexmoor
