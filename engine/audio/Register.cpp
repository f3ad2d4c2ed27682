#include "engine/audio/Register.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/audio/SoundBank.h"

namespace Engine {
namespace {

std::shared_ptr<Asset> MakeSound(const std::string&, std::string bytes) {
    const bool isSound = bytes.starts_with("OggS") || bytes.starts_with("RIFF");
    return isSound ? std::make_shared<Sound>(std::move(bytes)) : nullptr;
}

} // namespace

void RegisterAudio(Registry& registry) {
    Resources::AddKind<Sound>({".ogg", ".wav"}, MakeSound);
    registry.Add<SoundBank>("SoundBank");
}

} // namespace Engine
