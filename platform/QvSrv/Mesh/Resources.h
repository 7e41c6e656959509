// What the selections of meshes and point clouds are called.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_MESH = 0x604B4120,
    MSG_QV_MESH_FOLDER = 0x604B4121,
    MSG_QV_MESH_FACE = 0x604B4122,
    MSG_QV_MESH_FACET = 0x604B4123,
    MSG_QV_MESH_EDGE = 0x604B4124,
    MSG_QV_MESH_MIDPOINT = 0x604B4125,
    MSG_QV_MESH_VERTEX = 0x604B4126,
    MSG_QV_POINT_CLOUD = 0x604B4127,
};
