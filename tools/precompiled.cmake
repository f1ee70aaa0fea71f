# precompile(options HEADERS file... [SHARED header] [FLAGS flag...]) compiles headers once and gives the options that make
# a source use them.
#
# They are compiled from copies outside of all work trees, in a folder named after what they hold. CMake's own precompiled
# headers hold the path of the build folder, so that no second tree would find anything in the compiler cache. With a SHARED
# header of the project all that it includes is copied; the copies come first on the include path.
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
  set(folder ${cache}/shanmen/precompiled/${name})
  file(LOCK ${folder} DIRECTORY GUARD FUNCTION)
  if(NOT EXISTS ${folder}/all.h)
    foreach(header ${copies})
      file(READ ${CMAKE_SOURCE_DIR}/src/${header} part)
      file(WRITE ${folder}/${header} "#line 1 \"../src/${header}\"\n${part}")  # messages name the original
    endforeach()
    file(WRITE ${folder}/all.h "${text}")  # last: the copies are complete
  endif()
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${folder}/all.h)  # a cleared cache is filled again

  # The compiler cache hands the same result to every tree, and drops old ones by itself.
  set(result ${CMAKE_BINARY_DIR}/${options}.pch)
  execute_process(COMMAND ${CMAKE_CXX_COMPILER_LAUNCHER} ${CMAKE_CXX_COMPILER} -std=c++${CMAKE_CXX_STANDARD} ${flags}
                          -iquote ${folder} -fpch-instantiate-templates -Xclang -fno-pch-timestamp -x c++-header
                          -c ${folder}/all.h -o ${result}
                  WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMAND_ERROR_IS_FATAL ANY)
  set(${options} ${_FLAGS} -iquote${folder} -Xclang=-fno-pch-timestamp -include-pch ${result} PARENT_SCOPE)
endfunction()
