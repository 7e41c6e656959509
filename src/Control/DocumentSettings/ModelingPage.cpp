/*
 * Runs the modeling page of a document's settings, for parts and assemblies alike. The constructor
 * copies the settings into m_data and ties each control to a member, so an edit lands in m_data
 * and then reaches OnFieldChanged, which marks the page as modified or asks the user first.
 * OnInitDialog hides what the kind of document has no use for and closes the gaps. The document
 * itself isn't written here: OnApply hands requests to the property sheet, made from a copy of
 * m_data and from the flat pattern check box.
 */
#include "Control/DocumentSettings/ModelingPage.h"

#include "Control/DocumentSettings/MakeComponentsOptionDlg.h"
#include "Control/DocumentSettings/Modeling/Resources.h"
#include "Control/DocumentSettings/UCSSettingsDlg.h"
#include "JAx/Edition.h"
#include "MFC/App.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/SheetMetal/Part.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/Component.h"
#include "ky/Family/FamilyMember.h"
#include "tqu/RepDocument.h"

namespace {
// In radians, the largest snap angle: pi / 2 is 90 degrees.
constexpr double kRightAngle = std::numbers::pi / 2;

// May return null, when nobody has registered the interface, so callers test the result before
// use.
const QOxFlatPatternUtil* GetFlatPatternUtil()
{
    return TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
}

// Its flat pattern comes from a table, or is that of the whole family.
bool IsOfFamily(const ZOxSceneDoc& document)
{
    // A document may have no representation at all, hence the null test before the other
    // questions. A primary one counts only if its document has a factory.
    const YAZxRep* const representation = document.GetYAZxRep();
    return KYxFamilyMember::Of(document.GetTQuDb()) ||
           (representation && (representation->IsMemberRep() || representation->IsLODFactoryRep() ||
                               (representation->IsPrimary() && representation->Document()->GetFactory())));
}
} // namespace

BEGIN_MESSAGE_MAP(QVxModelingPage, ZOxExtendPropPage)
ON_BN_CLICKED(IDC_UCS_SETTINGS, OnUCSSettings)
ON_BN_CLICKED(IDC_MAKE_COMPONENTS, OnMakeComponents)
END_MESSAGE_MAP()

QVxModelingPage::QVxModelingPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : QVxDialogWithFields(IDD_DOC_MODELING_PAGE), m_document(document), m_sheet(sheet), m_data(document),
      m_isPart(TQu::InterfaceSet(document->GetTQuDb()).Find<QOxPart>(JAxGuidForQOxPart) != nullptr),
      m_wasAdaptive(m_data.options.isAdaptive), m_holeDiameter(m_data.options.holeDiameter),
      m_snapDistance(KYxUnitManager::Of(document->GetTQuDb()), QVxRealEditCtrlBase::Length, MSG_SNAP_DISTANCE_WRONG),
      m_snapAngle(KYxUnitManager::Of(document->GetTQuDb()), QVxRealEditCtrlBase::Angle, MSG_SNAP_ANGLE_WRONG),
      m_viewWidth(KYxUnitManager::Of(document->GetTQuDb()), QVxRealEditCtrlBase::Length, MSG_VIEW_EXTENT_WRONG),
      m_viewHeight(KYxUnitManager::Of(document->GetTQuDb()), QVxRealEditCtrlBase::Length, MSG_VIEW_EXTENT_WRONG),
      m_solidName(document), m_surfaceName(document)
{
    // A reference into m_data, not a copy: the fields tied to it below keep writing there after
    // the constructor has returned.
    KYxModelingOptions& options = m_data.options;
    fields.Check(IDC_ADAPTIVE, options.isAdaptive);
    fields.Check(IDC_COMPACT_HISTORY, options.isHistoryCompact);
    fields.Check(IDC_FEATURE_VALIDATION, options.validatesFeatures);
    fields.Check(IDC_SECTIONABLE, options.isSectionable);
    fields.Check(IDC_CONSTRAINT_STATUS, options.showsConstraintStatus);
    fields.Check(IDC_CHECK_MODEL, options.checksModel);
    fields.Check(IDC_UPDATE_HOLES, m_data.updatesLegacyHoles);
    fields.Check(IDC_FLAT_PATTERN, m_isUpdateDeferred);

    // The lower limit of 0 is shared by all four; only the angle gets an upper limit as well.
    for (Edit* const edit : {&m_snapDistance, &m_snapAngle, &m_viewWidth, &m_viewHeight})
        edit->SetLowerRange(0, false);
    m_snapAngle.SetUpperRange(kRightAngle, true);
    AddValue(IDC_SNAP_DISTANCE, m_snapDistance, m_data.snapDistance);
    AddValue(IDC_SNAP_ANGLE, m_snapAngle, m_data.snapAngle);
    AddValue(IDC_EXTENT_WIDTH, m_viewWidth, options.viewWidth);
    AddValue(IDC_EXTENT_HEIGHT, m_viewHeight, options.viewHeight);
    AddName(IDC_SOLID_NAME, m_solidName, options.solidName);
    AddName(IDC_SURFACE_NAME, m_surfaceName, options.surfaceName);
    // The stored number is the place in this list, counted from 0, so the order of the messages
    // must not change: 0 is the minor diameter, 2 the pitch diameter.
    fields.List(IDC_HOLES_DIAMETER, options.holeDiameter,
                {MSG_HOLE_MINOR_DIAMETER, MSG_HOLE_MAJOR_DIAMETER, MSG_HOLE_PITCH_DIAMETER, MSG_HOLE_DRILL_DIAMETER});
    fields.List(IDC_SURFACE_COMPLEXITY, options.surfaceComplexity,
                {MSG_SURFACES_ANALYTIC, MSG_SURFACES_SIMPLE, MSG_SURFACES_ALL});
    fields.Choice(options.contact, {{IDC_CONTACT_ALL, KYxModelingOptions::AllContact},
                                    {IDC_CONTACT_SET, KYxModelingOptions::ContactSet},
                                    {IDC_CONTACT_OFF, KYxModelingOptions::NoContact}});

    // The conditions are passed as functions, as their answers can change while the page is open.
    // Some controls, such as IDC_ADAPTIVE, stand in several of these lists.
    fields.EnableWhile([this] { return KAxDocUtil::CanChangeSettings(*m_document); },
                       {IDC_SNAP_DISTANCE, IDC_SNAP_ANGLE, IDC_ADAPTIVE, IDC_COMPACT_HISTORY, IDC_FEATURE_VALIDATION,
                        IDC_HOLES_DIAMETER, IDC_UPDATE_HOLES, IDC_SECTIONABLE, IDC_CHECK_MODEL, IDC_SOLID_NAME,
                        IDC_SURFACE_NAME, IDC_SURFACE_COMPLEXITY, IDC_EXTENT_WIDTH, IDC_EXTENT_HEIGHT,
                        IDC_CONSTRAINT_STATUS, IDC_CONTACT_ALL, IDC_CONTACT_SET, IDC_CONTACT_OFF, IDC_FLAT_PATTERN});
    // Adaptivity can be given up on this page but not turned on: a document that wasn't adaptive
    // when the page was made has the box disabled.
    fields.EnableWhile([this] { return m_wasAdaptive; }, {IDC_ADAPTIVE});
    fields.EnableWhile(
        [this] { return ZOxDocUtil::IsCommandEnabledInLWMode(m_document); },
        {IDC_CONSTRAINT_STATUS, IDC_CONTACT_ALL, IDC_CONTACT_SET, IDC_CONTACT_OFF, IDC_SURFACE_COMPLEXITY});
    // Depends on the contact choice on this same page, through the reference to the options.
    fields.EnableWhile([&options] { return options.contact != KYxModelingOptions::NoContact; },
                       {IDC_SURFACE_COMPLEXITY});
    fields.EnableWhile([] { return GetFlatPatternUtil() != nullptr; }, {IDC_FLAT_PATTERN});
    fields.EnableWhile([this] { return KAxDocUtil::CanChangeSettings(*m_document); },
                       {IDC_UCS_SETTINGS, IDC_MAKE_COMPONENTS});
    // Without the utility the flag stays false, and the rule above keeps its check box disabled.
    if (const QOxFlatPatternUtil* const flatPatterns = GetFlatPatternUtil())
        m_isUpdateDeferred = flatPatterns->IsUpdateDeferred(document->GetTQuDb());
}

// --- What the controls hold ------------------------------------------------------------------------------------------

void QVxModelingPage::AddValue(UINT id, Edit& edit, std::wstring& setting)
{
    // A setting may be empty, so an empty box has to be accepted.
    edit.SetAllowEmptyValue(true);
    // The functions outlive this call. They hold references to edit and setting, which must
    // therefore be members of the page, while id is copied because the parameter is gone by then.
    // GetSetting returns the original text if the user changed nothing, so untouched expressions
    // aren't rewritten.
    fields.Add(
        id, [&] { edit.Show(setting); }, [&] { setting = edit.GetSetting(); },
        [id, &edit](CDataExchange* exchange) { DDX_RealEditCtrl(exchange, int(id), edit, {}, {}); });
}

void QVxModelingPage::AddName(UINT id, QVxNameStringEditCtrl& edit, std::wstring& name)
{
    fields.Add(
        id, [&] { edit.SetWindowText(name); },
        [&] {
            CString text;
            edit.GetWindowText(text);
            name = text;
        },
        [id, &edit, &name](CDataExchange* exchange) {
            DDX_Control(exchange, int(id), edit);
            // Names are checked only on the way from the controls to the data. The test looks at
            // name, not at the control, so it judges what the reading function above last stored.
            if (!exchange->m_bSaveAndValidate || edit.IsNameStringValid(name))
                return;
            // Must come before Fail, which uses it to put the focus back on this box. Fail throws,
            // so nothing after it runs.
            exchange->PrepareEditCtrl(int(id));
            AfxMessageBox(JAxUtil::LoadJAxMessageN(MSG_BODY_NAME_WRONG, name));
            exchange->Fail();
        });
}

// The member already holds the new value when this is called. The two special cases call Modified
// themselves, so that a choice the user takes back doesn't mark the page.
void QVxModelingPage::OnFieldChanged(UINT id)
{
    if (id == IDC_HOLES_DIAMETER)
        OnChangeHoleDiameterOption();
    else if (id == IDC_UPDATE_HOLES)
        OnCheckUpdateLegacyHoles();
    else
        Modified();
}

void QVxModelingPage::OnChangeHoleDiameterOption()
{
    int32_t& chosen = m_data.options.holeDiameter;
    // Anything but the first entry, the minor diameter, needs consent. Going from 0 to 2 and
    // cancelling puts 0 back into both the data and the list. CB_SETCURSEL sends no change
    // notification, so this isn't entered again.
    if (chosen > 0 && ZOxPrompter::PromptEx(L"ll_QV_TAPPED_HOLE_NO_MINOR", this) == IDCANCEL) {
        chosen = m_holeDiameter;
        SendDlgItemMessage(IDC_HOLES_DIAMETER, CB_SETCURSEL, WPARAM(chosen));
        return;
    }
    m_holeDiameter = chosen;
    Modified();
}

void QVxModelingPage::OnCheckUpdateLegacyHoles()
{
    // Only ticking the box asks; clearing it goes straight to Modified. On cancel the flag and the
    // box are both reset, since CheckDlgButton alone wouldn't change the data.
    if (m_data.updatesLegacyHoles && ZOxPrompter::PromptEx(L"ll_QV_TAPPED_LEGACY_HOLE_UPDATE", this) == IDCANCEL) {
        m_data.updatesLegacyHoles = false;
        CheckDlgButton(IDC_UPDATE_HOLES, FALSE);
        return;
    }
    Modified();
}

void QVxModelingPage::OnUCSSettings()
{
    if (QVxUCSSettingsDlg(m_data.options.newSystems, this).DoModal() == IDOK)
        Modified();
}

void QVxModelingPage::OnMakeComponents()
{
    if (QVxMakeComponentsOptionDlg(m_document, m_data.options.makeComponents, this).DoModal() == IDOK)
        Modified();
}

// --- What the document has -------------------------------------------------------------------------------------------

BOOL QVxModelingPage::OnInitDialog()
{
    // Comes first, because the controls must exist before they can be hidden or moved.
    const BOOL result = QVxDialogWithFields::OnInitDialog();
    if (m_isPart) {
        HideControls({IDC_CONTACT_GROUP, IDC_CONTACT_ALL, IDC_CONTACT_SET, IDC_CONTACT_OFF,
                      IDC_SURFACE_COMPLEXITY_LABEL, IDC_SURFACE_COMPLEXITY, IDC_CONSTRAINT_STATUS});
        // The deferral box is for sheet metal parts with a flat pattern of their own. OnApply
        // repeats this condition, so the two must stay in step.
        if (!m_document->IsSheetMetal() || IsOfFamily(*m_document))
            HideControls({IDC_FLAT_PATTERN, IDC_FLAT_PATTERN_LABEL});
        const bool hasAssemblies = JAxUtil::AssemblyFunctionalityIsAvailable();
        if (!hasAssemblies)
            HideControls({IDC_ADAPTIVE, IDC_SECTIONABLE, IDC_MAKE_COMPONENTS_GROUP, IDC_MAKE_COMPONENTS_LABEL,
                          IDC_MAKE_COMPONENTS});
        OnInitDialogPosition(hasAssemblies ? Layout::Part : Layout::PartAlone);
    } else {
        HideControls({IDC_SECTIONABLE, IDC_COMPACT_HISTORY, IDC_CHECK_MODEL, IDC_FLAT_PATTERN, IDC_FLAT_PATTERN_LABEL,
                      IDC_BODY_NAMES_GROUP, IDC_SOLID_NAME_LABEL, IDC_SOLID_NAME, IDC_SURFACE_NAME_LABEL,
                      IDC_SURFACE_NAME, IDC_MAKE_COMPONENTS_GROUP, IDC_MAKE_COMPONENTS_LABEL, IDC_MAKE_COMPONENTS});
        OnInitDialogPosition(Layout::Assembly);
    }
    // For parts and assemblies alike, the update is offered only if the component carries the
    // legacy hole attribute.
    const TQuRef<KYxComponent> component = KYxComponent::Of(m_document->GetTQuDb());
    if (!component || !TQu::FindAttribute<KYxLegacyTappedHoleAttribute>(*component))
        HideControls({IDC_UPDATE_HOLES});
    ZOxUIUtil::InitDialog(this);
    return result;
}

void QVxModelingPage::HideControls(std::initializer_list<int> ids)
{
    // Each id must belong to a control of the page's template.
    for (const int id : ids)
        GetDlgItem(id)->ShowWindow(SW_HIDE);
}

void QVxModelingPage::OnInitDialogPosition(Layout layout)
{
    const auto getRect = [this](int id) {
        CRect rect;
        GetDlgItem(id)->GetWindowRect(&rect);
        return rect;
    };
    // All distances are measured before anything moves, as a moved control would falsify them.
    // With tops at 40 and 58, adaptiveRow is 18; if up starts at 20, PartAlone raises the lower
    // groups by 38.
    const int adaptiveRow = getRect(IDC_COMPACT_HISTORY).top - getRect(IDC_ADAPTIVE).top;
    const int historyRow = getRect(IDC_FEATURE_VALIDATION).top - getRect(IDC_COMPACT_HISTORY).top;
    int up = getRect(IDC_SECTIONABLE).bottom - getRect(IDC_FEATURE_VALIDATION_HINT).bottom;
    if (layout == Layout::PartAlone) {
        for (const int id : {IDC_COMPACT_HISTORY, IDC_FEATURE_VALIDATION, IDC_FEATURE_VALIDATION_HINT})
            MoveWindowDelta(id, adaptiveRow);
        up += adaptiveRow;
    } else if (layout == Layout::Assembly) {
        for (const int id : {IDC_FEATURE_VALIDATION, IDC_FEATURE_VALIDATION_HINT, IDC_CONSTRAINT_STATUS})
            MoveWindowDelta(id, historyRow);
        up += historyRow;
    }
    // Fixed before the loop, which moves the snap group too. Everything at or below this height
    // goes up by the same amount, so the groups keep their spacing.
    const int top = getRect(IDC_SNAP_GROUP).top;
    for (HWND each = ::GetWindow(m_hWnd, GW_CHILD); each; each = ::GetWindow(each, GW_HWNDNEXT))
        if (const int id = ::GetDlgCtrlID(each); getRect(id).top >= top)
            MoveWindowDelta(id, up);
}

void QVxModelingPage::MoveWindowDelta(int id, int up)
{
    CRect rect;
    GetDlgItem(id)->GetWindowRect(&rect);
    // GetWindowRect gives screen coordinates, but MoveWindow wants those of the parent. A positive
    // up lowers y, hence the minus sign.
    ScreenToClient(&rect);
    rect.OffsetRect(0, -up);
    GetDlgItem(id)->MoveWindow(rect);
}

BOOL QVxModelingPage::OnApply()
{
    QVxModelingPageData data = m_data;
    // True only if the document was adaptive when the page was made and the box is now cleared;
    // one that never was adaptive isn't locked.
    data.isAdaptiveLocked = m_wasAdaptive && !m_data.options.isAdaptive;
    m_sheet->AddRequest(MakeCounted<QVxModelingPageReq>(std::move(data)));
    const QOxFlatPatternUtil* const flatPatterns = GetFlatPatternUtil();
    // The deferral isn't part of m_data and goes as a request of its own, which is left out if the
    // utility returns none.
    if (flatPatterns && m_document->IsSheetMetal() && !IsOfFamily(*m_document))
        if (const SmartPtr<ZOxChangeRequest> request = flatPatterns->NewDeferUpdateRequest(m_isUpdateDeferred))
            m_sheet->AddRequest(request);
    return QVxDialogWithFields::OnApply();
}
