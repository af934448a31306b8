# The program looks for its plug-in and its resources beside itself, so the three share a folder and bin/ gets a link.
set(home lib/kelbrin)
install(TARGETS kelbrin kelbrin-web DESTINATION ${home})
install(DIRECTORY ${PROJECT_BINARY_DIR}/resources DESTINATION ${home})
file(MAKE_DIRECTORY ${PROJECT_BINARY_DIR}/install)
file(CREATE_LINK ../${home}/kelbrin ${PROJECT_BINARY_DIR}/install/kelbrin SYMBOLIC)
install(FILES ${PROJECT_BINARY_DIR}/install/kelbrin DESTINATION bin)
install(FILES resources/images/start/Icon.svg DESTINATION share/icons/hicolor/scalable/apps RENAME kelbrin.svg)

# The prefix that the entry names is known only when installing. xdg-open takes quotes for a part of the name, so there
# are some only where a blank or the like demands them.
install(CODE "
  get_filename_component(program \"\${CMAKE_INSTALL_PREFIX}/bin/kelbrin\" ABSOLUTE)
  if(program MATCHES [=[[^A-Za-z0-9/._+-]]=])
    set(program \"\\\"\${program}\\\"\")
  endif()
  configure_file([[${PROJECT_SOURCE_DIR}/cmake/kelbrin.desktop.in]] [[${PROJECT_BINARY_DIR}/install/kelbrin.desktop]] @ONLY)")
install(FILES ${PROJECT_BINARY_DIR}/install/kelbrin.desktop DESTINATION share/applications)
