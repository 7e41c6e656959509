// Double-clicked weld symbols.
#include "Annotations/AnnotationDialog.h"
#include "Command/Weld/Resources.h"
#include "Command/Weld/WeldDialog.h"
#include "QvSrv/Annotation/WeldSymbolReq.h"
#include "Weld/WeldingSymbolCommand.h"

namespace {
class WeldSymbolDialog : public QVxWeldDialog
{
public:
    WeldSymbolDialog(AnnotationEdit& edit, KUxObjectEditRecords& records)
        : QVxWeldDialog(IDD_WELD_SYMBOL, edit.GetDraft<ZExWeldState>(), nullptr, records), m_edit(edit)
    {
        SetCreatingInstance(edit.IsNew());
    }

    void RepaintSymbol() override { m_edit.UpdateGraphics(); }

protected:
    void OnWeldAdd() override
    {
        EditPresetRecord();
        Edit(ZExWeldEdits::kAddLine, true);
        GoToLine(GetWeldState()->numOfSubWeldings() - 1);
    }

private:
    AnnotationEdit& m_edit;
};

const AnnotationDialog weldDialog(ZExWeldState::_GetMeta(), [](AnnotationEdit& edit) {
    // False, so that the caller doesn't apply this edit on top of the command.
    if (EditWeldingSymbol(edit.GetDocument(), edit.GetAnnotation()))
        return false; // a command does it
    // Declared before the dialog, which records its edits here; the request then takes them over.
    KUxObjectEditRecords records;
    WeldSymbolDialog dialog(edit, records);
    if (dialog.DoModal() != IDOK)
        return false;
    const TQuRef<ZExWeldState> draft = edit.GetDraft<ZExWeldState>();
    // Only a draft that differs from the annotation's present state gets the request with the
    // recorded edits. OK without changes still returns true.
    if (!draft->GetChanges(*edit.GetAnnotation()->GetState()).empty())
        edit.SetRequest(MakeCounted<QVxEditWeldSymbolReq>(edit.GetAnnotation(), records));
    return true;
});
} // namespace
