// The graphics driver keeps memory to the end that nobody can free. Its leaks are told by the driver's name, which the
// sanitizer only knows while the driver is loaded: so in these builds nothing is unloaded.
#ifdef __SANITIZE_ADDRESS__

extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libLLVM\nleak:libEGL\nleak:libGL\nleak:libgallium\nleak:libdbus\nleak:libfontconfig\n";
}

extern "C" int dlclose(void*) noexcept;
extern "C" int dlclose(void*) noexcept {
    return 0;
}

// The sanitizer guesses where libraries that were loaded late keep what each thread has of its own. It takes some
// places for others, depending on where memory happens to lie, and then its search for leaks crashes.
//
// What was freed isn't given out again for the next 16 MB, that is for hundreds of frames. The 256 MB that are usual
// would cost the tests a fifth of their time.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0:quarantine_size_mb=16:malloc_context_size=12";
}

#endif
