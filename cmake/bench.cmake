# kelbrin-bench is the shop, and starts the two measured programs beside it.
find_package(Qt6 REQUIRED COMPONENTS Quick)
add_executable(bench-quick-grid bench/quick-grid/main.cpp)
target_compile_definitions(bench-quick-grid PRIVATE SOURCE_DIR="${PROJECT_SOURCE_DIR}/bench/quick-grid")
target_include_directories(bench-quick-grid PRIVATE .)
target_link_libraries(bench-quick-grid PRIVATE Qt6::Quick)

file(GLOB bench_sources CONFIGURE_DEPENDS bench/app/*.cpp)
program(bench-app "${bench_sources}" app_code)
program(kelbrin-bench bench/main.cpp app_code demo_code)
add_dependencies(kelbrin-bench bench-app bench-quick-grid)
