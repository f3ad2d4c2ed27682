/*
 * Reads the options, runs the autoplayer and turns the outcome into an exit code: 0 for a good run
 * or help, 1 for a failed run, 2 for wrong arguments.
 */
#include "tools/autoplayer/Options.h"
#include "tools/autoplayer/Run.h"

#include "engine/base/Exception.h"

#include <cstdio>
#include <cstdlib>

int main(int argc, char** argv) {
    using namespace Lexmoor::Autoplay;
    setenv("TZ", "UTC", 1); // days begin at the same time everywhere
    try {
        const auto options = Options::Parse(argc, argv);
        if (!options.Game.wantsHelp)
            return Run(options) ? 0 : 1;
        std::fputs(Options::Help(), stdout);
        return 0;
    } catch (const Engine::ArgumentException& error) {
        std::fprintf(stderr, "%s\nTry --help.\n", error.what());
        return 2;
    }
}
