# Compiling costs mostly the headers that nearly every source includes, so the sources of a folder are compiled together, a
# dozen at a time. Names that a source keeps to itself therefore have to be the only ones in their folder.

# These are left alone: they are like a neighbour, line by line, for another kind of geometry, or need flags of their own.
set(UNBATCHED
    platform/QvSrv/Selection/SketchCacheSelection.cpp
    platform/ky/Constraint3.cpp
    platform/ky/SketchSolver.cpp)

# Sets OUT to the files to compile in place of the given sources.
function(batch_sources out)
    set(most 12)
    set(batches "")
    set(folders "")
    foreach(source IN LISTS ARGN)
        file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
        if(path IN_LIST UNBATCHED)
            list(APPEND batches ${source})
            continue()
        endif()
        get_filename_component(folder ${path} DIRECTORY)
        list(APPEND folders ${folder})
        list(APPEND "sources of ${folder}" ${path})
    endforeach()
    list(REMOVE_DUPLICATES folders)

    foreach(folder IN LISTS folders)
        string(REPLACE "/" "." name ${folder})
        list(LENGTH "sources of ${folder}" count)
        math(EXPR last "(${count} - 1) / ${most}")
        foreach(number RANGE ${last})
            math(EXPR first "${number} * ${most}")
            list(SUBLIST "sources of ${folder}" ${first} ${most} paths)
            # Relative paths, so that the compiler cache serves other work trees too.
            set(text "")
            foreach(path IN LISTS paths)
                file(RELATIVE_PATH path ${CMAKE_BINARY_DIR}/batches ${CMAKE_SOURCE_DIR}/${path})
                string(APPEND text "#include \"${path}\"\n")
            endforeach()
            set(batch ${CMAKE_BINARY_DIR}/batches/${name}.${number}.cpp)
            file(CONFIGURE OUTPUT ${batch} CONTENT "${text}" @ONLY)
            list(APPEND batches ${batch})
        endforeach()
    endforeach()
    set(${out} ${batches} PARENT_SCOPE)
endfunction()
