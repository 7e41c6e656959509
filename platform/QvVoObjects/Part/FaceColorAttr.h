// Gives faces of a body another colour. It stands among the attributes of the node that shows the body.
#pragma once

#include "VOData/Attribute.h"
#include "VOData/PrimAttr.h"
#include "VOData/ScenePath.h"
#include "Vy-Qoj/Entity.h"

class QIxFaceColorAttr : public VOxAttribute
{
    TQU_META(QIxFaceColorAttr)

public:
    static constexpr int kWholeBody = -1; // in place of a face's index

    // The path leads to the node of the body.
    QIxFaceColorAttr(const VOxScenePath& path, std::vector<VYxFACE> faces, const JOxColor& color)
        : QIxFaceColorAttr(path, std::move(faces), JOxMaterial(color))
    {
    }
    QIxFaceColorAttr(const VOxScenePath& path, std::vector<VYxFACE> faces, const JOxMaterial& material)
        : m_path(path), m_faces(std::move(faces)), m_material(MakeCounted<VOxColorMaterialPrimAttr>(material))
    {
    }

    const VOxScenePath& GetPath() const { return m_path; }
    const std::vector<VYxFACE>& GetFaces() const { return m_faces; }
    const JOxColor& GetColor() const { return m_material->GetColor(); }
    const SmartPtr<VOxColorMaterialPrimAttr>& GetMaterial() const { return m_material; }

    bool HasBodyColor() const { return m_hasBodyColor; } // all faces have it that have none of their own
    void EnableBodyColor(bool enable) { m_hasBodyColor = enable; }

private:
    VOxScenePath m_path;
    std::vector<VYxFACE> m_faces;
    SmartPtr<VOxColorMaterialPrimAttr> m_material;
    bool m_hasBodyColor = false;
};
