/*
 * Turns ZIP archives into named files and back, and makes assets from such files on demand. The
 * constructor indexes the files by lower-case name. LoadAsset makes an asset at its first request
 * and keeps it in _assets by kind and entry; Prepare fills the same store ahead of time for kinds
 * that can be made asynchronously. Find also asks the bundles that this one depends on, and
 * FreeLargePictures drops big pictures that are no longer used.
 */
#include "framework/content/bundles/AssetBundle.h"

#include "framework/core/utils/Unicode.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/SceneTemplate.h"
#include "engine/assets/Template.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/graphics/Sprite.h"

#include <algorithm>
#include <archive.h>
#include <archive_entry.h>
#include <clocale>
#include <cstring>

namespace Brindle::AssetBundlesClient {
namespace {

using Archive = std::unique_ptr<archive, int (*)(archive*)>;

/// The library passes entries' names through the thread's locale, and refuses what that can't spell.
class Utf8Names {
public:
    // The locale is made once and kept. uselocale affects the calling thread alone, so the object
    // must be destroyed on the thread that made it.
    Utf8Names() {
        static const locale_t utf8 = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
        _before = uselocale(utf8);
    }
    ~Utf8Names() { uselocale(_before); }

private:
    locale_t _before;
};

/// To the entry's end, where its checksum is tested. `room` is what may still be unpacked.
std::optional<std::string> ReadEntry(archive* zip, size_t& room) {
    std::string bytes;
    char block[16384];
    while (const la_ssize_t count = archive_read_data(zip, block, sizeof block)) {
        // Tested before the append, so the text never outgrows room. With room for 20000 bytes, a
        // first block of 16384 leaves 3616, and a second full block ends the reading. Negative
        // counts are errors.
        if (count < 0 || static_cast<size_t>(count) > room)
            return std::nullopt;
        room -= static_cast<size_t>(count);
        bytes.append(block, static_cast<size_t>(count));
    }
    return bytes;
}

/// Where the archive lists its entries again. Names have no checksum: a damaged one shows by being told in two ways.
std::string_view DirectoryOf(std::string_view zip) {
    constexpr size_t kSizeAt = 12, kPlaceAt = 16, kLength = 22;
    const size_t end = zip.rfind("PK\5\6");
    if (end == std::string_view::npos || zip.size() - end < kLength)
        return {};
    std::uint32_t size, place;
    std::memcpy(&size, &zip[end + kSizeAt], sizeof size);
    std::memcpy(&place, &zip[end + kPlaceAt], sizeof place);
    // substr raises when it starts past the end, so a wild offset is cut to the size. The view is
    // then empty, and Unpack finds no name in it.
    return zip.substr(std::min<size_t>(place, zip.size()), size);
}

la_ssize_t AppendTo(archive*, void* text, const void* bytes, size_t count) {
    static_cast<std::string*>(text)->append(static_cast<const char*>(bytes), count);
    return static_cast<la_ssize_t>(count);
}

/// Files of objects are read at their first use, when the bundles that they refer to may be gone.
void ReadNow(Asset& asset) {
    if (auto* part = As<Template>(&asset))
        part->Exports();
    else if (auto* scene = As<SceneTemplate>(&asset))
        scene->Prepare();
}

// A sprite is judged by its whole texture, so a small one cut from a large atlas counts too. 512 x
// 128 is just large enough, 255 x 256 isn't.
bool IsLargePicture(const Asset* asset) {
    constexpr int kPixels = 256 * 256;
    const auto* sprite = dynamic_cast<const Sprite*>(asset);
    const auto* texture = sprite ? sprite->GetTexture().get() : dynamic_cast<const Texture*>(asset);
    return texture && texture->Width() * texture->Height() >= kPixels;
}

} // namespace

// All or nothing: a damaged entry, a name that the directory lacks, too much data or an archive
// without files gives nullopt. The entries share one allowance, room.
std::optional<AssetBundle::Files> AssetBundle::Unpack(std::string_view bytes) {
    const Utf8Names names;
    const Archive zip(archive_read_new(), archive_read_free);
    archive_read_support_format_zip_seekable(zip.get());
    if (archive_read_open_memory(zip.get(), bytes.data(), bytes.size()) != ARCHIVE_OK)
        return std::nullopt;
    const std::string_view directory = DirectoryOf(bytes);
    Files files;
    for (size_t room = MaxUnpackedSize;;) {
        archive_entry* entry = nullptr;
        const int status = archive_read_next_header(zip.get(), &entry);
        if (status == ARCHIVE_EOF)
            return files.empty() ? std::nullopt : std::optional(std::move(files));
        if (status != ARCHIVE_OK || !archive_entry_pathname(entry) ||
            directory.find(archive_entry_pathname(entry)) == std::string_view::npos)
            return std::nullopt;
        auto content = ReadEntry(zip.get(), room);
        if (!content)
            return std::nullopt;
        if (archive_entry_filetype(entry) == AE_IFREG)
            files.emplace(archive_entry_pathname(entry), std::move(*content));
    }
}

std::string AssetBundle::Pack(const Files& files) {
    const Utf8Names names;
    // Declared before the archive and so destroyed after it: when an exception leaves the loop,
    // freeing the archive may still append here.
    std::string packed;
    const Archive zip(archive_write_new(), archive_write_free);
    archive_write_set_format_zip(zip.get());
    // Otherwise the last block would be padded with zeros.
    archive_write_set_bytes_in_last_block(zip.get(), 1);
    archive_write_open(zip.get(), &packed, nullptr, AppendTo, nullptr);
    for (const auto& [path, bytes] : files) {
        const std::unique_ptr<archive_entry, void (*)(archive_entry*)> entry(archive_entry_new(), archive_entry_free);
        archive_entry_set_pathname(entry.get(), path.c_str());
        archive_entry_set_mode(entry.get(), AE_IFREG | 0644);
        archive_entry_set_size(entry.get(), static_cast<la_int64_t>(bytes.size()));
        if (archive_write_header(zip.get(), entry.get()) != ARCHIVE_OK ||
            archive_write_data(zip.get(), bytes.data(), bytes.size()) < 0)
            throw IoException("'" + path + "' can't be packed.");
    }
    archive_write_close(zip.get());
    return packed;
}

AssetBundle::AssetBundle(Files files) {
    for (auto& [path, bytes] : files) {
        // Without a dot, rfind gives npos, and min makes the whole path the name, with an empty
        // extension. "Icons/Coin.PNG" is found as "icons/coin", has the extension ".png" and keeps
        // "Icons/Coin" as its Name.
        const size_t dot = std::min(path.rfind('.'), path.size());
        std::string name = path.substr(0, dot);
        _entries.emplace(ToLower(name), Entry{name, ToLower(path.substr(dot)), std::move(bytes)});
    }
}

bool AssetBundle::Contains(std::string_view name) const { return _entries.contains(ToLower(name)); }

// A use count of 1 means that only _assets holds the picture. Its bytes stay in _entries, so
// LoadAsset can make it again.
void AssetBundle::FreeLargePictures() {
    const auto isSpare = [](const auto& it) { return it.second.use_count() == 1 && IsLargePicture(it.second.get()); };
    if (std::erase_if(_assets, isSpare) > 0)
        std::erase_if(_assets, isSpare); // the textures of the sprites that went
}

// Files may share a name and differ in extension; the kind then decides which is meant. Kinds must
// list extensions in lower case with the dot, as entries hold them, and name comes without one.
const AssetBundle::Entry* AssetBundle::FindEntry(const AssetKind& kind, std::string_view name) const {
    for (auto [entry, last] = _entries.equal_range(ToLower(name)); entry != last; ++entry)
        if (std::ranges::count(kind.extensions, entry->second.Extension) > 0)
            return &entry->second;
    return nullptr;
}

Task<> AssetBundle::Prepare(const std::type_info& type, std::string name) {
    // Keeps the bundle, and with it entry, alive across the wait.
    const auto self = shared_from_this();
    const AssetKind& kind = AssetKind::Of(type);
    const Entry* entry = FindEntry(kind, name);
    if (!entry || !kind.makeAsync || _assets.contains({&kind, entry}))
        co_return;
    const std::shared_ptr<Asset> asset = co_await kind.makeAsync(entry->Name, entry->Bytes);
    if (asset)
        asset->SetName(entry->Name);
    // LoadAsset may have made the asset during the wait; then that one stays, and this one is
    // dropped. A null result is kept too, and LoadAsset returns it without another try.
    _assets.try_emplace({&kind, entry}, asset);
}

std::shared_ptr<Asset> AssetBundle::LoadAsset(const std::type_info& type, std::string_view name) {
    const AssetKind& kind = AssetKind::Of(type);
    const Entry* found = FindEntry(kind, name);
    if (!found)
        return nullptr;
    const Entry& entry = *found;
    // The place is taken before the asset is made, so a nested request for the same asset from
    // within make gets null instead of starting over.
    const auto [place, isNew] = _assets.try_emplace({&kind, &entry});
    std::shared_ptr<Asset>& asset = place->second;
    if (isNew) {
        const Scope scope(shared_from_this());
        Guard([&] {
            asset = kind.make(entry.Name, entry.Bytes);
            if (!asset)
                return;
            asset->SetName(entry.Name);
            ReadNow(*asset);
        });
    }
    return asset;
}

// Dependencies are asked in their order and through LoadAsset, not Find, so their own dependencies
// aren't searched. Bundles already released are skipped.
std::shared_ptr<Asset> AssetBundle::Find(const std::type_info& type, std::string_view path) {
    if (auto own = LoadAsset(type, path))
        return own;
    for (const auto& dependency : _dependencies)
        if (const auto bundle = dependency.lock())
            if (auto asset = bundle->LoadAsset(type, path))
                return asset;
    return nullptr;
}

} // namespace Brindle::AssetBundlesClient
