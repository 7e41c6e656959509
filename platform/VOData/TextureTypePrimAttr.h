// How the picture of an appearance comes onto a body: without this, onto each face as that likes it.
#pragma once

#include "VOData/PrimAttr.h"
#include "pkge232/BBox.h"

struct MeshTextureData
{
    enum TextureMapType : uint32_t
    {
        NoMap = 0,
        Spherical = 1,
        Cylindrical = 2,
        Box = 3,
        Planar = 4,
    };
};

class VOxTextureTypePrimAttr : public VOxPrimitiveAttr
{
public:
    // The axes are 0 for x, 2 for y and 4 for z; each number has a twin that means the same, one higher.
    struct TextureParameters
    {
        MeshTextureData::TextureMapType mapType = MeshTextureData::NoMap;
        PkGeMatrix3d transform{}; // of the shape from which the picture comes onto the body
        uint32_t axis = 0;
        uint32_t secondAxis = 2;
        bool isSet = false; // the axes are the user's choice
    };

    explicit VOxTextureTypePrimAttr(int priority = 0) : VOxPrimitiveAttr(TextureType, priority) {}

    MeshTextureData::TextureMapType GetMeshTextureType() const { return m_parameters.mapType; }
    const TextureParameters& GetParameters() const { return m_parameters; }
    void Initialize(const TextureParameters& parameters) { m_parameters = parameters; }

    const BBox& GetBody() const { return m_body; } // empty: the display list shows the body alone
    void SetBody(const BBox& body) { m_body = body; }

    // --- For other modules
    void SetMeshTextureType(MeshTextureData::TextureMapType type) { m_parameters.mapType = type; }

private:
    TextureParameters m_parameters;
    BBox m_body;
};
