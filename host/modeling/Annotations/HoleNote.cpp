// Double-clicked notes of holes.
#include "Annotations/AnnotationDialog.h"
#include "Command/DimensionFormat/HoleNoteFormatDlg.h"
#include "Text/PlainText.h"

namespace {
class HoleNoteDialog : public QVxHoleNoteFormatDlg
{
public:
    HoleNoteDialog(AnnotationEdit& edit, const TQuRef<ZExHoleNoteState>& draft)
        : QVxHoleNoteFormatDlg(draft, MakeCounted<ZExDimensionStyleWrapper>(TQuRef<TQuIDed>(draft)),
                               &edit.GetDocument(), nullptr, nullptr),
          m_edit(edit), m_draft(draft)
    {
    }

protected:
    // Each change is written to the draft at once and then drawn, so the view follows the typing.
    // After Cancel the dialog's result is false and the draft is not applied.
    void OnNoteChanged() override
    {
        ApplyTo(*m_draft);
        if (IsBlank(m_draft->GetFormat())) { // nobody could find it in the view: it says again what is usual
            // Both calls are needed: one removes the blank format, the other makes the note use
            // its default.
            m_draft->SetFormat({});
            m_draft->SetUseDefault(true);
        }
        m_edit.UpdateGraphics();
    }

private:
    AnnotationEdit& m_edit;
    const TQuRef<ZExHoleNoteState> m_draft;
};

// The dialog has already written everything to the draft, so only the button matters here.
const AnnotationDialog holeNoteDialog(ZExHoleNoteState::_GetMeta(), [](AnnotationEdit& edit) {
    return HoleNoteDialog(edit, edit.GetDraft<ZExHoleNoteState>()).DoModal() == IDOK;
});
} // namespace
