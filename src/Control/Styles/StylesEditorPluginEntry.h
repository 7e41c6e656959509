// What the styles editor knows of a class of styles: its sheets and its icon.
#pragma once

#include "Control/Styles/StylesPropertySheet.h"
#include "MFC/GdiObject.h"

#include <memory>

class QVxStylesEditorPluginEntry
{
public:
    // Takes the sheets over. Both may be null.
    QVxStylesEditorPluginEntry(const std::string& name, QVxStylesPropertySheet* styleSheet,
                               QVxStylesPropertySheet* collectionSheet)
        : m_name(name), m_styleSheet(styleSheet), m_collectionSheet(collectionSheet)
    {
    }

    const std::string m_name; // of the collection
    const std::unique_ptr<QVxStylesPropertySheet> m_styleSheet;
    const std::unique_ptr<QVxStylesPropertySheet> m_collectionSheet; // while the collection itself is selected
    CBitmap m_icon;                                                  // 16 × 16, magenta is transparent
    int m_imageIndex = 0;                                            // in the editor's tree
    bool m_isActiveAllowed = false; // the user can make one of the styles the active one
};
