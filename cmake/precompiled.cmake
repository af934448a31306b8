# Makes a precompiled header outside the work tree and answers the options that use it.
# CMake's own precompiled headers name the tree, and then no two trees share an entry of ccache.
function(precompiled_header result)
  set(options -std=c++20 ${code_options} ${ARGN})
  get_target_property(core_folders Qt6::Core INTERFACE_INCLUDE_DIRECTORIES)
  get_target_property(gui_folders Qt6::Gui INTERFACE_INCLUDE_DIRECTORIES)
  foreach(folder IN LISTS core_folders gui_folders)
    if(IS_DIRECTORY "${folder}")
      list(APPEND options -isystem ${folder})
    endif()
  endforeach()

  set(source ${PROJECT_SOURCE_DIR}/cmake/precompiled.h)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source})
  file(READ ${source} text)
  string(SHA1 key "${text}${options}${CMAKE_CXX_COMPILER_VERSION}${Qt6_VERSION}")
  set(folder ${SHARED_CACHE}/precompiled/${key})
  file(MAKE_DIRECTORY ${folder})
  # Some network folders know no locks. To ask for the result keeps CMake from ending there.
  file(LOCK ${folder} DIRECTORY GUARD FUNCTION RESULT_VARIABLE ignored)

  # An update of a system header spoils the file without changing the key.
  execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${options} -include-pch ${folder}/all.pch
                          -Xclang -fmodules-validate-system-headers -fsyntax-only -x c++ /dev/null
                  RESULT_VARIABLE unusable OUTPUT_QUIET ERROR_QUIET)
  if(unusable)
    file(WRITE ${folder}/all.h "${text}")
    execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${options} -fpch-instantiate-templates -Xclang -fno-pch-timestamp
                            -x c++-header all.h -o all.pch
                    WORKING_DIRECTORY ${folder} COMMAND_ERROR_IS_FATAL ANY)
    file(SHA1 ${folder}/all.pch sum)
    file(WRITE ${folder}/all.pch.sum ${sum})
  endif()
  # Where one is missing, as after the cache was deleted, ninja runs CMake again, which makes it anew.
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${folder}/all.h ${folder}/all.pch)
  set(${result} ${ARGN} "SHELL:-include-pch '${folder}/all.pch'" PARENT_SCOPE)
endfunction()
