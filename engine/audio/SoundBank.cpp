/*
 * Looks up sound groups and playlists by name, in a single bank or in one merged from several.
 * OfAllFeatures copies the entries of each bank into a new one, and the copies share their Sound
 * objects. A lookup returns a pointer into the bank's own vectors, so it is good only as long as
 * that bank lives.
 */
#include "engine/audio/SoundBank.h"

#include "engine/assets/AssetKinds.h"
#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {
namespace {

template <class T>
const T* FindNamed(const std::vector<T>& all, std::string_view name) {
    // The first match wins, so of two entries with the same name the later one is never found.
    const auto found = std::find_if(all.begin(), all.end(), [&](const T& each) { return each.name == name; });
    return found == all.end() ? nullptr : &*found;
}

} // namespace

void SoundGroup::VisitFields(FieldVisitor& fields) {
    fields.Field("name", name);
    fields.Field("sounds", sounds);
    fields.Field("volume", volume);
    fields.Field("pitch", pitch);
    fields.Field("looped", isLooped);
    fields.Field("limit", limit);
}

void Playlist::VisitFields(FieldVisitor& fields) {
    fields.Field("name", name);
    fields.Field("songs", songs);
    fields.Field("volume", volume);
}

std::shared_ptr<SoundBank> SoundBank::OfAllFeatures() {
    auto all = std::make_shared<SoundBank>();
    for (const std::string& path : AssetKind::Of(typeid(SoundBank)).Named("bank")) {
        const auto bank = Resources::Require<SoundBank>(path);
        // Entries are appended in the order in which Named gives the paths, and that order decides
        // between equal names.
        all->_groups.insert(all->_groups.end(), bank->_groups.begin(), bank->_groups.end());
        all->_playlists.insert(all->_playlists.end(), bank->_playlists.begin(), bank->_playlists.end());
    }
    return all;
}

const SoundGroup* SoundBank::FindGroup(std::string_view name) const { return FindNamed(_groups, name); }

const Playlist* SoundBank::FindPlaylist(std::string_view name) const { return FindNamed(_playlists, name); }

void SoundBank::VisitFields(FieldVisitor& fields) {
    fields.Field("groups", _groups);
    fields.Field("playlists", _playlists);
}

} // namespace Engine
