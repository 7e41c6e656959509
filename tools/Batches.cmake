# Compiling costs mostly the headers that nearly every source includes, so the sources of a folder are compiled together, up
# to about two dozen at a time, and small folders with their neighbours. Names that a source keeps to itself therefore have
# to be the only ones in such a batch. Those of tests may repeat.
#
# Whoever works on a source needn't wait for its neighbours: tools/build notes what is being changed, and that is compiled
# alone.

# These are left alone: they are like a neighbour, line by line, for another kind of geometry, need flags of their
# own, or include headers that don't get on with those of others.
set(UNBATCHED
    ${FAST_SOURCES}
    platform/Jo/ImageFile.cpp
    platform/QvSrv/Selection/Sketch/SketchCacheSelection.cpp
    platform/ky/Sketch3d/Constraint3.cpp
    src/Scene/Sketch3D/Sketch3dFilter.cpp
    tests/DebugCommands/Model/BodyOperationTest.cpp)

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

    set(names "")
    set(shared "") # the batch of small folders that isn't full yet
    foreach(folder IN LISTS folders)
        list(LENGTH "sources of ${folder}" length)
        string(REPLACE "/" "." name ${folder})
        string(REGEX MATCH "^[^/]+/[^/]+" parent ${folder})
        set(count 1)
        if(length GREATER 12)
            math(EXPR count "(${length} + 23) / 24")
        elseif(parent STREQUAL shared_parent AND shared_length LESS 12)
            set(name ${shared})
            math(EXPR shared_length "${shared_length} + ${length}")
        else()
            set(shared ${name})
            set(shared_parent ${parent})
            set(shared_length ${length})
        endif()
        # Its name alone says to which batch a source belongs, so that a new one leaves the other batches as they are.
        foreach(path IN LISTS "sources of ${folder}")
            string(MD5 hash ${path})
            string(SUBSTRING ${hash} 0 6 hash)
            math(EXPR number "0x${hash} % ${count}")
            if(path IN_LIST UNBATCHED)
                list(APPEND batches ${CMAKE_SOURCE_DIR}/${path})
                if(path IN_LIST changed) # a debugger shows its variables
                    set_source_files_properties(${CMAKE_SOURCE_DIR}/${path} PROPERTIES COMPILE_OPTIONS
                                                "-g;$<$<CXX_COMPILER_ID:GNU>:-Og>")
                endif()
            else()
                list(APPEND names ${name}.${number})
                list(APPEND "batch ${name}.${number}" ${path})
            endif()
        endforeach()
    endforeach()
    list(REMOVE_DUPLICATES names)

    foreach(name IN LISTS names)
        set(text "")
        if(arg_TESTS)
            set(paths "batch ${name}")
            join_tests(text ${${paths}})
        else()
            foreach(path IN LISTS "batch ${name}")
                write_include(include ${path})
                string(APPEND text ${include})
            endforeach()
        endif()
        set(batch ${CMAKE_BINARY_DIR}/batches/${name}.cpp)
        file(CONFIGURE OUTPUT ${batch} CONTENT "${text}" @ONLY)
        list(APPEND batches ${batch})
    endforeach()
    set(${out} ${batches} PARENT_SCOPE)
endfunction()
