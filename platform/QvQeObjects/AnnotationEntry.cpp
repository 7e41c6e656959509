/*
 * Defines the annotation entries; the folder hands its base the component and a function that
 * lists the ZEx3DAnnotation objects, and replaces the base's filter with the one for notes.
 */
#include "QvQeObjects/AnnotationEntry.h"

#include "QvQeObjects/Resources.h"
#include "QvVoObjects/ObjectKind.h"
#include "Ze/Annotation/Resources.h"

TQU_TRANSIENT_META_IMPL(QVx3daFolderEntry, QVxNodeFolderEntry)
TQU_TRANSIENT_META_IMPL(QVx3daEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(QVx3daRecordEntry, QVxNodeEntry)

QVx3daFolderEntry::QVx3daFolderEntry(const TQuRef<KYxComponent>& component)
    : QVxNodeFolderEntry(MSG_ZE_ANNOTATIONS_FOLDER, component, &QVxListFollowers<ZEx3DAnnotation>)
{
}

JAxStringResource QVx3daFolderEntry::GetFilter() const
{
    return MSG_QV_FILTER_NOTES;
}
