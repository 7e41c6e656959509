// Shows the properties of what is edited, or of the component that is selected, and computes them anew.
#include "Areas.h"
#include "Command/MassProperties/CompDefMassPropPage.h"
#include "Command/MassProperties/ComponentMassPropPage.h"
#include "Command/MassProperties/MassPropsCmd.h"
#include "Part/Resources.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_massProperties([](ZOxSceneDoc* document) {
    // Mass properties need a component, so a document without one doesn't get the command.
    if (KYxComponent::Of(document->GetTQuDb()))
        document->UI()->AddCommand(std::make_unique<QVxMassPropsCmd>(document));
});

class PropertiesCommand : public ZOxCommandSupport
{
public:
    PropertiesCommand() : ZOxCommandSupport(ID_PROPERTIES) {}

    bool ShouldEnable() const override
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        return document && KYxComponent::Of(document->GetTQuDb());
    }

    void OnCommand() override
    {
        ZOxSceneDoc* const active = KAxDocUtil::GetActiveDocument();
        const KYxOccurrencePath selected = GetSelectedComponent(*active);
        // A selected component is looked at from the active document, in which its path starts.
        // With none selected it is the edited document, which may be another one.
        ZOxSceneDoc* const document = selected.IsEmpty() ? KAxDocUtil::GetActiveServerDocument() : active;
        // With a component named Bracket:1 selected the title is "Bracket:1 Properties".
        const CString title = selected.IsEmpty() ? CString(document->GetTitle()) : CString(selected.Last()->GetName());
        ZOxExtendPropSheet sheet(0, document, active->GetPreSelectionSet(), title + L" Properties");
        // The page is a local object that the sheet only points to, so DoModal has to return
        // before the page goes out of scope. That is why each branch runs the sheet itself.
        if (selected.IsEmpty()) {
            // A document that can only be read passes false for both flags.
            QVxComponentMassPropPage page(document, {}, !document->IsReadOnly(), &sheet, !document->IsReadOnly());
            sheet.AddPage(&page);
            sheet.DoModal();
        } else {
            QVxCompDefMassPropPage page(document, selected.MakePassiveOccPath(), selected.EffectiveTransform(),
                                        selected.Last()->GetName(), &sheet);
            sheet.AddPage(&page);
            sheet.DoModal();
        }
    }

private:
    static KYxOccurrencePath GetSelectedComponent(const ZOxSceneDoc& document)
    {
        KYxOccurrencePath path;
        const SmartPtr<ZOxSelectionSet> selections = document.GetPreSelectionSet();
        // Exactly one selected object counts. With two components selected, or one object of
        // another type, the path stays empty and the command shows the edited document.
        if (selections->GetCount() == 1)
            if (const auto component = DynamicCast<WOxOccurrenceSelection>(selections->GetLast()))
                path = component->GetOccurrencePath();
        return path;
    }
} s_properties;
} // namespace
