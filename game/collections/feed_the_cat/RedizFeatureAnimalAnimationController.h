#pragma once

#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"

namespace Lexmoor {

/// The cat. It idles, does something of its own now and then, and rejoices when it is told to.
class RedizFeatureAnimalAnimationController : public Component {
public:
    /// `soundsIds` are for the first and second thing that the cat does, and for its joy.
    void LoadSkeletonAndSounds(const SkeletalAssetData& assetData, const SkeletalAssetData& defaultAssetData,
                               std::vector<std::string> soundsIds, float scale);
    /// Tells when its joy is over. A cat that is on its way rejoices as it comes; one that doesn't come keeps nobody
    /// waiting.
    void PlayHappy(Callback<> onEnd);
    void KillAnimations();

    void VisitFields(FieldVisitor& fields) override;

private:
    void PlayIdle();
    void OnIdleEnded();
    void Play(const char* id, const char* clip, size_t sound, float mixSeconds);

    Ref<SkeletalAnimationController> _skeletal;
    Ref<SceneObject> _scaled;
    std::vector<std::string> _soundsIds;
};

} // namespace Lexmoor
