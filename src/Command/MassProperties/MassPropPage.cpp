/*
 * Runs the dialog that measures mass properties, shows them and lets the user try other values.
 * Requests go out through LoadMassProps and their results gather in m_state; CreateOutputMassProps
 * makes an adjusted copy, the formatter turns that into text, and UpdateData writes it to the
 * fields. m_state itself stays free of the adjustments for welds and quantities, so these can be
 * switched without measuring again. The Update button doubles as state: while it is enabled, what
 * is shown counts as out of date.
 */
#include "Command/MassProperties/MassPropPage.h"

#include "Command/MassProperties/Resources.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "KU/MaterialStyle.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Controls/Edit.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/ReportPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Material/MaterialUIMgr.h"
#include "ZOUI/UIUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Part/Part.h"

IMPLEMENT_DYNAMIC(QVxMassPropPage, ZOxExtendPropPage)

BEGIN_MESSAGE_MAP(QVxMassPropPage, ZOxExtendPropPage)
ON_WM_PAINT()
ON_CBN_SELCHANGE(IDC_MASS_MATERIAL, MaterialChanged)
ON_CBN_SELCHANGE(IDC_MASS_ACCURACY, AccuracyChanged)
ON_EN_CHANGE(IDC_MASS_MASS, MassChanged)
ON_EN_CHANGE(IDC_MASS_VOLUME, VolumeChanged)
ON_BN_CLICKED(IDC_MASS_PRINCIPAL_INERTIA, DisplayPrincipalInertia)
ON_BN_CLICKED(IDC_MASS_XYZ_INERTIA, DisplayXYZInertia)
ON_BN_CLICKED(IDC_MASS_GLOBAL_INERTIA, DisplayGlobalCoordInertia)
ON_BN_CLICKED(IDC_MASS_COPY, WriteToClipboard)
ON_BN_CLICKED(IDC_MASS_UPDATE, UpdateMassProps)
ON_BN_CLICKED(IDC_MASS_COSMETIC_WELDS, UseCosmeticWeldsChanged)
ON_BN_CLICKED(IDC_MASS_QUANTITY_OVERRIDES, UseQTYOverridesChanged)
ON_CBN_CLOSEUP(IDC_MASS_SOLIDS, SolidChanged)
ON_MESSAGE(PSM_QUERYSIBLINGS, OnQuerySiblings)
END_MESSAGE_MAP()

using State = VYxMassPropState;
using Requestor = VYxMassPropRequestor;

namespace {
// Below this no density is derived from mass and volume, which keeps the division away from zero.
constexpr double kSmallestVolume = 1e-8;
// Densities closer together than this count as equal, so rounding alone doesn't make a result
// stale.
constexpr double kSameDensity = 1e-8;
constexpr int kPanelTop = 211;

bool HasNoDocument(const TQuRef<KYxComponentInstance>& component)
{
    return bool(KYxPlaceholderComponent::Of(component));
}

QOxMassProp* MassPropOf(const ZOxSceneDoc* document)
{
    // Null for a missing document as well as for one without the interface, so callers need a
    // single test.
    return document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxMassProp>(JAxGuidForQOxMassProp) : nullptr;
}
} // namespace

QVxMassPropPage::QVxMassPropPage(ZOxSceneDoc* document, bool isMaterialEditable, bool areOverridesAllowed)
    : ZOxExtendPropPage(IDD_MASS_PROPERTIES), m_document(document), m_isMaterialEditable(isMaterialEditable),
      m_areOverridesAllowed(areOverridesAllowed), m_panelTop(kPanelTop)
{
}

ZOxSceneDoc* QVxMassPropPage::GetDoc() const
{
    const TQuRef<KYxComponentInstance> component = GetCompDef();
    // Without a component the page is about its own document.
    if (!component)
        return m_document;
    // A placeholder has no document of its own, so the one of its owner is taken.
    return HasNoDocument(component) ? KAxDocUtil::DocumentOf(component->GetOwner())
                                    : KAxDocUtil::DocumentOf(component->GetComponent());
}

bool QVxMassPropPage::IsAssemblyComp() const
{
    const ZOxSceneDoc* document = GetDoc();
    // The placeholder is ruled out explicitly, because GetDoc gives its owner's document, which
    // may well be an assembly.
    return document && !HasNoDocument(GetCompDef()) &&
           TQu::InterfaceSet(document->GetTQuDb()).Find(JAxGuidForQOxAssembly);
}

// --- The controls ----------------------------------------------------------------------------------------------------

BOOL QVxMassPropPage::OnInitDialog()
{
    // Comes first, as the boxes filled below are attached to their windows by the DDX_Control
    // calls in DoDataExchange.
    ZOxExtendPropPage::OnInitDialog();
    InitMaterial();
    InitSolids();
    // Asked only after InitMaterial has filled the box, since an empty box stays disabled.
    m_materialBox.EnableWindow(m_isMaterialEditable && m_materialBox.GetCount() > 0);
    for (const int id : {IDC_MASS_MASS, IDC_MASS_VOLUME})
        SendDlgItemMessage(id, EM_SETREADONLY, !m_areOverridesAllowed);
    // The order matters: GetCurAccuracy takes the index plus one as the level, so the second entry
    // is level 2.
    for (const uint32_t id :
         {MSG_MASS_LOW_ACCURACY, MSG_MASS_MEDIUM_ACCURACY, MSG_MASS_HIGH_ACCURACY, MSG_MASS_VERY_HIGH_ACCURACY})
        m_accuracyBox.AddString(JAxUtil::LoadJAxMessage(id));
    m_accuracyBox.SetCurSel(0);
    if (!MeasuresSolids() || IsAssemblyComp() || HasNoDocument(GetCompDef()))
        ResizeDlg();

    // The panels must exist before InitDialogControls, which writes the inertia values into them.
    m_principalPanel.Create(IDD_PRINCIPAL_INERTIA, this);
    m_xyzPanel.Create(IDD_XYZ_INERTIA, this);
    m_globalPanel.Create(IDD_GLOBAL_INERTIA, this);
    const CString convention = JAxUtil::LoadJAxMessage(
        ZOxReportPreferences().GetPosIntConvention() ? MSG_MASS_POSITIVE_CONVENTION : MSG_MASS_NEGATIVE_CONVENTION);
    m_xyzPanel.SetDlgItemText(IDC_XYZ_CONVENTION, convention);
    m_globalPanel.SetDlgItemText(IDC_GLOBAL_CONVENTION, convention);
    DisplayPrincipalInertia();
    InitDialogControls();
    ZOxUIUtil::InitDialog(this);
    // FALSE tells MFC to leave the focus where it was put instead of giving it to the first
    // control.
    return FALSE;
}

void QVxMassPropPage::InitMaterial()
{
    ZOxSceneDoc* const document = GetDoc();
    const QOxMassProp* const massProp = MassPropOf(document);
    // Assemblies and parts of several materials have no single material to offer, so the box stays
    // empty. A placeholder is exempt from the second test, because massProp is that of its owner's
    // document.
    if (!document || IsAssemblyComp() || (massProp && massProp->HasSeveralMaterials() && !HasNoDocument(GetCompDef())))
        return;
    std::vector<std::wstring> names;
    ZOxMaterialUIMgr::Get().GetSelectedTavrineLibNames(names, ZOxMaterialUIMgr::Material, *document);
    for (const std::wstring& name : names)
        m_materialBox.AddString(name);

    const TQuRef<ZOxMaterialStyle> material = GetStoredMaterial();
    m_density = material ? material->GetDensity() : ZOxMaterialData::kDefaultDensity;
    // A name that isn't in the list gives -1, and selecting -1 leaves the box without a selection.
    if (material)
        m_materialBox.SetCurSel(m_materialBox.FindStringExact(-1, material->GetStyleName()));
    m_materialBox.SetFocus();
}

void QVxMassPropPage::InitSolids()
{
    const ZOxSceneDoc* const document = GetDoc();
    if (!document)
        return;
    m_selection = {kWholePart};
    QVxCheckComboBox::s_separator = JAxUtil::LoadJAxMessage(MSG_MASS_SEPARATOR);
    // Entries start out checked. Their ids are kept in the order of the box, because SolidChanged
    // goes from the index of an entry to its id.
    const auto add = [&](const CString& name, uint32_t solid) {
        m_solidsBox.SetCheck(m_solidsBox.AddString(name), true);
        m_entryIds.push_back(solid);
    };
    const CString whole = JAxUtil::LoadJAxMessage(MSG_MASS_WHOLE_PART);
    add(whole, kWholePart);
    m_solidsBox.SetWindowText(whole);
    if (m_solidsTip.Create(this))
        for (CWnd* window : {static_cast<CWnd*>(&m_solidsBox), m_solidsBox.GetTopWindow()}) // the field lies over it
            m_solidsTip.AddTool(window, whole);
    // Stays disabled through the early returns below, until there is a real choice.
    m_solidsBox.EnableWindow(FALSE);

    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part || !MeasuresSolids() || HasNoDocument(GetCompDef()))
        return;
    std::vector<std::pair<CString, uint32_t>> solids;
    for (const TQuRef<KYxBody>& body : part->GetBodies())
        if (const VYxBODY geometry = body->GetGeometry(); geometry && vyx::is_SolidBody(geometry))
            solids.emplace_back(body->GetName(), body->GetNodeId());
    // A single solid is no different from the whole part, so there would be nothing to choose.
    if (solids.size() < 2)
        return;
    // Pairs sort by name first and then by id, which gives solids of the same name a fixed order.
    std::ranges::sort(solids);
    for (const auto& [name, id] : solids)
        add(name, id);
    m_solidsBox.EnableWindow(TRUE);
}

void QVxMassPropPage::InitDialogControls()
{
    const TQuRef<KYxComponentInstance> component = GetCompDef();
    const bool isVirtual = KYxPlaceholderComponent::IsVirtual(component),
               isWelds = KYxPlaceholderComponent::IsWelds(component), isAssembly = IsAssemblyComp();
    GetDlgItem(IDC_MASS_QUANTITY_OVERRIDES)->ShowWindow(isAssembly ? SW_SHOW : SW_HIDE);
    GetDlgItem(IDC_MASS_COSMETIC_WELDS)->ShowWindow(isAssembly || isWelds ? SW_SHOW : SW_HIDE);

    const QOxMassProp* const massProp = MassPropOf(GetDoc());
    // Goes before any loading, as m_lacksFiles is handed in here and MakeRequestor reads it later
    // to choose the method.
    m_canCalculate = !massProp || massProp->CanMassPropsBeCalculated(m_lacksFiles);
    bool isCurrent = false;
    Requestor requestor;
    // Except for a welds component, cosmetic welds are left out of the question, so that their
    // absence alone doesn't make the other values count as unavailable.
    if (!isWelds)
        requestor.properties = Requestor::kAllProperties & ~State::CosmeticWelds;
    // No properties are requested here, so nothing is computed and the fields are filled from
    // m_state as it is.
    if (!m_canCalculate && !isVirtual)
        LoadMassProps(GetCurAccuracy(), 0, Requestor::Everything, false);
    else if (IsMassPropAvailable(requestor)) {
        // Only a virtual component is asked about by itself; an empty reference stands for the
        // whole document.
        isCurrent =
            isWelds || !massProp || massProp->IsUpToDate(isVirtual ? component : TQuRef<KYxComponentInstance>());
        LoadMassProps(GetCurAccuracy(), Requestor::kAllProperties, Requestor::Everything, true);
    } else
        LoadMassProps(GetCurAccuracy(), GetMassVolumeOverrides(), Requestor::Everything, true);
    // Set after loading, which switches the button itself. It stays available when nothing valid
    // came back, even if the document claims to be current.
    GetDlgItem(IDC_MASS_UPDATE)->EnableWindow(!isCurrent || !m_state.valid);
}

void QVxMassPropPage::DoDataExchange(CDataExchange* exchange)
{
    // Set while values go to the controls, so that OnCommand can swallow the change messages this
    // causes. A flag that is already set survives a nested exchange.
    const JAxScopedFlag showing(m_isShowing, m_isShowing || !exchange->m_bSaveAndValidate);
    ZOxExtendPropPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_MASS_MATERIAL, m_materialBox);
    DDX_Control(exchange, IDC_MASS_ACCURACY, m_accuracyBox);
    DDX_Control(exchange, IDC_MASS_SOLIDS, m_solidsBox);
    const auto text = [&](int id, CString& value, bool isKnown) {
        // Text the user has typed but not yet computed isn't overwritten by a refresh.
        if (!exchange->m_bSaveAndValidate && HasUncomputedText(id))
            return;
        // An unknown value is shown as a message, and on the way back such a field isn't read, so
        // the message can't end up in the formatter as a value.
        if (isKnown)
            DDX_Text(exchange, id, value);
        else if (!exchange->m_bSaveAndValidate)
            SetDlgItemText(id, JAxUtil::LoadJAxMessage(MSG_MASS_NO_VALUE));
        if (!exchange->m_bSaveAndValidate)
            NoteWritten(id);
    };
    text(IDC_MASS_DENSITY, m_formatter.density, m_density > 0);
    // A mass that is being edited is exchanged even if none has been computed; the same goes for
    // the volume below.
    text(IDC_MASS_MASS, m_formatter.mass, m_state.Has(State::Mass) || m_massTrial.isEdited);
    text(IDC_MASS_AREA, m_formatter.area, m_state.Has(State::Area));
    text(IDC_MASS_VOLUME, m_formatter.volume, m_state.Has(State::Volume) || m_volumeTrial.isEdited);
    text(IDC_MASS_CENTER_X, m_formatter.center[0], m_state.Has(State::Center));
    text(IDC_MASS_CENTER_Y, m_formatter.center[1], m_state.Has(State::Center));
    text(IDC_MASS_CENTER_Z, m_formatter.center[2], m_state.Has(State::Center));
    if (!exchange->m_bSaveAndValidate) {
        const JAxResult unweighed = kyx::TellUnweighed(m_state);
        SetDlgItemText(IDC_MASS_UNWEIGHED, unweighed.IsError() ? unweighed.GetString() : std::wstring());
        GetDlgItem(IDC_MASS_UNWEIGHED)->ShowWindow(unweighed.IsError() ? SW_SHOW : SW_HIDE);
    }
    DDX_Check(exchange, IDC_MASS_COSMETIC_WELDS, m_includesCosmeticWelds);
    DDX_Check(exchange, IDC_MASS_QUANTITY_OVERRIDES, m_usesQuantityOverrides);
}

// What the page writes into its own fields is no edit.
BOOL QVxMassPropPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // The high word of wParam holds the notification code. Returning TRUE reports the message as
    // handled, so MassChanged and VolumeChanged don't run.
    return (m_isShowing && HIWORD(wParam) == EN_CHANGE) || ZOxExtendPropPage::OnCommand(wParam, lParam);
}

BOOL QVxMassPropPage::PreTranslateMessage(MSG* message)
{
    // The tip has no window if InitSolids left early for want of a document.
    if (m_solidsTip.m_hWnd)
        m_solidsTip.RelayEvent(message);
    return ZOxExtendPropPage::PreTranslateMessage(message);
}

BOOL QVxMassPropPage::OnSetActive()
{
    if (!ZOxExtendPropPage::OnSetActive())
        return FALSE;
    // Nothing is measured when the page comes to the front; the output is only made anew from
    // m_state.
    State output;
    CreateOutputMassProps(output);
    GetDlgItem(IDC_MASS_QUANTITY_OVERRIDES)->EnableWindow(m_state.Has(State::QuantityOverrides));
    CreateOutputStrings(output);
    SetTensorValues();
    UpdateData(FALSE);
    return TRUE;
}

// --- Computing -------------------------------------------------------------------------------------------------------

int QVxMassPropPage::GetCurAccuracy() const
{
    // Levels start at 1 and entries at 0. Without a selection the index is -1 and the level 0,
    // which LoadMassProps raises to 1.
    return m_accuracyBox.GetCurSel() + 1;
}

void QVxMassPropPage::SetCurAccuracy(int level)
{
    // The reverse of GetCurAccuracy: level 3 selects entry 2.
    m_accuracyBox.SetCurSel(level - 1);
}

VYxMassPropRequestor QVxMassPropPage::MakeRequestor(int accuracyLevel, uint16_t properties,
                                                    Requestor::EMethod method) const
{
    Requestor requestor;
    requestor.volumeAccuracy = requestor.areaAccuracy = Requestor::GetReqAccuracy(accuracyLevel);
    requestor.trialDensity = m_trialDensity;
    requestor.trialMass = m_massTrial.value;
    requestor.trialVolume = m_volumeTrial.value;
    // When files are lacking, the method the caller asked for gives way to using what is loaded.
    requestor.method = m_lacksFiles ? Requestor::WhatIsLoaded : method;
    requestor.massMode = m_massTrial.mode;
    requestor.volumeMode = m_volumeTrial.mode;
    requestor.properties = properties;
    requestor.isMaterialTried = m_isMaterialTried;
    return requestor;
}

JAxResult QVxMassPropPage::GetMassProps(const SmartPtr<QVxMassPropsRequest>& request, const Requestor& requestor,
                                        bool accumulates)
{
    // A failed request returns before m_state is touched.
    const JAxResult result = m_document->ProcessNoTxnRequest(*request);
    if (result.IsError())
        return result;
    const State& found = request->GetMassPropState();
    if (accumulates) {
        m_state += found;
        return {};
    }
    // Without accumulating, only overridden masses and volumes that were asked for are taken over,
    // and computed ones are ignored. The rest of m_state stays as it was.
    if ((requestor.properties & State::Mass) && found.massStatus == State::Overridden) {
        m_state.mass = found.mass;
        m_state.massStatus = State::Overridden;
        m_state.valid |= State::Mass;
    }
    if ((requestor.properties & State::Volume) && found.volumeStatus == State::Overridden) {
        m_state.volume = found.volume;
        m_state.volumeStatus = State::Overridden;
        m_state.valid |= State::Volume;
        // An overridden volume is taken as exact; with errors of zero, AccuracyChanged sees no
        // reason to compute again.
        m_state.volumeError = m_state.areaError = 0;
    }
    return {};
}

// Whether what was computed last still holds, as far as anybody watches it.
bool QVxMassPropPage::IsUpToDate() const
{
    const TQuRef<KYxComponentInstance> component = GetCompDef();
    const QOxMassProp* const massProp = MassPropOf(GetDoc());
    // These cases aren't tracked and count as current. That includes any selection other than
    // exactly the whole part.
    if (!massProp || KYxPlaceholderComponent::IsWelds(component) || m_selection != std::vector{kWholePart} ||
        IsOccModifiedByFeature())
        return true;
    return massProp->IsUpToDate(HasNoDocument(component) ? component : TQuRef<KYxComponentInstance>());
}

// The material has changed since a component was measured that the user can only look at.
bool QVxMassPropPage::HasOtherDensity() const
{
    const TQuRef<KYxComponentInstance> component = GetCompDef();
    // Overridden values don't follow the material, so they are left out. Densities of 7.85 and 2.7
    // differ by 5.15 and make the result stale, while a difference of 1e-9 doesn't.
    return component && !HasNoDocument(component) && !IsAssemblyComp() && !m_areOverridesAllowed &&
           m_state.Has(State::Mass) && m_state.massStatus != State::Overridden &&
           m_state.volumeStatus != State::Overridden && GetDoc() &&
           std::abs(kyx::GetDensity(GetDoc()->GetTQuDb()) - m_state.density) >= kSameDensity;
}

void QVxMassPropPage::LoadMassProps(int accuracyLevel, uint16_t properties, Requestor::EMethod method,
                                    bool onlyUpToDate)
{
    // Remembered so that AdjustUI can put the box back to the accuracy that was last loaded.
    m_accuracySelection = m_accuracyBox.GetCurSel();
    // Asked first, since computing makes it true.
    bool isShown = !onlyUpToDate || IsUpToDate();
    // Without properties no request is made, and m_state is shown as it stands.
    if (isShown && properties) {
        accuracyLevel = std::clamp(accuracyLevel, 1, Requestor::kAccuracyLevels);
        // Results accumulate only when all properties are requested. A smaller set, such as that
        // from GetMassVolumeOverrides, merely picks up overrides.
        isShown =
            GetMassProps(MakeRequestor(accuracyLevel, properties, method), properties == Requestor::kAllProperties)
                .IsOk();
    }
    CWnd* const update = GetDlgItem(IDC_MASS_UPDATE);
    if (isShown && HasOtherDensity()) {
        MassPropOf(GetDoc())->Invalidate();
        update->EnableWindow(TRUE);
        isShown = false;
    }

    // Stays empty if nothing can be shown, so that the steps at the end replace old values with
    // blanks or messages.
    State output;
    if (isShown && m_state.valid) {
        // The focus moves before the button is disabled, as a disabled window can't take keyboard
        // input.
        if (GetFocus() == update) // Enter goes on from there
            GetParent()->GetDlgItem(IDOK)->SetFocus();
        update->EnableWindow(FALSE);
        CreateOutputMassProps(output);
        // The density follows from the adjusted totals: a mass of 15.7 and a volume of 2 give
        // 7.85. If the volume is too small, the previous density stays.
        if (output.Has(State::Mass | State::Volume) && std::abs(output.volume) >= kSmallestVolume)
            m_density = output.mass / output.volume;
    } else
        m_state.Invalidate();
    CreateOutputStrings(output);
    SetTensorValues();
    UpdateData(FALSE);
}

void QVxMassPropPage::UpdateMassProps()
{
    // If the typed values don't pass, nothing is computed and the display stays as it is.
    if (!CheckTypedValues())
        return;
    LoadMassProps(GetCurAccuracy(), Requestor::kAllProperties,
                  m_lacksFiles ? Requestor::WhatIsLoaded : Requestor::Everything, false);
    Invalidate();
}

void QVxMassPropPage::CreateOutputMassProps(State& state) const
{
    // Works on a copy, so that switching an adjustment off again brings back the computed values.
    state = m_state;
    const auto take = [&](const State::Extra& extra) {
        state.mass += extra.mass;
        state.volume += extra.volume;
        state.area += extra.area;
        state.valid |= State::Volume | State::Mass;
    };
    // Quantity overrides replace the totals, while welds are added, so the welds have to come
    // second or they would be zeroed. With a computed mass of 10, an override of 14 and welds of
    // 0.5, the mass is 14.5 and addedMass 4.5.
    if (m_usesQuantityOverrides && m_state.Has(State::QuantityOverrides)) { // else what was computed stands
        state.mass = state.volume = state.area = 0;
        take(m_state.quantityOverrides);
    }
    if (m_includesCosmeticWelds)
        take(m_state.cosmeticWelds);
    state.addedMass = state.mass - m_state.mass;
}

void QVxMassPropPage::CreateOutputStrings(const State& state)
{
    // A page without a document formats by the active one; without either, the strings stay as
    // they were.
    const ZOxSceneDoc* const document = m_document ? m_document : KAxDocUtil::GetActiveServerDocument();
    if (document)
        m_formatter.Initialize(state, document, nullptr, {}, m_transform, &m_density);
}

void QVxMassPropPage::SetTensorValues()
{
    const bool isKnown = m_state.Has(State::Inertia);
    const CString unknown = JAxUtil::LoadJAxMessage(MSG_MASS_NO_VALUE);
    // Ids and values are matched by position, so the order of each list below must be that of the
    // formatter's array.
    const auto fill = [&](QVxMomentStuffDlg& panel, std::initializer_list<int> ids, const CString* values) {
        for (const int id : ids)
            panel.SetDlgItemText(id, isKnown ? *values++ : unknown);
    };
    fill(m_xyzPanel, {IDC_XYZ_IXX, IDC_XYZ_IYX, IDC_XYZ_IYY, IDC_XYZ_IZX, IDC_XYZ_IZY, IDC_XYZ_IZZ},
         m_formatter.centralInertia.data());
    fill(m_globalPanel,
         {IDC_GLOBAL_IXX, IDC_GLOBAL_IYX, IDC_GLOBAL_IYY, IDC_GLOBAL_IZX, IDC_GLOBAL_IZY, IDC_GLOBAL_IZZ},
         m_formatter.globalInertia.data());
    fill(m_principalPanel, {IDC_PRINCIPAL_I1, IDC_PRINCIPAL_I2, IDC_PRINCIPAL_I3}, m_formatter.principalMoments.data());
    fill(m_principalPanel, {IDC_PRINCIPAL_RX, IDC_PRINCIPAL_RY, IDC_PRINCIPAL_RZ}, m_formatter.radiiOfGyration.data());
}

// --- What the user chooses -------------------------------------------------------------------------------------------

void QVxMassPropPage::AdjustUI()
{
    // Trial values belonged to the previous selection and would falsify the new one.
    ClearTrials();
    m_formatter.Initialize();
    const bool hasSolids = !m_selection.empty(), isWhole = m_selection == std::vector{kWholePart};
    for (const int id : {IDC_MASS_UPDATE, IDC_MASS_COPY})
        GetDlgItem(id)->EnableWindow(hasSolids);
    // Mass or volume can be typed only for a single entry, as a typed total couldn't be assigned
    // to several solids.
    for (const int id : {IDC_MASS_MASS, IDC_MASS_VOLUME})
        SendDlgItemMessage(id, EM_SETREADONLY, !m_areOverridesAllowed || m_selection.size() != 1);
    m_accuracyBox.SetCurSel(m_accuracySelection);
    m_materialBox.EnableWindow(isWhole && m_isMaterialEditable && m_materialBox.GetCount() > 0);
    // Material and accuracy can be chosen only for the whole part.
    m_accuracyBox.EnableWindow(isWhole);
}

void QVxMassPropPage::ShowSolidsTip()
{
    CString text;
    m_solidsBox.GetWindowText(text);
    // Both windows were registered with the tip in InitSolids, so both need the new text.
    for (CWnd* window : {static_cast<CWnd*>(&m_solidsBox), m_solidsBox.GetTopWindow()})
        m_solidsTip.UpdateTipText(text, window);
}

void QVxMassPropPage::SolidChanged()
{
    std::vector<uint32_t> selection;
    // The whole part is the first entry, and once it is taken the loop ends, so checks on solids
    // beside it don't count. With only the two solids checked, the selection is their two ids.
    for (size_t i = 0; i < m_entryIds.size() && selection != std::vector{kWholePart}; ++i)
        if (m_solidsBox.GetCheck(int(i)))
            selection.push_back(m_entryIds[i]);
    if (selection == m_selection)
        return; // the list was only looked at
    m_selection = std::move(selection);
    // The old values must go before loading, because a load without properties shows m_state as it
    // stands.
    m_state.Invalidate();
    ShowSolidsTip();
    AdjustUI();
    // A material on trial has no stored results to fall back on, so everything is computed at
    // once.
    if (m_isMaterialTried)
        LoadMassProps(GetCurAccuracy(), Requestor::kAllProperties, Requestor::Everything, false);
    else {
        Modified(FALSE);
        // Stored results are used only if they exist for the entire selection; otherwise just the
        // overrides are fetched and Update is offered.
        const bool isAvailable = m_canCalculate && !m_selection.empty() && IsMassPropAvailable(Requestor());
        LoadMassProps(GetCurAccuracy(), isAvailable ? Requestor::kAllProperties : GetMassVolumeOverrides(),
                      Requestor::Everything, false);
        // Comes after loading, which disables the button when it succeeds.
        GetDlgItem(IDC_MASS_UPDATE)->EnableWindow(!isAvailable && !m_selection.empty());
    }
    Invalidate();
}

// Only while the values are current: otherwise Update is there already.
void QVxMassPropPage::AccuracyChanged()
{
    CWnd* const update = GetDlgItem(IDC_MASS_UPDATE);
    if (update->IsWindowEnabled())
        return;
    // Computing again is needed only if the larger error exceeds the new limit: 0.002 satisfies
    // 0.01 but not 0.001. If it suffices, the new choice is simply remembered.
    if (std::max(m_state.volumeError, m_state.areaError) > Requestor::GetReqAccuracy(GetCurAccuracy()))
        update->EnableWindow(TRUE);
    else
        m_accuracySelection = m_accuracyBox.GetCurSel();
}

void QVxMassPropPage::UseCosmeticWeldsChanged()
{
    // Brings the state of the check box into its member before that is passed on.
    UpdateData(TRUE);
    ShowAdjusted(m_includesCosmeticWelds, State::CosmeticWelds);
}

void QVxMassPropPage::UseQTYOverridesChanged()
{
    UpdateData(TRUE);
    ShowAdjusted(m_usesQuantityOverrides, State::QuantityOverrides);
}

// Values that were adjusted aren't the user's to type.
void QVxMassPropPage::ShowAdjusted(bool isOn, State::EValid kind)
{
    // Switching off needs no computing, since m_state still has the plain values. Switching on
    // needs none either if the adjustment is known and Update is disabled, that is, the values are
    // current.
    const bool isKnown = !isOn || (m_state.Has(kind) && !GetDlgItem(IDC_MASS_UPDATE)->IsWindowEnabled());
    LoadMassProps(GetCurAccuracy(), isKnown ? 0 : Requestor::kAllProperties, Requestor::Everything, false);
    const bool isAdjusted = m_includesCosmeticWelds || m_usesQuantityOverrides;
    const bool isValueTried = m_massTrial.mode != Requestor::AsStored || m_volumeTrial.mode != Requestor::AsStored;
    // A typed mass or volume doesn't count as a change to apply while the totals are adjusted, but
    // a tried material does.
    Modified(m_isMaterialTried || (isValueTried && !isAdjusted));
    if (m_areOverridesAllowed)
        for (const int id : {IDC_MASS_MASS, IDC_MASS_VOLUME})
            SendDlgItemMessage(id, EM_SETREADONLY, isAdjusted);
    for (const UINT id : {IDC_MASS_MASS_INDICATOR, IDC_MASS_VOLUME_INDICATOR, IDC_MASS_AREA_INDICATOR})
        InvalidateIndicatorBitmap(id);
}
