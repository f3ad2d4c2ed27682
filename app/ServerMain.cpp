/*
 * Reads the settings from the command line, then prints the help or runs the server. The exit code
 * is 0 on success, 2 for invalid arguments and 1 for other errors.
 */
#include "server/Serve.h"
#include "server/Settings.h"
#include "server/base/Basics.h"

#include <cstdio>
#include <stdexcept>

int main(int argc, char** argv) {
    try {
        const auto settings = Server::Settings::Parse({argv + 1, argv + argc});
        if (settings.WantsHelp)
            std::fputs(Server::Settings::Help(), stdout);
        else
            Server::Serve(settings);
        return 0;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\nTry --help.\n", error.what());
        return 2;
    } catch (const std::exception& error) {
        Server::Report(error.what());
        return 1;
    }
}
