#include "ZOUI/OpenEditor.h"

#include "MFC/Edit.h"
#include "MFC/TreeCtrl.h"
#include "ZOUI/Controls/ListCtrl.h"

namespace {
void End(bool isKept)
{
    for (HWND window = GetFocus(); window; window = GetParent(window)) {
        CWnd* const owner = CWnd::FromHandlePermanent(window);
        if (auto* const list = dynamic_cast<ZOxListCtrl*>(owner); list && list->IsEditing()) {
            list->EndEditCell(isKept);
            return;
        }
        if (auto* const tree = dynamic_cast<CTreeCtrl*>(owner))
            if (const CEdit* const name = tree->GetEditControl()) {
                tree->EndEditLabelNow(!isKept || name->GetWindowTextLength() == 0);
                return;
            }
    }
}
} // namespace

void ZOxOpenEditor::TakeOver()
{
    End(true);
}

void ZOxOpenEditor::Drop()
{
    End(false);
}
