// The commands that make a weld, and edit one: a dialog, the picks that it asks for, a preview, and one request.
#pragma once

#include "Command/Weld/Feature/WeldAnnotationBaseDlg.h"
#include "Command/Weld/WeldDialogState.h"
#include "Command/Weld/WeldExeCtx.h"
#include "QvSrv/Weld/WeldRequests.h"
#include "Weld/WeldPicking.h"
#include "ZOSrv/RequestPreview.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/View.h"

class WeldState : public QVxWeldDialogState
{
    DECLARE_MESSAGE_MAP()

public:
    WeldState();

    void SetKind(KYxWeldDefinition::EKind kind) { m_kind = kind; }
    void SetEdited(const TQuRef<KYxWeldFeature>& weld) { m_edited = weld; } // empty: a new one
    const WeldPicking* GetCurrentPicking() const { return m_current; }      // null: nothing can be picked now

    void OnTerminate(int64_t reason) override;

    // --- From the dialog
    void BeginSelect1(bool) override { Pick(&m_first); }
    void EndSelect1(bool) override { StopPicking(m_first); }
    void BeginSelect2(bool) override { Pick(&m_second); }
    void EndSelect2(bool) override { StopPicking(m_second); }
    void BeginSelectFrom(bool) override { Pick(&m_from); }
    void EndSelectFrom(bool) override { StopPicking(m_from); }
    void BeginSelectTo(bool) override { Pick(&m_to); }
    void EndSelectTo(bool) override { StopPicking(m_to); }
    void BeginSelectFillDirection(bool) override { Pick(&m_direction); }
    void EndSelectFillDirection(bool) override { StopPicking(m_direction); }
    void ChangeExtents() override;
    void UpdateExitButtons() override;
    void UpdatePreviewGraphics() override { UpdateExitButtons(); }
    void RemovePreviewGraphics(bool) override { m_preview.Hide(); }
    const ZOxSelectionSet* GetSelSet1() const override { return m_first.GetSelectionSet().get(); }
    const ZOxSelectionSet* GetSelSet2() const override { return m_second.GetSelectionSet().get(); }
    const ZOxSelectionSet* GetExtentSelSet1() const override { return m_from.GetSelectionSet().get(); }
    const ZOxSelectionSet* GetExtentSelSet2() const override { return m_to.GetSelectionSet().get(); }
    void ResetSelectionSet1() override;
    void ResetSelectionSet2() override { m_second.GetSelectionSet()->RemoveAll(); }
    void AddTangentContinousSelections() override;
    void ClearFillDirection() override { m_direction.GetSelectionSet()->RemoveAll(); }

protected:
    bool OnOpen() override;
    void OnAnswered(bool isConfirmed) override;
    ZOxState* GetStepInView(ZOxState* finished) override;

private:
    std::array<WeldPicking*, 5> GetPickings() { return {&m_first, &m_second, &m_from, &m_to, &m_direction}; }
    QVxWeldData& GetData() const;
    QVxWeldAnnotationBaseDlg* GetWeldDialog() const { return static_cast<QVxWeldAnnotationBaseDlg*>(GetDialog()); }
    void SetFilters();
    void LoadEdited();
    void ShowDistance();
    KYxWeldDefinition GetDefinition() const;
    void Pick(WeldPicking* picking); // null: nothing
    void StopPicking(const WeldPicking& picking);
    void OnPicked(WeldPicking& picking);
    void OnFocusChanged();
    void OnApply();
    void ExtendPicks(WeldPicking& picking) const;
    void AskForLeg();

    bool IsComplete() const;
    QVxWeldPicks GetPicks() const;
    SmartPtr<QVxWeldFeatureReq> MakeRequest() const;
    ZOxRequestPreview::Content MakePreview() const;
    bool MakeWeld(); // false: the user knows why it can't be made

    KYxWeldDefinition::EKind m_kind = KYxWeldDefinition::Fillet;
    TQuRef<KYxWeldFeature> m_edited;
    using Content = std::pair<KYxWeldDefinition, QVxWeldPicks>;
    std::optional<Content> m_opened; // what the dialog said of the edited weld at first
    // Standards write the pitch of beads, or what is left between them. The dialog shows the one, a weld may have the
    // other: it keeps that until the user changes what he sees.
    struct Distance
    {
        KYxWeldValue kept, shown;
        std::wstring length, text; // of a bead, and what is shown
    };
    std::optional<Distance> m_distance;
    const WeldPicking::Owner m_owner{[this](WeldPicking& picking) { OnPicked(picking); },
                                     [this](WPARAM key) { OnKeyInView(key); }};
    WeldPicking m_first, m_second, m_from, m_to, m_direction;
    WeldPicking* m_current = nullptr; // for which the user picks
    ZOxRequestPreview m_preview{[this] { return MakePreview(); }, [this] { UpdateViews(ZOX_UPDATE_SCENE); }};
};

void UpdateWeldCommand(ZOxDocCmd& command, CCmdUI* ui); // there have to be components

// A command whose state has pickings: the dialog says for which of them the user picks.
template <class State> class WeldPickingCommand : public ZOxDocStateCmd
{
public:
    explicit WeldPickingCommand(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    YUxExecutionContext* GetExecutionContext() override
    {
        if (!m_executionContext)
            m_executionContext = std::make_unique<QVxWeldExeCtx>(this, GetDocument());
        return m_executionContext.get();
    }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override
    {
        const WeldPicking* picking = m_state.GetCurrentPicking();
        return picking ? picking->GetSelectionSet() : nullptr;
    }
    ZOxSelectionFilter* GetSelectionFilter() override
    {
        const WeldPicking* picking = m_state.GetCurrentPicking();
        return picking ? picking->GetFilter() : nullptr;
    }
    void OnUpdateWeld(CCmdUI* ui) { UpdateWeldCommand(*this, ui); }

protected:
    State m_state;

private:
    ZOxTargetStateResolver m_resolver{&m_state};
};
