// Shows a part or an assembly in the scene, and follows it: after each transaction, undo and redo only what has changed
// is made anew.
#pragma once

#include "VOData/GroupNode.h"
#include "ky/Component.h"
#include "ky/KdrUnderlayGenerator.h"
#include "ky/UCS.h"
#include "tqu/TxnMgr.h"

#include <set>

class QVxComponentNode : public VOxGroupNode, private TQuObjectObserver, private TQuTxnObserver
{
    TQU_META(QVxComponentNode)

public:
    // The component has one node, below however many groups it stands. It is made when it is first asked for.
    static TQuRef<QVxComponentNode> GetNodeOf(const TQuRef<KYxComponent>& component);

    TQuRef<KYxComponent> GetComponent() const { return m_component; }
    void Update(); // brings the scene up to date with what has changed in the component since the last time

protected:
    explicit QVxComponentNode(const TQuRef<KYxComponent>& component);

    // One of the component's nodes came, went or changed. Work features, coordinate systems and underlaid drawings are
    // shown here.
    virtual void OnNodeChanged(KYxNode&) {}
    virtual void UpdateContent(bool /*haveHiddenKindsChanged*/) {} // before the work features, which have its size
    virtual void OnWorkFeaturesUpdated() {}

    bool IsHidden(uint32_t kind) const { return m_hiddenKinds & kind; }
    void SetChanged() { m_hasChanged = true; }
    void Add(const TQuRef<TQuIDed>& object, const TQuRef<VOxSceneNode>& node); // that shows it
    void Remove(const TQuRef<TQuIDed>& object, const TQuRef<VOxSceneNode>& node);

private:
    bool OnEvent(TQuEvent& event) override;
    void OnPostCommit(const TQuTxn&) override { Update(); }
    void OnPostAbort(uint32_t) override { Update(); }
    void OnPostUndo(const TQuTxn&) override { Update(); }
    void OnPostRedo(const TQuTxn&) override { Update(); }

    void UpdateWorkFeatures();
    void UpdateCoordinateSystems();
    void UpdateUnderlays();

    TQuRef<KYxComponent> m_component;
    std::set<TQuRef<KYxGeometry3>> m_workFeatures; // all that the component has had
    std::set<TQuRef<KYxUCS>> m_coordinateSystems;  // the same
    std::set<TQuRef<KYxKdrUnderlayGenerator>> m_underlays;
    uint32_t m_hiddenKinds = 0;
    bool m_hasChanged = false;
};
