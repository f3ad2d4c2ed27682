#pragma once

// The whole `main` of a game:
//
//     int main(int argc, char** argv) {
//         Engine::Application::Current().name = "Pairs"; // and what else makes it this game
//         return Engine::RunProgram(argc, argv, RegisterPairs);
//     }

#include "engine/host/LaunchOptions.h"

#include <functional>
#include <vector>

namespace Engine {

/// Reads the command line, opens the window with the first scene, and plays until the end. What goes wrong is told on
/// the terminal; returns what `main` does.
int RunProgram(int argc, char** argv, const std::function<void()>& registerClasses,
               const std::vector<LaunchMode>& modes = {});

} // namespace Engine
