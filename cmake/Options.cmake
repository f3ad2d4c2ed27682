set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

option(LEXMOOR_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
option(LEXMOOR_DEVELOPMENT "A build for testers: the start shows what it does" OFF)
option(LEXMOOR_WERROR "Treat warnings as errors" ON)

add_compile_options(-Wall -Wextra -Wnon-virtual-dtor -Woverloaded-virtual -Wimplicit-fallthrough
                    -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
if(LEXMOOR_WERROR)
    add_compile_options(-Werror)
endif()
if(LEXMOOR_SANITIZE)
    # A check at every use of a pointer doubles the code, and tells little that the address sanitizer doesn't.
    add_compile_options(-fsanitize=address,undefined -fno-sanitize=null,alignment,pointer-overflow,function,vptr
                        -fno-sanitize-recover=undefined -fsanitize-address-outline-instrumentation
                        -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
if(BUILD_SHARED_LIBS)
    # The test programs share the modules, so that an edit links one library and no program.
    add_compile_options(-fPIC)
    set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
    set(CMAKE_BUILD_RPATH_USE_ORIGIN ON) # the linker would split a path at its commas
endif()
add_compile_options(-pthread)
add_link_options(-fuse-ld=lld -rdynamic)
add_compile_definitions(KEYSTONE_LOG_ERROR)

# One cache serves every checkout of this machine: paths are told relative to the checkout.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
        CCACHE_SLOPPINESS=time_macros,pch_defines CCACHE_PCH_EXTSUM=1 ${CCACHE})
endif()

include_directories(${CMAKE_SOURCE_DIR})
find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)
