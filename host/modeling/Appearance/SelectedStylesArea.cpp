// The lists of materials and appearances over the views: they show what the selected objects have, or what is picked
// for the running command. A choice gives it to them; without a selection the whole part is meant.
#include "Areas.h"
#include "Command/Document/Resources.h"
#include "Command/Material/QATMaterialsObserver.h"
#include "KU/Document.h"
#include "KU/MaterialStyle.h"
#include "MFC/CmdUI.h"
#include "MFC/ComboBox.h"
#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/MassProperties/MassPropRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/RibbonComboUpdate.h"
#include "ZOUI/Material/MaterialUIMgr.h"
#include "ky/Part/Part.h"

namespace {
// Update fills both lists and runs again and again, while a choice arrives through OnMaterial or
// OnAppearance and ends in Execute. What is selected is never stored here but asked for each time.
class SelectedStylesCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit SelectedStylesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

private:
    using EAsset = ZOxMaterialUIMgr::EAsset;

    void OnUpdateMaterials(CCmdUI* ui) { Update(*ui, EAsset::Material); }
    void OnUpdateAppearances(CCmdUI* ui) { Update(*ui, EAsset::Appearance); }
    void OnMaterial();
    void OnAppearance();

    ZOxSceneDoc* GetEdited() const { return KAxDocUtil::GetServerDocument(GetDocument()); } // maybe in its place
    // Null while an assembly is edited. Then there is no material to choose, and an appearance
    // only for a selection.
    TQuRef<KYxPart> GetPart() const { return TQuRefCast<KYxPart>(KYxComponent::Of(GetEdited()->GetTQuDb())); }
    ZOxSelectionSet::List GetSelections() const;
    std::wstring GetNameOfSelected(EAsset asset); // or that they vary
    void Update(CCmdUI& ui, EAsset asset);
    void Execute(ZOxChangeRequest& request);

    // Indexed by EAsset. The last string is the selected name and not an entry of the list.
    std::vector<std::wstring> m_shown[2]; // the list of each kind, and what is selected there
};

BEGIN_MESSAGE_MAP(SelectedStylesCmd, ZOxDocCmd)
ON_UPDATE_COMMAND_UI(ID_SELECTED_MATERIAL, OnUpdateMaterials)
ON_UPDATE_COMMAND_UI(ID_SELECTED_COLOR_STYLE, OnUpdateAppearances)
ON_CBN_SELENDOK(ID_SELECTED_MATERIAL, OnMaterial)
ON_CBN_SELENDOK(ID_SELECTED_COLOR_STYLE, OnAppearance)
END_MESSAGE_MAP()

ZOxSelectionSet::List SelectedStylesCmd::GetSelections() const
{
    // The picks of a running command come before the ordinary selection, but only if there are
    // some: a command that has picked nothing yet leaves the selection in force.
    ZOxCommand* const active = GetDocUI()->GetActiveCommand();
    const SmartPtr<ZOxSelectionSet> picked = active ? active->GetSelectionSet() : nullptr;
    return picked && !picked->IsEmpty() ? picked->GetSelections()
                                        : GetActiveDocument()->GetPreSelectionSet()->GetSelections();
}

std::wstring SelectedStylesCmd::GetNameOfSelected(EAsset asset)
{
    const auto code = asset == EAsset::Material ? QVxUpdateQATCmdEvent::Material : QVxUpdateQATCmdEvent::Appearance;
    // The running command is asked first: the event goes round, and whoever knows the name fills
    // it in. If it stays empty, the selection decides.
    if (ZOxCommand* const active = GetDocUI()->GetActiveCommand()) {
        QVxUpdateQATCmdEvent event(active, code);
        TQuNotifier::NotifyOf(event, kBeforeChange);
        if (!event.name.empty())
            return event.name;
    }
    QVxQATMaterialsObserver selected(this);
    // Ends early as soon as the observer wants no more, so a large selection needn't be walked to
    // its end.
    for (const SmartPtr<ZOxSelection>& selection : GetSelections())
        if (!selected.AddSelection(selection, false))
            break;
    QVxUpdateQATCmdEvent event(this, code);
    selected.Notify(event);
    // Only when the selection gives no name does the whole part count. In an assembly there is no
    // such part, and the name stays empty.
    const TQuRef<KYxPart> part = event.name.empty() ? GetPart() : nullptr;
    if (!part)
        return event.name;
    if (asset == EAsset::Appearance)
        return KYxShownAppearance::Of(part).GetName();
    const TQuRef<ZOxMaterialStyle> material = ZOxMaterialStyle::GetActive(GetEdited()->GetTQuDb());
    return material ? material->GetStyleName() : std::wstring();
}

void SelectedStylesCmd::Update(CCmdUI& ui, EAsset asset)
{
    std::vector<std::wstring> names;
    // A material needs a part. An appearance can also be given in an assembly, but only to
    // something that is selected.
    const bool canChoose = GetPart() || (asset == EAsset::Appearance && !GetSelections().empty());
    if (canChoose)
        ZOxMaterialUIMgr::Get().GetSelectedTavrineLibNames(names, asset, *GetEdited());
    names.push_back(GetNameOfSelected(asset));
    // Exchange stores the new names and returns the old ones, so the ribbon is refreshed only if
    // the list or the selected name has changed, not at every update.
    if (std::exchange(m_shown[asset], names) != names)
        ZOxRibbonComboUpdate::UpdateRibbonCombo();
    ui.Enable(canChoose);
    // The update may come without a combo box; then enabling is all there is to do.
    auto* const box = dynamic_cast<CComboBox*>(ui.m_pOther);
    if (!box)
        return;
    box->ResetContent();
    // Leaves out the last name, the selected one. From Steel, Brass, Steel the box gets Steel and
    // Brass, and the search below then finds Steel among them. The sum on the left avoids a
    // subtraction from an unsigned size.
    for (size_t i = 0; i + 1 < names.size(); ++i)
        box->AddString(names[i]);
    int shown = box->FindStringExact(-1, names.back());
    if (shown < 0 && !names.back().empty())
        shown = box->AddString(names.back()); // that they vary, or what only a preview has: choosing it changes nothing
    // If the name is empty and wasn't found, this is -1, which leaves the box without a selection.
    box->SetCurSel(shown);
}

// --- A choice --------------------------------------------------------------------------------------------------------

std::wstring GetChosenText()
{
    // The notification carries the window of its combo box in lParam. Only a permanent window
    // object can be cast to CComboBox; a temporary one would be a plain CWnd. Without a box or a
    // selected entry the text stays empty.
    auto* const box = dynamic_cast<CComboBox*>(CWnd::FromHandlePermanent(HWND(CWnd::GetCurrentMessage()->lParam)));
    CString text;
    if (box && box->GetCurSel() >= 0)
        box->GetLBText(box->GetCurSel(), text);
    return text;
}

// Running commands and selections go first, as they may refer to what the request changes. Callers
// must therefore have gathered their targets before. The static commands start again when the
// change is done.
void SelectedStylesCmd::Execute(ZOxChangeRequest& request)
{
    ZOxDocUtil::CancelCommands();
    KAxDocUtil::ClearSelections();
    GetEdited()->ProcessChangeRequest(request);
    ZOxDocUtil::RexecuteStaticCommands();
}

void SelectedStylesCmd::OnMaterial()
{
    const TQuRef<ZOxStylesCollection> materials =
        KUxStylesManager::Of(GetEdited()->GetTQuDb()).GetStylesCollection(KUxStylesManager::c_MaterialCollection);
    const auto material = TQuRefCast<ZOxMaterialStyle>(materials->GetStyleByName(GetChosenText()));
    // A name that stands in the box only for show belongs to no material and ends here, as does
    // the material that is already active. Neither should become a step in the document.
    if (material && material != ZOxMaterialStyle::GetActive(GetEdited()->GetTQuDb()))
        Execute(*MakeCounted<QIxUpdateActiveMatStyleReq>(material));
}

void SelectedStylesCmd::OnAppearance()
{
    const std::wstring name = GetChosenText();
    // Read before Execute, which clears the selection.
    const ZOxSelectionSet::List selections = GetSelections();
    std::vector<KYxPaintTarget> targets = QVxFindPaintTargets(*GetEdited(), selections);
    // An empty target stands for the whole part. It is used only if nothing is selected: a
    // selection in which nothing can be painted leaves the targets empty, and nothing happens.
    if (selections.empty() && GetPart())
        targets = {KYxPaintTarget()};
    // Choosing the name that is already shown changes nothing, which also covers the entry that
    // Update has added for show.
    if (!name.empty() && !targets.empty() && name != GetNameOfSelected(EAsset::Appearance))
        Execute(*MakeCounted<QVxPaintReq>(name, std::move(targets)));
}

// Assemblies get the command too, since a part may be edited in its place there, and appearances
// can be given to selected objects.
const CommandArea s_selectedStylesCommands([](ZOxSceneDoc* document) {
    const int type = document->GetDocumentType();
    if (type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument)
        document->UI()->AddCommand(std::make_unique<SelectedStylesCmd>(document));
});
} // namespace
