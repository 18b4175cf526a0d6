# A Debian package of everything that is installed: scripts/package makes it. It brings the packages that the library calls, and
# the loader knows the library as soon as the package is installed.
set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME vexmora)
set(CPACK_PACKAGE_CONTACT "Vexmora developers <vexmora@localhost>")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "Library for machine-vision cameras")
set(CPACK_DEBIAN_PACKAGE_DESCRIPTION "Finds cameras through GenTL producers, sets their features, grabs images, converts, analyses and
saves them. With headers, CMake files and a producer of simulated cameras.")
set(CPACK_DEBIAN_PACKAGE_SECTION libs)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
# Packages of programs that call the library come to depend on this one, in this version or a newer one.
set(CPACK_DEBIAN_PACKAGE_GENERATE_SHLIBS ON)
set(CPACK_DEBIAN_PACKAGE_GENERATE_SHLIBS_POLICY ">=")
# An entry for each version.
install(FILES ${PROJECT_SOURCE_DIR}/cmake/changelog DESTINATION share/doc/vexmora)
# The texts of image states name the guide, and the guide names the examples.
install(FILES ${PROJECT_SOURCE_DIR}/docs/cameras.md DESTINATION share/doc/vexmora/docs)
install(DIRECTORY ${PROJECT_SOURCE_DIR}/examples DESTINATION share/doc/vexmora
        PATTERN CMakeLists.txt EXCLUDE)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_PACKAGING_INSTALL_PREFIX /usr)
set(CPACK_STRIP_FILES ON)
include(CPack)
