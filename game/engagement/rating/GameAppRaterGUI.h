#pragma once

#include "game/Forward.h"

#include "framework/integrations/rating/Prompts.h"

namespace Lexmoor {

/// The framework's question for a rating, in the game's own words.
class GameAppRaterGUI : public Rating::DefaultAppRaterPrompt {
public:
    GameAppRaterGUI()
        : DefaultAppRaterPrompt(
              {"rate_title", "rate_message", "rate_button_ok", "rate_button_cancel", "rate_button_later"}) {}
};

} // namespace Lexmoor
