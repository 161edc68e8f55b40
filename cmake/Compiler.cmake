# One set of rules for every target: C++20, warnings are errors, the fast linker.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

add_compile_options(-Wall -Wextra -Werror -Wno-unused-parameter -fdiagnostics-color=always)
add_compile_definitions(_GLIBCXX_ASSERTIONS)

# Programs keep the names of their functions: the log tells where a warning came from.
add_link_options(-rdynamic)
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

if(BRIMTAL_SANITIZE)
  # The address sanitizer stops at null and wild pointers by itself. The checks left out here cost a third of the build.
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer
    -fno-sanitize=null,alignment,object-size,pointer-overflow,vptr)
  add_link_options(-fsanitize=address,undefined)
  # With the sanitizers this compiler takes the unused members of a std::variant for read ones.
  add_compile_options(-Wno-maybe-uninitialized)
endif()

# Builds in batches compile up to sixteen sources as one. Most of a source's time goes into its headers, which are then
# read once for all of them. Nobody has to care: cmake/together takes apart what doesn't go together, and `Known`, which
# many sources use as a name of their own, means another name in each of them.
if(CMAKE_UNITY_BUILD)
  set(CMAKE_UNITY_BUILD_BATCH_SIZE 16)
  set(CMAKE_UNITY_BUILD_UNIQUE_ID Known)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/together ${CMAKE_CXX_COMPILER_LAUNCHER})
  # A source that is compiled together with others counts as a header.
  add_compile_options(-Wno-subobject-linkage)

  # In a large source the compiler takes fewer functions in at their call: a batch may grow as much as its sources would.
  add_compile_options("SHELL:--param large-unit-insns=160000")

  # The compiler would spend a tenth of its time on tidying its memory. It takes up to 2 GB instead, mostly less than
  # half of that; a small machine runs fewer compilers at once.
  add_compile_options("SHELL:--param ggc-min-heapsize=1000000")
  cmake_host_system_information(RESULT memory QUERY TOTAL_PHYSICAL_MEMORY)
  math(EXPR compilers "${memory} / 1500 + 1")
  set_property(GLOBAL PROPERTY JOB_POOLS compilers=${compilers})
  set(CMAKE_JOB_POOL_COMPILE compilers)
endif()
