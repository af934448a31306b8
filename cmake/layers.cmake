# The two lowest floors include nothing from above: platform/ only itself, toolkit/ only itself and platform/.
file(GLOB_RECURSE lower_floors CONFIGURE_DEPENDS src/platform/* src/toolkit/*)
add_custom_command(
  OUTPUT layers.stamp
  COMMAND ${PROJECT_SOURCE_DIR}/scripts/check_layers.sh ${PROJECT_SOURCE_DIR}/src
  COMMAND ${CMAKE_COMMAND} -E touch layers.stamp
  DEPENDS ${lower_floors} scripts/check_layers.sh
  COMMENT "Checking the layers"
  VERBATIM)
add_custom_target(layers DEPENDS layers.stamp)
