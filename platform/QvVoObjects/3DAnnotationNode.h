// Shows an annotation of a part in the scene.
#pragma once

#include "VOData/DisplayListNode.h"
#include "Ze/Annotation/3DAnnotation.h"

class QVx3DAnnotationNode : public VOxDisplayListNode
{
    TQU_META(QVx3DAnnotationNode)

public:
    explicit QVx3DAnnotationNode(const TQuRef<ZEx3DAnnotation>& annotation) : m_annotation(annotation) {}

    const TQuRef<ZEx3DAnnotation>& GetAnnotation() const { return m_annotation; }

    // Shows a copy of the state in place of that of the model, as long as the copy lives; empty: not any more. Call it
    // again when the copy has changed.
    void ShowPreview(const TQuRef<ZExDraftingState>& state);
    TQuRef<ZExDraftingState> GetShownState() const; // that is seen now

    void Update();

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
    TQuRef<ZExDraftingState> m_preview;
};
