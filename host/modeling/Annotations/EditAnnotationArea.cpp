// Annotations can be selected, and a double-click opens their dialogs.
#include "AnnotationDialog.h"
#include "Areas.h"
#include "Resources.h"
#include "KU/SelectionSet.h"
#include "Scene/Annotation/3daFilter.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/CommandSupport.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/Util.h"
#include "ZrkYU/EventTarget.h"
#include "Ze/Annotation/HoleNoteState.h"
#include "Ze/Annotation/LeaderTextState.h"
#include "Ze/Annotation/SurfaceTextureState.h"
#include "Ze/Weld/WeldState.h"

namespace {
const PickKind annotations(L"annotations", PickKind::MakeOf<QVx3daFilter>);

TQuRef<ZEx3DAnnotation> s_clicked; // the commands edit it

UINT GetCommand(const ZExDraftingState& state)
{
    const TQuRef<TQuIDed> object(const_cast<ZExDraftingState*>(&state));
    return TQuRefCast<ZExLeaderTextState>(object) ? ID_EDIT_ANNOTATION_TEXT
           : TQuRefCast<ZExSurfTXTState>(object)  ? ID_EDIT_SURFACE_TEXTURE
           : TQuRefCast<ZExWeldState>(object)     ? ID_EDIT_WELD_SYMBOL
                                                  : ID_EDIT_ANNOTATED_DIMENSION;
}

class EditAnnotationCommand : public ZOxCommandSupport
{
public:
    using ZOxCommandSupport::ZOxCommandSupport;

    bool ShouldEnable() const override { return s_clicked && AnnotationDialog::Find(*s_clicked->GetState()); }
    void OnCommand() override
    {
        const TQuRef<ZEx3DAnnotation> annotation = std::exchange(s_clicked, nullptr);
        ZOxSceneDoc* document = KAxDocUtil::DocumentOf(annotation);
        const AnnotationDialog::Run run = document ? AnnotationDialog::Find(*annotation->GetState()) : nullptr;
        if (!run)
            return;
        AnnotationEdit edit(*document, annotation);
        if (run(edit))
            edit.Apply();
    }
};

EditAnnotationCommand editDimension(ID_EDIT_ANNOTATED_DIMENSION), editText(ID_EDIT_ANNOTATION_TEXT),
    editSurfaceTexture(ID_EDIT_SURFACE_TEXTURE), editWeldSymbol(ID_EDIT_WELD_SYMBOL);

class AnnotationOpener : public YUxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit AnnotationOpener(ZOxSceneDoc* document) : m_document(document)
    {
        QVx3daFilter::Add3daFilterItems(m_filter, false);
    }

    YUxTargetStatus OnDoubleClick(YUxEvent* event)
    {
        VOxSceneView* view = VOxSceneUtil::GetView(event);
        if (!view || m_document->UI()->IsCommandContext())
            return {};
        const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
        const auto found = MakeCounted<ZOxSelectionSet>();
        QVxSelectSorter sorter(point, view->GetToleranceFigurer());
        view->Select(point, found, &m_filter, &sorter);
        const auto first = found->IsEmpty() ? nullptr : DynamicCast<QVx3daSelection>(found->GetFirst());
        if (!first)
            return {};
        s_clicked = first->GetAnnotation();
        ZOxUtil::InvokeCommand(GetCommand(*s_clicked->GetState()), nullptr, true);
        return yux::kStopOffering;
    }

private:
    ZOxSceneDoc* m_document;
    ZOxSelectionFilter m_filter;
};

BEGIN_MESSAGE_MAP(AnnotationOpener, YUxEventTarget)
ON_EVENT(WM_LBUTTONDBLCLK, OnDoubleClick)
END_MESSAGE_MAP()

const CommonListener opener(CommonListener::Navigation, [](ZOxSceneDoc* document) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<AnnotationOpener>(document);
});
} // namespace
