/*
 * Answers the map's questions about a node mostly by running the callback it is given, with an
 * image name, a colour or a scale. Where the campaign has nothing to change, the callback is left
 * unrun. The class holds no state, since its answers come from the arguments and from shared
 * services.
 */
#pragma once

#include "game/contracts/social/Social.h"
#include "game/modes/LevelStrategies.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

/// The campaign's map. A player without friends meets made-up ones on five levels of every fifty.
class StandardLevelMapModifier : public IMapModifier {
public:
    void DoWithNodeLevelImage(NodeState state, const LevelModelShared* level, WithImage action) override;
    // Empty on purpose of the interface: the action is not run, so the caller's image stays as it
    // was.
    void DoWithEndPathImage(WithImage) override {}
    bool NeedToHideComingSoonText() override { return false; }
    void DoWithButtomImagePressed(NodeState state, const LevelModelShared* level, WithImage action) override;
    void DoWithPortraitContainerImage(WithImage) override {}
    void DoWithTimerBackground(WithImage) override {}
    void DoWithNodeColor(NodeState state, Callback<Color> action) override;
    // This one does call back, so the caller gets a plain scale of 1.
    void DoWithNodeScale(const LevelModelShared*, Callback<float> action) override { action(1); }
    void DoWithTimerColor(Callback<Color>) override {}
    void DoIfPlayer(int level, const std::string& language, Callback<> ifPlayer, Callback<> ifNot) override;
    bool TryDisplayFakeUser(int level, const std::string& language, Image& image) override;
    std::string GetUserName(int level, const std::string& language, bool forceSocialName) override;
    bool TryDisplayNextFakeUser(int level, Image& image, int& userLevel) override;
    bool TryDisplayPreviousFakeUser(int level, Image& image, int& userLevel) override;

private:
    // The test shared by picture and name.
    bool CanBeFakeUser(int level, const std::string& language) const;
};

} // namespace Lexmoor
