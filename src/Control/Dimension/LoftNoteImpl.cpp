/*
 * Shows the position and size of a loft section and builds the request that changes them. Position
 * and size each have two parameters, of which the dialog edits the one in use; its buttons show
 * which that is, but don't let the user switch. The request takes all four numbers, so GetValue()
 * reads the edited ones from their edits and formats the others from their parameters.
 * BuildRequest() returns null unless a saving data exchange came first.
 */
#include "Control/Dimension/LoftNoteImpl.h"

#include "Control/Dimension/Resources.h"
#include "MFC/DC.h"
#include "Util/DialogUtil.h"
#include "WJ/Dialog.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"

namespace {

// To its right, or below it.
void DrawBitmapBesideControl(CWnd& dialog, int control, UINT bitmapId, bool isBelow)
{
    CRect place;
    dialog.GetDlgItem(control)->GetWindowRect(&place);
    dialog.ScreenToClient(&place);
    // Shifting the control's rectangle by its own width or height gives an equally large area next
    // to it, in which the bitmap is centred. Beside a control that reaches from x = 20 to 120, the
    // area is 120 to 220, and a bitmap 40 wide starts at 170 - 20 = 150.
    place.OffsetRect(isBelow ? 0 : place.Width(), isBelow ? place.Height() : 0);

    CBitmap bitmap;
    BITMAP size{};
    if (!bitmap.LoadBitmap(bitmapId) || !bitmap.GetBitmap(&size))
        return;
    CClientDC dc(&dialog);
    CDC source;
    source.CreateCompatibleDC(&dc);
    CBitmap* before = source.SelectObject(&bitmap);
    const CPoint corner(place.CenterPoint().x - size.bmWidth / 2, place.CenterPoint().y - size.bmHeight / 2);
    // The colour of the bitmap's top left pixel is left out wherever it occurs, so that pixel has
    // to belong to the background.
    dc.TransparentBlt(corner.x, corner.y, size.bmWidth, size.bmHeight, &source, 0, 0, size.bmWidth, size.bmHeight,
                      source.GetPixel(0, 0));
    // A memory DC should have its original bitmap back before it is deleted.
    source.SelectObject(before);
}

} // namespace

// Which parameter the two edits stand for is settled here and stays so for the life of the object.
LoftNoteImpl::LoftNoteImpl(const KYxFeatureLoftDimInfo& section, bool isDrawingEdit)
    : m_section(section), m_position(section.isPosition2InUse ? section.position2 : section.position1),
      m_size(section.isSize1InUse ? section.size1 : section.size2)
{
    m_position.AllowTolerance(isDrawingEdit);
    m_size.AllowTolerance(isDrawingEdit);
}

bool LoftNoteImpl::HasSize() const
{
    // A negative nominal value of size1 means that there is no size, even when size2 is the one in
    // use. Zero still counts as a size.
    return m_section.size1->GetNominalValue() >= 0;
}

void LoftNoteImpl::DoDataExchange(CDataExchange* exchange)
{
    m_position.DoDataExchange(exchange, IDC_SECTION_POSITION, L"Section Position");
    m_size.DoDataExchange(exchange, IDC_SECTION_SIZE, L"Section Size");
    m_isConfirmed = m_isConfirmed || exchange->m_bSaveAndValidate;
}

void LoftNoteImpl::InitDialog(QVxDialog& dialog)
{
    // Disabling the other button turns the pair into a mere display of the choice.
    const auto choose = [&](int chosen, int other) {
        dialog.CheckDlgButton(chosen, BST_CHECKED);
        dialog.CheckDlgButton(other, BST_UNCHECKED);
        dialog.GetDlgItem(other)->EnableWindow(FALSE);
    };
    const auto disable = [&](std::initializer_list<int> controls) {
        for (const int id : controls)
            dialog.GetDlgItem(id)->EnableWindow(FALSE);
    };
    m_section.isPosition2InUse ? choose(IDC_SECTION_POSITION_2, IDC_SECTION_POSITION_1)
                               : choose(IDC_SECTION_POSITION_1, IDC_SECTION_POSITION_2);
    m_section.isSize1InUse ? choose(IDC_SECTION_SIZE_1, IDC_SECTION_SIZE_2)
                           : choose(IDC_SECTION_SIZE_2, IDC_SECTION_SIZE_1);
    m_section.isSizeInUse ? choose(IDC_SECTION_WITH_SIZE, IDC_SECTION_POSITION_ONLY)
                          : choose(IDC_SECTION_POSITION_ONLY, IDC_SECTION_WITH_SIZE);
    // Any lock but -1 takes the position away from the user, the edit as well as both buttons.
    if (m_section.positionLock != -1)
        disable({IDC_SECTION_POSITION_1, IDC_SECTION_POSITION_2, IDC_SECTION_POSITION});
    // Both are needed: the section may be told by its position only, or be set to use a size and
    // have none.
    const bool isSizeEdited = m_section.isSizeInUse && HasSize();
    if (!isSizeEdited)
        disable({IDC_SECTION_SIZE_1, IDC_SECTION_SIZE_2, IDC_SECTION_SIZE});
    if (!HasSize())
        m_size.edit.SetDisplayText(JAxUtil::LoadJAxMessage(MSG_SECTION_HAS_NO_SIZE), false);
    (isSizeEdited ? m_size : m_position).Select();
    dialog.RedrawWindow();
    m_isConfirmed = false;
}

void LoftNoteImpl::OnPaint(QVxDialog& dialog)
{
    // The bitmaps are drawn straight into the client area and no control keeps them, so each paint
    // has to draw them again.
    DrawBitmapBesideControl(dialog, IDC_SECTION_POSITION_1, IDB_SECTION_POSITION_1, false);
    DrawBitmapBesideControl(dialog, IDC_SECTION_POSITION_2, IDB_SECTION_POSITION_2, false);
    DrawBitmapBesideControl(dialog, IDC_SECTION_SIZE_1, IDB_SECTION_SIZE_1, false);
    DrawBitmapBesideControl(dialog, IDC_SECTION_SIZE_2, IDB_SECTION_SIZE_2, false);
    DrawBitmapBesideControl(dialog, IDC_SECTION_POSITION_ONLY, IDB_SECTION_POSITION_ONLY, true);
    DrawBitmapBesideControl(dialog, IDC_SECTION_WITH_SIZE, IDB_SECTION_WITH_SIZE, true);
}

void LoftNoteImpl::RefreshValueText()
{
    m_size.Refresh();
    m_position.Refresh();
}

// The way of telling it that isn't in use gets the number that it has now.
QVxEditedValue LoftNoteImpl::GetValue(const TQuRef<KYxReal>& parameter) const
{
    // A parameter that one of the edits stands for takes its value from there, with what the user
    // typed.
    for (const EditedDimension* each : {&m_position, &m_size})
        if (each->parameter == parameter)
            return each->GetValue();
    constexpr int kPrecision = 7;
    const KYxUnitContext units(parameter->GetFragment()->GetUnitManager());
    // The nominal value is written in the units of the parameter's own fragment, so the request
    // can carry it beside the edited texts.
    return {parameter, KYxUnitUtil::ConvertAndDisplayDouble(units, nullptr, parameter->GetUnit(),
                                                            parameter->GetNominalValue(), kPrecision)};
}

SmartPtr<ZOxChangeRequest> LoftNoteImpl::BuildRequest()
{
    if (!std::exchange(m_isConfirmed, false))
        return nullptr;
    return MakeCounted<QVxEditLoftFeatureDimensionReq>(
        std::array{GetValue(m_section.position1), GetValue(m_section.position2), GetValue(m_section.size1),
                   GetValue(m_section.size2)});
}

std::vector<TQuRef<KYxReal>> LoftNoteImpl::GetEditedParameters() const
{
    // Includes the two that have no edit, because the request carries values for them too.
    return {m_section.position1, m_section.position2, m_section.size1, m_section.size2};
}
