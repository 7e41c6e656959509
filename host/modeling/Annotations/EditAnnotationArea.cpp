// Annotations can be selected, and a double-click opens their dialogs.
#include "Annotations/AnnotationDialog.h"
#include "Areas.h"
#include "KU/SelectionSet.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "Scene/Annotation/3daFilter.h"
#include "Scene/Annotation/Resources.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZrkYU/EventTarget.h"

namespace {
const PickKind s_annotations(L"annotations", PickKind::MakeOf<QVx3daFilter>);

// The one that is selected, and can be edited: also one of a component, while none is edited in its place.
TQuRef<ZEx3DAnnotation> GetSelected()
{
    // With several objects selected the last one counts; if that is no annotation, the cast gives
    // null and so does the whole function.
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const SmartPtr<ZOxSelectionSet> selected = document ? document->GetPreSelectionSet() : nullptr;
    const auto annotation =
        selected && !selected->IsEmpty() ? DynamicCast<QVx3daSelection>(selected->GetSelections().back()) : nullptr;
    const ZOxSceneDoc* const owner = annotation ? KAxDocUtil::DocumentOf(annotation->GetAnnotation()) : nullptr;
    const auto* const util = TQu::StaticInterfaceSet().Find<QOxAssemblyUIUtil>(JAxGuidForQOxAssemblyUIUtil);
    // An annotation of the document that is being edited is fine as it is. For one of another
    // document the assembly's helper must agree, and without that helper the answer is no. The
    // active document can't be null here, since an owner is found only through its selection.
    const bool canEdit = owner && (owner == KAxDocUtil::GetActiveServerDocument() ||
                                   (util && util->CanEditOutOfScope(*owner, *document)));
    return canEdit ? annotation->GetAnnotation() : nullptr;
}

// One class serves all the command ids below. Which dialog opens follows from the state of the
// selected annotation, not from the id.
class EditAnnotationCommand : public ZOxCommandSupport
{
public:
    using ZOxCommandSupport::ZOxCommandSupport;

    bool ShouldEnable() const override
    {
        const TQuRef<ZEx3DAnnotation> annotation = GetSelected();
        return annotation && AnnotationDialog::Find(*annotation->GetState());
    }
    void OnCommand() override
    {
        // Looked up again, as the selection may be another one than when the command was enabled.
        // Without an annotation or a dialog for it nothing happens.
        const TQuRef<ZEx3DAnnotation> annotation = GetSelected();
        ZOxSceneDoc* document = KAxDocUtil::DocumentOf(annotation);
        const AnnotationDialog* dialog = document ? AnnotationDialog::Find(*annotation->GetState()) : nullptr;
        if (!dialog)
            return;
        AnnotationEdit edit(*document, annotation);
        // False from the dialog means Cancel or nothing to do, and then the edit is dropped
        // without Apply.
        if (dialog->Open(edit))
            edit.Apply();
    }
};

EditAnnotationCommand editDimension(ID_EDIT_ANNOTATED_DIMENSION), editText(ID_EDIT_ANNOTATION_TEXT),
    editSurfaceTexture(ID_EDIT_SURFACE_TEXTURE), editWeldSymbol(ID_EDIT_WELD_SYMBOL), editThread(ID_EDIT_THREAD_NOTE),
    editNote(ID_EDIT_GENERAL_NOTE);

class AnnotationOpener : public YUxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit AnnotationOpener(ZOxSceneDoc* document) : m_document(document)
    {
        QVx3daFilter::Add3daFilterItems(m_filter, false);
    }

    // Looks for an annotation under the mouse, selects it alone and activates its entry. An empty
    // result leaves the double-click to the other targets; only success ends the round.
    YUxTargetStatus OnDoubleClick(YUxEvent* event)
    {
        VOxSceneView* view = VOxSceneUtil::GetView(event);
        if (!view || m_document->UI()->IsCommandContext())
            return {};
        // What the first click of the double-click has selected. It may be null, and then nothing
        // can hide the annotation.
        const auto clicked = DynamicCast<VOxSelection>(m_document->GetPreSelectionSet()->GetLast());
        if (clicked && clicked->GetManipulator())
            return {}; // a sketch's dimension, which an annotation may cross
        const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
        const auto found = MakeCounted<ZOxSelectionSet>();
        // The sorter decides which of several annotations at that point comes first, and only that
        // one is considered further.
        QVxSelectSorter sorter(point, view->GetToleranceFigurer());
        view->Select(point, found, &m_filter, &sorter);
        const auto first = found->IsEmpty() ? nullptr : DynamicCast<QVx3daSelection>(found->GetFirst());
        if (!first || (clicked && IsHidden(*first, *clicked, point)))
            return {};
        const auto* entry = static_cast<const QExAbsPath*>(first->GetHierPath(typeid(QExAbsPath)));
        if (first->GetManipulator() || !entry)
            return {}; // the edit listener asks that one
        // Must come before Activate: the edit commands take their annotation from this set,
        // through GetSelected.
        m_document->GetPreSelectionSet()->SetSelections(ZOxSelectionSet::List{first});
        QVxBrowserHelper::Activate(*entry);
        return yux::kStopOffering;
    }

private:
    // Behind what the first click has taken, as the mouse has marked it.
    static bool IsHidden(const VOxSelection& annotation, const VOxSelection& clicked, const PkGePoint3d& viewpoint)
    {
        // Slack for an annotation that lies on the clicked face, where rounding may put either in
        // front. With the face at a distance of 50, an annotation at 50.0005 can still be opened,
        // while one at 50.002 is hidden.
        constexpr double kOnFace = 1e-3;
        const auto getDistance = [&](const VOxSelection& selection) {
            // A copy, since transformBy changes the point in place. Each selection has its own
            // transform, and the distances can be compared only after both places are brought to
            // the coordinates of the viewpoint.
            PkGePoint3d place = selection.ClosestPoint();
            return viewpoint.distanceTo(place.transformBy(selection.NetXform()));
        };
        return getDistance(annotation) > getDistance(clicked) + kOnFace;
    }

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
