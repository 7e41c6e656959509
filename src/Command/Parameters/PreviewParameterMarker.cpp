/*
 * Marks the scalars that are added while a request executes for preview. Each marker listens for
 * added entities from its construction, and OnEvent hangs the attribute on them; IsInstanced
 * answers from a count shared by all markers.
 */
#include "Command/Parameters/PreviewParameterMarker.h"

#include "WyKernel/EntityEvent.h"
#include "WyKernel/Scalar.h"
#include "ZOSrv/App.h"
#include "ZOSrv/ChangeRequest.h"

TQU_TRANSIENT_META_IMPL(QVxPreviewObjectAttribute, KYxAttribute)

namespace {

// A count and not a flag, since markers may overlap: when one of two ends, 1 is left.
int s_markers = 0;

// Before it begins, the previews that were shown are taken back: what then returns belongs to the model.
bool IsMakingPreview()
{
    const auto* app = KAxApp::Get();
    const ZOxChangeRequest* request = app ? app->GetExecutingRequest() : nullptr;
    return request && request->ExecutingForPreview();
}

} // namespace

QVxPreviewParameterMarker::QVxPreviewParameterMarker()
{
    ++s_markers;
    TQuNotifier::NotifyOnEventTo(KYxEntityEvent::GetSubject(), *this,
                                 TQuEventMask(KYxEntityEvent::Added) & kAfterChange);
}

QVxPreviewParameterMarker::~QVxPreviewParameterMarker()
{
    --s_markers;
}

bool QVxPreviewParameterMarker::IsInstanced()
{
    return s_markers > 0;
}

bool QVxPreviewParameterMarker::OnEvent(TQuEvent& event)
{
    const auto* change = dynamic_cast<KYxEntityEvent*>(&event);
    auto* parameter = change && IsMakingPreview() ? dynamic_cast<KYxScalar*>(change->GetEntity()) : nullptr;
    // With several markers alive, each may get the event, so the mark may already be there.
    if (parameter && !TQu::FindAttribute<QVxPreviewObjectAttribute>(*parameter))
        KYxNewAttribute<QVxPreviewObjectAttribute>(*parameter, *parameter->GetSegment());
    return false;
}
