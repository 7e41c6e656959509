#include "Control/Dimension/SketchDimensionImpl.h"

#include "KU/Document.h"
#include "QvSrv/Dimension/AutoScaleWithFirstDimensionEditReq.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch3d/Constraint3.h"
#include "ky/WorkFeature/Plane.h"

#include <limits>
#include <numbers>

SketchDimensionImpl::SketchDimensionImpl(const TQuRef<KYxFeature>& sketch, const TQuRef<KYxNode>& dimension,
                                         const TQuRef<KYxReal>& parameter, bool isDrawingEdit,
                                         const KYxSketchOccPath& path)
    : SingleDimensionImpl(parameter, L"Sketch Dimension"), m_place{sketch, dimension, path},
      m_format(MakeCounted<DimFormatOverrideReq>(parameter))
{
    m_value.AllowTolerance(isDrawingEdit);
    m_value.edit.SetDimFormatOverrideRequest(m_format.get());
    SetLimits();
}

void SketchDimensionImpl::SetLimits()
{
    QVxRealEditCtrl& edit = m_value.edit;
    edit.SetLowerRange(std::numeric_limits<double>::lowest(), true);
    edit.SetUpperRange(std::numeric_limits<double>::max(), true);

    const TQuRef<KYxNode>& dimension = m_place.dimension;
    if (TQuRefCast<KYxAngle2>(dimension) || TQuRefCast<KYxAngleDimension3>(dimension)) {
        edit.SetEType(QVxRealEditCtrlBase::Angle);
    } else if (TQuRefCast<KYxRadius2>(dimension) || TQuRefCast<KYxBendConstraint>(dimension)) {
        edit.SetEType(QVxRealEditCtrlBase::Radius);
    } else if (TQuRefCast<KYxAngle3Points2>(dimension)) {
        edit.SetEType(QVxRealEditCtrlBase::Angle);
        edit.SetUpperRange(2 * std::numbers::pi, true);
    } else if (const auto distance = TQuRefCast<KYxDistanceDimension3>(dimension)) {
        // A plane has two sides, and a handle two ways to leave the end of its spline.
        for (const TQuRef<KYxGeometry3>& geometry : distance->GetGeometries()) {
            if (TQuRefCast<KYxPlane>(geometry)) {
                edit.ClearLowerRange();
                edit.ClearUpperRange();
            }
            const auto handle = TQuRefCast<KYxHandle3>(geometry);
            const TQuRef<KYxSpline3> spline = handle ? handle->GetOwnerSpline() : nullptr;
            if (spline && !spline->IsClosed() &&
                (handle->GetTangentPoint() == spline->GetStartPoint() ||
                 handle->GetTangentPoint() == spline->GetEndPoint()))
                edit.ClearLowerRange();
        }
    }
}

void SketchDimensionImpl::InitDialog(QVxDialog& dialog)
{
    SingleDimensionImpl::InitDialog(dialog);
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(m_value.parameter);
    if (document && document->GetDocumentType() != QOxDocument::PartDocument)
        m_value.edit.SetAllowShowDimsCommand(false);
}

SmartPtr<ZOxChangeRequest> SketchDimensionImpl::MakeRequest()
{
    const auto edit =
        MakeCounted<QVxEditDimensionReq>(m_place, m_value.parameter, m_value.text, m_value.GetChangedTolerance());
    if (m_format->GetRequestModified())
        edit->SetDimFormatOverrideRequest(m_format);
    const auto inPlane = TQuRefCast<KYxDimensionConstraint2>(m_place.dimension);
    if (!inPlane || !ZOxSketchPreferences().GetScaleWithFirstDimension() ||
        !QVxAutoScaleWithFirstDimensionEditReq::IsWantedFor(*inPlane))
        return edit;
    const auto request = MakeCounted<QVxEditDimensionCompositeReq>();
    request->AddRequest(MakeCounted<QVxAutoScaleWithFirstDimensionEditReq>(inPlane, m_value.text));
    request->AddRequest(edit);
    return request;
}
