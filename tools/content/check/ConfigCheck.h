#pragma once

class TextTable;

/// Whether the game has what its built-in configuration names, the sounds that templates and code name, and the globals
/// that code names. Writes each fault to the console, and gives their number.
int CheckConfiguration(const TextTable& texts);
