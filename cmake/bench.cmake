# kelbrin-bench is the shop, and starts the measured programs beside it.
find_package(Qt6 REQUIRED COMPONENTS Quick)
add_executable(bench-quick-grid bench/quick-grid/main.cpp)
target_compile_definitions(bench-quick-grid PRIVATE SOURCE_DIR="${PROJECT_SOURCE_DIR}/bench/quick-grid")
target_include_directories(bench-quick-grid PRIVATE .)
target_link_libraries(bench-quick-grid PRIVATE Qt6::Quick)

file(GLOB bench_sources CONFIGURE_DEPENDS bench/app/*.cpp)
program(bench-app "${bench_sources}" app_code)
find_package(GTest REQUIRED)
set(finger tests/support/platform_test.cpp tests/support/printers.cpp tests/support/sight.cpp tests/support/test_app.cpp)
program(bench-walk "bench/walk/main.cpp;${finger}" app_code GTest::gmock)
program(kelbrin-bench bench/main.cpp app_code demo_code)
add_dependencies(kelbrin-bench bench-app bench-walk bench-quick-grid)
