# The target "assets" makes build/assets/, the data root of the game, out of assets/. All presets share it.
file(GLOB bake_sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tools/bake/*.cpp)
add_executable(bake ${bake_sources})
target_include_directories(bake PRIVATE ${PROJECT_SOURCE_DIR})
target_link_libraries(bake PRIVATE PkgConfig::SDL ZLIB::ZLIB Threads::Threads)
# Always quick, whatever the game is built for.
target_compile_options(bake PRIVATE -O2 -fno-sanitize=all)
target_link_options(bake PRIVATE -fno-sanitize=all)

add_custom_target(assets ALL
  COMMAND bake ${PROJECT_SOURCE_DIR}/assets ${PROJECT_SOURCE_DIR}/build/assets ${PROJECT_SOURCE_DIR}/tools/bake
  COMMENT "Baking what has changed in assets/")
