# Bullet has no imported targets, and its headers include each other by paths from its root folder.
add_library(bullet-math INTERFACE)
target_include_directories(bullet-math SYSTEM INTERFACE ${BULLET_ROOT_DIR}/${BULLET_INCLUDE_DIRS})
target_link_libraries(bullet-math INTERFACE LinearMath)
add_library(bullet INTERFACE)
target_link_libraries(bullet INTERFACE BulletDynamics BulletCollision bullet-math)

# Headers that nearly every file includes. None of them is ours, because any change here recompiles the whole game.
set(COMMON_HEADERS
    <btBulletDynamicsCommon.h> <boost/describe.hpp> <boost/mp11.hpp> <algorithm> <array> <charconv> <chrono> <cmath>
    <coroutine> <cstdint> <filesystem> <functional> <iomanip> <limits> <map> <memory> <mutex> <optional> <ranges>
    <span> <sstream> <string> <string_view> <tuple> <type_traits> <unordered_map> <utility> <variant> <vector>)

# They are precompiled once for all modules, and once more for all tests, together with the tests' own headers.
# Bullet is only linked for the path to its headers.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/Empty.cpp CONTENT "")
add_library(common-headers OBJECT ${CMAKE_BINARY_DIR}/Empty.cpp)
target_link_libraries(common-headers PRIVATE bullet Boost::boost)
target_precompile_headers(common-headers PRIVATE ${COMMON_HEADERS})
if(GTest_FOUND)
    add_library(common-test-headers OBJECT ${CMAKE_BINARY_DIR}/Empty.cpp)
    target_link_libraries(common-test-headers PRIVATE bullet Boost::boost GTest::gtest)
    target_precompile_headers(common-test-headers PRIVATE ${COMMON_HEADERS} <gtest/gtest.h>)
endif()

# With more includes, a compiler would need up to 2 GB of memory for a unit.
set(MAX_INCLUDES_PER_UNIT 70)

# Compiles the sources of a target as one unit per folder. The root is the folder that contains them all, e.g. src.
# Folders with more includes become several units.
function(fracas_compile_folders target root)
    if(NOT FRACAS_UNITY)
        return()
    endif()
    get_target_property(sources ${target} SOURCES)
    foreach(source ${sources})
        cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR}/${root} OUTPUT_VARIABLE group)
        cmake_path(GET group PARENT_PATH group)
        string(REPLACE "/" "_" group ${group})
        list(LENGTH ${group}_includes unit)
        math(EXPR unit "${unit} / ${MAX_INCLUDES_PER_UNIT}")
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group}_${unit})
        file(STRINGS ${source} includes REGEX "^#include \"")
        list(APPEND ${group}_includes ${includes})
    endforeach()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
endfunction()

# A file search would take a [ in the path of the checkout for a set of letters.
string(REPLACE "[" "[[]" SEARCHED_FOLDER ${CMAKE_SOURCE_DIR})

# fracas_module(<name> FOLDERS <folder>... [EXCLUDE <folder>...] [LINK <target>...] [TEST_RUNS <number>]
#               [REAL_TIME <filter>] [FILE_BY_FILE])
#
# Adds a library with all sources in the given folders of src/. The tests in the same folders of tests/ become
# <name>-tests. The files of a folder are compiled as one, so even private names must be unique within a folder. With
# FILE_BY_FILE, this only applies to the tests. TEST_RUNS splits slow tests into several runs, which ctest can start in
# parallel. Tests that run in real time can fail while other programs use the processor. REAL_TIME, a filter for Google
# Test, gives them a run of their own with the label real-time. The headers are offered through a folder of links, so
# that only modules that link this one can include them.
function(fracas_module name)
    cmake_parse_arguments(MODULE "FILE_BY_FILE" "TEST_RUNS;REAL_TIME" "FOLDERS;EXCLUDE;LINK" ${ARGN})
    set(include_root ${CMAKE_BINARY_DIR}/include/${name})
    set(sources)
    set(tests)
    foreach(folder ${MODULE_FOLDERS})
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${SEARCHED_FOLDER}/src/${folder}/*.cpp)
        list(APPEND sources ${found})
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${SEARCHED_FOLDER}/tests/${folder}/*.cpp)
        list(APPEND tests ${found})
        get_filename_component(parent ${include_root}/${folder} DIRECTORY)
        file(MAKE_DIRECTORY ${parent})
        file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${folder} ${include_root}/${folder} SYMBOLIC)
    endforeach()
    foreach(folder ${MODULE_EXCLUDE})
        list(FILTER sources EXCLUDE REGEX "/src/${folder}/")
        list(FILTER tests EXCLUDE REGEX "/tests/${folder}/")
    endforeach()

    if(sources)
        add_library(${name} STATIC ${sources})
        if(NOT MODULE_FILE_BY_FILE)
            fracas_compile_folders(${name} src)
        endif()
        set(scope PUBLIC)
        target_precompile_headers(${name} REUSE_FROM common-headers)
    else()
        add_library(${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    target_include_directories(${name} ${scope} ${include_root})
    target_link_libraries(${name} ${scope} ${MODULE_LINK})

    if(tests AND GTest_FOUND)
        add_executable(${name}-tests ${tests})
        fracas_compile_folders(${name}-tests tests)
        target_sources(${name}-tests PRIVATE ${CMAKE_SOURCE_DIR}/tests/Seeds.cpp
                                             ${CMAKE_SOURCE_DIR}/tests/TempFolder.cpp)
        target_include_directories(${name}-tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
        # Bullet, because the common headers include it.
        target_link_libraries(${name}-tests PRIVATE ${name} GTest::gmock GTest::gtest_main bullet)
        target_precompile_headers(${name}-tests REUSE_FROM common-test-headers)
        set(filter)
        if(MODULE_REAL_TIME)
            add_test(NAME ${name}-real-time COMMAND ${name}-tests --gtest_brief=1 --gtest_filter=${MODULE_REAL_TIME})
            set_tests_properties(${name}-real-time PROPERTIES LABELS real-time)
            set(filter --gtest_filter=-${MODULE_REAL_TIME})
        endif()
        if(MODULE_TEST_RUNS)
            foreach(run RANGE 1 ${MODULE_TEST_RUNS})
                math(EXPR index "${run} - 1")
                add_test(NAME ${name}-${run} COMMAND ${name}-tests --gtest_brief=1 ${filter})
                set_tests_properties(${name}-${run} PROPERTIES
                                     ENVIRONMENT "GTEST_TOTAL_SHARDS=${MODULE_TEST_RUNS};GTEST_SHARD_INDEX=${index}")
            endforeach()
        else()
            add_test(NAME ${name} COMMAND ${name}-tests --gtest_brief=1 ${filter})
        endif()
    endif()
endfunction()
