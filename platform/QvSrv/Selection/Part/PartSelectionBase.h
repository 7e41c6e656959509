// The base of the selections of parts and of all that belongs to them.
#pragma once

#include "QvSrv/Selection/GeometrySelection.h"

class KYxComponent;
class KYxPart;

class QIxPartSelectionBase : public QVxGeometrySelection
{
    DECLARE_SELECTION(QVxGeometrySelection)

public:
    TQuRef<KYxPart> GetPart() const; // empty when it belongs to an assembly
    TQuRef<KYxComponent> GetComponent() const;
    PkGeMatrix3d GetOccNetXForm() const; // from the component's coordinates to those of the scene

    bool CanDelete() const override; // a whole step of the history, while its component is edited
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;

    // What the model doesn't hold at present: it was rolled back, or comes after the place at which the history stops.
    bool RolledOut() const { return m_isRolledOut; }
    void RolledOut(bool isRolledOut) { m_isRolledOut = isRolledOut; }
    bool AfterStopNode() const;
    void AfterStopNode(bool isAfterStopNode) { m_isAfterStopNode = isAfterStopNode; }
    bool IsInModel() const { return !RolledOut() && !AfterStopNode(); }

protected:
    using QVxGeometrySelection::QVxGeometrySelection;

    PkGeMatrix3d GetGeometryXform() const override { return GetOccNetXForm(); }
    virtual bool IsWholeStep() const { return false; } // the selected object is a step of the history

private:
    bool m_isRolledOut = false;
    bool m_isAfterStopNode = false;
};
