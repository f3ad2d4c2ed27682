#pragma once

// What the values of the configuration's tables name, which is told by the keys they stand under.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include "engine/base/Enum.h"

#include <optional>
#include <string>

/// `None` is said of keys whose values only look like the name of a text or picture, `Signed` of those whose numbers
/// may be below zero.
enum class Kind { None, Signed, Text, Picture, Figure, Atlas, Template, Tutorial, Sound, Colour };
ENUM_TEXTS(Kind, (None, ""), (Signed, ""), (Text, "text"), (Picture, "picture"), (Figure, "figure"),
           (Atlas, "figure's atlas"), (Template, "template"), (Tutorial, "tutorial"), (Sound, "sound"),
           (Colour, "colour"))

struct Column {
    /// Nothing when nobody says what the values name.
    std::optional<Kind> Names;
    /// The table whose ids they are, "rewards_visuals/rewards_config", or "." for their own.
    std::string RowsOf;
    /// What each row of the table below the key needs a text for, "curiosity_{id}".
    Brindle::AttrList TextsOf;
};

/// The list in Columns.cpp says it for all tables, a feature's `columns.json` for its own keys.
const Column& ColumnOf(const std::string& key);
