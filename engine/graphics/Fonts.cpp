/*
 * Gives Pango a font configuration made of the game's own files and a rule that slants them, or
 * leaves it the system's when no file could be added.
 */
#include "engine/graphics/Fonts.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>

#include <filesystem>

namespace Engine {
namespace {

/// Our families have no slanted letters of their own.
constexpr const char* kRules = R"(<?xml version="1.0"?>
<fontconfig>
    <match target="font">
        <test name="slant"><const>roman</const></test>
        <test target="pattern" name="slant" compare="not_eq"><const>roman</const></test>
        <edit name="matrix" mode="assign"><times>
            <name>matrix</name>
            <matrix><double>1</double><double>0.2</double><double>0</double><double>1</double></matrix>
        </times></edit>
    </match>
</fontconfig>)";

void ReadFonts() {
    FcConfig* config = FcConfigCreate();
    FcConfigParseAndLoadFromMemory(config, reinterpret_cast<const FcChar8*>(kRules), FcTrue);
    bool hasFonts = false;
    const Application& application = Application::Current();
    for (const auto& content : {application.packagedFolder, application.frameworkFolder}) {
        // Takes the error of a folder that isn't there; its loop then runs zero times.
        std::error_code missing;
        // Looks at the folder itself, not at those within it, and at names ending in lower-case
        // .ttf.
        for (const auto& file : std::filesystem::directory_iterator(content / "fonts", missing))
            if (file.path().extension() == ".ttf")
                hasFonts |= FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(file.path().c_str())) != 0;
    }
    if (hasFonts)
        FcConfigSetCurrent(config);
    else
        Console::Error("There are no fonts in '" + application.packagedFolder.string() +
                       "': texts are shown in those of the system.");
    // Gives up just our reference; a configuration that became the current one is held by
    // fontconfig, too.
    FcConfigDestroy(config);
}

PangoFontMap* FontMap() {
    static PangoFontMap* const map = [] {
        // Has to come before the map is made, which looks up its fonts in the current
        // configuration. Both happen once, and the map is kept to the program's end.
        ReadFonts();
        return pango_cairo_font_map_new();
    }();
    return map;
}

} // namespace

_PangoContext* Fonts::NewContext() {
    // The caller owns the context and releases it with g_object_unref.
    PangoContext* context = pango_font_map_create_context(FontMap());
    // Letters keep their proportions at every scale.
    pango_context_set_round_glyph_positions(context, FALSE);
    cairo_font_options_t* options = cairo_font_options_create();
    // Subpixel smoothing would leave colour fringes on the letters.
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    // Otherwise advances are rounded to whole pixels, and a line's width would not grow evenly
    // with its scale.
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context, options);
    // The context has its own copy.
    cairo_font_options_destroy(options);
    return context;
}

} // namespace Engine
