# Uses ccache if it is installed. The settings make it work with the precompiled header and in any checkout folder.
# With a space in the path, ccache would misread a file's dependencies, so other checkouts would miss their own changes.
# It would also take a dollar sign in its settings for a variable.
find_program(CCACHE ccache)
if(CCACHE AND NOT "${CMAKE_SOURCE_DIR}${CMAKE_BINARY_DIR}" MATCHES "[ $]")
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
    if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
        add_compile_options(-fpch-preprocess)
    else()
        add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    endif()
endif()
