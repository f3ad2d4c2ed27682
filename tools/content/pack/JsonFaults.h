#pragma once

// Slips in a file of JSON that its reader would stumble over, or pass in silence, each with its line.

#include <string>
#include <string_view>
#include <vector>

struct JsonFault {
    int Line = 0;
    std::string Text;
};

/// Where the text stops being JSON, or each key that stands twice in one object: all but the last would be lost.
std::vector<JsonFault> FindJsonFaults(std::string_view text);

int LineAt(std::string_view text, size_t place);
