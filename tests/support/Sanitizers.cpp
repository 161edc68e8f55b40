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

#endif
