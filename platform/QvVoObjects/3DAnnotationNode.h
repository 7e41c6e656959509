// Shows an annotation of a part in the scene.
#pragma once

#include "VOData/DisplayListNode.h"
#include "Ze/Annotation/CompositeAnnotation.h"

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

    // The extent of a model is that of its bodies. Whoever wants to see annotations too asks their display lists.
    BBox BoundingBox(VOxSceneContext*) override { return {}; }
    bool IsViewDependent() override { return true; }
    bool IsHiddenBelow(const VOxScenePath& above) const override;

    // What the state looks like there, and as large as the active design view says. The list loses what it had.
    static void Show(VOxDisplayList& list, const ZExDraftingState& state, const ZEx3daLayout& layout);

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
    TQuRef<ZExDraftingState> m_preview;
};

// Stands for all members of a composite at once. It shows nothing: they have nodes of their own beside it.
class QVx3daCompositeNode : public QVx3DAnnotationNode
{
    TQU_META(QVx3daCompositeNode)

public:
    explicit QVx3daCompositeNode(const TQuRef<ZEx3DCompositeAnnotation>& composite)
        : QVx3DAnnotationNode(nullptr), m_composite(composite)
    {
    }

    const TQuRef<ZEx3DCompositeAnnotation>& GetComposite() const { return m_composite; }
    std::vector<TQuRef<QVx3DAnnotationNode>> GetMembers() const;

private:
    TQuRef<ZEx3DCompositeAnnotation> m_composite;
};
