// How a work plane was made, for a command that edits its distance or angle.
#pragma once

#include "QvSrv/WorkFeature/CGRequest.h"
#include "VOData/Selection.h"

class QVxCGPlaneData
{
public:
    enum EPlaneKind : int
    {
        Offset = 0,
        Angle = 1,
    };

    // --- Set by the command
    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }

    // --- Read from the model
    EPlaneKind GetPlaneKind() const { return m_kind; }
    const TQuRef<KYxReal>& GetParameter() const { return m_parameter; }       // the distance or angle
    const PkGePlane& GetReferencePlane() const { return m_referencePlane; }   // from which it is counted
    bool IsReversed() const { return m_isReversed; }                          // the angle is counted the other way
    const SmartPtr<VOxSelection>& GetFaceSelection() const { return m_face; } // of the reference plane
    const SmartPtr<VOxSelection>& GetLineSelection() const { return m_line; } // about which it is turned, or null

    // --- For other modules
    void SetComponent(const TQuRef<KYxComponent>& component) { m_component = component; }
    const VOxScenePath& GetScenePath() const { return m_path; }
    void SetScenePath(const VOxScenePath& path) { m_path = path; }

private:
    friend class QVxCGPlaneDataReadReq;

    TQuRef<KYxComponent> m_component;
    VOxScenePath m_path;
    EPlaneKind m_kind = Offset;
    TQuRef<KYxReal> m_parameter;
    PkGePlane m_referencePlane;
    bool m_isReversed = false;
    SmartPtr<VOxSelection> m_face, m_line;
};

class QVxCGPlaneDataReadReqFactroy
{
public:
    // The query that fills the data, which must live until then. Null when no work plane is selected.
    static SmartPtr<ZOxChangeRequest> GetRequest(const SmartPtr<ZOxSelection>& workPlane, QVxCGPlaneData& data);
};
