# The libraries that do the hard parts, grouped by the floor that uses them.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)

function(group name)
  pkg_check_modules(${name} REQUIRED IMPORTED_TARGET ${ARGN})
  add_library(libraries_${name} INTERFACE)
  target_link_libraries(libraries_${name} INTERFACE PkgConfig::${name} Threads::Threads)
endfunction()

group(base physfs zlib libsodium icu-uc)
group(engine sdl2 SDL2_image glesv2 freetype2 harfbuzz icu-uc vorbisfile libcurl libcrypto libwebsockets)
