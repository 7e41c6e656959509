// Shows a body of a part: one display entity for each face and edge, on the mesh of the body.
#pragma once

#include "KU/BodyType.h"
#include "QvVoObjects/Part/SurfaceLook.h"
#include "VOData/BodyDisplayList.h"
#include "Vy-Qoj/Geometry.h"
#include "ky/Part/Body.h"

class QIxFaceColorAttr;
class VOxFaceColoring;

// What is left on a body of that which a feature made.
struct QIxFeatureOutline
{
    std::vector<VYxFACE> faces;
    BBox box; // around them
};

VOxBodyDLEntity::EGeomType QIxGetGeomType(vyx::SurfaceEquation::Kind surface);

// Shows the body, with its faces and edges in their order.
void QIxFillDisplayList(VOxBodyDisplayList& list, const VYxBODY& body);
// The same after what the list shows already.
void QIxAddToDisplayList(VOxBodyDisplayList& list, const VYxBODY& body);

// Shows bodies of the modeler, whosever they are.
class QIxGeometryNode : public VOxBodyDLNode
{
public:
    // That shows the face or edge; empty when nothing does.
    virtual TQuRef<VOxBodyDLEntity> GetItem(const VYxENTITY& entity) = 0;
};

class QIxBodyNode : public QIxGeometryNode
{
    TQU_META(QIxBodyNode)

public:
    explicit QIxBodyNode(const TQuRef<KYxBody>& body);

    TQuRef<KYxBody> GetBody() const { return m_body; }
    VYxBODY GetModelerBody() const { return m_shown; } // the version that is shown
    std::vector<VYxBODY> GetModelerBodies() const;
    KUx::BodyType GetType() const { return m_type; }
    // It joins surfaces that no feature of the part made. Picks can leave such bodies out.
    bool IsComposite() const { return m_isComposite; }

    // Between the display entities and the faces and edges that they show.
    VYxENTITY GetEntity(const VOxBodyDLEntity& item) const;
    TQuRef<VOxBodyDLEntity> GetItem(const VYxENTITY& entity) override; // also of an older version of the body

    // By the feature's place in the history. Null when nothing is left.
    const QIxFeatureOutline* GetFeatureOutline(uint32_t feature) { return FindOutline({feature, kWhole}); }
    // Of one of the copies that it made.
    const QIxFeatureOutline* GetFeatureOutline(uint32_t feature, uint32_t copy) { return FindOutline({feature, copy}); }

    virtual TQuRef<KYxFeature> GetFeature(uint32_t number) const; // that made a face; empty when it is gone

    void Update();                   // shows the present geometry of the body; costs nothing when it is the same
    void Refacet(double deflection); // the same geometry with another mesh, see vyx::refacet_body
    void Render(VOxRenderContext* context) override;
    bool IsHiddenBelow(const VOxScenePath& above) const override;
    bool IsOfModel() const override { return true; }

    // What the part's analysis shows on the body now, in place of its appearance; null: nothing.
    std::shared_ptr<const VOxFaceColoring> GetAnalysisColoring();

    // --- For other modules
    void SetComposite(bool isComposite) { m_isComposite = isComposite; }

protected:
    virtual VYxBODY GetPresentGeometry() const { return m_body ? m_body->GetGeometry() : VYxBODY(); }

private:
    static constexpr uint32_t kWhole = UINT32_MAX;

    void ForgetShown(); // what is kept for the faces and edges that the list shows
    const QIxFeatureOutline* FindOutline(std::pair<uint32_t, uint32_t> featureAndCopy);
    void FollowPaint();
    void ShowColors();

    TQuRef<KYxBody> m_body;
    VYxBODY m_shown;
    KUx::BodyType m_type = KUx::SolidBody;
    bool m_isComposite = false;
    std::map<std::pair<uint32_t, uint32_t>, QIxFeatureOutline> m_outlines; // made by the first question after a change
    std::vector<SmartPtr<QIxFaceColorAttr>> m_colors;                      // that the display entities have
    std::vector<SmartPtr<QIxFaceColorAttr>> m_painted;                     // those of them that the model gives them
    uint64_t m_paintedSince = UINT64_MAX;                                  // see KYxAppearances::GetState
    uint64_t m_analyzedSince = UINT64_MAX;                                 // see QIxPartNode::GetAnalysisState
    QVxSurfaceLook m_look;                                                 // of the other faces
};
