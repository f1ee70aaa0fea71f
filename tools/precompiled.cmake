# precompile(options header...) compiles system headers once and gives the options that make a target use them.
#
# The result lies outside of all work trees, named after what made it. CMake's own precompiled headers lie in the build
# folder and hold its path, so that no second tree would find anything in the compiler cache.
function(precompile options)
  set(text "")
  foreach(header ${ARGN})
    file(READ ${CMAKE_SOURCE_DIR}/${header} part)
    string(APPEND text "${part}")
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${header})
  endforeach()
  string(TOUPPER ${CMAKE_BUILD_TYPE} type)
  separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
  list(APPEND flags ${PRECOMPILE_FLAGS})
  get_directory_property(common COMPILE_OPTIONS)
  # Newer packages bring other headers.
  execute_process(COMMAND dpkg-query -W clang-19 libstdc++-12-dev libc6-dev libgtest-dev OUTPUT_VARIABLE system ERROR_QUIET)
  string(SHA1 name "${text} ${flags} ${common} ${CMAKE_CXX_COMPILER} ${CMAKE_CXX_COMPILER_VERSION} ${system}")

  set(cache $ENV{HOME}/.cache)
  if(DEFINED ENV{XDG_CACHE_HOME})
    set(cache $ENV{XDG_CACHE_HOME})
  endif()
  set(header ${cache}/shanmen/headers/${name}.h)
  file(LOCK ${header}.lock GUARD FUNCTION)
  if(NOT EXISTS ${header}.pch)
    file(WRITE ${header} "${text}")
    execute_process(COMMAND ${CMAKE_CXX_COMPILER} -std=c++${CMAKE_CXX_STANDARD} ${flags} ${common} -fpch-instantiate-templates
                            -Xclang -fno-pch-timestamp -x c++-header ${header} -o ${header}.pch
                    COMMAND_ERROR_IS_FATAL ANY)
  endif()
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${header}.pch)  # a cleared cache is filled again
  set(${options} ${PRECOMPILE_FLAGS} "SHELL:-Xclang -fno-pch-timestamp" "SHELL:-include-pch ${header}.pch" PARENT_SCOPE)
endfunction()
