#pragma once

// The ways in which a body can be compressed. Their names are compared exactly.

#include "framework/Forward.h"

#include "engine/base/Exception.h"

#include <array>
#include <string>
#include <string_view>

namespace Brindle::Network {

ENGINE_EXCEPTION(HttpDecodingException, Exception);
/// The body would be larger than `HttpEncoding::kMaxBodySize`.
ENGINE_EXCEPTION(HttpBodyTooLargeException, HttpDecodingException);

class HttpEncoding {
public:
    static constexpr const char* Deflate = "deflate";
    static constexpr const char* Gzip = "gzip";
    /// The lengths of the data and of what follows, then one block.
    static constexpr const char* LZ4 = "lz4";
    static constexpr std::array CompressedEncodings = {Deflate, Gzip, LZ4};
    static constexpr const char* DefaultBodyCompression = Gzip;
    /// No server can make the program hold more for one body.
    static constexpr size_t kMaxBodySize = 128 << 20;

    static bool IsCompressed(std::string_view enc);
    /// Without an encoding the data stay as they are; an unknown one raises a `NotSupportedException`.
    static std::string Encode(std::string_view data, std::string_view enc);
    /// Damaged data raise an `HttpDecodingException`.
    static std::string Decode(std::string_view data, std::string_view enc);
};

} // namespace Brindle::Network
