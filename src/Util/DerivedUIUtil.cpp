/*
 * Fills combo boxes with the members or model states of a document and finds the way back from an
 * item to its model state. An item of a model state carries the RepID as its data, and selecting,
 * searching and reading back all go by that number, so the text is for the user alone. Items of
 * members carry no data and can be told apart by text or position only.
 */
#include "Util/DerivedUIUtil.h"

#include "JAx/Message.h"
#include "Util/DialogUtil.h"
#include "Util/Resources.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/SceneDoc.h"

void QVxDerivedUIUtil::AppendKitCompMembers(const YAZxRep& rep, CComboBox& combo)
{
    const YAZxFactory* factory = rep.Document()->GetFactory();
    if (!factory)
        return;
    if (const YAZxFactoryRow* active = factory->GetActiveFactoryRow())
        combo.AddString(JAxUtil::LoadJAxMessage(MSG_ACTIVE_MEMBER) + L" (" + active->GetMemberName() + L")");
    for (const YAZxFactoryRow& row : factory->GetAllFactoryRows())
        combo.AddString(row.GetMemberName());
}

void QVxDerivedUIUtil::AppendModelStates(const YAZxRep& rep, CComboBox& combo)
{
    const YAZxDocument& document = *rep.Document();
    for (size_t i = 0; i < document.Reps(); ++i) {
        const YAZxRep& each = *document.Rep(i);
        if (each.IsSubstituteRep() || each.IsLODFactoryRep())
            continue;
        // Inserting at index 0 puts the primary one on top wherever the document keeps it, and
        // InsertString doesn't sort, even in a combo box that does.
        if (each.IsPrimary())
            QVxDialogUtil::InsertStringWithData(combo, 0, each.Name(), each.RepID());
        else
            QVxDialogUtil::AddStringWithData(combo, each.Name(), each.RepID());
    }
    // Only now: an item that is inserted moves those behind it.
    if (!QVxDialogUtil::SetCurSelData(combo, rep.RepID()) && combo.GetCurSel() < 0)
        combo.SetCurSel(0);
}

int QVxDerivedUIUtil::GetIndexFromModelStateName(const YAZxDocument* document, std::wstring_view name,
                                                 const CComboBox& combo)
{
    const YAZxRep* rep = document ? document->RepByName(name) : nullptr;
    return rep ? QVxDialogUtil::FindFirstData(combo, rep->RepID()) : -1;
}

std::wstring QVxDerivedUIUtil::GetSelectedModelStateName(const YAZxDocument* document, const CComboBox& combo)
{
    // Without a selection the data would be the control's error value, which the cast below would
    // turn into an ID like any other, so this is ruled out first.
    if (!document || combo.GetCurSel() < 0)
        return {};
    const YAZxRep* rep = document->RepByID(uint32_t(QVxDialogUtil::GetCurSelData(combo)));
    return rep ? rep->Name() : std::wstring();
}

JEVxBuiltInPresetUnits GetPresetUnitsOfDocument(ZOxSceneDoc* document)
{
    if (!document)
        return JEVx_NO_PRESET_UNITS;
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(document->GetTQuDb());
    const KYxUnitSimple::ECode code = units ? units->System().Length().Code() : KYxUnitSimple::None;
    return code == KYxUnitSimple::Metre || code == KYxUnitSimple::Micron ? JEVx_METRIC_UNITS : JEVx_ENGLISH_UNITS;
}
