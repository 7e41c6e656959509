// Tells the parameters that only a preview makes from those of the model.
#pragma once

#include "WyKernel/Object.h"
#include "tqu/Notifier.h"

// Hangs on such a parameter, and goes with the preview.
class QVxPreviewObjectAttribute : public KYxAttribute
{
    TQU_META(QVxPreviewObjectAttribute)
};

// Stands on the stack of who makes a preview: parameters that come meanwhile are marked.
class QVxPreviewParameterMarker : public TQuObjectObserver
{
public:
    QVxPreviewParameterMarker();
    ~QVxPreviewParameterMarker() override;

    static bool IsInstanced(); // what happens to models now isn't the user's work
    bool OnEvent(TQuEvent& event) override;
};
