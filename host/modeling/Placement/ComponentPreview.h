// A component at the cursor, before it is placed in the assembly that is edited. Places are in the coordinates of that
// one.
#pragma once

#include "VOData/GroupNode.h"
#include "ky/Component/Component.h"

#include <optional>

class ZOxSceneDoc;
struct KYxDisplayMesh;
struct YUxEvent;

class ComponentPreview
{
public:
    struct Mesh
    {
        PkGeMatrix3d place;
        std::shared_ptr<const KYxDisplayMesh> mesh;
    };
    using Meshes = std::vector<Mesh>;

    explicit ComponentPreview(ZOxSceneDoc& shownIn);
    ComponentPreview(const ComponentPreview&) = delete;
    ~ComponentPreview();

    static Meshes GetMeshes(const TQuRef<KYxComponent>& component); // of all parts in it
    void Show(const Meshes& meshes);                                // none: nothing is seen
    bool IsShown() const { return bool(m_node); }
    void MoveTo(const PkGeMatrix3d& place);

    // Whether the document is an assembly, and the one that the user edits.
    static bool CanPlaceIn(ZOxSceneDoc* document);
    // Asks the user for the file of a part or an assembly, first in the folder of the document.
    static bool AskForFile(std::wstring& file);
    // Where it would stand: on the flat face under the cursor, or beside them on the XY plane.
    static std::optional<PkGeMatrix3d> GetPlace(const YUxEvent* event);

private:
    ZOxSceneDoc& m_document;
    TQuRef<VOxGroupNode> m_node;
    PkGeMatrix3d m_place;
};
