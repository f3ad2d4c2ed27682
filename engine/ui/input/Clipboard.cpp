/*
 * Keeps copied text in a static string, behind two functions that can be replaced.
 */
#include "engine/ui/input/Clipboard.h"

namespace Engine {

Clipboard& Clipboard::Current() {
    static std::string text;
    static Clipboard clipboard{[] { return text; }, [](const std::string& copied) { text = copied; }};
    return clipboard;
}

} // namespace Engine
