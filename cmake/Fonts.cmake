# The fonts come as npm packages, pinned by package-lock.json. The game needs these files of theirs, in content/fonts/
# of the build folder, each package's licence beside them.
set(fonts
  lilita-one/files/lilita-one-latin-400-normal.woff
  zcool-kuaile/files/zcool-kuaile-chinese-simplified-400-normal.woff
  noto-sans-sc/files/noto-sans-sc-latin-700-normal.woff
  noto-sans-sc/files/noto-sans-sc-chinese-simplified-700-normal.woff)

set(lock ${CMAKE_SOURCE_DIR}/package-lock.json)
set(packages ${CMAKE_SOURCE_DIR}/node_modules)
set_property(DIRECTORY ${CMAKE_SOURCE_DIR} APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${lock})

# npm writes this file last, so a broken installation is made anew.
if(NOT EXISTS ${packages}/.package-lock.json OR ${lock} IS_NEWER_THAN ${packages}/.package-lock.json)
  message(STATUS "Getting the fonts")
  execute_process(COMMAND npm ci --ignore-scripts WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    RESULT_VARIABLE failed OUTPUT_QUIET ERROR_VARIABLE why)
  if(failed)
    string(REGEX MATCH "[^\n]+" why "${why}")
    message(FATAL_ERROR "npm can't get the fonts: ${failed} ${why}")
  endif()
  file(TOUCH ${packages}/.package-lock.json)
endif()

foreach(font ${fonts})
  string(REGEX MATCH "^[^/]+" package ${font})
  get_filename_component(name ${font} NAME)
  configure_file(${packages}/@fontsource/${font} ${CMAKE_BINARY_DIR}/content/fonts/${name} COPYONLY)
  configure_file(${packages}/@fontsource/${package}/LICENSE ${CMAKE_BINARY_DIR}/content/fonts/${package}.txt COPYONLY)
endforeach()
