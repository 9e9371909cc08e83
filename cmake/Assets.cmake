# The target "assets" makes build/assets/, the data root of the game, out of assets/ and of what
# tools/tables/ makes: the tables and the languages. All presets share it.
file(GLOB bake_sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tools/bake/*.cpp)
add_executable(bake ${bake_sources})
target_include_directories(bake PRIVATE ${PROJECT_SOURCE_DIR})
target_link_libraries(bake PRIVATE PkgConfig::SDL ZLIB::ZLIB Threads::Threads)
# Always quick, whatever the game is built for.
target_compile_options(bake PRIVATE -O2 -fno-sanitize=all)
target_link_options(bake PRIVATE -fno-sanitize=all)

set(tables ${PROJECT_BINARY_DIR}/tables)
file(GLOB_RECURSE table_sources CONFIGURE_DEPENDS
  ${PROJECT_SOURCE_DIR}/tools/tables/*.py ${PROJECT_SOURCE_DIR}/tools/tables/*.tsv
  ${PROJECT_SOURCE_DIR}/texts/*.tsv)
add_custom_command(
  OUTPUT ${tables}.made
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${tables}
  COMMAND python3 -B ${PROJECT_SOURCE_DIR}/tools/tables/generate.py ${tables}
  COMMAND ${CMAKE_COMMAND} -E touch ${tables}.made
  DEPENDS ${table_sources}
  VERBATIM
  COMMENT "Making the tables and the languages")

add_custom_target(assets ALL
  COMMAND bake ${PROJECT_SOURCE_DIR}/tools/bake ${PROJECT_SOURCE_DIR}/build/assets
    ${PROJECT_SOURCE_DIR}/assets ${tables}
  DEPENDS ${tables}.made
  VERBATIM
  COMMENT "Baking what has changed in assets/")
