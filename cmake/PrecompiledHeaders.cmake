# The headers of the libraries that most sources include are compiled once, when the build is configured. They lie in
# the user's cache, outside the checkout: with one path for all checkouts, ccache serves them all.

set(cache "$ENV{XDG_CACHE_HOME}")
if(NOT cache)
    set(cache "$ENV{HOME}/.cache")
endif()

get_directory_property(options COMPILE_OPTIONS)
list(FILTER options EXCLUDE REGEX "^-ffile-prefix-map")
string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")

set(text "")
foreach(kind Standard Messages Tests) # each holds those before it
    set(OPTIONS_${kind} "")
    if(LEXMOOR_SANITIZE AND NOT kind STREQUAL Tests) # what is tested runs again and again
        set(OPTIONS_${kind} -O1)
    endif()
    set(compile ${CMAKE_CXX_COMPILER} -std=c++20 ${flags} ${options} ${OPTIONS_${kind}})
    set(source ${CMAKE_CURRENT_LIST_DIR}/precompiled/${kind}.h)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source})
    file(READ ${source} more)
    string(APPEND text "${more}")
    string(SHA1 key "${compile} ${CMAKE_CXX_COMPILER_VERSION} ${text}")
    set(header ${cache}/lexmoor/precompiled/${key}/${kind}.h)
    set(PRECOMPILED_${kind} ${header}.pch)

    file(LOCK ${header}.lock)
    execute_process(COMMAND ${compile} -include-pch ${header}.pch -fsyntax-only -x c++ /dev/null
                    RESULT_VARIABLE isUnusable OUTPUT_QUIET ERROR_QUIET)
    if(isUnusable) # not there yet, or a library was updated
        file(WRITE ${header} "${text}")
        execute_process(COMMAND ${compile} -Xclang -fno-pch-timestamp -fpch-instantiate-templates
                                -x c++-header ${header} -o ${header}.pch COMMAND_ERROR_IS_FATAL ANY)
        file(SHA1 ${header}.pch sum)
        file(WRITE ${header}.pch.sum ${sum}) # ccache reads this in its place
    endif()
    file(LOCK ${header}.lock RELEASE)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${header}.pch)
endforeach()

# An update of the system's packages may outdate them.
if(EXISTS /var/lib/dpkg/status)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS /var/lib/dpkg/status)
endif()

# use_precompiled(<target> Standard|Messages|Tests)
function(use_precompiled target kind)
    target_compile_options(${target} PRIVATE ${OPTIONS_${kind}} "SHELL:-include-pch ${PRECOMPILED_${kind}}")
endfunction()
