// Exists while the command runs that fits surfaces to meshes: a brush then picks many facets as one.
#pragma once

class FitMeshCommandActived
{
public:
    FitMeshCommandActived() { s_FitMeshCmdActived = true; }
    FitMeshCommandActived(const FitMeshCommandActived&) = delete;
    ~FitMeshCommandActived() { s_FitMeshCmdActived = false; }

    static bool IsCmdActived() { return s_FitMeshCmdActived; }

private:
    static inline bool s_FitMeshCmdActived = false;
};
