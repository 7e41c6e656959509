// Shows in an annotation what the user types in the text formatting dialog.
#pragma once

#include "Command/Text/TextFormaterPreviewEngine.h"
#include "Ze/Annotation/3DAnnotation.h"

// Writes the dialog's text into the annotation, in the preview that is being made.
class QVx3daTextEditUpdateHelper
{
public:
    virtual ~QVx3daTextEditUpdateHelper() = default;

    // Annotations are made by their commands, not for the preview of a text.
    virtual TQuRef<ZEx3DAnnotation> CreateInstance(QVxTextFormater* /*formater*/) { return {}; }
    virtual void UpdateInstance(QVxTextFormater* formater, const TQuRef<ZEx3DAnnotation>& annotation);
};

using QVx3daGeneralNoteEditUpdateHelper = QVx3daTextEditUpdateHelper; // notes without a leader need nothing else

// The transaction is its owner's.
class QVx3daTextFormaterPreviewEngine : public QVxTextPreviewOn<ZEx3DAnnotation>
{
public:
    explicit QVx3daTextFormaterPreviewEngine(QVx3daTextEditUpdateHelper* helper, // not owned
                                             const TQuRef<ZEx3DAnnotation>& annotation = {});

    void TerminatePreview() override;

    // --- For other modules
    const TQuRef<ZEx3DAnnotation>& GetInstance() const { return m_instance; }
    void SetInstance(const TQuRef<ZEx3DAnnotation>& annotation) { m_instance = annotation; }

protected:
    TQuRef<ZEx3DAnnotation> CreatePreviewComputeInstance(QVxTextFormater* formater) override;
    void UpdatePreviewComputeInstance(QVxTextFormater* formater, const TQuRef<ZEx3DAnnotation>& annotation) override;

private:
    QVx3daTextEditUpdateHelper* m_helper;
};

using QVx3daTextFormaterTransactPreviewEngine = QVxTransactedTextPreview<QVx3daTextFormaterPreviewEngine>;
