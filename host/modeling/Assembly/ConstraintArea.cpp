// A double click on a constraint in the browser edits its value.
#include "Areas.h"
#include "Assembly/Resources.h"
#include "Browser/EntryHelper.h"
#include "Control/Dimension/DimensionEditor.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Assembly/ConstraintEntry.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "QvSrv/Parameters/ParameterRequests.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
// What the model refuses can be corrected.
class ConstraintValueState : public QVxConstraintParameterEditor
{
public:
    // Has to run before the state starts, because OnAnswered reads m_value without checking it.
    void Edit(const TQuRef<KYxAssyConstraint>& constraint)
    {
        m_value = constraint->GetValue();
        SetRealForEdit(constraint);
    }

private:
    void OnAnswered(bool isConfirmed) override
    {
        // Cancelling counts as an empty text. Both that and an unchanged equation end the edit
        // without sending a request to the model.
        const std::wstring text = isConfirmed ? GetDimensionValue() : std::wstring();
        if (text.empty() || text == m_value->GetEquation())
            return;
        // The new equation and the update travel in one composite, equation first, so that the
        // update works with the new value and an error in either comes back as one result.
        const auto request = MakeCounted<QVxEditDimensionCompositeReq>();
        request->AddRequest(MakeCounted<QVxEditParamEqnReq>(m_value, ParamData(m_value->GetName(), {}, text)));
        request->AddRequest(MakeCounted<QVxPartialUpdateRequest>());
        // The document is found through the value itself, not through whichever one is active.
        // After an error the editor stays open with the question still to be answered.
        if (KAxDocUtil::DocumentOf(m_value)->ProcessChangeRequest(*request).IsError())
            StayOpen();
    }

    TQuRef<KYxReal> m_value;
};

class EditConstraintCommand : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit EditConstraintCommand(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    int OnInitialize() override
    {
        // The selection may differ from what OnUpdateEdit saw, so it is read again. Without a
        // constraint the base class isn't initialized, and the state is never started with an
        // empty value.
        const TQuRef<KYxAssyConstraint> constraint = GetSelected();
        if (!constraint)
            return 0;
        m_state.Edit(constraint);
        return ZOxDocStateCmd::OnInitialize();
    }

private:
    void OnUpdateEdit(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        if (!GetSelected())
            ui->Enable(false);
    }
    // Gives the constraint that can be edited, or null. OnUpdateEdit and OnInitialize both ask
    // here, so the command is enabled under the same conditions under which it starts.
    TQuRef<KYxAssyConstraint> GetSelected() const
    {
        const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
        const auto first = DynamicCast<VOxSelection>(selected->GetFirst());
        // The count is tested before the utilities look at the selection: with none or two
        // selected, the result is null.
        const auto constraint = selected->GetCount() == 1 && QVxInterfaceResultSelectUtil::CanEditInterfaceResult(first)
                                    ? QVxInterfaceResultSelectUtil::GetInterfaceResult(first)
                                    : nullptr;
        // A constraint without a value has nothing to edit, and OnAnswered relies on there being
        // one; a locked one is left alone.
        return constraint && constraint->GetValue() && !constraint->IsLocked() ? constraint : nullptr;
    }

    // Declared before the resolver, which points to it: members are constructed in this order and
    // destroyed in reverse, so the pointer stays valid for the resolver's whole life.
    ConstraintValueState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};

BEGIN_MESSAGE_MAP(EditConstraintCommand, ZOxDocStateCmd)
ON_COMMAND(ID_EDIT_CONSTRAINT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_CONSTRAINT, OnUpdateEdit)
END_MESSAGE_MAP()

const CommandArea s_editConstraint([](ZOxSceneDoc* document) {
    if (document->GetDocumentType() == QOxDocument::AssemblyDocument)
        document->UI()->AddCommand(std::make_unique<EditConstraintCommand>(document));
});

class ConstraintEntryHelper : public QVxEntryHelper<QVxConstraintEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>&, const QExContext& context) const override
    {
        // The entry isn't passed on. The command takes its constraint from the preselection, so
        // that has to hold the entry's constraint by the time it starts.
        return IsInScope(context) && StartInView(context, ID_EDIT_CONSTRAINT);
    }

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxConstraintEntry>& entry, const QExAbsPath& path) const override
    {
        return QVxBrowserHelper::SelectNode(entry->GetNode(), ComponentOf(path));
    }
};
const QVxEntryHelperTable<ConstraintEntryHelper> s_constraintEntries;
} // namespace
