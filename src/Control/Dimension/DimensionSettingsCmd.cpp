/*
 * Offers the settings of the selected dimension in the context menu and opens the sheet for it
 * once the entry is chosen. The menu handlers and the state both reach the dimension through
 * FindDimension, which reads the preselection anew, so nothing is remembered between showing the
 * menu and running the command. The state does its work in OnActivate, where the modal sheet
 * blocks until it closes, and OnTerminate then empties the preselection.
 */
#include "Control/Dimension/DimensionSettingsCmd.h"

#include "Control/Dimension/DimensionSettingsSheet.h"
#include "Control/Dimension/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"
#include "ky/Part/Part.h"

// --- Its state -------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxDimensionSettingsState::OnActivate()
{
    bool isSketchDimension = false;
    const TQuRef<QVxDimensionStateAttr> dimension = m_command.FindDimension(isSketchDimension);
    if (!dimension || !dimension->GetInfo().parameter)
        return nullptr;
    // The sheet and its pages keep references to data, so it has to outlive DoModal; as a local of
    // this method it does.
    QVxDimensionSettingsData data{dimension->GetInfo().parameter, dimension->GetInfo().isReference};
    QVxDimensionSettingsSheet(GetDocument(), data, ZOxUtil::GetMainFrameWindow()).DoModal();
    return nullptr;
}

void QVxDimensionSettingsState::OnTerminate(int64_t reason)
{
    if (const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->GetPreSelectionSet()->RemoveAll();
    ZOxComplexState::OnTerminate(reason);
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDimensionSettingsSettingsCmd, ZOxDocStateCmd)
ON_COMMAND(ID_DIMENSION_SETTINGS, OnCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnPreExtendContextMenu)
ON_FRAMEWORK_EVENT(ID_EXTEND_DIMENSION_MENU, OnExtendContextMenu)
END_MESSAGE_MAP()

QVxDimensionSettingsSettingsCmd::QVxDimensionSettingsSettingsCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true)
{
}

TQuRef<ZExDimState> QVxDimensionSettingsSettingsCmd::GetDimState(bool& isSketchDimension) const
{
    const TQuRef<QVxDimensionStateAttr> attribute = FindDimension(isSketchDimension);
    return attribute ? attribute->GetDimensionState() : nullptr;
}

// Writes isSketchDimension only once the kind of the selection is known, so callers set it to
// false beforehand. A sketch constraint in the state OfObject counts as no dimension.
TQuRef<QVxDimensionStateAttr> QVxDimensionSettingsSettingsCmd::FindDimension(bool& isSketchDimension) const
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    if (!selected || selected->GetCount() != 1)
        return {};
    TQuRef<QVxDimensionStateAttr> attribute;
    if (const auto picked = DynamicCast<WUxConstraintSelection>(selected->GetFirst())) {
        const TQuRef<KYxConstraint2>& constraint = picked->GetConstraint();
        if (!constraint || constraint->HasState(KYxConstraint2::OfObject))
            return {};
        isSketchDimension = true;
        attribute = TQu::FindAttribute<QVxDimensionStateAttr>(*constraint);
    } else if (const auto ofFeature = DynamicCast<QVxFeatureDimensionSelection>(selected->GetFirst())) {
        isSketchDimension = false;
        attribute = ofFeature->GetFeatureDimensionAttr();
    }
    return attribute;
}

// Lets the entry in for a part, or for a document that is the active server document while another
// one is active. ID_EXTEND_DIMENSION_MENU leads straight to OnExtendContextMenu, without this
// condition.
int QVxDimensionSettingsSettingsCmd::OnPreExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const bool isPart = bool(TQuRefCast<KYxPart>(KYxComponent::Of(GetDocument()->GetTQuDb())));
    const bool isEditedElsewhere =
        GetDocument() == KAxDocUtil::GetActiveServerDocument() && GetDocument() != KAxDocUtil::GetActiveDocument();
    return isPart || isEditedElsewhere ? OnExtendContextMenu(extender) : 0;
}

int QVxDimensionSettingsSettingsCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    bool isSketchDimension = false;
    const TQuRef<ZExDimState> dimension = GetDimState(isSketchDimension);
    // Without a parameter OnActivate would open no sheet, so the menu offers no entry either.
    if (!dimension || !dimension->GetParameter())
        return 0;
    ZOxMenuContext& menu = *extender->GetMenuContext();
    const auto addEntry = [&](UINT position) {
        menu.InsertMenuW(position, MF_BYPOSITION, ID_DIMENSION_SETTINGS,
                         JAxUtil::LoadJAxMessage(MSG_DIMENSION_SETTINGS_ENTRY));
    };
    const auto addSeparator = [&](UINT position) { menu.InsertMenuW(position, MF_BYPOSITION | MF_SEPARATOR); };
    const bool hasEntries = menu.GetMenu()->GetMenuItemCount() > 0;
    const bool isInSketch = GetDocument()->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->IsActive();
    // Both go in at position 1, so the separator, inserted second, pushes the entry down: A, B
    // becomes A, separator, entry, B.
    if (isInSketch && hasEntries) { // what the sketch offers first stays first
        addEntry(1);
        addSeparator(1);
        return 0;
    }
    // Here too the later insertion ends up on top: A, B becomes entry, separator, A, B. For a
    // feature dimension the entry goes in without a separator.
    if (isSketchDimension && hasEntries)
        addSeparator(0);
    addEntry(0);
    return 0;
}
