#pragma once

// A bare configuration as part of the game's data: the document D reads as {"game_data": {"config": D}}.

#include "framework/core/json/JsonStreamReader.h"

namespace Brindle::Json {

class ConfigStreamReader final : public StreamReader {
public:
    static constexpr std::string_view kGameData = "game_data";
    static constexpr std::string_view kConfig = "config";

    explicit ConfigStreamReader(std::string_view text) : _document(text) {}

    bool Read() override;

private:
    bool Deliver(StreamToken token, StreamValue value = {});

    JsonStreamReader _document;
    bool _isOver = false;
    /// Tokens of the envelope delivered so far; counted anew behind the document.
    int _count = 0;
};

} // namespace Brindle::Json
