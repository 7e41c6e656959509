/*
 * Lets the user pick faces and then asks for their appearance in a dialog. QVxFacePropCmdState
 * drives this: OnNextState hands out the selector first, then the dialog state, then null, which
 * ends the sequence. The selector works on a selection set that is registered under a fixed name
 * from OnActivate to OnTerminate, and the dialog state gets the list of what is in it. The context
 * menu and the dialog state use the same test for suitable faces.
 */
#include "Command/Document/FaceProperties/FacePropCmd.h"

#include "Command/Document/FaceProperties/FacePropDlg.h"
#include "Command/Document/FaceProperties/Resources.h"
#include "Command/Document/Resources.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"
#include "ky/Part/Part.h"

namespace {
// OnTerminate removes the set by the same name under which OnActivate has added it.
constexpr wchar_t kSelectionSet[] = L"QVxFacePropSelectionSet";

// Whether all are faces that steps of the document's part have made, and not of the same part in another place.
bool AreFacesOf(ZOxSceneDoc& document, const ZOxSelectionSet::List& selections)
{
    // Null when the document's component isn't a part; no face is suitable then. An empty list
    // passes the test below, so callers have to check for that themselves.
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    return part && std::ranges::all_of(selections, [&](const SmartPtr<ZOxSelection>& each) {
               const auto face = DynamicCast<QIxFaceSelection>(each);
               KYxOccurrencePath place;
               // The order matters: the cast must have succeeded before the face is asked
               // anything, and the place is filled by QVxFindPlace before it is tested. An empty
               // place means that no occurrence lies between the document and the face.
               return face && face->SpecialDisplayFilter() == JAxGUID() && face->GetPart() == part &&
                      part->GetFeature(vyx::get_feature(face->Face())) && QVxFindPlace(document, face, place) &&
                      place.IsEmpty();
           });
}
} // namespace

// --- Which faces -----------------------------------------------------------------------------------------------------

QVxFacePropSelState::QVxFacePropSelState(const SmartPtr<ZOxSelectionSet>& selections)
    : QVxSelectorState(selections, nullptr, UsePreSelection), m_ownFilter(std::make_unique<ZOxSelectionFilter>())
{
    m_ownFilter->Add(MakeCounted<QIxFaceFilter>());
    SetFilter(m_ownFilter.get());
}

QVxFacePropSelState::~QVxFacePropSelState()
{
    // The base class has only a plain pointer to the filter. m_ownFilter is destroyed before the
    // base class's destructor runs, so the pointer must be withdrawn here.
    SetFilter(nullptr);
}

UINT QVxFacePropSelState::GetStatusText() const
{
    return MSG_PICK_FACES_TO_PAINT;
}

YUxEventTarget* QVxFacePropSelState::OnActivate()
{
    // Depends on the edit context, so it is added on activation and not in the constructor. The
    // filter is complete before the base class starts selecting.
    m_ownFilter->Add(
        MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, GetEditContext()->GetScenePath()));
    GetEditContext()->CompleteFilter(m_ownFilter.get());
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVxFacePropSelState::OnAccept(const SmartPtr<ZOxSelectionSet>&, YUxEvent*)
{
    // One accepted face is enough to go on. What counts is the whole set, not just the latest
    // pick.
    return GetSelectionSet()->IsEmpty() ? yux::kContinue : yux::kDone;
}

bool QVxFacePropSelState::IsFinished() const
{
    return !GetSelectionSet()->IsEmpty();
}

// --- Which appearance ------------------------------------------------------------------------------------------------

// Whatever the user answers, the command is over then.
YUxEventTarget* QVxFacePropDlgState::OnActivate()
{
    // The test comes first, so unsuitable faces end the command without a dialog. On OK the dialog
    // has already sent its change when DoModal returns.
    if (!AreFacesOf(*GetDocument(), m_selections) ||
        QVxFacePropDlg(GetDocument(), ZOxUtil::GetMainFrameWindow()).DoModal() != IDOK)
        return nullptr;
    // Not before the dialog is done, because it reads the faces from this very set, again in its
    // OnOK.
    GetActiveDocument()->GetPreSelectionSet()->RemoveAll();
    GetActiveDocument()->UpdateAllViews();
    return nullptr;
}

YUxEventTarget* QVxFacePropCmdState::OnActivate()
{
    m_selections = GetSelectionSetMgr()->Add(kSelectionSet, GetActiveDocument()->GetPreSelectionSet());
    m_selector = std::make_unique<QVxFacePropSelState>(m_selections);
    return nullptr;
}

void QVxFacePropCmdState::OnTerminate(int64_t reason)
{
    // The selector works on m_selections, so both states go before the set is removed and
    // released.
    m_dialog.reset();
    m_selector.reset();
    GetSelectionSetMgr()->Remove(kSelectionSet);
    m_selections = nullptr;
    ZOxComplexState::OnTerminate(reason);
}

ZOxState* QVxFacePropCmdState::OnNextState(ZOxState* finished)
{
    // No finished state means that the sequence is just beginning.
    if (!finished)
        return m_selector.get();
    // Ends the command after the dialog, and also when the selection was left without a face.
    if (finished != m_selector.get() || m_selections->IsEmpty())
        return nullptr;
    m_dialog = std::make_unique<QVxFacePropDlgState>(m_selections->GetSelections());
    return m_dialog.get();
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxFacePropCmd, ZOxDocStateCmd)
ON_COMMAND(ID_FACE_PROPERTIES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FACE_PROPERTIES, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_PROPERTIES, OnExtendContextMenu)
END_MESSAGE_MAP()

int QVxFacePropCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet> selections = extender->GetSelectionSet();
    // The check for an empty set is needed, as AreFacesOf is true for no faces at all.
    if (selections && !selections->IsEmpty() && AreFacesOf(*GetDocument(), selections->GetSelections()))
        extender->GetMenuContext()->AppendMenuResource(IDM_FACE_PROPERTIES);
    return 0;
}
