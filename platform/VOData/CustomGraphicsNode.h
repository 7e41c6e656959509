// Graphics that an application puts into the scene for itself.
#pragma once

#include "VOData/DisplayListNode.h"
#include "pkge232/Curves3d.h"

class VOxSceneSlicingAttr;

class VOxCustomGraphicsGroupDLNode : public VOxDisplayListNode
{
    TQU_META(VOxCustomGraphicsGroupDLNode)

public:
    explicit VOxCustomGraphicsGroupDLNode(bool isNonTransacted = false) : m_isNonTransacted(isNonTransacted) {}

    bool IsNonTransacted() const { return m_isNonTransacted; } // made outside a transaction: undo leaves it alone

    // Whether sections of the scene cut the graphics open.
    void SetAllowSlicing(bool allow) { m_allowsSlicing = allow; }
    bool IsCutBy(const VOxSceneSlicingAttr& slicing) const;
    std::vector<PkGePlane> GetSlicingPlanes(); // of its display list; they hold where no section cuts the scene

    void Render(VOxRenderContext* context) override;

    // --- For other modules
    bool GetAllowSlicing() const { return m_allowsSlicing; }

private:
    bool m_isNonTransacted;
    bool m_allowsSlicing = true;
};
