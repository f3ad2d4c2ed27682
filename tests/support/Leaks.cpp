/// Fontconfig keeps distances in place of pointers, so the leak check takes what it holds for lost. D-Bus loses a
/// little when there is a display but no session.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libdbus"; }

/// Tells of leaks only.
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

/// Watches the last 16 MB that were freed. The usual 256 MB cost a third of the time, as each allocation takes new
/// memory.
extern "C" const char* __asan_default_options() { return "quarantine_size_mb=16"; }
