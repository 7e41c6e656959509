// What filters call the entities of meshes.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    MSG_MESH_ENTITIES = 0x60514209,
    MSG_MESH_FACES = 0x6051420A,
    MSG_MESH_EDGES = 0x6051420B,
    MSG_MESH_VERTICES = 0x6051420D,
    MSG_MESH_MIDPOINTS = 0x6051420E,
    MSG_MESHES = 0x6051420F,
    MSG_MESH_FOLDERS = 0x60514219,
};
