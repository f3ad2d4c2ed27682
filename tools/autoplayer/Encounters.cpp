#include "tools/autoplayer/Encounters.h"

#include "game/contracts/Service.h"
#include "game/model/resources/ResourceType.h"
#include "game/tracking/TrackingManager.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include <cstdio>

namespace Lexmoor::Autoplay {

void Encounters::ListenToGame() {
    _tracked = Service<TrackingManager>().ResourceTracked.Subscribe(
        [this](const std::string& name, std::int64_t amount, const std::string& source) {
            const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
            const std::string kind = type == ResourceType::NONE ? name : LXResourcesUtils::ResourceTypeToName(type);
            if (amount > 0)
                ++_record.Rewards[kind + " from " + source];
        });
}

void Encounters::WatchFrame() {
    const std::string screen = Sight::TopScreen();
    if (!screen.empty() && std::exchange(_screen, screen) != screen)
        ++_record.Screens[screen];
}

void Encounters::Report(const Record& record) {
    std::puts("Rewards:");
    for (const auto& [reward, times] : record.Rewards)
        std::printf("  %d times %s\n", times, reward.Text());
    std::puts("Screens met:");
    for (const auto& [screen, times] : record.Screens)
        std::printf("  %d times %s\n", times, screen.Text());
}

} // namespace Lexmoor::Autoplay
