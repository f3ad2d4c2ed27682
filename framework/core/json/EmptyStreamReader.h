#pragma once

#include "framework/core/json/StreamReader.h"

namespace Brindle::Json {

/// A document without any token.
class EmptyStreamReader final : public StreamReader {
public:
    bool Read() override { return false; }
};

} // namespace Brindle::Json
