#include "Command/DimensionFormat/HolePrecisionAndTolerancesDlg.h"

#include "Command/DimensionFormat/PrecisionRows.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"

using Value = ZExNoteValue;

bool QVxHolePrecisionAndTolerancesDlg::s_bIsExpanded = false;
bool QVxHolePrecisionAndTolerancesDlg::s_bShowAllParameters = false;
bool QVxSlotPrecisionAndTolerancesDlg::s_bIsExpanded = false;
bool QVxSlotPrecisionAndTolerancesDlg::s_bShowAllParameters = false;

namespace {

constexpr QVxNotePrecisionDlg::Row kHoleRows[] = {
    PRECISION_ROW(HOLE_DIA, HoleDia, HOLE_DIA, HOLE_DIA),
    PRECISION_ROW(HOLE_DEPTH, HoleDepth, HOLE_DEPTH, HOLE_DEPTH),
    PRECISION_ROW(HOLE_CBORE, HoleCBore, CBORE, CBORE),
    PRECISION_ROW(HOLE_CBOREDEPTH, HoleCBoreDepth, CBORE_DEPTH, CBORE_DEPTH),
    PRECISION_ROW(HOLE_CSINK, HoleCSink, CSINK, CSINK),
    PRECISION_ROW(HOLE_CSINKANGLE, HoleCSinkAngle, CSINK_ANGLE, CSINK_ANGLE),
    PRECISION_ROW(HOLE_CSINKDEPTH, HoleCSinkDepth, CSINK_DEPTH, CSINK_DEPTH),
    PRECISION_ROW(HOLE_THREADDEPTH, HoleThreadDepth, THREAD_DEPTH, THREAD_DEPTH),
    PRECISION_ROW(HOLE_TAPDRILL, HoleTapDrillDia, TAP_DRILL, TAP_DRILL)};
constexpr QVxNotePrecisionDlg::Row kSlotRows[] = {
    PRECISION_ROW(SLOT_WIDTH, SlotWidth, SLOT_WIDTH, SLOT_WIDTH),
    PRECISION_ROW(SLOT_LENGTH, SlotLength, SLOT_LENGTH, SLOT_LENGTH),
    PRECISION_ROW(SLOT_DEPTH, SlotDepth, HOLE_DEPTH, SLOT_DEPTH),
    PRECISION_ROW(SLOT_CBOREWIDTH, SlotCBoreWidth, CBORE, SLOT_CBORE_WIDTH),
    PRECISION_ROW(SLOT_CBORELENGTH, SlotCBoreLength, CBORE, SLOT_CBORE_LENGTH),
    PRECISION_ROW(SLOT_CBOREDEPTH, SlotCBoreDepth, CBORE_DEPTH, CBORE_DEPTH),
    PRECISION_ROW(SLOT_CSINKWIDTH, SlotCSinkWidth, CSINK, SLOT_CSINK_WIDTH),
    PRECISION_ROW(SLOT_CSINKLENGTH, SlotCSinkLength, CSINK, SLOT_CSINK_LENGTH),
    PRECISION_ROW(SLOT_CSINKANGLE, SlotCSinkAngle, CSINK_ANGLE, CSINK_ANGLE),
    PRECISION_ROW(SLOT_CSINKDEPTH, SlotCSinkDepth, CSINK_DEPTH, CSINK_DEPTH)};

constexpr QVxNotePrecisionDlg::Layout kHoleLayout = PRECISION_LAYOUT(HOLE, kHoleRows, HoleUseGlobalPrecision);
constexpr QVxNotePrecisionDlg::Layout kSlotLayout = PRECISION_LAYOUT(SLOT, kSlotRows, SlotUseGlobalPrecision);
constexpr QVxTypedNotePrecisionDlg::Switches kHoleSwitches = {ZExNoteSetting::HoleUseTolerance, IDC_HOLE_PART_TOLERANCE,
                                                              IDC_HOLE_SHOW_ALL};
constexpr QVxTypedNotePrecisionDlg::Switches kSlotSwitches = {ZExNoteSetting::SlotUseTolerance, IDC_SLOT_PART_TOLERANCE,
                                                              IDC_SLOT_SHOW_ALL};

bool HasCounterbore(ZExDimStyle::EHead head)
{
    return head == ZExDimStyle::Counterbore || head == ZExDimStyle::Spotface;
}

} // namespace

// --- Both ------------------------------------------------------------------------------------------------------------

QVxTypedNotePrecisionDlg::QVxTypedNotePrecisionDlg(const Layout& layout, const Switches& switches,
                                                   const TQuRef<ZExHoleNoteState>& note, QVxDimStylesData& data,
                                                   ZOxSceneDoc* document, CCmdTarget* notifyTarget, CWnd* parent,
                                                   bool& isExpanded, bool& showsAll)
    : QVxNotePrecisionDlg(layout, data, document, notifyTarget, parent, isExpanded), m_switches(switches), m_note(note),
      m_showsAll(showsAll)
{
}

BOOL QVxTypedNotePrecisionDlg::OnInitDialog()
{
    const BOOL result = QVxNotePrecisionDlg::OnInitDialog();
    CheckDlgButton(int(m_switches.partTolerance), GetData().Get(m_switches.useTolerance, GetNoteType()));
    CheckDlgButton(int(m_switches.showAll), m_showsAll);
    return result;
}

bool QVxTypedNotePrecisionDlg::IsToleranceFixed(const Row& row) const
{
    return GetData().Get(m_switches.useTolerance, GetNoteType()) && !ZExNoteSettings::IsFreeOfPart(row.value);
}

BOOL QVxTypedNotePrecisionDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam);
    if (HIWORD(wParam) != BN_CLICKED || (id != m_switches.partTolerance && id != m_switches.showAll))
        return QVxNotePrecisionDlg::OnCommand(wParam, lParam);
    CommitEdits();
    id == m_switches.showAll ? OnShowAllParameters() : OnUsePartTolerance();
    return TRUE;
}

void QVxTypedNotePrecisionDlg::OnUsePartTolerance()
{
    GetData().Set(m_switches.useTolerance, GetNoteType(), IsDlgButtonChecked(int(m_switches.partTolerance)) != 0);
    EnableControls();
}

void QVxTypedNotePrecisionDlg::OnShowAllParameters()
{
    m_showsAll = IsDlgButtonChecked(int(m_switches.showAll)) != 0;
    Arrange();
    RefreshEdits();
}

// --- Holes -----------------------------------------------------------------------------------------------------------

QVxHolePrecisionAndTolerancesDlg::QVxHolePrecisionAndTolerancesDlg(const TQuRef<ZExHoleNoteState>& note,
                                                                   QVxDimStylesData& data, ZOxSceneDoc* document,
                                                                   CCmdTarget* notifyTarget,
                                                                   ZExDimStyle::eHoleType type, CWnd* parent)
    : QVxTypedNotePrecisionDlg(kHoleLayout, kHoleSwitches, note, data, document, notifyTarget, parent, s_bIsExpanded,
                               s_bShowAllParameters),
      m_type(type)
{
}

bool QVxHolePrecisionAndTolerancesDlg::HasValue(Value value) const
{
    const ZExDimStyle::HoleForm form = ZExDimStyle::GetHoleForm(m_type);
    switch (value) {
    case Value::HoleDepth:
        return form.isBlind;
    case Value::HoleCBore:
    case Value::HoleCBoreDepth:
        return HasCounterbore(form.head);
    case Value::HoleCSink:
    case Value::HoleCSinkAngle:
    case Value::HoleCSinkDepth:
        return form.head == ZExDimStyle::Countersink;
    case Value::HoleThreadDepth:
        return form.hasThreadDepth;
    case Value::HoleTapDrillDia:
        return form.showsTapDrill;
    default:
        return true;
    }
}

bool QVxHolePrecisionAndTolerancesDlg::Is3DA() const
{
    const auto* document =
        GetDocument() ? TQu::InterfaceSet(GetDocument()->GetTQuDb()).Find<QOxDocument>(JAxGuidForQOxDocument) : nullptr;
    return document && (document->GetDocumentType() == QOxDocument::PartDocument ||
                        document->GetDocumentType() == QOxDocument::AssemblyDocument);
}

TQuRef<ZEx3daHoleNoteState> QVxHolePrecisionAndTolerancesDlg::GetUnitsOfPart() const
{
    return GetData().GetHoleUsePartUnits(m_type) && Is3DA() ? TQuRefCast<ZEx3daHoleNoteState>(GetNote()) : nullptr;
}

KYxUnitPtr QVxHolePrecisionAndTolerancesDlg::GetLinearUnits() const
{
    const TQuRef<ZEx3daHoleNoteState> own = GetUnitsOfPart();
    return own ? ZExUnitUtil::GetTransientDefaultLengthUnit(own->GetOwnLengthUnit())
               : QVxTypedNotePrecisionDlg::GetLinearUnits();
}

KYxUnitPtr QVxHolePrecisionAndTolerancesDlg::GetAngularUnits() const
{
    const TQuRef<ZEx3daHoleNoteState> own = GetUnitsOfPart();
    if (!own)
        return QVxTypedNotePrecisionDlg::GetAngularUnits();
    const bool isRadians = own->GetOwnAngleUnit() == ZEx3daHoleNoteState::Radians;
    return KYxUnitPtr(new KYxUnitComplex(isRadians ? KYxUnitSimple::Radian : KYxUnitSimple::Degree));
}

// --- Slots -----------------------------------------------------------------------------------------------------------

QVxSlotPrecisionAndTolerancesDlg::QVxSlotPrecisionAndTolerancesDlg(const TQuRef<ZExHoleNoteState>& note,
                                                                   QVxDimStylesData& data, ZOxSceneDoc* document,
                                                                   CCmdTarget* notifyTarget,
                                                                   ZExDimStyle::eSlotType type, CWnd* parent)
    : QVxTypedNotePrecisionDlg(kSlotLayout, kSlotSwitches, note, data, document, notifyTarget, parent, s_bIsExpanded,
                               s_bShowAllParameters),
      m_type(type)
{
}

bool QVxSlotPrecisionAndTolerancesDlg::HasValue(Value value) const
{
    const ZExDimStyle::SlotForm form = ZExDimStyle::GetSlotForm(m_type);
    switch (value) {
    case Value::SlotWidth:
    case Value::SlotLength:
        return true;
    case Value::SlotDepth:
        return form.isBlind;
    case Value::SlotCBoreWidth:
    case Value::SlotCBoreLength:
    case Value::SlotCBoreDepth:
        return HasCounterbore(form.head);
    default:
        return form.head == ZExDimStyle::Countersink;
    }
}
