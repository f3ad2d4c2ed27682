/*
 * Finds the file for an address and answers with its bytes, a tag and, where the caller accepts
 * one, a packed body. `FindFile` prefers published files to those among the assets, and
 * `FindTexts` also gives a version file the time that it lacks. `AnswerWithFile` compares the tag
 * before it encodes, so a caller who has the file already costs no packing.
 */
#include "server/Backend.h"
#include "server/base/Basics.h"
#include "server/http/Http.h"

#include "BR/Rpc/Locale/LocalizationVersion.pb.h"

#include <lz4.h>
#include <zlib.h>

namespace Server {
namespace {

namespace fs = std::filesystem;

/// Raw with -15, as gzip with 31.
std::string Deflate(std::string bytes, int windowBits) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, windowBits, 8, Z_DEFAULT_STRATEGY);
    // The bound is the most that the packed bytes can take, so a single `deflate` with `Z_FINISH`
    // has room for everything, and any result but `Z_STREAM_END` is a failure.
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    const bool isPacked = deflate(&stream, Z_FINISH) == Z_STREAM_END;
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    if (!isPacked)
        throw std::runtime_error("A file could not be packed.");
    return packed;
}

/// The sizes, unpacked and packed, then one block, or the bytes themselves where that is no smaller.
std::string Lz4(const std::string& bytes) {
    const int size = static_cast<int>(bytes.size());
    std::string block(bytes.size(), '\0');
    // The room is only as large as the input, so LZ4 returns 0 when its block would not fit, and
    // the bytes themselves are taken instead. Equal sizes in front therefore always mean unpacked
    // bytes.
    block.resize(LZ4_compress_default(bytes.data(), block.data(), size, size));
    if (block.empty() || block.size() == bytes.size())
        block = bytes;
    std::string packed;
    // Four bytes for each size, the lowest first: 300 becomes 2C 01 00 00.
    for (const size_t length : {bytes.size(), block.size()})
        for (int shift = 0; shift < 32; shift += 8)
            packed += static_cast<char>(length >> shift);
    return packed + block;
}

/// By the first encoding that the caller names and the server knows.
void Encode(HttpResponse& response, const std::string& accepted) {
    for (const auto entry : std::views::split(accepted, ',')) {
        std::string encoding(entry.begin(), entry.end());
        // "br, gzip" has a space before its second entry, which would keep it from matching. If no
        // entry matches, the body stays as it is and gets no "Content-Encoding".
        std::erase(encoding, ' ');
        if (encoding == "deflate" || encoding == "gzip")
            response.Body = Deflate(std::move(response.Body), encoding == "gzip" ? 31 : -15);
        else if (encoding == "lz4")
            response.Body = Lz4(response.Body);
        else
            continue;
        response.Headers["Content-Encoding"] = encoding;
        return;
    }
}

std::int64_t LatestChange(const fs::path& folder) {
    std::int64_t latest = 0;
    std::error_code error;
    // A folder that can't be opened yields no entries, and so the time 0.
    for (const auto& entry : fs::directory_iterator(folder, error)) {
        const auto time = std::chrono::file_clock::to_sys(entry.last_write_time(error));
        if (!error)
            latest = std::max<std::int64_t>(latest, std::chrono::system_clock::to_time_t(time));
    }
    return latest;
}

/// The game takes only newer texts than its own, which have no time: here they are as new as the latest file.
std::optional<std::string> FindTexts(const Settings& settings, const fs::path& path) {
    const fs::path published = settings.Data / "public" / path;
    const fs::path packaged = settings.Assets / "localization";
    auto bytes = ReadFile(published);
    // The packaged texts lie in one folder, without the project and environment of the address.
    if (!bytes)
        bytes = ReadFile(packaged / path.filename());
    br::protobuf::locale::VersionFileData version;
    if (!bytes || path.filename() != "version.pb.bin" || !version.ParseFromString(*bytes) || version.last_update() != 0)
        return bytes;
    // Both folders count, since a text may come from either.
    version.set_last_update(
        static_cast<std::uint32_t>(std::max(LatestChange(published.parent_path()), LatestChange(packaged))));
    return version.SerializeAsString();
}

std::optional<std::string> FindFile(const Settings& settings, const std::string& address) {
    // Without its leading slash: joining an absolute path with `/` would replace the folder before
    // it. The check below also makes sure that there is a first part for `*path.begin()`.
    const fs::path path = fs::path(address).relative_path();
    if (path.empty() || address.find('\0') != address.npos || std::ranges::count(path, fs::path("..")) > 0)
        return std::nullopt;
    if (*path.begin() == "deploy") // "deploy/PROJECT/mobile/ENVIRONMENT/FILE"
        return FindTexts(settings, path);
    if (auto published = ReadFile(settings.Data / "public" / path))
        return published;
    // No other folder of the assets is served; the rest ends as a 404.
    if (*path.begin() == "bundles" || *path.begin() == "promotion")
        return ReadFile(settings.Assets / path);
    return std::nullopt;
}

} // namespace

HttpResponse AnswerWithFile(const Backend& backend, const HttpRequest& request) {
    if (request.Method != "GET")
        return {405, "Files can only be read."};
    auto bytes = FindFile(backend.Settings, request.Path);
    if (!bytes)
        return {404, "There is no such file."};

    // Taken from the unpacked bytes, so it is the same whichever encoding is sent.
    const std::string tag = '"' + Hash(*bytes) + '"';
    if (request.IfNoneMatch == tag)
        return {.Status = 304, .Headers = {{"ETag", tag}}};
    HttpResponse response{200, std::move(*bytes), "application/octet-stream", {{"ETag", tag}}};
    Encode(response, request.AcceptEncoding);
    return response;
}

} // namespace Server
