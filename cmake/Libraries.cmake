# The libraries that the layers use, all of them Debian packages (see packages.txt).
# They are private: a layer's headers show none of them but {fmt}.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(fmt REQUIRED IMPORTED_TARGET fmt)
pkg_check_modules(sdl REQUIRED IMPORTED_TARGET sdl2 SDL2_image)
pkg_check_modules(freetype REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(sndfile REQUIRED IMPORTED_TARGET sndfile)
pkg_check_modules(curl REQUIRED IMPORTED_TARGET libcurl)
pkg_check_modules(zlib REQUIRED IMPORTED_TARGET zlib)
pkg_check_modules(gl REQUIRED IMPORTED_TARGET gl)
pkg_check_modules(imgui REQUIRED IMPORTED_TARGET imgui)
# Their compiler options are left out: they would split the one precompiled header that all layers share.
foreach(library fmt sdl freetype sndfile curl zlib gl imgui)
  set_property(TARGET PkgConfig::${library} PROPERTY INTERFACE_COMPILE_OPTIONS "")
endforeach()
find_package(pugixml REQUIRED)
find_package(nlohmann_json REQUIRED)

target_link_libraries(brimtal_engine
  PUBLIC PkgConfig::fmt
  PRIVATE PkgConfig::sdl PkgConfig::freetype PkgConfig::sndfile PkgConfig::curl PkgConfig::zlib PkgConfig::gl
          PkgConfig::imgui pugixml::pugixml nlohmann_json::nlohmann_json Threads::Threads)

# Takes the place of the usual `malloc`, which costs a headless duel a tenth of its time. The sanitizers bring their own.
if(NOT BRIMTAL_SANITIZE)
  find_library(mimalloc mimalloc REQUIRED)
  target_link_libraries(brimtal_engine PUBLIC ${mimalloc})
endif()

# Version lists are XML.
target_link_libraries(brimtal_boot PRIVATE pugixml::pugixml)

# The pages of the developer's console
target_link_libraries(brimtal_tools PRIVATE PkgConfig::imgui)

# What the game says over sockets is written in messages that others know, too.
find_package(Protobuf REQUIRED)
set(messages ${CMAKE_SOURCE_DIR}/online/sockets/messages)
set(made ${CMAKE_BINARY_DIR}/include/messages)
file(MAKE_DIRECTORY ${made})
add_library(online_messages STATIC)
set_target_properties(online_messages PROPERTIES UNITY_BUILD OFF)
file(GLOB protos CONFIGURE_DEPENDS ${messages}/*.proto)
foreach(proto ${protos})
  get_filename_component(name ${proto} NAME_WE)
  add_custom_command(OUTPUT ${made}/${name}.pb.cc ${made}/${name}.pb.h
    COMMAND protobuf::protoc --cpp_out=${made} -I ${messages} ${proto} DEPENDS ${proto} COMMENT "Messages ${name}")
  target_sources(online_messages PRIVATE ${made}/${name}.pb.cc)
endforeach()
target_include_directories(online_messages SYSTEM PUBLIC ${made})
target_compile_options(online_messages PRIVATE -w)
target_link_libraries(online_messages PUBLIC protobuf::libprotobuf)
target_link_libraries(brimtal_online PUBLIC online_messages)
