set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

option(LEXMOOR_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
option(LEXMOOR_WERROR "Treat warnings as errors" ON)

add_compile_options(-Wall -Wextra -Wnon-virtual-dtor -Woverloaded-virtual -Wimplicit-fallthrough
                    -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
if(LEXMOOR_WERROR)
    add_compile_options(-Werror)
endif()
if(LEXMOOR_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
add_link_options(-fuse-ld=lld -rdynamic)
add_compile_definitions(KEYSTONE_LOG_ERROR)

# One cache serves every checkout of this machine: paths are told relative to the checkout.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=time_macros
        ${CCACHE})
endif()

include_directories(${CMAKE_SOURCE_DIR})
find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)

add_library(tests_support STATIC tests/support/Main.cpp tests/support/Warnings.cpp)
target_link_libraries(tests_support PUBLIC engine_base GTest::gtest)
# The leak check asks the program itself, so a library's answer would not be linked.
target_sources(tests_support INTERFACE ${CMAKE_SOURCE_DIR}/tests/support/Leaks.cpp)
