/// Fontconfig keeps distances in place of pointers, so the leak check takes what it holds for lost.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }
