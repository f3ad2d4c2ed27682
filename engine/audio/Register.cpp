/*
 * Tells the asset system how to make a Sound from .ogg and .wav files and adds SoundBank to the
 * registry.
 */
#include "engine/audio/Register.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/Registry.h"
#include "engine/audio/SoundBank.h"

namespace Engine {
namespace {

std::shared_ptr<Asset> MakeSound(const std::string&, std::string bytes) {
    // Goes by the first bytes, not the extension; anything else gives null.
    const bool isSound = bytes.starts_with("OggS") || bytes.starts_with("RIFF");
    return isSound ? std::make_shared<Sound>(std::move(bytes)) : nullptr;
}

} // namespace

void RegisterAudio(Registry& registry) {
    AssetKind::Add(typeid(Sound), {.extensions = {".ogg", ".wav"}, .make = MakeSound, .makeUnread = Sound::InFile});
    registry.Add<SoundBank>("SoundBank");
}

} // namespace Engine
