// Shows what coincides at a point of the edited sketch while the user points at it.
#pragma once

#include "KU/SelectionSet.h"
#include "WyKernel/Node.h"

class VOxSelection;
class ZOxSceneDoc;

class QVxSketchShowCoincidentDotToolTip
{
public:
    explicit QVxSketchShowCoincidentDotToolTip(ZOxSceneDoc* document) : m_document(document) {}

    void OnSelect(const SmartPtr<VOxSelection>& candidate);
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight);
    void OnNoSelect() { ShowTip(m_geometry, false); }
    void OnAccept(const SmartPtr<ZOxSelectionSet>& pick);

private:
    void ShowTip(TQuRef<KYxNode> geometry, bool isShown);

    TQuRef<KYxNode> m_geometry; // whose dot has its tooltip; empty when none has
    ZOxSceneDoc* m_document;
};
