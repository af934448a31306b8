# The programs look for their resources in a folder of that name beside them.
add_executable(build-resources tools/build_resources.cpp)
target_compile_options(build-resources PRIVATE ${precompiled})
target_link_libraries(build-resources PRIVATE Qt6::Core SQLite::SQLite3)

# The list changes when a file is removed, which no remaining file's date would show.
file(GLOB_RECURSE resource_files CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/resources/*)
file(CONFIGURE OUTPUT resources.list CONTENT "@resource_files@" @ONLY)

add_custom_command(
  OUTPUT resources.stamp
  COMMAND build-resources ${PROJECT_SOURCE_DIR}/resources ${PROJECT_BINARY_DIR}/resources
  COMMAND ${CMAKE_COMMAND} -E touch resources.stamp
  DEPENDS build-resources ${resource_files} ${PROJECT_BINARY_DIR}/resources.list
  COMMENT "Laying out the resources"
  VERBATIM)
add_custom_target(resources DEPENDS resources.stamp)
