# brimtal_layer(FOLDER USES OTHER...) makes one static library of all sources below FOLDER.
#
# Every layer has an include folder of its own that holds nothing but a link to its sources. So
#   #include "config/Tables.h"
# is found only by those that may use config/, and the compiler refuses the rest.
function(brimtal_layer folder)
  cmake_parse_arguments(LAYER "" "" "USES" ${ARGN})
  string(REPLACE "/" "_" name ${folder})
  set(target brimtal_${name})

  set(includes ${CMAKE_BINARY_DIR}/include/${name})
  get_filename_component(parent ${includes}/${folder} DIRECTORY)
  file(MAKE_DIRECTORY ${parent})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${folder} ${includes}/${folder} SYMBOLIC)

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  if(sources)
    add_library(${target} STATIC ${sources})
    set(scope PUBLIC)
    if(folder STREQUAL "engine")
      target_precompile_headers(${target} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Precompiled.h)
    else()
      target_precompile_headers(${target} REUSE_FROM brimtal_engine)
      # Forms, controls and other parts of layouts make themselves known when the program starts, and nobody names them
      # elsewhere: the linker must not leave them out.
      target_link_options(${target} INTERFACE "LINKER:--whole-archive,$<TARGET_FILE:${target}>,--no-whole-archive")
    endif()
  else()
    add_library(${target} INTERFACE)
    set(scope INTERFACE)
  endif()

  target_include_directories(${target} ${scope} ${includes})
  foreach(other ${LAYER_USES})
    string(REPLACE "/" "_" other ${other})
    target_link_libraries(${target} ${scope} brimtal_${other})
  endforeach()
endfunction()
