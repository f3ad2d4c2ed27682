/// Fontconfig keeps distances in place of pointers, so the leak check takes what it holds for lost.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }

/// Tells of leaks only.
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
