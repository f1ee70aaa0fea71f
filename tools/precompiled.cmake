# precompile(options HEADERS file... [SHARED header] [FLAGS flag...]) compiles headers once and gives the options that make
# a source use them.
#
# The result lies outside of all work trees, named after what made it. CMake's own precompiled headers lie in the build
# folder and hold its path, so that no second tree would find anything in the compiler cache. For the same reason a SHARED
# header of the project is compiled from a copy, with all that it includes; the copies come first on the include path.
function(precompile options)
  cmake_parse_arguments(PARSE_ARGV 1 "" "" "" "HEADERS;SHARED;FLAGS")
  set(text "")
  foreach(header ${_HEADERS})
    file(READ ${CMAKE_SOURCE_DIR}/${header} part)
    string(APPEND text "${part}")
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${header})
  endforeach()

  set(copies "")
  set(waiting ${_SHARED})
  list(TRANSFORM _SHARED REPLACE ".+" "#include \"\\0\"\n")
  string(APPEND text ${_SHARED})
  while(waiting)
    list(POP_FRONT waiting header)
    if(NOT header IN_LIST copies)
      list(APPEND copies ${header})
      set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${header})
      file(SHA1 ${CMAKE_SOURCE_DIR}/src/${header} sum)
      string(APPEND text "// ${sum}\n")
      file(STRINGS ${CMAKE_SOURCE_DIR}/src/${header} includes REGEX "^#include \"")
      list(TRANSFORM includes REPLACE "#include \"([^\"]+)\".*" "\\1")
      list(APPEND waiting ${includes})
    endif()
  endwhile()

  string(TOUPPER ${CMAKE_BUILD_TYPE} type)
  separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
  get_directory_property(common COMPILE_OPTIONS)
  list(APPEND flags ${common} ${_FLAGS})
  # Newer packages bring other headers.
  if(EXISTS /var/lib/dpkg/status)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS /var/lib/dpkg/status)
  endif()
  execute_process(COMMAND dpkg-query -W clang-19 libstdc++-*-dev libc6-dev libgtest-dev OUTPUT_VARIABLE system ERROR_QUIET)
  string(SHA1 name "${text} ${flags} ${CMAKE_CXX_COMPILER} ${CMAKE_CXX_COMPILER_VERSION} ${system}")

  set(cache $ENV{HOME}/.cache)
  if(NOT "$ENV{XDG_CACHE_HOME}" STREQUAL "")
    set(cache $ENV{XDG_CACHE_HOME})
  endif()
  set(folder ${cache}/shanmen/headers/${name})
  file(LOCK ${folder} DIRECTORY GUARD FUNCTION)
  if(NOT EXISTS ${folder}/all.pch)
    file(WRITE ${folder}/all.h "${text}")
    foreach(header ${copies})
      file(READ ${CMAKE_SOURCE_DIR}/src/${header} part)
      file(WRITE ${folder}/${header} "#line 1 \"../src/${header}\"\n${part}")  # messages name the original
    endforeach()
    execute_process(COMMAND ${CMAKE_CXX_COMPILER} -std=c++${CMAKE_CXX_STANDARD} ${flags} -iquote ${folder}
                            -fpch-instantiate-templates -Xclang -fno-pch-timestamp -x c++-header ${folder}/all.h
                            -o ${folder}/all.pch COMMAND_ERROR_IS_FATAL ANY)
  endif()
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${folder}/all.pch)  # a cleared cache is filled again
  set(${options} ${_FLAGS} -iquote${folder} -Xclang=-fno-pch-timestamp -include-pch ${folder}/all.pch PARENT_SCOPE)
endfunction()
