// How the page of mass properties shows what kind of values it has, and the moments of inertia.
#include "Command/MassProperties/MassPropPage.h"
#include "Command/MassProperties/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"

namespace {
// OnPaint derives the note, the asterisks at two labels and three small bitmaps from the statuses
// in m_state and from two flags, so a change of these shows only once the page is painted again.
// InvalidateIndicatorBitmap forces that for one indicator. The three Display methods all go
// through ChangeInertiaDisplay, which puts one of three panels at m_panelTop and hides the others.
// ResizeDlg closes the gap that the list of solids leaves and sets the m_panelTop that panels
// shown afterwards use.
constexpr int kPanelLeft = 8; // in dialog units, as the tops
constexpr int kPanelTopWithoutSolids = 195;
constexpr UINT kNoBitmap = 0;

// The colour of the bitmap's corner shows what is below.
void DrawTransparentBitmap(CDC& dc, CBitmap& bitmap, POINT place)
{
    BITMAP size;
    CDC source;
    if (!bitmap.GetBitmap(&size) || !source.CreateCompatibleDC(&dc))
        return;
    CBitmap* const before = source.SelectObject(&bitmap);
    dc.TransparentBlt(place.x, place.y, size.bmWidth, size.bmHeight, &source, 0, 0, size.bmWidth, size.bmHeight,
                      source.GetPixel(0, 0));
    // The bitmap belongs to the caller and outlives this device context, so it must be selected
    // out again before either of them is destroyed.
    source.SelectObject(before);
}

// The order is the rule: a value that is overridden keeps its own bitmap even with a flag set,
// while a flag hides whether a value is computed or derived. With welds included, a Derived volume
// gets IDB_MASS_ADJUSTED; without, IDB_MASS_DERIVED. Other statuses get no bitmap.
UINT GetBitmapOf(VYxMassPropState::EStatus status, bool isAdjusted)
{
    if (status == VYxMassPropState::Overridden)
        return IDB_MASS_OVERRIDDEN;
    if (isAdjusted)
        return IDB_MASS_ADJUSTED;
    if (status == VYxMassPropState::Computed)
        return IDB_MASS_COMPUTED;
    return status == VYxMassPropState::Derived ? UINT(IDB_MASS_DERIVED) : kNoBitmap;
}
} // namespace

// --- What kind of values they are ------------------------------------------------------------------------------------

void QVxMassPropPage::OnPaint()
{
    ZOxExtendPropPage::OnPaint();

    const bool isAdjusted = m_includesCosmeticWelds || m_usesQuantityOverrides;
    const auto is = [&](VYxMassPropState::EStatus status) {
        return m_state.massStatus == status || m_state.volumeStatus == status;
    };
    const bool isOverridden = is(VYxMassPropState::Overridden);
    uint32_t note = MSG_MASS_NOTE_BY_OVERRIDES;
    // One flag alone names its own cause; both flags, or one together with an overridden value,
    // count as several. Welds included and a mass Overridden thus give
    // MSG_MASS_NOTE_WITHOUT_SEVERAL.
    if (isAdjusted)
        note = isOverridden || (m_includesCosmeticWelds && m_usesQuantityOverrides) ? MSG_MASS_NOTE_WITHOUT_SEVERAL
               : m_includesCosmeticWelds                                            ? MSG_MASS_NOTE_WITHOUT_WELDS
                                                                                    : MSG_MASS_NOTE_WITHOUT_QUANTITIES;
    const bool hasNote = isAdjusted || isOverridden || is(VYxMassPropState::Derived);
    CWnd* const control = GetDlgItem(IDC_MASS_NOTE);
    const CString text = L"*" + JAxUtil::LoadJAxMessage(note);
    CString shown;
    control->GetWindowText(shown);
    if (shown != text) // a text that is set is painted again
        control->SetWindowText(text);
    // Showing or hiding a control makes its area be painted again, so this is done only on a
    // change; otherwise each painting would cause the next.
    if (control->IsWindowVisible() != BOOL(hasNote))
        control->ShowWindow(hasNote ? SW_SHOW : SW_HIDE);
    DisplayWarningAsterisks(hasNote);

    // These bitmaps are drawn after the base class has painted, so that they lie on top. The
    // context covers the whole client area and has to be given back with ReleaseDC.
    CDC* const dc = GetDC();
    DrawIndicatorBitmap(*dc, IDC_MASS_MASS_INDICATOR, GetBitmapOf(m_state.massStatus, isAdjusted));
    DrawIndicatorBitmap(*dc, IDC_MASS_VOLUME_INDICATOR, GetBitmapOf(m_state.volumeStatus, isAdjusted));
    // The area has no status here, so only the flags can mark it.
    DrawIndicatorBitmap(*dc, IDC_MASS_AREA_INDICATOR, isAdjusted ? UINT(IDB_MASS_ADJUSTED) : kNoBitmap);
    ReleaseDC(dc);
}

void QVxMassPropPage::DisplayWarningAsterisks(bool show)
{
    for (const int id : {IDC_MASS_CENTER_LABEL, IDC_MASS_INERTIA_LABEL}) {
        CString text;
        GetDlgItemText(id, text);
        // OnPaint comes here each time. Comparing the end of the label with what is wanted keeps
        // asterisks from piling up and labels from being set needlessly, and it means that
        // pop_back below meets only a text that ends in one.
        if (text.ends_with(L'*') == show)
            continue;
        if (show)
            text += L'*';
        else
            text.pop_back();
        SetDlgItemText(id, text);
    }
}

// The control only marks a place: the bitmap is centred in its rectangle. In a control 20 pixels
// wide, a bitmap of 12 starts 4 pixels from the left; one that is larger than the control starts
// at its edge.
void QVxMassPropPage::DrawIndicatorBitmap(CDC& dc, UINT controlId, UINT bitmapId)
{
    CWnd* const control = GetDlgItem(int(controlId));
    CBitmap bitmap;
    BITMAP size;
    if (!control || bitmapId == kNoBitmap || !bitmap.LoadBitmap(bitmapId) || !bitmap.GetBitmap(&size))
        return;
    CRect place;
    control->GetWindowRect(&place);
    ScreenToClient(&place);
    DrawTransparentBitmap(dc, bitmap,
                          {place.left + std::max(place.Width() - int(size.bmWidth), 0) / 2,
                           place.top + std::max(place.Height() - int(size.bmHeight), 0) / 2});
}

void QVxMassPropPage::InvalidateIndicatorBitmap(UINT controlId)
{
    CRect place;
    GetDlgItem(int(controlId))->GetWindowRect(&place);
    ScreenToClient(&place);
    InvalidateRect(&place);
    // This paints before it returns, so the status in m_state must already be the new one when
    // this method is called.
    UpdateWindow();
}

// --- Inertia ---------------------------------------------------------------------------------------------------------

void QVxMassPropPage::ChangeInertiaDisplay(UINT radioId, QVxMomentStuffDlg& shown, QVxMomentStuffDlg& hidden,
                                           QVxMomentStuffDlg& alsoHidden)
{
    hidden.ShowWindow(SW_HIDE);
    alsoHidden.ShowWindow(SW_HIDE);
    // Only the corner matters, hence a rectangle without extent. MapDialogRect turns the dialog
    // units into pixels for the font of the dialog.
    CRect place(kPanelLeft, m_panelTop, kPanelLeft, m_panelTop);
    MapDialogRect(&place);
    // At the bottom of the order the panel can't cover the controls beside it.
    shown.SetWindowPos(&wndBottom, place.left, place.top, 0, 0, SWP_NOSIZE | SWP_SHOWWINDOW);
    for (const UINT id : {IDC_MASS_PRINCIPAL_INERTIA, IDC_MASS_GLOBAL_INERTIA, IDC_MASS_XYZ_INERTIA})
        CheckDlgButton(int(id), id == radioId);
}

void QVxMassPropPage::DisplayPrincipalInertia()
{
    ChangeInertiaDisplay(IDC_MASS_PRINCIPAL_INERTIA, m_principalPanel, m_xyzPanel, m_globalPanel);
}

void QVxMassPropPage::DisplayXYZInertia()
{
    ChangeInertiaDisplay(IDC_MASS_XYZ_INERTIA, m_xyzPanel, m_principalPanel, m_globalPanel);
}

void QVxMassPropPage::DisplayGlobalCoordInertia()
{
    ChangeInertiaDisplay(IDC_MASS_GLOBAL_INERTIA, m_globalPanel, m_principalPanel, m_xyzPanel);
}

// --- Without the list of solids --------------------------------------------------------------------------------------

void QVxMassPropPage::ResizeDlg()
{
    const auto placeOf = [&](CWnd* control) {
        CRect place;
        control->GetWindowRect(&place);
        ScreenToClient(&place);
        return place;
    };
    CWnd* const label = GetDlgItem(IDC_MASS_SOLIDS_LABEL);
    // GetDlgItem returns the first control with an id, so others that share IDC_STATIC must come
    // after the outline.
    CWnd* const outline = GetDlgItem(IDC_STATIC);
    // Both places are taken before anything moves, because the loop below moves the outline too.
    const CRect from = placeOf(outline), to = placeOf(label);
    m_solidsBox.ShowWindow(SW_HIDE);
    label->ShowWindow(SW_HIDE);
    // With the label at 100 and the outline at 130 the shift is 30: what starts inside the outline
    // moves up by 30, and the page gets 30 lower.
    const int shift = from.top - to.top;
    for (CWnd* control = GetTopWindow(); control; control = control->GetNextWindow()) {
        const CRect place = placeOf(control);
        if (from.PtInRect(place.TopLeft()))
            control->MoveWindow(place.left, place.top - shift, place.Width(), place.Height());
    }
    CRect page;
    GetWindowRect(&page);
    SetWindowPos(nullptr, 0, 0, page.Width(), page.Height() - shift, SWP_NOMOVE | SWP_NOZORDER);
    m_panelTop = kPanelTopWithoutSolids;
}
