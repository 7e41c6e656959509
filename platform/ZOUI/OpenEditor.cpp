#include "ZOUI/OpenEditor.h"

#include "MFC/Edit.h"
#include "MFC/TreeCtrl.h"
#include "ZOUI/Controls/ListCtrl.h"

namespace {
bool End(bool isKept)
{
    for (HWND window = GetFocus(); window; window = GetParent(window)) {
        CWnd* const owner = CWnd::FromHandlePermanent(window);
        if (auto* const list = dynamic_cast<ZOxListCtrl*>(owner); list && list->IsEditing()) {
            list->EndEditCell(isKept);
            return true;
        }
        if (auto* const tree = dynamic_cast<CTreeCtrl*>(owner))
            if (const CEdit* const name = tree->GetEditControl()) {
                tree->EndEditLabelNow(!isKept || name->GetWindowTextLength() == 0);
                return true;
            }
        if (auto* const other = dynamic_cast<ZOxEditorOwner*>(owner))
            return other->EndEditor(isKept);
    }
    return true;
}
} // namespace

bool ZOxOpenEditor::TakeOver()
{
    return End(true);
}

void ZOxOpenEditor::Drop()
{
    End(false);
}
