// What the user tries on the page of mass properties: a mass, a volume and a material of his own. OK makes requests of
// them, and they are forgotten once these have succeeded.
#include "Command/MassProperties/ComponentMassPropPage.h"
#include "Command/MassProperties/Resources.h"
#include "JAx/Message.h"
#include "KU/MaterialStyle.h"
#include "MFC/App.h"
#include "Windows/Controls/Edit.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Component/Component.h"

using State = VYxMassPropState;
using Requestor = VYxMassPropRequestor;

namespace {
// Edits of the two fields arrive in MassChanged and VolumeChanged, which compare the text with
// what NoteWritten has recorded and otherwise parse it into a trial. The mode of an edited trial
// tells its meaning: Tried is a number, Computed an emptied field, AsStored a text that can't be
// used. OnApply refuses such texts, computes where it can and adds requests to the sheet, still
// reading the trials; only OnApplied or OnCancel drops them. A material is tried at once, and
// QuerySiblings carries it to other pages, which take it over without sending it on.
constexpr WORD kMaterialChosen = 1135; // to the other pages of the sheet, with the index in the list

struct TypedValue
{
    Requestor::EMode mode = Requestor::AsStored; // the text is wrong
    double value = 0;
};

// An empty field wants the computed value back.
TypedValue ReadValue(std::wstring_view text, const KYxUnitContext& units, const KYxUnitComplex& expected)
{
    // What the page has written behind a value that isn't exact
    const size_t label = text.find(JAxUtil::LoadJAxMessage(MSG_MASS_ERROR_LABEL));
    // The character in front of the label is the opening bracket, which has to go too: "12.5 g ("
    // followed by the label becomes "12.5 g ", and the next step removes the space.
    if (label != text.npos && label > 0)
        text = text.substr(0, label - 1);
    // If there are only spaces, the search gives npos, and adding 1 wraps to 0, so the text
    // becomes empty.
    text = text.substr(0, text.find_last_not_of(L' ') + 1);
    if (text.empty())
        return {Requestor::Computed};
    double value = 0;
    // The condition is written as a negation so that it also refuses a value that is not a number,
    // for which the comparison is false. Zero is allowed; "-3" gives AsStored with 0.
    if (!KYxUnitUtil::EqnIsDouble(text, value, units, &expected) || !(value >= 0 && std::isfinite(value)))
        return {};
    return {Requestor::Tried, value};
}

// A number without a unit counts as the page shows the others.
TypedValue ReadMass(const CString& text, const ZOxSceneDoc& document)
{
    const TQuRef<KYxUnitManager> manager = KYxDesignUnit::Of(document.GetTQuDb())->GetUnitManager();
    const KYxUnitContext units(manager);
    TypedValue typed = ReadValue(text, units, units.System().Mass());
    // This brings the parsed mass to grams. The other modes carry 0, which the division leaves
    // alone.
    typed.value /= KYxUnitSimple(KYxUnitSimple::Gram).InternalFactor();
    return typed;
}

TypedValue ReadVolume(const CString& text, const ZOxSceneDoc& document)
{
    const TQuRef<KYxUnitManager> manager = KYxDesignUnit::Of(document.GetTQuDb())->GetUnitManager();
    const KYxUnitContext units(manager);
    KYxUnitComplex volume;
    volume.Combine(units.System().Length(), 3);
    return ReadValue(text, units, volume);
}
} // namespace

// --- Mass and volume -------------------------------------------------------------------------------------------------

void QVxMassPropPage::NoteWritten(int controlId)
{
    // The text is read back from the control, so this has to run after the field is written and
    // while trial and status still belong to that text.
    CString text;
    GetDlgItemText(controlId, text);
    if (controlId == IDC_MASS_MASS)
        m_writtenMass = {text, m_massTrial, m_state.massStatus};
    else if (controlId == IDC_MASS_VOLUME)
        m_writtenVolume = {text, m_volumeTrial, m_state.volumeStatus};
}

void QVxMassPropPage::MassChanged()
{
    m_massTrial.isEdited = true;
    UpdateData(TRUE);
    if (m_formatter.mass == m_writtenMass.text) {
        // This also takes back the isEdited set above. If the page wrote "5 g" and the user types
        // an x behind it and deletes it, the trial and the status are again those from before the
        // edit.
        m_massTrial = m_writtenMass.trial;
        m_state.massStatus = m_writtenMass.status;
    } else
        SetTrialMass();
    OnValueEdited(IDC_MASS_MASS_INDICATOR);
}

void QVxMassPropPage::VolumeChanged()
{
    m_volumeTrial.isEdited = true;
    UpdateData(TRUE);
    if (m_formatter.volume == m_writtenVolume.text) {
        m_volumeTrial = m_writtenVolume.trial;
        m_state.volumeStatus = m_writtenVolume.status;
    } else
        SetTrialVolume();
    OnValueEdited(IDC_MASS_VOLUME_INDICATOR);
}

void QVxMassPropPage::OnValueEdited(UINT indicatorId)
{
    Modified();
    GetDlgItem(IDC_MASS_UPDATE)->EnableWindow(TRUE);
    // This paints at once and shows the status, so the callers set it first.
    InvalidateIndicatorBitmap(indicatorId);
}

// While the text is wrong nothing is tried, also not what its beginning meant.
void QVxMassPropPage::SetTrialMass()
{
    const TypedValue typed = ReadMass(m_formatter.mass, *m_document);
    m_massTrial.mode = typed.mode;
    m_massTrial.value = typed.value;
    // An emptied field counts as Overridden as well, until it is computed; HasUncomputedText
    // recognizes it by that. A wrong text leaves the status as it was.
    if (typed.mode != Requestor::AsStored)
        m_state.massStatus = State::Overridden;
}

void QVxMassPropPage::SetTrialVolume()
{
    const TypedValue typed = ReadVolume(m_formatter.volume, *m_document);
    m_volumeTrial.mode = typed.mode;
    m_volumeTrial.value = typed.value;
    if (typed.mode != Requestor::AsStored)
        m_state.volumeStatus = State::Overridden;
}

bool QVxMassPropPage::HasUncomputedText(int controlId) const
{
    // A tried mass of 500 counts as uncomputed while the state holds 480, and no longer once it
    // holds 500. A wrong text stays uncomputed as long as it stands there.
    const auto isUncomputed = [](const Trial& trial, double value, State::EStatus status) {
        if (trial.mode == Requestor::Computed)
            return status == State::Overridden;
        return trial.isEdited && (trial.mode != Requestor::Tried || trial.value != value);
    };
    return (controlId == IDC_MASS_MASS && isUncomputed(m_massTrial, m_state.mass, m_state.massStatus)) ||
           (controlId == IDC_MASS_VOLUME && isUncomputed(m_volumeTrial, m_state.volume, m_state.volumeStatus));
}

bool QVxMassPropPage::CheckTypedValues()
{
    const auto isWrong = [](const Trial& trial) { return trial.isEdited && trial.mode == Requestor::AsStored; };
    const bool isMassWrong = isWrong(m_massTrial);
    // If both are wrong, only the mass is told now, and the volume at the next check.
    if (!isMassWrong && !isWrong(m_volumeTrial))
        return true;
    const int id = isMassWrong ? IDC_MASS_MASS : IDC_MASS_VOLUME;
    CString text;
    GetDlgItemText(id, text);
    AfxMessageBox(JAx::LoadJAxMessage(isMassWrong ? MSG_MASS_WRONG_MASS : MSG_MASS_WRONG_VOLUME, text),
                  MB_ICONEXCLAMATION);
    GetDlgItem(id)->SetFocus();
    // The whole text is selected, so that typing replaces it.
    SendDlgItemMessage(id, EM_SETSEL, 0, -1);
    return false;
}

void QVxMassPropPage::ClearTrials()
{
    // The trials kept with the written texts must go too, or typing such a text again would bring
    // a forgotten trial back.
    m_massTrial = m_volumeTrial = m_writtenMass.trial = m_writtenVolume.trial = {};
}

// --- Material --------------------------------------------------------------------------------------------------------

void QVxMassPropPage::MaterialChanged()
{
    SetTrialMaterial(m_materialBox.GetCurSel());
    LoadMassProps(GetCurAccuracy(), Requestor::kAllProperties, Requestor::Everything, false);
    Invalidate();
}

void QVxMassPropPage::SetTrialMaterial(int index)
{
    if (TryMaterial(index))
        QuerySiblings(MAKEWPARAM(kMaterialChosen, index), LPARAM(this));
}

bool QVxMassPropPage::TryMaterial(int index)
{
    const TQuRef<ZOxMaterialStyle> material = FindMaterial(index);
    // On failure an earlier trial stays as it was, and SetTrialMaterial tells the other pages
    // nothing.
    if (!material)
        return false;
    m_isMaterialTried = true;
    m_density = m_trialDensity = material->GetDensity();
    Modified();
    return true;
}

TQuRef<ZOxMaterialStyle> QVxMassPropPage::FindMaterial(int index) const
{
    const ZOxSceneDoc* const document = GetDoc();
    // Without a choice the box gives -1 as its index, which ends here.
    if (!document || index < 0 || index >= m_materialBox.GetCount())
        return {};
    CString name;
    m_materialBox.GetLBText(index, name);
    // The style is looked up by the text of the entry, so the entries must be named exactly as the
    // styles.
    return TQuRefCast<ZOxMaterialStyle>(KUxStylesManager::FindStyle(
        document->GetTQuDb(), {KUxStylesManager::c_MaterialCollection, std::wstring(name)}));
}

// This needs a document. A placeholder component names its own material; otherwise the active one
// of the document counts.
TQuRef<ZOxMaterialStyle> QVxMassPropPage::GetStoredMaterial() const
{
    const TQuDatabase& database = GetDoc()->GetTQuDb();
    const TQuRef<KYxPlaceholderComponent> placeholder = KYxPlaceholderComponent::Of(GetCompDef());
    return placeholder ? TQuRefCast<ZOxMaterialStyle>(KUxStylesManager::FindStyle(database, placeholder->GetMaterial()))
                       : ZOxMaterialStyle::GetActive(database);
}

LRESULT QVxMassPropPage::OnQuerySiblings(WPARAM wParam, LPARAM lParam)
{
    // The sender is passed in lParam, so that a page doesn't answer its own message.
    if (LOWORD(wParam) != kMaterialChosen || lParam == LPARAM(this))
        return 0;
    m_materialBox.SetCurSel(HIWORD(wParam));
    // TryMaterial sends nothing, unlike SetTrialMaterial, with which two pages would answer each
    // other without end. SetCurSel doesn't notify the page either. The index means the same
    // material only if the lists of the pages have the same order.
    TryMaterial(HIWORD(wParam));
    LoadMassProps(GetCurAccuracy(), Requestor::kAllProperties, Requestor::Everything, false);
    return 1;
}

// --- OK and Cancel ---------------------------------------------------------------------------------------------------

BOOL QVxMassPropPage::OnApply()
{
    // FALSE keeps the sheet open, before any request of this page is added.
    if (!CheckTypedValues())
        return FALSE;
    if (m_massTrial.isEdited || m_volumeTrial.isEdited) {
        if (m_canCalculate)
            UpdateMassProps();
        CommitToOverrideMassVolume();
    }
    if (m_isMaterialTried)
        CommitToMaterial();
    return ZOxExtendPropPage::OnApply();
}

void QVxMassPropPage::OnApplied()
{
    // The trials go first, so that the values loaded below are no longer asked for with them.
    ForgetTrials();
    if (!m_canCalculate)
        LoadMassProps(GetCurAccuracy(), GetMassVolumeOverrides(), Requestor::Everything, false);
}

void QVxMassPropPage::OnCancel()
{
    ForgetTrials();
    ZOxExtendPropPage::OnCancel();
}

void QVxMassPropPage::ForgetTrials()
{
    ClearTrials();
    m_isMaterialTried = false;
    m_trialDensity = 1;
}

YAZxPassiveOccPath QVxMassPropPage::GetOverridePath() const
{
    const TQuRef<KYxComponentInstance> component = GetCompDef();
    return KYxPlaceholderComponent::Of(component) ? YAZxPassiveOccPath({component->GetId()}) : YAZxPassiveOccPath();
}

SmartPtr<ZOxChangeRequest> QVxMassPropPage::MakeOverrideRequest(double mass, double volume) const
{
    // A request concerns one solid: the first that is selected, or the whole part if none is.
    return MakeCounted<QVxOverrideMassVolumeReq>(GetDoc(), GetOverridePath(), mass, volume,
                                                 m_selection.empty() ? kWholePart : m_selection.front());
}

void QVxMassPropPage::CommitToOverrideMassVolume()
{
    using Request = QVxOverrideMassVolumeReq;
    const auto valueOf = [](const Trial& trial) {
        // A mass typed as 500 g and an emptied volume give 500 and kRemoved. An edited AsStored
        // would also end as kRemoved, so CheckTypedValues has to refuse wrong texts before this
        // runs.
        return !trial.isEdited ? Request::kUnchanged : trial.mode == Requestor::Tried ? trial.value : Request::kRemoved;
    };
    if (GetDoc())
        m_sheet->AddRequest(MakeOverrideRequest(valueOf(m_massTrial), valueOf(m_volumeTrial)));
}

void QVxMassPropPage::RevertMassVolume(bool revertsMass, bool revertsVolume)
{
    using Request = QVxOverrideMassVolumeReq;
    // This goes to the document directly and not through the sheet, so it doesn't wait for OK.
    if (GetDoc())
        GetDoc()->ProcessChangeRequest(*MakeOverrideRequest(revertsMass ? Request::kRemoved : Request::kUnchanged,
                                                            revertsVolume ? Request::kRemoved : Request::kUnchanged));
}

void QVxComponentMassPropPage::CommitToMaterial()
{
    const TQuRef<ZOxMaterialStyle> material = FindMaterial(m_materialBox.GetCurSel());
    // The order matters: without a document FindMaterial finds nothing, and GetStoredMaterial,
    // which needs one, isn't called. Choosing the stored material again makes no request.
    if (!material || material == GetStoredMaterial())
        return;
    SmartPtr<ZOxChangeRequest> request;
    // Virtual components and welds have requests of their own; for the rest the active material is
    // changed.
    if (KYxPlaceholderComponent::IsVirtual(m_component))
        request = MakeCounted<QVxVirtualCompMatStyleRequest>(m_component, material);
    else if (KYxPlaceholderComponent::IsWelds(m_component))
        request = MakeCounted<QVxWeldMaterialStyleRequest>(material, true);
    else
        request = MakeCounted<QIxUpdateActiveMatStyleReq>(material, true);
    m_sheet->AddRequest(request);
}
