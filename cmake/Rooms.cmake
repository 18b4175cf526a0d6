# Compiler settings for everything, and the functions by which rooms, tests, benchmarks and fuzz targets are declared.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_C_STANDARD 11)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_CXX_VISIBILITY_PRESET hidden)
set(CMAKE_C_VISIBILITY_PRESET hidden)
set(CMAKE_VISIBILITY_INLINES_HIDDEN ON)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_UNITY_BUILD OFF) # files have constants of the same names
set(CMAKE_CXX_FLAGS_RELEASE "-O2")
set(CMAKE_C_FLAGS_RELEASE "-O2")

find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${CCACHE})
endif()

add_compile_options(-Wall -Wextra -Wpedantic -Werror=switch)
# Newer versions of g++ warn of assignments that nodes and handles hide on purpose, and of references that a handle keeps alive.
add_compile_options($<$<COMPILE_LANG_AND_ID:CXX,GNU>:-Wno-overloaded-virtual> $<$<COMPILE_LANG_AND_ID:CXX,GNU>:-Wno-dangling-reference>)
# clang warns of copies of the interfaces in GenApi/, which declare only that clients can't assign them.
add_compile_options($<$<COMPILE_LANG_AND_ID:CXX,Clang>:-Wno-deprecated-copy>)
# A multiplication fused with an addition rounds once instead of twice: results would differ from one processor to the next.
add_compile_options(-ffp-contract=off)
if(VEXMORA_WERROR)
    add_compile_options(-Werror)
endif()
if(NOT PROJECT_IS_TOP_LEVEL)
    add_compile_options(-w) # warnings that another project asks for, as errors perhaps, are for its own sources
endif()
if(VEXMORA_SANITIZE)
    # At -O2 g++ needs minutes for a single checked file.
    add_compile_options(-fsanitize=${VEXMORA_SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer -O1 -g1)
    # g++ takes the sanitisers' own code for uses of uninitialised variables.
    add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-maybe-uninitialized>)
    add_link_options(-fsanitize=${VEXMORA_SANITIZE})
endif()

# A room: every source file of the current folder in a static library vexmora_<name>, with the libraries it stands on.
# Rooms see the project's root ("platform/features/…"), src ("core/…") and the exported headers (<vexmora/…>).
function(vexmora_room name)
    file(GLOB sources CONFIGURE_DEPENDS *.cpp)
    if(sources)
        add_library(vexmora_${name} STATIC ${sources})
        set(scope PUBLIC)
    else()
        add_library(vexmora_${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    target_include_directories(vexmora_${name} ${scope} ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/include)
    target_link_libraries(vexmora_${name} ${scope} ${ARGN} Threads::Threads)
endfunction()

# One test program for the folder tests/<name>, linked with the given libraries.
function(vexmora_test name)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.cpp)
    add_executable(test_${name} ${sources})
    target_link_libraries(test_${name} PRIVATE ${ARGN} GTest::gtest GTest::gtest_main)
    target_include_directories(test_${name} PRIVATE ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/tests)
    target_compile_definitions(test_${name} PRIVATE
        TEST_DATA="${CMAKE_CURRENT_SOURCE_DIR}/${name}" SIMULATOR_FOLDER="${PROJECT_BINARY_DIR}/lib")
    add_dependencies(test_${name} vexmora_simulator)
    add_test(NAME ${name} COMMAND test_${name})
    set_tests_properties(${name} PROPERTIES TIMEOUT 600)
endfunction()

# One benchmark program from bench/<name>.cpp.
function(vexmora_bench name)
    add_executable(bench_${name} ${name}.cpp)
    target_link_libraries(bench_${name} PRIVATE ${ARGN} benchmark::benchmark)
    target_include_directories(bench_${name} PRIVATE ${PROJECT_SOURCE_DIR})
    add_dependencies(bench_${name} vexmora_simulator)
    target_compile_definitions(bench_${name} PRIVATE SIMULATOR_FOLDER="${PROJECT_BINARY_DIR}/lib")
endfunction()
