/*
 * Runs the toolbar with the three lists: it shows how the selected lines look, or what new lines
 * get when nothing is selected, and applies what the user picks. QVxLinePropertyObserver reacts to
 * selections and document events and calls Refresh, which decides whether the toolbar applies,
 * enables the lists and has UpdateToolBarUI load them. Apply goes the other way and turns the
 * choices into one change request. Both directions share m_data and m_different, the properties
 * last shown and the flags of those that differ. Apply sends m_data as a whole, so it must match
 * what the lists show.
 */
#include "Command/Sketch/LineProperties/LinePropertiesContainerWnd.h"

#include "Command/Sketch/LineProperties/LinePropertiesSelection.h"
#include "Command/Sketch/LineProperties/Resources.h"
#include "KU/Document.h"
#include "MFC/App.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvSrv/Style/Resources.h"
#include "WJ/Util.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/RibbonLinePropertiesFacilitator.h"
#include "ZOUI/Frame/UIManager.h"
#include "ZOUI/Frame/View.h"
#include "Ze/LineTypeUtil.h"
#include "ky/Sketch/Geometry2.h"
#include "ky/Sketch3d/Point3.h"

using Selection = QVxLinePropertiesSelection;

BEGIN_MESSAGE_MAP(QVxLinePropertiesContainerWnd, CWnd)
ON_WM_ENABLE()
ON_WM_SHOWWINDOW()
ON_CBN_SELCHANGE(IDC_BAR_LINE_COLOR, OnChoice)
ON_CBN_SELCHANGE(IDC_BAR_LINE_TYPE, OnChoice)
ON_CBN_SELCHANGE(IDC_BAR_LINE_WEIGHT, OnChoice)
ON_CBN_CLOSEUP(IDC_BAR_LINE_COLOR, OnListClosed)
ON_CBN_CLOSEUP(IDC_BAR_LINE_TYPE, OnListClosed)
ON_CBN_CLOSEUP(IDC_BAR_LINE_WEIGHT, OnListClosed)
END_MESSAGE_MAP()

static bool HasLines(const ZOxSceneDoc* document)
{
    // In other documents, or without one, UpdateToolBarUI leaves the lists alone and Observe adds
    // no observer.
    return document && (document->GetDocumentType() == QOxDocument::PartDocument ||
                        document->GetDocumentType() == QOxDocument::AssemblyDocument ||
                        document->GetDocumentType() == QOxDocument::DrawingDocument);
}

// --- The window ------------------------------------------------------------------------------------------------------

QVxLinePropertiesContainerWnd* QVxLinePropertiesContainerWnd::Find()
{
    // Null when there is no such control, when its handle belongs to no permanent window object,
    // or when that object is of another class. Callers have to check.
    return dynamic_cast<QVxLinePropertiesContainerWnd*>(
        FromHandlePermanent(ZOxUIManager::AnyControl(IDC_LINE_PROPERTIES_BAR)));
}

int QVxLinePropertiesContainerWnd::OnCreate(CREATESTRUCT*)
{
    constexpr int kOpenHeight = 225;
    // The lists draw their entries themselves but let Windows keep the texts, which searching,
    // measuring and reading weights depend on.
    constexpr DWORD kStyle = WS_CHILD | WS_VISIBLE | WS_VSCROLL | WS_TABSTOP | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED |
                             CBS_HASSTRINGS | CBS_AUTOHSCROLL | CBS_NOINTEGRALHEIGHT;
    const struct
    {
        QVxLinePropertiesComboBox& list;
        UINT id;
        int width;
    } lists[] = {{m_lists.color, IDC_BAR_LINE_COLOR, WJxUtil::GetLinePropertiesColorCombo()},
                 {m_lists.type, IDC_BAR_LINE_TYPE, WJxUtil::GetLinePropertiesTypeCombo()},
                 {m_lists.weight, IDC_BAR_LINE_WEIGHT, WJxUtil::GetLinePropertiesWeightCombo()}};
    // Left and right move on with each list: widths of 100 and 80 give 0 to 100 and 100 to 180.
    // The height includes the opened list.
    CRect rect(0, 0, 0, kOpenHeight);
    for (const auto& [list, id, width] : lists) {
        rect.right += width;
        if (!list.Create(kStyle, rect, this, id))
            return -1;
        rect.left += width;
    }
    // Needs the windows of all three lists, so it comes after the loop.
    m_lists.Fill();
    ZOxRibbonLinePropertiesFacilitator::UpdateRibbonLineProperties(true, true);
    return 0;
}

void QVxLinePropertiesContainerWnd::OnEnable(BOOL enable)
{
    // Kept apart from m_isApplicable, because either can change alone and the lists are usable
    // only if both hold. Refresh combines them again after each change of the selection.
    m_isEnabled = enable;
    EnableLists(m_isEnabled && m_isApplicable);
}

void QVxLinePropertiesContainerWnd::OnShowWindow(BOOL show, UINT status)
{
    CWnd::OnShowWindow(show, status);
    if (show)
        Refresh(false);
}

void QVxLinePropertiesContainerWnd::EnableLists(bool enable)
{
    for (QVxLinePropertiesComboBox* list :
         std::initializer_list<QVxLinePropertiesComboBox*>{&m_lists.color, &m_lists.type, &m_lists.weight})
        if (list->m_hWnd)
            list->EnableWindow(enable);
}

// --- What the lists show ---------------------------------------------------------------------------------------------

bool QVxLinePropertiesContainerWnd::FindApplicability()
{
    // Reset first, so that each early return below leaves the toggle undefined. Only the end of
    // the function, reached when the selected sketches agree, sets a real state.
    m_toggleState = Undefined;
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (!document)
        return false;
    const ZOxSelectionSet& selections = *document->GetPreSelectionSet();
    // Without a selection the toolbar still applies, as it then sets what new lines get.
    if (selections.IsEmpty())
        return true;
    if (std::ranges::all_of(selections.GetSelections(), QVxSketchUtil::IsDerivedGeomSelection) ||
        !Selection::IsOnlySketched(selections))
        return false;

    // Has no value until the first sketch is seen, and value_or then compares that sketch with
    // itself. A suppressed sketch followed by one that is not ends the loop with the toggle
    // undefined, as does anything that is neither sketch nor annotation. With annotations alone
    // the state is Shown.
    std::optional<bool> isSuppressed;
    for (const SmartPtr<ZOxSelection>& each : selections.GetSelections()) {
        const Selection selection(each);
        if (selection.kind == Selection::Annotation)
            continue;
        const bool isThisSuppressed = selection.IsSketch() && KYxLineProperties::IsSuppressed(*selection.node);
        if (!selection.IsSketch() || isThisSuppressed != isSuppressed.value_or(isThisSuppressed))
            return true;
        isSuppressed = isThisSuppressed;
    }
    m_toggleState = isSuppressed.value_or(false) ? Suppressed : Shown;
    return true;
}

void QVxLinePropertiesContainerWnd::Refresh(bool refill)
{
    m_isApplicable = FindApplicability();
    EnableLists(m_isEnabled && m_isApplicable);
    // When the toolbar does not apply, the lists are disabled but keep their last contents.
    if (m_isApplicable)
        UpdateToolBarUI(refill);
}

void QVxLinePropertiesContainerWnd::UpdateToolBarUI(bool refill)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (!m_lists.color.m_hWnd || !HasLines(document))
        return;
    if (refill)
        m_lists.Fill();
    const SmartPtr<ZOxSelectionSet> selections = document->GetPreSelectionSet();
    // Filling the lists has put them on their first entries, so the defaults are loaded even if
    // something is selected. The properties of selected lines then replace them below; if the
    // selection yields none, the defaults stay.
    if (refill || selections->IsEmpty())
        SyncFromToFragment(true);
    if (!selections->IsEmpty() && QVxLinePropertiesUIUtil::GetStyleDataFromSelection(selections, m_data, m_different))
        m_lists.Show(m_data, m_different);
    ZOxRibbonLinePropertiesFacilitator::UpdateRibbonLineProperties(refill, true);
}

void QVxLinePropertiesContainerWnd::SyncFromToFragment(bool fromModel)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const TQuRef<KYxFragment> owner = document ? QVxSketchFormattingInfoRequest::GetOwner(*document) : nullptr;
    if (!owner)
        return;
    if (!fromModel) {
        m_lists.Read(m_data);
        // None of the lists sets the line scale, so its flag is added to those of the properties
        // that differ.
        const auto request =
            MakeCounted<QVxSketchFormattingInfoRequest>(m_data, m_different | QVxLinePropertiesUtil::LineScale);
        document->ProcessChangeRequest(*request);
        return;
    }
    // Starts from empty properties, so an owner without defaults shows the first entry in each
    // list.
    m_data = {};
    m_different = 0;
    if (const auto standard = KYxLineProperties::GetDefault(*owner)) {
        m_data = standard->GetLineStyle();
        // With no selection the flags stay 0 and the lists show the stored values, even where the
        // defaults are marked as varying. Otherwise each true answer, multiplied by its flag, adds
        // that flag, and each false one adds 0.
        if (!KAxDocUtil::GetActiveDocument()->GetPreSelectionSet()->IsEmpty())
            m_different = standard->IsTypeVaries() * QVxLinePropertiesUtil::LineType |
                          standard->IsColorVaries() * QVxLinePropertiesUtil::Color |
                          standard->IsWeightVaries() * QVxLinePropertiesUtil::LineWeight;
    }
    m_lists.Show(m_data, m_different);
}

void QVxLinePropertiesContainerWnd::RefillWeights()
{
    // FillList ends on the first entry, so the former position is put back. If it was -1, the list
    // again says that lines differ.
    const int selected = m_lists.weight.GetCurSel();
    m_lists.weight.FillList();
    m_lists.weight.SetCurSel(selected);
}

// --- What the user chooses -------------------------------------------------------------------------------------------

// One undo step for the selected lines and for what new ones get. Selected lines keep all other properties.
void QVxLinePropertiesContainerWnd::Apply()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (!document)
        return;
    const uint32_t chosen = m_lists.Read(m_data);
    // A property the user has just chosen has one value now, so it no longer counts as different.
    m_different &= ~chosen;
    const KYxGeometries geometries = Selection::GetChangeable(*KAxDocUtil::GetActiveDocument()->GetPreSelectionSet());
    const auto change = MakeCounted<ZOxGenericCompositeRequest>(
        geometries.empty() ? MSG_QV_SKETCH_FORMATTING : MSG_QV_LINE_PROPERTIES, TQU_CHANGES_MODEL);
    // A colour the document does not have yet is added by the first request, ahead of the two that
    // use it.
    if (m_data.color && !ZExLineTypeUtil::IsLineColor(ZExToRGB(*m_data.color), document))
        change->AddRequest(MakeCounted<QVxNewLineColorRequest>(ZExToRGB(*m_data.color)));
    change->AddRequest(
        MakeCounted<QVxSketchFormattingInfoRequest>(m_data, m_different | QVxLinePropertiesUtil::LineScale));
    // These flags name what the lines keep. If only the weight was chosen, they are all flags
    // except that of the weight.
    if (!geometries.empty())
        change->AddRequest(
            MakeCounted<QVxLinePropertiesRequest>(geometries, m_data, QVxLinePropertiesUtil::AllProperties & ~chosen));
    const CWaitCursor wait;
    document->ProcessChangeRequest(*change);
    KAxDocUtil::GetActiveDocument()->UpdateViews();
}

// The keys are for the selected lines and the running command again.
void QVxLinePropertiesContainerWnd::OnListClosed()
{
    if (CFrameWnd* frame = GetParentFrame())
        frame->SetFocus();
}

// --- The observer ----------------------------------------------------------------------------------------------------

QVxLinePropertyObserver::QVxLinePropertyObserver(QVxLinePropertiesContainerWnd& container) : m_container(container)
{
    NotifyOnce(true);
    // Takes care of the document that is active already; later ones come through
    // DocumentActivated.
    Observe(KAxDocUtil::GetActiveDocument());
    constexpr uint64_t events =
        TQuEventMask(ZOxAppEvent::DocumentActivated); // the later codes, which share it, are told apart below
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), *this, events & kAfterChange);
}

// It ends with the document that has the selections.
void QVxLinePropertyObserver::Observe(ZOxSceneDoc* document)
{
    if (HasLines(document))
        document->GetPreSelectionSet()->AddObserver(this);
}

void QVxLinePropertyObserver::OnSelectionChange()
{
    // During a batch the observer only registers, and the refresh waits for OnEndBatch.
    if (ZOxSelectionBatcher::Batching())
        ZOxSelectionBatcher::Register(this);
    else
        OnEndBatch();
}

void QVxLinePropertyObserver::OnEndBatch()
{
    if (m_container.m_hWnd)
        m_container.Refresh(false);
}

bool QVxLinePropertyObserver::OnEvent(TQuEvent& event)
{
    switch (event.GetCode()) {
    case ZOxAppEvent::DocumentActivated:
        Observe(static_cast<ZOxAppEvent&>(event).GetDocument());
        // The entries come from the document, so another one needs the lists filled anew, not just
        // shown again.
        if (m_container.m_hWnd)
            m_container.Refresh(true);
        break;
    case ZOxAppEvent::DocumentCloses:
        static_cast<ZOxAppEvent&>(event).GetDocument()->GetPreSelectionSet()->RemoveObserver(this);
        break;
    case ZOxAppEvent::InPlaceEditBegan:
    case ZOxAppEvent::InPlaceEditEnded:
        // The same document stays active, so the entries are kept and only the shown values are
        // loaded again.
        m_container.UpdateToolBarUI(false);
        break;
    }
    return false;
}

// --- For others ------------------------------------------------------------------------------------------------------

bool QVxLinePropertiesUIUtil::GetStyleDataFromSelection(const SmartPtr<ZOxSelectionSet>& selections,
                                                        QVxLinePropertiesData& data, uint32_t& different)
{
    const bool hasOther = std::ranges::any_of(selections->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
        return Selection(each).kind == Selection::Other;
    });
    const KYxGeometries geometries = Selection::GetGeometries(*selections);
    // Leaves data and different untouched, so the caller can go on showing what it had.
    if (hasOther || geometries.empty())
        return false;
    const auto curve = std::ranges::find_if(geometries, [](const TQuRef<KYxNode>& each) {
        return !TQuRefCast<KYxPoint2>(each) && !TQuRefCast<KYxPoint3>(each);
    });
    // The first geometry that is not a point serves as reference: after two points and a line it
    // is index 2. If there are only points, it is the first of them.
    const size_t reference = curve == geometries.end() ? 0 : curve - geometries.begin();
    QVxLinePropertiesUtil::GetStyleData(geometries, data, different, reference);
    return true;
}

void QVxLinePropertiesUIUtil::SyncFromToFragment(bool fromModel)
{
    // Does nothing when the toolbar does not exist, so callers need not check for it.
    if (QVxLinePropertiesContainerWnd* container = QVxLinePropertiesContainerWnd::Find())
        container->SyncFromToFragment(fromModel);
}

void QVxLinePropertiesUIUtil::UpdateToolBarUI(bool refill)
{
    if (QVxLinePropertiesContainerWnd* container = QVxLinePropertiesContainerWnd::Find())
        container->UpdateToolBarUI(refill);
}
