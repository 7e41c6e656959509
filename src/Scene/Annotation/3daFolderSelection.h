// The selection of the browser's folder of annotations.
#pragma once

#include "Scene/Special/Browser/BrowserSelection.h"
#include "Ze/Annotation/Resources.h"

class QVxAnnotationFolderSelection : public QVxBrowserSelection
{
public:
    explicit QVxAnnotationFolderSelection(const QExAbsPath& path)
        : QVxBrowserSelection(SelectionTypeID(), MSG_ZE_ANNOTATIONS_FOLDER, path)
    {
    }
    static int32_t SelectionTypeID() { return 524; }
};
