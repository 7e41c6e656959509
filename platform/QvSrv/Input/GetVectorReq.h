// A direction that the user gives a command: by picking something that has one, or two points.
#pragma once

#include "QvSrv/Input/GetPointReq.h"
#include "pkge232/Curves3d.h"

class QVxGetVectorReq : public CountedObj
{
public:
    // The line is in the coordinates of what was picked; the transform carries it into the scene.
    QVxGetVectorReq(const PkGeLine3d& line, const PkGeMatrix3d& transform) : m_line(line), m_transform(transform) {}

    // Edges run along their line or about their centre, faces have a normal or an axis.
    static bool IsSelectionOk(const SmartPtr<VOxSelection>& selection);
    static SmartPtr<QVxGetVectorReq> GetRequestFromSelection(const SmartPtr<VOxSelection>& selection); // or null

    bool IsValid() const { return !m_line.direction().isZeroLength(); }
    const PkGePoint3d& GetBasePoint() const { return m_line.pointOnLine(); }
    PkGeVector3d GetDirectionForPreview() const { return m_line.direction(); } // as picked
    const PkGeMatrix3d& GetTransform() const { return m_transform; }

    PkGeVector3d GetDirection() const; // in the scene; of length 1
    bool IsReversed() const { return m_isReversed; }
    void SetReversed(bool isReversed) { m_isReversed = isReversed; }

private:
    PkGeLine3d m_line;
    PkGeMatrix3d m_transform;
    bool m_isReversed = false;
};

// From the first point to the second one.
class GVCFromToReq : public QVxGetVectorReq
{
public:
    GVCFromToReq(const QVxGetPointReq& from, const QVxGetPointReq& to)
        : QVxGetVectorReq(PkGeLine3d(from.GetPoint(), to.GetPoint() - from.GetPoint()), PkGeMatrix3d::kIdentity)
    {
    }
};
