/*
 * Packs and unpacks bodies as deflate, gzip or LZ4. `Encode` and `Decode` pick the routine by the
 * encoding's name; zlib serves the first two through `Pack` and `Unpack`, while LZ4 blocks get a
 * header of their own with two lengths. Unpacking checks sizes as it goes, so that a small input
 * cannot claim endless memory. The zlib and LZ4 calls count in 32 bits, which bounds the input
 * they can take.
 */
#include "framework/backend/http/HttpEncoding.h"

#include <lz4.h>
#define ZLIB_CONST
#include <algorithm>
#include <cstdint>
#include <zlib.h>

namespace Brindle::Network {

namespace {

// The library tells the formats apart by their window sizes.
constexpr int kRawDeflate = -MAX_WBITS;
// With `MAX_WBITS` at 15 this gives 31, which asks zlib for the gzip wrapper; the negative value
// above asks for no wrapper at all.
constexpr int kGzip = MAX_WBITS + 16;
// Two lengths of four bytes each: the data's, then the payload's.
constexpr size_t kLz4HeaderSize = 8;
/// No block unpacks to more than so many times its size.
constexpr size_t kLz4MaxRatio = 256;

// The stream points into `data`, which must outlive it. The zeroed allocator fields make zlib use
// its own.
z_stream Reading(std::string_view data) {
    z_stream stream = {};
    stream.next_in = reinterpret_cast<const Bytef*>(data.data());
    stream.avail_in = static_cast<uInt>(data.size());
    return stream;
}

std::string Pack(std::string_view data, int format) {
    z_stream stream = Reading(data);
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, format, 8, Z_DEFAULT_STRATEGY);
    // The bound depends on the format, so it is asked for after `deflateInit2`. With that much
    // room a single `deflate` call finishes the stream.
    std::string packed(deflateBound(&stream, data.size()), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string Unpack(std::string_view packed, int format, const char* failure) {
    z_stream stream = Reading(packed);
    inflateInit2(&stream, format);
    std::string data;
    int status = Z_OK;
    // The size is tested between pieces, so the data pass the limit by at most one piece of 32768
    // bytes before the loop ends.
    while (status == Z_OK && data.size() <= HttpEncoding::kMaxBodySize) {
        char piece[1 << 15];
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof piece;
        // Input that is cut short ends in `Z_BUF_ERROR` once no progress is possible. That leaves
        // the loop and is raised below as damaged data.
        status = inflate(&stream, Z_NO_FLUSH);
        data.append(piece, sizeof piece - stream.avail_out);
        // Files that were joined follow one another in a body.
        const bool goesOn = stream.avail_in > 1 && stream.next_in[0] == 0x1f && stream.next_in[1] == 0x8b;
        // The reset keeps the input position, so the next member is appended to the same data.
        // Other bytes after the end are ignored.
        if (status == Z_STREAM_END && format == kGzip && goesOn)
            status = inflateReset(&stream);
    }
    inflateEnd(&stream);
    if (data.size() > HttpEncoding::kMaxBodySize)
        throw HttpBodyTooLargeException(failure);
    if (status != Z_STREAM_END)
        throw HttpDecodingException(failure);
    return data;
}

/// In the standard's frame, or without it, as some send it: no bare data begins as the frame does.
std::string Inflate(std::string_view packed) {
    // A framed body often starts with 0x78, whose low four bits are 8, the value of `Z_DEFLATED`.
    // `Encode` writes the bare form.
    const bool isFramed = !packed.empty() && (packed[0] & 0xf) == Z_DEFLATED;
    return Unpack(packed, isFramed ? MAX_WBITS : kRawDeflate, "deflate decoding failed");
}

// Lowest byte first: 300 becomes 0x2c, 0x01, 0, 0, and `LengthAt` reads it back as 1 * 256 + 44.
std::string LengthBytes(size_t length) {
    return {static_cast<char>(length), static_cast<char>(length >> 8), static_cast<char>(length >> 16),
            static_cast<char>(length >> 24)};
}

size_t LengthAt(std::string_view bytes, size_t at) {
    size_t length = 0;
    for (size_t i = 4; i-- > 0;)
        length = length << 8 | static_cast<std::uint8_t>(bytes[at + i]);
    return length;
}

std::string PackLz4(std::string_view data) {
    const int size = static_cast<int>(data.size());
    std::string block(data.size(), '\0');
    // The block gets no more room than the data have, so LZ4 returns 0 when packing does not pay.
    // The data then go as they are, and two equal lengths tell the reader so.
    const int packedSize = LZ4_compress_default(data.data(), block.data(), size, size);
    const std::string_view payload =
        packedSize > 0 && packedSize < size ? std::string_view(block.data(), packedSize) : data;
    return (LengthBytes(data.size()) + LengthBytes(payload.size())).append(payload);
}

std::string UnpackLz4(std::string_view packed) {
    constexpr const char* kFailure = "LZ4 decoding failed";
    // The first test must come first: it keeps `LengthAt` within the bytes and the subtraction
    // from wrapping around.
    if (packed.size() < kLz4HeaderSize || LengthAt(packed, 4) > packed.size() - kLz4HeaderSize)
        throw HttpDecodingException(kFailure);
    const size_t size = LengthAt(packed, 0);
    const std::string_view payload = packed.substr(kLz4HeaderSize, LengthAt(packed, 4));
    if (payload.size() >= size)
        return std::string(payload);
    // Checked before the memory is taken: a payload of 100 bytes may claim up to 25600. It also
    // keeps `size` within an `int` for the call below.
    if (size > std::min(HttpEncoding::kMaxBodySize, payload.size() * kLz4MaxRatio))
        throw HttpBodyTooLargeException(kFailure);
    std::string data(size, '\0');
    // The result is the count of bytes written, or negative for a damaged block; a block that
    // yields less than announced is refused too.
    if (LZ4_decompress_safe(payload.data(), data.data(), static_cast<int>(payload.size()), static_cast<int>(size)) !=
        static_cast<int>(size))
        throw HttpDecodingException(kFailure);
    return data;
}

std::string Unencoded(std::string_view data, std::string_view enc) {
    if (!enc.empty())
        throw NotSupportedException("Unknown encoding.");
    return std::string(data);
}

} // namespace

bool HttpEncoding::IsCompressed(std::string_view enc) { return enc == Deflate || enc == Gzip || enc == LZ4; }

std::string HttpEncoding::Encode(std::string_view data, std::string_view enc) {
    return enc == LZ4       ? PackLz4(data)
           : enc == Deflate ? Pack(data, kRawDeflate)
           : enc == Gzip    ? Pack(data, kGzip)
                            : Unencoded(data, enc);
}

std::string HttpEncoding::Decode(std::string_view data, std::string_view enc) {
    return enc == LZ4       ? UnpackLz4(data)
           : enc == Deflate ? Inflate(data)
           : enc == Gzip    ? Unpack(data, kGzip, "gzip decoding failed")
                            : Unencoded(data, enc);
}

} // namespace Brindle::Network
