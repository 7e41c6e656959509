// Double-clicked surface texture symbols.
#include "Annotations/AnnotationDialog.h"
#include "Command/DimensionFormat/SurfTXTDialog.h"

namespace {
// Edits the draft of the edit directly and redraws after each change, so OK has nothing left to
// copy and Cancel only has to return false.
class SurfaceTextureDialog : public QVxSurfTXTDialog
{
public:
    explicit SurfaceTextureDialog(AnnotationEdit& edit) : QVxSurfTXTDialog(&edit.GetDocument(), nullptr), m_edit(edit)
    {
        // The dialog learns here whether the symbol is just being made or existed before.
        SetCreatingInstance(edit.IsNew());
    }

protected:
    TQuRef<ZExSurfTXTState> GetSurfTXTState() override { return m_edit.GetDraft<ZExSurfTXTState>(); }
    void OnSymbolChanged() override { m_edit.UpdateGraphics(); }

private:
    AnnotationEdit& m_edit;
};

const AnnotationDialog textureDialog(ZExSurfTXTState::_GetMeta(),
                                     [](AnnotationEdit& edit) { return SurfaceTextureDialog(edit).DoModal() == IDOK; });
} // namespace
