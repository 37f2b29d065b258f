# Faster builds where the machine has the means: a compiler cache and a fast linker.

find_program(CCACHE ccache)
set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
    CCACHE_SLOPPINESS=pch_defines,time_macros)
if(EMSCRIPTEN)
  execute_process(COMMAND ${CMAKE_C_COMPILER} --cflags OUTPUT_VARIABLE flags OUTPUT_STRIP_TRAILING_WHITESPACE)
  list(APPEND launcher EMCC_FLAGS=${flags} ${CMAKE_SOURCE_DIR}/cmake/web/compile.sh)
else()
  list(APPEND launcher ${CMAKE_SOURCE_DIR}/cmake/cached_compile.sh)
endif()
if(CCACHE OR EMSCRIPTEN)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
  set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
  if(CMAKE_CXX_COMPILER_ID MATCHES "Clang")
    add_compile_options($<$<COMPILE_LANGUAGE:CXX>:-Xclang$<SEMICOLON>-fno-pch-timestamp>)
  endif()
endif()

foreach(linker mold lld)
  find_program(LINKER_${linker} ld.${linker})
  if(LINKER_${linker} AND NOT EMSCRIPTEN)
    add_link_options(-fuse-ld=${linker})
    break()
  endif()
endforeach()

# precompile(target folder header): parses a header of an include folder once for all sources of a target
function(precompile target folder header)
  target_precompile_headers(${target} PRIVATE <${header}>)
  configure_file(${CMAKE_SOURCE_DIR}/${folder}/${header} ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.pch.sum COPYONLY)
endfunction()
