/*
 * Runs the dialog that ties a welding symbol to picked welds, previews the result and sends it to
 * the document as a request. EditWeldingSymbol leaves the symbol in s_editedSymbol and fires the
 * command, whose OnInitialize hands it to the state. From OnOpen on, the dialog and the picks work
 * on the same weld data, and GetSymbol reads it back for the preview, the request and the test for
 * changes. The flag m_isPicking decides whether the view serves the picking step or the step of
 * the base class.
 */
#include "Weld/WeldingSymbolCommand.h"

#include "Areas.h"
#include "Command/Weld/Feature/Resources.h"
#include "Command/Weld/WeldingSymbolDlgState.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/ModelPath.h"
#include "Scene/Part/AssemblyFeatureFilter.h"
#include "Util/DialogUtil.h"
#include "Weld/Resources.h"
#include "Weld/WeldCommand.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"
#include "Ze/Weld/WeldState.h"

namespace {
class WeldingSymbolState : public WOxWeldingSymbolDlgState
{
    DECLARE_MESSAGE_MAP()

public:
    WeldingSymbolState()
    {
        // OnPicked casts the feature of a pick to KYxWeldFeature, and relies on this filter to let
        // only welds through.
        m_welds.GetOwnFilter().Add(MakeCounted<QVxAssemblyFeatureFilter>(QVxAssemblyFeatureFilter::WeldBeads |
                                                                         QVxAssemblyFeatureFilter::CosmeticWelds));
    }

    void SetEdited(const TQuRef<ZEx3DAnnotation>& symbol) { m_edited = symbol; }
    const WeldPicking* GetCurrentPicking() const { return m_isPicking ? &m_welds : nullptr; }
    std::optional<int> GetSymbolVersion() const override
    {
        return m_edited ? std::optional(ZExWeldSymbolData::kVersion) : std::nullopt;
    }

    void OnTerminate(int64_t reason) override
    {
        m_preview.Hide();
        WOxWeldingSymbolDlgState::OnTerminate(reason);
        m_welds.Close(*GetSelectionSetMgr());
        m_edited = {};
        // GetStepInView takes its snapshot only while this is empty, so a leftover would be
        // compared with the next symbol.
        m_opened.reset();
        m_isPicking = false;
    }

protected:
    bool OnOpen() override
    {
        QVxWeldData& data = GetData();
        data.SetOnlyWeldingSymbol(true);
        // Has to come before the loop below, which fills the selection set from the consumed
        // features of the same data.
        if (m_edited)
            data.SetWeldSymbolData(ZExWeldSymbolData::Of(*m_edited->GetState<ZExWeldState>()));
        auto dialog = std::make_unique<QVxWeldAnnotationBaseDlg>(IDD_WELDING_SYMBOL, data, this);
        dialog->SetEditing(bool(m_edited));
        m_welds.Open(*GetSelectionSetMgr(), &dialog->GetSelectionButton());
        for (const TQuRef<KYxWeldFeature>& weld : data.GetConsumedFeatures())
            if (weld)
                m_welds.GetSelectionSet()->Add(QVxAssemblyFeatureSelection::ConstructAssemblyFeatureSelection(
                    weld, QVxGetPathToModel(*KAxDocUtil::DocumentOf(weld))));
        // A new symbol starts by asking for welds and may take what was selected beforehand. An
        // edited one brings its welds along, so picking waits until the user turns to the button.
        m_isPicking = !m_edited;
        if (m_isPicking)
            m_welds.SetFlag(QVxSelectorState::UsePreSelection);
        SetDialog(std::move(dialog));
        return true;
    }
    ZOxState* GetStepInView(ZOxState* finished) override
    {
        // Taken once per run, before the later answers, so that OnAnswered can tell an untouched
        // symbol from a changed one.
        if (m_edited && !m_opened)
            m_opened = GetSymbol();
        // SetPicking changes only the flag, for example after OnApply, so the button is brought in
        // line here.
        if (QVxSelectButton& button = GetWeldDialog()->GetSelectionButton(); button.GetDownState() != m_isPicking)
            button.SetDownState(m_isPicking);
        return m_isPicking ? &m_welds : WOxWeldingSymbolDlgState::GetStepInView(finished);
    }
    void OnAnswered(bool isConfirmed) override
    {
        m_preview.Hide();
        // A new symbol is sent whenever the user confirms, an edited one only if it differs from
        // the snapshot. If the request fails, the dialog stays open, and OnChanged sets the
        // buttons and brings back the preview that was hidden above.
        if (isConfirmed && !(m_edited && m_opened == GetSymbol()) &&
            KAxDocUtil::GetServerDocument(GetDocument())->ProcessChangeRequest(*MakeRequest()).IsError()) {
            StayOpen();
            OnChanged();
        }
        UpdateViews(ZOX_UPDATE_SCENE);
    }

private:
    QVxWeldData& GetData() const { return static_cast<QVxWeldExeCtx*>(GetExecutionContext())->m_weldData; }
    QVxWeldAnnotationBaseDlg* GetWeldDialog() const { return static_cast<QVxWeldAnnotationBaseDlg*>(GetDialog()); }

    void OnFocusChanged(QVxDialogFocusChangeData* change)
    {
        // Only when the focus arrives at the select button from nowhere does the button alone
        // decide, so only then can picking start here. Other changes can keep it or end it: with
        // m_isPicking false and the button still down, the result stays false.
        const bool picks = change->GetNewFocus() == IDC_WELDING_SELECT && !change->GetOldFocus()
                               ? GetWeldDialog()->GetSelectionButton().GetDownState()
                               : m_isPicking && GetWeldDialog()->GetSelectionButton().GetDownState();
        SetPicking(picks);
    }

    void SetPicking(bool picks)
    {
        // The exchange stores the new value in any case. What is skipped, when nothing changed or
        // the dialog isn't open, is the switch of the running step.
        if (std::exchange(m_isPicking, picks) == picks || !IsOpen())
            return;
        GetResolver()->ReActivate(this, yux::kReplaced);
        if (ZOxView* view = ZOxUtil::GetDefaultSceneViewOf(GetDocument()))
            view->ShowWhatRuns(); // the mouse may rest
    }

    // The sides of the symbol can be linked to what is picked.
    void OnPicked()
    {
        // Built anew from the whole set each time, so a weld that was deselected also leaves the
        // data. SetDialogValues comes last, since the dialog has to show the new list.
        KYxWeldFeatures welds;
        for (const SmartPtr<ZOxSelection>& each : m_welds.GetSelectionSet()->GetSelections())
            if (const auto feature = DynamicCast<QVxAssemblyFeatureSelection>(each))
                welds.push_back(TQuRefCast<KYxWeldFeature>(feature->Feature()));
        GetData().SetConsumedFeatures(welds);
        GetWeldDialog()->SetDialogValues();
    }

    // Also the handler of ID_WELD_DATA_CHANGED, so it has to cope with a dialog that has no window
    // yet. Without a picked weld neither button can be used.
    void OnChanged()
    {
        QVxWeldAnnotationBaseDlg* dialog = GetWeldDialog();
        if (!dialog || !dialog->m_hWnd)
            return;
        dialog->EnableOKButton(!m_welds.IsEmpty());
        dialog->EnableApplyButton(!m_welds.IsEmpty());
        m_preview.ShowAfterwards();
    }

    void OnApply()
    {
        m_preview.Hide();
        // With no welds or a failed request the picks stay as they are, and OnChanged asks for the
        // preview again.
        if (m_welds.IsEmpty() ||
            KAxDocUtil::GetServerDocument(GetDocument())->ProcessChangeRequest(*MakeRequest()).IsError())
            return OnChanged();
        m_welds.GetSelectionSet()->RemoveAll(); // the next symbol describes others
        // Carries the emptied set over to the weld data, which would otherwise still name the
        // welds of the symbol just made.
        OnPicked();
        SetPicking(true);
    }

    ZExWeldSymbolData GetSymbol() const
    {
        ZExWeldSymbolData symbol;
        GetData().PopulateWeldSymbolData(symbol);
        return symbol;
    }
    SmartPtr<QVxWeldingSymbolReq> MakeRequest() const
    {
        const ZExWeldSymbolData symbol = GetSymbol();
        return m_edited ? MakeCounted<QVxWeldingSymbolReq>(m_edited, symbol) : MakeCounted<QVxWeldingSymbolReq>(symbol);
    }
    ZOxRequestPreview::Content MakePreview() const
    {
        if (!IsOpen() || m_welds.IsEmpty())
            return {};
        return {KAxDocUtil::GetServerDocument(GetDocument()), MakeRequest()};
    }

    TQuRef<ZEx3DAnnotation> m_edited;
    std::optional<ZExWeldSymbolData> m_opened; // what the dialog said of it at first
    // The picking step keeps a reference to this, not a copy. Declared before m_welds, it is
    // destroyed after it.
    const WeldPicking::Owner m_owner{[this](WeldPicking&) { OnPicked(); }, [this](WPARAM key) { OnKeyInView(key); }};
    WeldPicking m_welds{m_owner, L"WeldsOfSymbol", MSG_PICK_WELDS, true};
    bool m_isPicking = false;
    ZOxRequestPreview m_preview{[this] { return MakePreview(); }, [this] { UpdateViews(ZOX_UPDATE_SCENE); }};
};

BEGIN_MESSAGE_MAP(WeldingSymbolState, WOxWeldingSymbolDlgState)
ON_FRAMEWORK_EVENT(DIALOG_APPLY, OnApply)
ON_FRAMEWORK_EVENT(DIALOG_FOCUS_CHANGED, OnFocusChanged)
ON_FRAMEWORK_EVENT(ID_WELD_DATA_CHANGED, OnChanged)
END_MESSAGE_MAP()

TQuRef<ZEx3DAnnotation> s_editedSymbol; // by the next run of the command

class WeldingSymbolCommand : public WeldPickingCommand<WeldingSymbolState>
{
    DECLARE_MESSAGE_MAP()

public:
    using WeldPickingCommand::WeldPickingCommand;

    int OnInitialize() override
    {
        // The exchange empties the variable, so the next run from the menu makes a new symbol
        // instead of editing this one again.
        m_state.SetEdited(std::exchange(s_editedSymbol, nullptr));
        return ZOxDocStateCmd::OnInitialize();
    }
};

// Names ZOxDocStateCmd as the base because the template in between declares no message map of its
// own.
BEGIN_MESSAGE_MAP(WeldingSymbolCommand, ZOxDocStateCmd)
ON_COMMAND(ID_WELDING_SYMBOL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_WELDING_SYMBOL, OnUpdateWeld)
END_MESSAGE_MAP()

const CommandArea symbolCommand([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<WeldingSymbolCommand>(document));
});
} // namespace

bool EditWeldingSymbol(ZOxSceneDoc& document, const TQuRef<ZEx3DAnnotation>& symbol)
{
    const TQuRef<ZExWeldState> state = symbol->GetState<ZExWeldState>();
    if (!state || ZExWeldSymbolData::Of(*state).consumedFeatures.empty())
        return false;
    // Has to be set before the message goes out, because OnInitialize takes the symbol from here.
    s_editedSymbol = symbol;
    // In the window where the assembly is edited, which may be another's.
    KAxDocUtil::GetEditingDocument(&document)->UI()->OnCmdMsg(ID_WELDING_SYMBOL, CN_COMMAND, nullptr, nullptr);
    return true;
}
