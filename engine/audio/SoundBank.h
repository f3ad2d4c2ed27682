#pragma once

// Which names the game has for its sounds and music: the `bank.asset` of each feature.
//
//     SoundBank {
//         groups: [
//             { name: "btn_main", sounds: ["sounds/tap", "sounds/tock"], volume: 0.8 }
//             { name: "sfx_letter_select_02", sounds: "sounds/pluck", pitch: 1.12 }
//         ]
//         playlists: [{ name: "Music_Menu", songs: ["music/moor", "music/dew"] }]
//     }

#include "engine/audio/Sound.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class FieldVisitor;

/// One of the sounds is heard at a time, drawn anew for every play.
struct SoundGroup {
    std::string name;
    std::vector<std::shared_ptr<Sound>> sounds;
    float volume = 1;
    float pitch = 1;       // 2 is an octave up, and twice as fast
    bool isLooped = false; // until it is stopped
    int limit = 0;         // how many may sound together; the oldest gives way; 0 is without limit

    void VisitFields(FieldVisitor& fields);
};

struct Playlist {
    std::string name;
    std::vector<std::shared_ptr<Sound>> songs;
    float volume = 1;

    void VisitFields(FieldVisitor& fields);
};

class SoundBank : public DataAsset {
public:
    /// All features' banks in one.
    static std::shared_ptr<SoundBank> OfAllFeatures();

    /// None for a name that is not in the bank.
    const SoundGroup* FindGroup(std::string_view name) const;
    const Playlist* FindPlaylist(std::string_view name) const;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<SoundGroup> _groups;
    std::vector<Playlist> _playlists;
};

} // namespace Engine
