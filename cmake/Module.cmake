# module(<folder> [USES <folder>...] [PACKAGES <pkg-config name>...])
#
# A static library of all sources in the folder, and the program "<folder>_tests" of those in tests/<folder>.
# Both are named after the folder with "_" between its parts. PACKAGES are seen by the module's own sources only.
function(module folder)
    cmake_parse_arguments(MODULE "" "" "USES;PACKAGES" ${ARGN})
    string(REPLACE "/" "_" name ${folder})
    string(REPLACE "/" "_" uses "${MODULE_USES}")

    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
    if(NOT sources)
        set(sources ${CMAKE_SOURCE_DIR}/cmake/Empty.cpp)
    endif()
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC ${uses})
    foreach(package ${MODULE_PACKAGES})
        if(NOT TARGET PkgConfig::${package})
            pkg_check_modules(${package} REQUIRED IMPORTED_TARGET GLOBAL ${package})
        endif()
        target_link_libraries(${name} PRIVATE PkgConfig::${package})
    endforeach()

    file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
    if(tests)
        add_executable(${name}_tests ${tests})
        target_link_libraries(${name}_tests PRIVATE ${name} tests_support GTest::gmock)
        add_test(NAME ${folder} COMMAND ${name}_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    endif()
endfunction()
