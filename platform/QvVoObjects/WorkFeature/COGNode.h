// Show where the centre of gravity of a component lies: a marker that nothing hides, with small planes and a point.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ky/Component/Component.h"
#include "tqu/TxnMgr.h"

class VOxGraphicsContext;

// The marker. The node's origin is the centre, and it follows the bodies of the component.
class QVxCOGNode : public VOxDisplayListNode, private TQuObjectObserver, private TQuTxnObserver
{
    TQU_META(QVxCOGNode)

public:
    // Shows the marker below the node of the component. Empty when the component isn't shown, or shows one already.
    static TQuRef<QVxCOGNode> Create(const TQuRef<KYxComponent>& component);
    static TQuRef<QVxCOGNode> Find(const TQuRef<KYxComponent>& component);

    explicit QVxCOGNode(const TQuRef<KYxComponent>& component);

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    // The coordinates of the centre, in the units of the document.
    std::wstring GetCachedCGWithUnits(const PkGeMatrix3d& toScene) const;

    void Update(); // moves it to where the centre is now; hides it without a solid

private:
    bool OnEvent(TQuEvent& event) override;
    void OnPostCommit(const TQuTxn&) override { Update(); }
    void OnPostAbort(uint32_t) override { Update(); }
    void OnPostUndo(const TQuTxn&) override { Update(); }
    void OnPostRedo(const TQuTxn&) override { Update(); }

    TQuRef<KYxComponent> m_component;
    bool m_hasChanged = true;
};

// A rectangle in the XY plane of the node. It keeps its size on the screen, and its corners are in units of that.
class QVxCOGWorkplaneNode : public VOxDisplayListNode
{
    TQU_META(QVxCOGWorkplaneNode)

public:
    QVxCOGWorkplaneNode();

    const PkGePoint3d& GetLowerLeft() const { return m_lowerLeft; }
    const PkGePoint3d& GetUpperRight() const { return m_upperRight; }
    void SetLowerLeft(const PkGePoint3d& corner) { m_lowerLeft = corner; }
    void SetUpperRight(const PkGePoint3d& corner) { m_upperRight = corner; }
    void UpdateBox(); // shows the corners as they are now

    // From units to the coordinates of a node that the matrix places in the scene.
    static PkGeMatrix3d GetScale(const VOxGraphicsContext& context, const PkGeMatrix3d& toScene);

    // The items have the numbers of those of work planes. The same picture for previews, without grips.
    static void BuildDisplayList(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight, VOxDisplayList& list,
                                 bool hasGrips);

private:
    PkGePoint3d m_lowerLeft{-1, -1, 0}, m_upperRight{1, 1, 0};
};

class QVxCOGWorkpointNode : public VOxDisplayListNode
{
    TQU_META(QVxCOGWorkpointNode)

public:
    QVxCOGWorkpointNode();
};
