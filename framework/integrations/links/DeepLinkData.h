#pragma once

#include "framework/core/utils/TextDictionary.h"

namespace Brindle::Deeplink {

/// Who shared a link.
struct DeepLinkReferrerData {
    std::string Id = {};
    std::string Name = {};
    std::string Image = {};

    bool IsEmpty() const { return Id.empty() && Name.empty() && Image.empty(); }
    std::string ToString() const;

    bool operator==(const DeepLinkReferrerData&) const = default;
};

/// What a link says: "lexmoor://invite?sender-id=12&campaign=spring". What it doesn't say is empty.
struct DeepLinkData {
    /// The name of whoever writes the link, or has read it.
    std::string Type = {};
    /// What the game shall do: "invite".
    std::string Action = {};
    std::string SubParam = {};
    TextDictionary Parameters = {};
    std::optional<DeepLinkReferrerData> Referrer = {};
    /// The page for those who don't have the game.
    std::string WebFallback = {};
    std::string Campaign = {};

    /// Without the referrer.
    DeepLinkData Clone() const;
    /// For logs, with secrets masked.
    std::string ToString() const;
};

} // namespace Brindle::Deeplink
