/*
 * Decides whether a press of the left button may start dragging the offset plane. As long as the
 * tool's selector is enabled, the press goes straight to the base class; after that a hit test
 * with the listener's own filter must find a suitable plane first. The listener works on the
 * tool's own selection set and keeps a reference to the tool, so it must not outlive it. The tool
 * registers it on activation and removes it in CleanUp.
 */
#include "Command/WorkFeature/CGEditListener.h"

#include "Command/WorkFeature/CGTool.h"
#include "Command/WorkFeature/CGToolSelector.h"
#include "Command/WorkFeature/OffsetWorkplanePreviewSelector.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

IMPLEMENT_DYNAMIC(QVxCGEditListener, QVxEditListener)

BEGIN_MESSAGE_MAP(QVxCGEditListener, QVxEditListener)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
END_MESSAGE_MAP()

QVxCGEditListener::QVxCGEditListener(QVxCGTool& tool)
    : QVxEditListener(tool.GetSelector()->GetSelectionSet()), m_tool(tool)
{
    // Faces are included so that one lying before the plane becomes the first hit and stops the
    // drag.
    m_filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                            QIxFaceFilter::CompositeBodies));
    m_filter.Add(MakeCounted<QVxWorkplaneFilter>());
    m_filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(OffsetWorkplanePreviewSelection), 0, true));
}

YUxTargetStatus QVxCGEditListener::OnLButtonDown(YUxEvent* event)
{
    // The hit test runs only while the selector is disabled. The empty status means that the base
    // class never sees the press.
    return m_tool.SelectorDisabled() && !IsOnPlane(event) ? YUxTargetStatus() : QVxEditListener::OnLButtonDown(event);
}

bool QVxCGEditListener::IsOnPlane(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return false;
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    QVxSelectSorter sorter(point, view->GetToleranceFigurer());
    const auto found = MakeCounted<ZOxSelectionSet>();
    // Collected in a set of its own, so the tool's picks stay as they are.
    view->Select(point, found, &m_filter, &sorter);
    // Only the first hit counts: with an unpicked face first and the edited plane second, the
    // answer is false.
    const SmartPtr<ZOxSelection> first = found->GetFirst();
    if (!first)
        return false;
    const auto plane = DynamicCast<QVxWorkplaneSelection>(first);
    return first->IsKindOf(OffsetWorkplanePreviewSelection::SelectionTypeID()) ||
           m_tool.GetSelector()->GetSelectionSet()->Contains(first) ||
           (plane && plane->GetFeature() == m_tool.GetWorkFeatureToEdit());
}
