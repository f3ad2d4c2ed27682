# game(<folder> [USES <folder>...] [MESSAGES <folder>...])
#
# A game on Keystone, named after its folder: its module, the program that begins in its ...Main.cpp, and the texts of its
# assets/. Besides those in tests/<folder>, its tests are its content and each play-through that lies there:
# online.play beside a server for com.lexmoor.<name>, the others without one.
function(game folder)
    cmake_parse_arguments(GAME "" "" "USES;MESSAGES" ${ARGN})
    cmake_path(GET folder FILENAME name)
    string(REPLACE "/" "_" module ${folder})
    module(${folder} USES framework/keystone platform/program ${GAME_USES} MESSAGES ${GAME_MESSAGES} ALONE)

    file(GLOB main CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*Main.cpp)
    add_executable(${name} ${main})
    target_link_libraries(${name} PRIVATE ${module})
    use_precompiled(${name} Standard)
    if(LEXMOOR_SANITIZE)
        target_sources(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests/support/Leaks.cpp)
    endif()
    pack_texts(${folder}/assets)
    add_custom_target(packed_${name} DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/assets/localization/version.pb.bin)
    add_dependencies(${name} packed_${name} lexmoor_server)

    set(tests ${folder}/content)
    add_test(NAME ${folder}/content COMMAND ${name} --check)
    set(data ${CMAKE_CURRENT_BINARY_DIR}/${name}_data)
    set(beside_server tools/beside_server ${CMAKE_BINARY_DIR} --assets ${folder}/assets --package com.lexmoor.${name}
        --data ${data}/server --clock ${data}/clock --)
    file(GLOB plays CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.play)
    foreach(play ${plays})
        cmake_path(GET play STEM test)
        list(APPEND tests ${folder}/${test})
        if(test STREQUAL online)
            add_test(NAME ${folder}/${test}
                     COMMAND ${beside_server} $<TARGET_FILE:${name}> --headless --input ${play} --clock ${data}/clock)
        else()
            add_test(NAME ${folder}/${test} COMMAND ${name} --headless --input ${play})
        endif()
    endforeach()
    set_tests_properties(${tests} PROPERTIES WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                         FAIL_REGULAR_EXPRESSION "\\[(error|exception|assert)\\]")
endfunction()
