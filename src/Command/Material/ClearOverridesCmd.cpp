/*
 * Collects objects with appearances of their own and turns them into one paint request. The picks
 * live in m_select, whether they come from the user, from Select All or from an earlier selection,
 * and DoCreateRequest reads them from there. OnActivate decides the path: it stops when the
 * document has no overrides, finishes without a toolbar when something suitable was selected
 * before, and otherwise shows the toolbar and waits for picks.
 */
#include "Command/Material/ClearOverridesCmd.h"

#include "Command/Input/Factories/Resources.h"
#include "Command/Input/WAxSelect.h"
#include "Command/Material/AppearanceOverrides.h"
#include "Command/Material/Resources.h"
#include "Command/Material/TavrineInteractor.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "MFC/App.h"
#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Interaction/Choice.h"

#include <algorithm>

std::unique_ptr<WAxInteractor> WAxClearOverridesCmd::CreateInteractor()
{
    return std::make_unique<WAxClearOverridesInteractor>(this);
}

// While a component is edited in its place, the command of its own document clears it.
bool WAxClearOverridesCmd::OnShouldEnable()
{
    // The document is tested first because the other two conditions use it.
    return SceneDoc() && ZOxDocUtil::IsCommandEnabledInLWMode(SceneDoc()) &&
           !SceneDoc()->GetInPlaceEditor()->IsConnected();
}

// --- The inputs ------------------------------------------------------------------------------------------------------

namespace {
constexpr wchar_t kSelectItem[] = L"Common_Select";
constexpr wchar_t kSelectAllName[] = L"CMClearOverrides_SelectAll"; // also of the toolbar's item
} // namespace

WAxClearOverridesInteractor::WAxClearOverridesInteractor(WAxCommand* command) : WAxInteractor(command)
{
    using State = QVxSelectorState;
    constexpr uint32_t kSelectToken = 9765;
    const std::wstring label = JAxUtil::LoadJAxMessage(MSG_INPUT_OBJECT);
    m_select = new QVxWAxSelect(this, L"Select", JAxUtil::LoadJAxMessage(MSG_PICK_MORE_FOR_APPEARANCE),
                                WAxToken(label, kSelectToken), WAxSelectFactories::c_strDefault, label);
    m_select->AllowMultiple(true);
    m_select->ApplyBrowserSelectionFixes();
    // UsePreSelection lets the input take over what was selected before; the quick way through
    // OnActivate depends on it.
    m_select->SetOption(State::StaticCmd | State::UsePreSelection | State::AreaSelect);
    // The filter is made for parts and assemblies; in other documents the input goes without it.
    if (const int type = SceneDocType(); type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument)
        m_select->SelectionFilter()->Add(MakeCounted<QVxAppearanceOverrideSelFilter>(SceneDoc()));
    m_select->DisplayOptions(0);
    SynchronizeInputToMTBItem(kSelectItem, m_select);

    m_selectAll = new WAxSwitch(this, kSelectAllName, WAxToken(L"Select All"));
    m_selectAll->DisplayOptions(0);
    SynchronizeInputToMTBItem(kSelectAllName, m_selectAll);
    m_selectAll->Disabled(!ZOxDocUtil::IsCommandEnabledInLWMode(SceneDoc()));
}

int WAxClearOverridesInteractor::SceneDocType() const
{
    return WAxTavrineInteractor::GetDocType(SceneDoc());
}

// --- Life ------------------------------------------------------------------------------------------------------------

bool WAxClearOverridesInteractor::OnActivate()
{
    // Tested before anything else, so that the user gets a message and not a toolbar with nothing
    // to pick.
    if (!DocumentHasAppearanceOverrides(*SceneDoc())) {
        const bool isPart = SceneDocType() == QOxDocument::PartDocument;
        AfxMessageBox(JAxUtil::LoadJAxMessage(isPart ? MSG_NO_OVERRIDES_IN_PART : MSG_NO_OVERRIDES));
        return false;
    }
    const ZOxSelectionSet::List selected = EditingSceneDoc()->GetPreSelectionSet()->GetSelections();
    // One suitable object is enough: with three selected and one that qualifies, the toolbar is
    // left out. Finishing is put off, since the input has not taken over the selection while the
    // command is still being activated.
    if (std::ranges::any_of(selected, [&](const auto& each) { return m_select->SelectionFilter()->Qualify(each); }))
        JAxAsyncProvider::StartAsyncWorker([this] { OnFinalizeCommandActivation(); }, {this});
    else
        MiniToolbarName(L"ClearOverridesCmd");
    return true;
}

// The step has taken over by now what was selected before.
void WAxClearOverridesInteractor::OnFinalizeCommandActivation()
{
    // Another step may have begun, or this one ended, before the postponed call arrives; then
    // nothing must be finished.
    if (Command()->RunningInteractor() == this)
        OnReturn();
}

void WAxClearOverridesInteractor::OnTerminate()
{
    // Empties the earlier selection at the end, so that the next command doesn't start with the
    // same objects.
    EditingSceneDoc()->GetPreSelectionSet()->RemoveAll();
}

void WAxClearOverridesInteractor::InputEventSink(WAxInput& input, WAxEventArgs& args)
{
    if (args.Event() != WAxEventArgs::Changed)
        return;
    if (&input == m_select)
        SetSelectCountLabel();
    else if (&input == m_selectAll)
        OnSelectAll();
}

void WAxClearOverridesInteractor::SetSelectCountLabel()
{
    // There is no toolbar when an earlier selection is cleared at once, yet picks still change
    // then.
    if (!GetToolbar())
        return;
    const std::wstring count = std::to_wstring(m_select->SelectedCount());
    GetToolbar()->SetItemInfo(kSelectItem, ZOxMiniToolbar::Text,
                              JAxUtil::LoadJAxMessageN(MSG_OVERRIDES_SELECTED, count));
    RefreshMiniToolbar();
}

void WAxClearOverridesInteractor::OnSelectAll()
{
    // The switch serves as a button: it is put back to off at once, so that the next click counts
    // as a change again.
    if (m_selectAll->Get())
        m_selectAll->Set_Old(false, 0);
    const auto all = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : QVxSelectPainted(*SceneDoc()))
        all->Add(selection);
    // Joins the painted objects to the picks already made, so these are kept. The label is then
    // set from the new count.
    m_select->Union(all, nullptr);
    SetSelectCountLabel();
}

// --- The change ------------------------------------------------------------------------------------------------------

SmartPtr<ZOxChangeRequest> WAxClearOverridesInteractor::DoCreateRequest(PreviewType type)
{
    // Requests for a preview get nothing, in line with the empty UpdatePreview; the model changes
    // with the final one.
    if (type != Final)
        return nullptr;
    // Picks are resolved into paint targets first, and these may turn out to be none. In that case
    // no request is made, so no empty change reaches the document.
    std::vector<KYxPaintTarget> targets =
        QVxFindPaintTargets(*SceneDoc(), m_select->GetSelectionSet()->GetSelections());
    return targets.empty() ? nullptr : MakeCounted<QVxPaintReq>(std::wstring(), std::move(targets));
}
