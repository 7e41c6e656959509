// Shows a component of a lightweight assembly, of which only that is known what is seen.
#pragma once

#include "QvVoObjects/Part/SurfaceLook.h"
#include "VOData/BodyDisplayList.h"
#include "ky/Part/DisplayMesh.h"
#include "tqu/Owned.h"

#include <map>
#include <optional>

class QVxDisplayMeshNode : public VOxBodyDLNode
{
    TQU_META(QVxDisplayMeshNode)

public:
    explicit QVxDisplayMeshNode(const std::shared_ptr<const KYxDisplayMesh>& mesh);

    // One for all places of a component in the scene, as long as somebody holds it.
    using Shared = std::shared_ptr<TQuOwned<QVxDisplayMeshNode>>;
    static Shared Get(TQuSegment& segment, const std::shared_ptr<const KYxDisplayMesh>& mesh);

    void Render(VOxRenderContext* context) override;
    bool IsOfModel() const override { return true; }

private:
    // The faces that follow what assemblies paint of it.
    struct Body
    {
        struct Face
        {
            VOxBodyDLEntity* item;
            QVxSurfaceLook::Attributes own, shown;
        };
        std::vector<Face> faces{};
        std::optional<std::pair<KYxShownAppearance::ESource, KYxLook>> placed{}; // what they have painted there
    };
    static void Show(Body& body, const KYxShownAppearance& placed);

    const std::shared_ptr<const KYxDisplayMesh> m_mesh;
    TQuOwned<VOxBodyDisplayList> m_meshEdges; // once a view wants them
    KYxLook m_ofPart;
    std::map<uint32_t, Body> m_bodies;
    QVxSurfaceLook m_look;
};
