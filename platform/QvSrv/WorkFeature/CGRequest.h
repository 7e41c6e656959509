// The change requests that make work planes, axes and points, or make them anew in another way.
#pragma once

#include "VOData/Selection.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchOccGeom.h"
#include "ky/WorkFeature/Plane.h"

// Where an input is, seen from the component that gets the work feature.
struct QVxCGInputPlace
{
    PkGeMatrix3d toTarget{};                          // from the coordinates of the input's component
    std::vector<TQuRef<KYxComponentInstance>> path{}; // down to that component; empty unless an assembly shows it
    // It belongs to another component, and what is edited is none that shows it. The feature gets its place then, and
    // doesn't follow it: no file may depend on what happens to stand beside it in some assembly.
    bool isForeign = false;
    // Those of blocks through which a sketch shows the input; empty unless it lies in a block.
    std::vector<TQuRef<KYxSketchInstance2>> instances{};

    bool IsElsewhere() const { return isForeign || !path.empty(); }
    // Makes the reference to the input one of the component that gets the feature.
    JAxResult Refer(const TQuRef<KYxComponent>& component, KYxWorkReference& reference) const;
    void ExchangeArguments(ZOxRequestArguments& arguments, const std::wstring& number = {});
};

class QVxCGRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCGRequest)

public:
    QVxCGRequest();
    QVxCGRequest(const TQuRef<KYxComponent>& component, const KYxGeometry3::Definition& definition);

    // The work feature at that place of the definition is still to be made, by this request. Both are one change.
    void SetInputRequest(size_t index, SmartPtr<QVxCGRequest> request);
    void SetInputPlace(size_t index, const QVxCGInputPlace& place);
    // Where the geometry at that place of the definition was picked.
    void SetScenePath(size_t index, const VOxScenePath& path);
    const VOxScenePath& GetScenePath() const; // of the first that has one

    // Redefines the feature instead of making one. The part may be rolled back to the other meanwhile.
    void SetEditFeature(const TQuRef<KYxNode>& workFeature, const TQuRef<KYxFeature>& rolledTo);

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; } // that gets the feature
    TQuRef<KYxPart> GetPart() const { return TQuRefCast<KYxPart>(m_component); }
    const TQuRef<KYxGeometry3>& GetFeature() const { return m_feature; } // that it made or redefined

    // Whether the document is edited in the views of another one; with the path to it there.
    static bool IsIPECommand(ZOxSceneDoc* document, ZOxSceneDoc** container = nullptr, VOxScenePath* path = nullptr);

    JAxStringResource GetRequestIdentity() const override;
    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    void ExchangeEdited(ZOxRequestArguments& arguments);

    bool IsEdit() const { return m_isEdit; }
    void SetFeature(const TQuRef<KYxGeometry3>& feature) { m_feature = feature; }

    KYxGeometry3::Definition m_definition;
    KYxUnit::EnglishLengthDisplay m_display = KYxUnit::AsInDocument; // of the distance

private:
    TQuRef<KYxComponent> m_component;
    TQuRef<KYxGeometry3> m_feature;
    bool m_isEdit = false;
    std::vector<QVxCGInputPlace> m_inputPlaces;          // of the definition's references; the last ones may be missing
    std::vector<SmartPtr<QVxCGRequest>> m_inputRequests; // by place; null where there is none
    std::vector<VOxScenePath> m_paths;                   // by place
};

// The base of requests for planes at a distance that was typed.
class PlanarFacePlaneReqBase : public QVxCGRequest
{
public:
    // How the distance is written where lengths are in inches and feet.
    void SetDimFormatOverride(KYxUnit::EnglishLengthDisplay display) { m_display = display; }

protected:
    PlanarFacePlaneReqBase(const TQuRef<KYxComponent>& component, const KYxWorkReference& from,
                           const std::wstring& distance);
};

class PlanarFacePlaneReq : public PlanarFacePlaneReqBase
{
public:
    PlanarFacePlaneReq(const TQuRef<KYxComponent>& component, const TQuRef<KYxBody>& body, const VYxFACE& face,
                       const std::wstring& distance, const std::optional<PkGePoint3d>& pickedAt = {});
};

class PlanarMeshFacePlaneReq : public PlanarFacePlaneReqBase
{
public:
    PlanarMeshFacePlaneReq(const TQuRef<KYxComponent>& component, const TQuRef<KYxMeshFeature>& mesh,
                           const VYxMeshFACE& face, const std::wstring& distance);
};

class PlaneOffsetPlaneReq : public PlanarFacePlaneReqBase
{
public:
    PlaneOffsetPlaneReq(const TQuRef<KYxComponent>& component, const TQuRef<KYxPlane>& plane,
                        const std::wstring& distance);
};

// A work-feature request as the document executes it: with the component for which it is.
class QVxCGRequestWrapperReq : public ZOxChangeRequest
{
public:
    QVxCGRequestWrapperReq(SmartPtr<QVxCGRequest> request, const TQuRef<KYxComponent>& component);

    JAxResult Script(ZOxSceneDoc* document) override { return m_request->Script(document); }
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override { return m_request->Execute(document); }

    // --- For other modules
    const SmartPtr<QVxCGRequest>& GetRequest() const { return m_request; }

private:
    SmartPtr<QVxCGRequest> m_request;
    TQuRef<KYxComponent> m_component;
};

// Turns work planes to their other sides.
class QVxCGFlipRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCGFlipRequest)

public:
    QVxCGFlipRequest();
    explicit QVxCGFlipRequest(const std::vector<SmartPtr<ZOxSelection>>& selections); // others are left alone

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxPlane>> m_planes;
};
