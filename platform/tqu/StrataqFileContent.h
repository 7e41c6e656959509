// What the viewer of kernel statistics is given.
#pragma once

#include <cstddef>
#include <string>
#include <vector>

struct StrataqFileContent
{
    struct Body // with all its versions that are still needed, as by undo
    {
        size_t versions = 0;
        size_t faces = 0, edges = 0, vertices = 0; // of the largest one
    };

    std::wstring program;
    size_t versions = 0;
    size_t faces = 0, loops = 0, edges = 0, vertices = 0, meshes = 0; // of all versions
    std::vector<Body> bodies;

    void Zeroise() { *this = {}; }
};
