# Compiling costs mostly the headers that nearly every source includes, so the sources of a folder are compiled together,
# about a dozen at a time. Names that a source keeps to itself therefore have to be the only ones in their folder. Those of
# tests may repeat.
#
# Whoever works on a source needn't wait for its neighbours: tools/build notes what is being changed, and that is compiled
# alone.

# These are left alone: they are like a neighbour, line by line, for another kind of geometry, or need flags of their own.
set(UNBATCHED
    platform/Jo/ImageFile.cpp
    platform/Jo/Rasterizer.cpp
    platform/Jo/Texture.cpp
    platform/QvSrv/Selection/SketchCacheSelection.cpp
    platform/ky/Sketch3d/Constraint3.cpp
    platform/ky/Sketch/SketchSolver.cpp)

set(CHANGED_SOURCES ${CMAKE_BINARY_DIR}/changed-sources)
if(NOT EXISTS ${CHANGED_SOURCES})
    file(WRITE ${CHANGED_SOURCES} "")
endif()
file(STRINGS ${CHANGED_SOURCES} changed)
list(APPEND UNBATCHED ${changed})
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CHANGED_SOURCES})

# Sets OUT to the line that includes a file from a batch. The path is relative, so that the compiler cache serves other work
# trees too.
function(write_include out path)
    file(RELATIVE_PATH path ${CMAKE_BINARY_DIR}/batches ${CMAKE_SOURCE_DIR}/${path})
    set(${out} "#include \"${path}\"\n" PARENT_SCOPE)
endfunction()

# Sets OUT to the text of a batch of tests: each has a namespace of its own. What they include comes before, and is skipped
# in there.
function(join_tests out)
    set(headers "")
    set(namespaces "")
    foreach(path IN LISTS ARGN)
        write_include(source ${path})
        get_filename_component(folder ${path} DIRECTORY)
        get_filename_component(name ${path} NAME_WE)
        if(EXISTS ${CMAKE_SOURCE_DIR}/${folder}/${name}.h) # what it defines is used by others
            list(APPEND headers ${source})
            continue()
        endif()
        string(APPEND namespaces "namespace ${name}_ {\n${source}}\n")
        file(STRINGS ${CMAKE_SOURCE_DIR}/${path} includes REGEX "^#include ")
        foreach(include IN LISTS includes)
            string(REGEX REPLACE "^#include \"(.*)\".*" "\\1" header ${include})
            if(EXISTS ${CMAKE_SOURCE_DIR}/${folder}/${header})
                write_include(include ${folder}/${header})
                list(APPEND headers ${include})
            else()
                list(APPEND headers "${include}\n")
            endif()
        endforeach()
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${path})
    endforeach()
    list(REMOVE_DUPLICATES headers)
    list(JOIN headers "" headers)
    set(${out} "${headers}${namespaces}" PARENT_SCOPE)
endfunction()

# Sets OUT to the files to compile in place of the given sources: batch_sources(OUT [TESTS] SOURCE...)
function(batch_sources out)
    cmake_parse_arguments(PARSE_ARGV 1 arg "TESTS" "" "")
    set(batches "")
    set(folders "")
    foreach(source IN LISTS arg_UNPARSED_ARGUMENTS)
        file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
        get_filename_component(folder ${path} DIRECTORY)
        list(APPEND folders ${folder})
        list(APPEND "sources of ${folder}" ${path})
    endforeach()
    list(REMOVE_DUPLICATES folders)

    foreach(folder IN LISTS folders)
        list(LENGTH "sources of ${folder}" length)
        set(count 1)
        while(length GREATER 12)
            math(EXPR length "(${length} + 1) / 2")
            math(EXPR count "${count} * 2")
        endwhile()
        # Its name alone says to which batch a source belongs, so that a new one leaves the other batches as they are.
        foreach(path IN LISTS "sources of ${folder}")
            string(MD5 hash ${path})
            string(SUBSTRING ${hash} 0 6 hash)
            math(EXPR number "0x${hash} % ${count}")
            if(path IN_LIST UNBATCHED)
                list(APPEND batches ${CMAKE_SOURCE_DIR}/${path})
            else()
                list(APPEND "batch ${number} of ${folder}" ${path})
            endif()
        endforeach()

        string(REPLACE "/" "." name ${folder})
        math(EXPR last "${count} - 1")
        foreach(number RANGE ${last})
            set(paths "batch ${number} of ${folder}")
            if("${${paths}}" STREQUAL "")
                continue()
            endif()
            set(text "")
            if(arg_TESTS)
                join_tests(text ${${paths}})
            else()
                foreach(path IN LISTS ${paths})
                    write_include(include ${path})
                    string(APPEND text ${include})
                endforeach()
            endif()
            set(batch ${CMAKE_BINARY_DIR}/batches/${name}.${number}.cpp)
            file(CONFIGURE OUTPUT ${batch} CONTENT "${text}" @ONLY)
            list(APPEND batches ${batch})
        endforeach()
    endforeach()
    set(${out} ${batches} PARENT_SCOPE)
endfunction()
