// Makes of the display list of a body what others need instead: all its faces in one mesh, its edges in few lines.
#pragma once

#include "VOData/BodyDisplayList.h"
#include "VOData/DisplayListItems.h"
#include "tqu/Owned.h"

class VOxBodyDLBuilder : public TQuIDed
{
    TQU_META(VOxBodyDLBuilder)

public:
    explicit VOxBodyDLBuilder(VOxBodyDLNode& node) : m_node(&node) {}

    static void AddFace(VOxDisplayListMesh::Geometry& mesh, const VOxBodyDLEntity::FaceMesh& face);

    // Empty once the node is gone. Those that are made show the body as it was when they were first asked for.
    TQuRef<VOxBodyDisplayList> GetDisplayList() const;
    TQuRef<VOxDisplayList> GetCoalescedFaceDL();
    TQuRef<VOxDisplayList> GetCoalescedEdgeDL();

    void AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const;

private:
    TQuRef<VOxBodyDLNode> m_node;
    TQuOwned<VOxDisplayList> m_faces, m_edges;
};
