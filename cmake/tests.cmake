# One test program for each folder below tests/: tests/toolkit/view becomes tests_toolkit_view.
find_package(GTest REQUIRED)
enable_testing()
precompiled_header(precompiled -DWITH_GOOGLE_TEST -DGTEST_HAS_PTHREAD=1)
list(APPEND precompiled "SHELL:-include tests/support/printers.h")

folder_libraries(support_code tests/support Qt6::HttpServer GTest::gmock)
add_library(test_main OBJECT tests/support/main.cpp)
target_compile_options(test_main PRIVATE ${precompiled})
target_link_libraries(test_main PRIVATE libraries GTest::gmock)

sources_by_folder(areas tests)
list(FILTER areas EXCLUDE REGEX "^tests_support")
foreach(area IN LISTS areas)
  program(${area} "${areas_${area}}" app_code demo_code support_code test_main)
  # In quarters, so that no long program runs alone at the end.
  foreach(quarter RANGE 3)
    add_test(NAME ${area}.${quarter} COMMAND ${area} --gtest_brief=1 WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    set_tests_properties(${area}.${quarter} PROPERTIES TIMEOUT 1500
                         ENVIRONMENT "GTEST_TOTAL_SHARDS=4;GTEST_SHARD_INDEX=${quarter}")
  endforeach()
endforeach()
