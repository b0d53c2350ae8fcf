# ccache is used where it is installed; the settings let it work with the precompiled header and in any checkout folder.
# In a folder with a blank it would misread what a file depends on, and other checkouts would then miss their edits; a
# dollar in its settings it takes for a variable.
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
