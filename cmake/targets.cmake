include(GoogleTest)

# nimbrel_library(name [FOLDERS folder...] [USES library...] [HIDES library...])
#
# A library of all sources below its folders (by default the one of its name). Its include path
# holds links to these folders and nothing else, so including a header of a library that it does
# not use fails to build. What it HIDES, its own users cannot include.
function(nimbrel_library name)
    cmake_parse_arguments(ARG "" "" "FOLDERS;USES;HIDES" ${ARGN})
    if(NOT ARG_FOLDERS)
        set(ARG_FOLDERS ${name})
    endif()

    set(includes ${CMAKE_BINARY_DIR}/include/${name})
    # A link left by an earlier layout would lead the new ones into the source tree.
    file(REMOVE_RECURSE ${includes})
    set(sources)
    foreach(folder IN LISTS ARG_FOLDERS)
        cmake_path(ABSOLUTE_PATH folder NORMALIZE OUTPUT_VARIABLE real)
        string(REGEX REPLACE "^\\.\\./" "" shown ${folder})
        cmake_path(GET shown PARENT_PATH parent)
        file(MAKE_DIRECTORY ${includes}/${parent})
        file(CREATE_LINK ${real} ${includes}/${shown} SYMBOLIC)
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${real}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")

    if(sources)
        add_library(${name} STATIC ${sources})
        target_include_directories(${name} PUBLIC ${includes})
        target_link_libraries(${name} PUBLIC ${ARG_USES} PRIVATE ${ARG_HIDES})
    else()
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${includes})
        target_link_libraries(${name} INTERFACE ${ARG_USES})
    endif()
endfunction()

# Tells a target where the project's files and the build's results lie.
function(nimbrel_knows_folders target)
    target_compile_definitions(${target} PRIVATE
        NIMBREL_SOURCE_DIR="${CMAKE_SOURCE_DIR}" NIMBREL_BUILD_DIR="${CMAKE_BINARY_DIR}")
endfunction()

# A program of the sources in one folder.
function(nimbrel_folder_program target folder)
    file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    add_executable(${target} ${sources})
    target_link_libraries(${target} PRIVATE ${ARGN})
    nimbrel_knows_folders(${target})
endfunction()

# nimbrel_tests(folder library...): the program <folder>_tests, one CTest test a case.
function(nimbrel_tests folder)
    nimbrel_folder_program(${folder}_tests ${folder} ${ARGN} GTest::gmock_main)
    gtest_discover_tests(${folder}_tests
        DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 NO_PRETTY_VALUES PROPERTIES TIMEOUT 600)
endfunction()

# nimbrel_bench(folder library...): the program <folder>_bench.
function(nimbrel_bench folder)
    nimbrel_folder_program(${folder}_bench ${folder} ${ARGN} benchmark::benchmark_main)
endfunction()
