// Moves a copy of an annotation while the user drags it. The model stays as it is: only this annotation, and what goes
// with it, is computed and drawn anew. All points are in the coordinates of its component.
#pragma once

#include "QvVoObjects/3DAnnotationNode.h"
#include "Windows/SmartPtr.h"
#include "ZOSrv/ChangeRequest.h"

class QVx3daAnnoUtil : public CountedObj
{
public:
    explicit QVx3daAnnoUtil(const TQuRef<ZEx3DAnnotation>& annotation);

    const TQuRef<ZEx3DAnnotation>& GetAnnotation() const { return m_annotation; }
    const ZEx3daLayout& GetLayout() const { return m_layout; } // where the copy is now
    const ZEx3daLayout& GetStartLayout() const { return m_start; }
    PkGePlane GetPlane() const { return m_start.GetPlane(); } // in which it is dragged

    void MoveText(const PkGePoint3d& point) { m_layout.MoveText(point); }
    bool MoveNode(int id, const PkGePoint3d& point) { return m_layout.MoveNode(id, point); }
    void MoveLanding(const PkGePoint3d& end, bool isSecond) { m_layout.MoveLanding(end, isSecond); }
    // To the point under the cursor. False when there is no such point on that face or edge: the copy stays.
    bool MoveAnchor(size_t index, const PkGeLine3d& ray);
    void MoveAnchor(size_t index, const PkGePoint3d& point) { m_layout.MoveAnchor(index, point); }

    // All that is seen of the copy. The list loses what it had.
    void Draw(VOxDisplayList& list) const;

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
    ZEx3daLayout m_start, m_layout;
    std::vector<TQuRef<ZEx3DAnnotation>> m_others; // that go with its text
};

class QVx3daSymUtil : public QVx3daAnnoUtil
{
public:
    using QVx3daAnnoUtil::QVx3daAnnoUtil;

    // --- For other modules
    // In the coordinates of the annotation's plane, see ZEx3daPlace::frame.
    ZExLeaderNodeTree GetLeader() const { return GetLayout().GetPlace().leader; }
};

class QVx3daAnnoUtilFactory
{
public:
    static SmartPtr<QVx3daAnnoUtil> Create(const TQuRef<ZEx3DAnnotation>& annotation); // for symbols a QVx3daSymUtil
};
