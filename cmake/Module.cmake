# module(<folder> [USES <folder>...] [PACKAGES <pkg-config name>...] [MESSAGES <folder>...] [HOT <source>...] [PLAYS]
#        [SERVED] [ALONE])
#
# A library of all sources in the folder, and the program "<folder>_tests" of those in tests/<folder>.
# Both are named after the folder with "_" between its parts. PACKAGES are seen by the module's own sources only,
# MESSAGES (see messages) also by its tests. With PLAYS its tests can start the whole game (GameTest.h),
# with SERVED the real server (TestServer.h).
# With ALONE its sources are in no bundle: their headers bring macros, or ./play doesn't build it, which proves bundles.
# HOT sources touch every pixel, or every byte that a start reads: they are optimised in every build.
# A folder inside that is a module too, and listed before this one, keeps its sources to itself. Sources named ...Main.cpp
# are programs, and no part of the library.
function(module folder)
    cmake_parse_arguments(MODULE "PLAYS;SERVED;ALONE" "" "USES;PACKAGES;MESSAGES;HOT" ${ARGN})
    string(REPLACE "/" "_" name ${folder})
    string(REPLACE "/" "_" uses "${MODULE_USES}")
    list(TRANSFORM MODULE_MESSAGES PREPEND messages/)
    string(REPLACE "/" "_" messages "${MODULE_MESSAGES}")

    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
    file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
    get_property(others GLOBAL PROPERTY MODULES)
    string(REGEX REPLACE "[^A-Za-z0-9/]" "." root ${CMAKE_SOURCE_DIR}) # as an expression
    list(FILTER sources EXCLUDE REGEX "Main\\.cpp$")
    foreach(other ${others})
        list(FILTER sources EXCLUDE REGEX "^${root}/${other}/")
        list(FILTER tests EXCLUDE REGEX "^${root}/tests/${other}/")
    endforeach()
    set_property(GLOBAL APPEND PROPERTY MODULES ${folder})
    list(JOIN MODULE_USES " " rule)
    set_property(GLOBAL APPEND_STRING PROPERTY MODULE_RULES "${folder} ${rule}\n")

    if(NOT sources)
        set(sources ${CMAKE_SOURCE_DIR}/cmake/Empty.cpp)
    endif()
    if(MODULE_HOT) # a library of their own, since the precompiled headers are made for other options
        list(TRANSFORM MODULE_HOT PREPEND ${CMAKE_SOURCE_DIR}/${folder}/)
        list(REMOVE_ITEM sources ${MODULE_HOT})
        add_library(${name}_hot OBJECT ${MODULE_HOT})
        target_compile_options(${name}_hot PRIVATE -O3)
        if(LEXMOOR_SANITIZE) # the same checks, without a call for each
            target_compile_options(${name}_hot PRIVATE -fno-sanitize-address-outline-instrumentation)
        endif()
        use_packages(${name}_hot PRIVATE ${MODULE_PACKAGES})
        set(hot $<TARGET_OBJECTS:${name}_hot>)
    endif()
    if(NOT MODULE_ALONE)
        bundle(${name} sources)
    endif()
    add_library(${name} ${sources} ${hot})
    target_link_libraries(${name} PUBLIC ${uses} PRIVATE ${messages})
    use_packages(${name} PRIVATE ${MODULE_PACKAGES})
    if(messages)
        use_precompiled(${name} Messages)
    else()
        use_precompiled(${name} Standard)
    endif()

    if(tests)
        add_executable(${name}_tests ${tests})
        target_link_libraries(${name}_tests PRIVATE ${name} ${messages} tests_support GTest::gmock)
        use_precompiled(${name}_tests Tests)
        if(MODULE_PLAYS)
            target_link_libraries(${name}_tests PRIVATE game_bootstrap)
            add_dependencies(${name}_tests packed_content)
        endif()
        if(MODULE_SERVED)
            target_link_libraries(${name}_tests PRIVATE tests_server)
            add_dependencies(${name}_tests lexmoor_server)
        endif()
        if(MODULE_PLAYS OR MODULE_SERVED) # these take seconds each, so their sources run side by side
            foreach(source ${tests})
                file(STRINGS ${source} cases REGEX "^TEST")
                if(NOT cases) # it serves the others
                    continue()
                endif()
                file(RELATIVE_PATH source ${CMAKE_SOURCE_DIR} ${source})
                string(REGEX REPLACE "^tests/(.*)\\.cpp$" "\\1" test ${source})
                add_test(NAME ${test} COMMAND ${name}_tests ${source} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
                list(LENGTH cases cost) # the longest start first
                set_tests_properties(${test} PROPERTIES COST ${cost})
            endforeach()
        else()
            add_test(NAME ${folder} COMMAND ${name}_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        endif()
    endif()
endfunction()

# Adds a test that fails when a module includes what it may not use. Comes after all modules.
function(check_includes)
    get_property(rules GLOBAL PROPERTY MODULE_RULES)
    file(WRITE ${CMAKE_BINARY_DIR}/modules.txt "${rules}")
    add_test(NAME includes
             COMMAND ${CMAKE_COMMAND} -DRULES=${CMAKE_BINARY_DIR}/modules.txt -P cmake/CheckIncludes.cmake
             WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()

# messages(<folder> [IMPORTS <folder>...])
#
# A library of the classes generated from the schemas in proto/<folder>, for modules that name the folder behind
# MESSAGES: their sources include "<folder>/<schema>.pb.h". Its schemas may import those behind IMPORTS.
function(messages folder)
    cmake_parse_arguments(MESSAGES "" "" "IMPORTS" ${ARGN})
    list(TRANSFORM MESSAGES_IMPORTS PREPEND messages/)
    string(REPLACE "/" "_" imports "${MESSAGES_IMPORTS}")
    string(REPLACE "/" "_" name messages/${folder})
    set(output ${CMAKE_BINARY_DIR}/proto)
    file(MAKE_DIRECTORY ${output})

    file(GLOB schemas CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/proto ${CMAKE_SOURCE_DIR}/proto/${folder}/*.proto)
    foreach(schema ${schemas})
        string(REGEX REPLACE "proto$" "pb" generated ${output}/${schema})
        add_custom_command(OUTPUT ${generated}.cc ${generated}.h
                           COMMAND protoc --proto_path=${CMAKE_SOURCE_DIR}/proto --cpp_out=${output} ${schema}
                           DEPENDS ${CMAKE_SOURCE_DIR}/proto/${schema} VERBATIM)
        list(APPEND sources ${generated}.cc)
    endforeach()

    add_library(${name} ${sources})
    target_link_libraries(${name} PUBLIC ${imports})
    target_compile_options(${name} PRIVATE -w)
    target_include_directories(${name} SYSTEM PUBLIC ${output})
    use_packages(${name} PUBLIC protobuf)
    use_precompiled(${name} Messages)
endfunction()

function(use_packages target scope)
    foreach(package ${ARGN})
        if(NOT TARGET PkgConfig::${package})
            pkg_check_modules(${package} REQUIRED IMPORTED_TARGET GLOBAL ${package})
            # The precompiled headers have settled these.
            get_property(options TARGET PkgConfig::${package} PROPERTY INTERFACE_COMPILE_OPTIONS)
            list(FILTER options EXCLUDE REGEX "^-D_(XOPEN|DEFAULT)_SOURCE")
            set_property(TARGET PkgConfig::${package} PROPERTY INTERFACE_COMPILE_OPTIONS ${options})
        endif()
        target_link_libraries(${target} ${scope} PkgConfig::${package})
    endforeach()
endfunction()

# What every test program holds.
add_library(tests_support STATIC tests/support/Main.cpp tests/support/Warnings.cpp)
use_precompiled(tests_support Tests)
target_link_libraries(tests_support PUBLIC engine_base GTest::gtest)
# The leak check asks the program itself, so a library's answer would not be linked.
target_sources(tests_support INTERFACE ${CMAKE_SOURCE_DIR}/tests/support/Leaks.cpp)

add_library(tests_window STATIC tests/support/TestWindow.cpp)
use_precompiled(tests_window Tests)
use_packages(tests_window PRIVATE sdl2)
target_link_libraries(tests_window PUBLIC engine_host)

add_library(tests_server STATIC tests/support/TestServer.cpp tests/support/ServerClient.cpp tests/support/Duelist.cpp)
use_precompiled(tests_server Tests)
use_packages(tests_server PRIVATE sqlite3 grpc++)
target_link_libraries(tests_server PUBLIC messages_BR_Rpc_Cindral messages_Lexmoor_Rpc PRIVATE engine_base GTest::gtest)
# Relative to the checkout, where tests run: the compiler's cache serves all checkouts then.
file(RELATIVE_PATH server ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR}/app/lexmoor_server)
target_compile_definitions(tests_server PRIVATE SERVER_PROGRAM="./${server}")
