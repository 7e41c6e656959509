// What the model browser does with annotations: what a click on their entries selects, and what a double click opens.
#pragma once

#include "Browser/EntryHelper.h"
#include "Scene/Annotation/3daFolderSelection.h"
#include "Scene/Annotation/3daSelection.h"

class QVx3daBrowserUtil : private QVxEntryHelperBase
{
public:
    // Opens the dialog of the annotation, which is selected. Of what was picked in a view this is the job of its
    // manipulator, if it has one. Always false: the entry itself does nothing more.
    static bool Activate(const QExEntry* entry, const QExContext& context);

    // The context ends above the entry.
    static SmartPtr<QVxAnnotationFolderSelection> BuildAnnotationFolderSelection(const TQuRef<QExEntry>& entry,
                                                                                 const QExContext& context);
    static SmartPtr<ZOxSelection> BuildAnnotationSelection(const TQuRef<QExEntry>& entry, const QExContext& context);
    // Null for a type without selections, such as composites. Without a type it is that of the node.
    static SmartPtr<VOxSelection> BuildAnnotationSelection(const TQuRef<QVx3DAnnotationNode>& node,
                                                           const QExAbsPath& path, ZEx3daType type = ZEx3daType::None);
};
