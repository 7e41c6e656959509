/*
 * Edits a dimension in two steps under one controller: a selector that takes one dimension, then a
 * dialog for its value. The selector fills a named selection set that exists from the controller's
 * activation to its termination. When it finishes with kDone, the first selection goes to the
 * editor, which runs only if a dialog came of it. A confirmed value is applied while the dialog
 * still exists, so a refusal can keep it open.
 */
#include "Control/Dimension/DimensionEditCmd.h"

#include "Control/Dimension/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/Dimension/Resources.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "ZOSrv/SceneDoc.h"

namespace {
constexpr const wchar_t* kSelectionSet = L"EditDimensionSelectionSet";
}

BEGIN_MESSAGE_MAP(QVxDimensionEditCmd, ZOxDocStateCmd)
ON_COMMAND(ID_EDIT_DIMENSION, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_DIMENSION, OnUpdateEdit)
END_MESSAGE_MAP()

DimensionPickState::DimensionPickState()
{
    m_dimensions.Add(MakeCounted<WUxConstraintFilter>(WUxConstraintFilter::ExceptOfObject));
    m_dimensions.Add(MakeCounted<J4xConstraintFilter>());
    m_dimensions.Add(MakeCounted<QVxFeatureDimensionFilter>());
    // The base class gets a pointer, so the filters are collected in a field and not in a local
    // variable.
    SetFilter(&m_dimensions);
}

YUxEventTarget* DimensionPickState::OnActivate()
{
    SetFlags(SelectOne | UsePreSelection | NoEnter);
    SetStatusText(MSG_PICK_DIMENSION_TO_EDIT);
    return QVxSelectorState::OnActivate();
}

// Of several the one that was selected last: a double click with Ctrl held has added it to the others.
SmartPtr<ZOxSelectionSet> DimensionPickState::FilterPreSelectionSet(const SmartPtr<ZOxSelectionSet>& preSelection)
{
    SmartPtr<ZOxSelectionSet> dimensions = QVxSelectorState::FilterPreSelectionSet(preSelection);
    // Counted after the base class has filtered: if a line is selected after two dimensions and
    // the filter drops it, the second dimension is the one that stays.
    if (dimensions && dimensions->GetCount() > 1)
        dimensions->SetSelections(ZOxSelectionSet::List{dimensions->GetLast()});
    return dimensions;
}

YUxEventTarget* DimensionEditController::OnActivate()
{
    // Drops the dialog of an earlier run. Otherwise a selector that ends without kDone would leave
    // HasDimension true, and OnNextState would go on to the old dimension.
    m_editor.SetSelection(nullptr);
    m_selector.SetSelectionSet(GetSelectionSetMgr()->Add(kSelectionSet));
    return nullptr;
}

void DimensionEditController::OnTerminate(int64_t)
{
    // The manager is told which set to remove, so the selector may let go of it only afterwards.
    GetSelectionSetMgr()->Remove(kSelectionSet, m_selector.GetSelectionSet());
    m_selector.SetSelectionSet(nullptr);
}

ZOxState* DimensionEditController::OnNextState(ZOxState* finished)
{
    if (!finished)
        return &m_selector;
    // Relies on OnChildFinished having filled the editor before. A selection without an editable
    // value, or the end of the editor itself, gives null and ends the command.
    return finished == &m_selector && m_editor.HasDimension() ? &m_editor : nullptr;
}

void DimensionEditController::OnChildFinished(ZOxState* child, int64_t reason)
{
    if (child == &m_selector && reason == yux::kDone)
        m_editor.SetSelection(m_selector.GetSelectionSet()->GetFirst());
}

void DimensionApplyState::OnAnswered(bool isConfirmed)
{
    // The base class notes the answer first. A cancelled dialog never reaches Apply, so the model
    // stays as it was.
    QVxDimensionEditor::OnAnswered(isConfirmed);
    if (isConfirmed && !Apply())
        StayOpen();
}

bool DimensionApplyState::Apply()
{
    const SmartPtr<ZOxChangeRequest> request = GetRequest();
    // Nothing to change counts as success, so the dialog may close.
    if (!request)
        return true;
    // The value can belong to another document than the one the command was started for. The
    // command's own is used when none is found.
    ZOxSceneDoc* document = GetEditedDocument();
    const bool isDone = (document ? document : GetDocument())->ProcessChangeRequest(*request).IsOk();
    if (isDone)
        GetPreSelectionSet()->RemoveAll();
    // The views are updated after a refusal too, but the preselection is cleared only on success.
    if (ZOxSceneDoc* active = GetActiveDocument()) {
        active->UpdateAllViews();
        active->UpdateRefingDocViews();
    }
    return isDone;
}
