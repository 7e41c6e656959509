// What a click selects on datum collectors, datum reference frames and tolerance features.
#include "Browser/EntryHelper.h"
#include "QvQeObjects/AnnotationEntry.h"
#include "Scene/Annotation/3daRecordSelections.h"

namespace {
// Tells the records apart by the object behind the entry, as they share one entry class. The path
// already ends with the entry and is used unchanged.
class AnnotationRecordHelper : public QVxEntryHelper<QVx3daRecordEntry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVx3daRecordEntry>& entry, const QExAbsPath& path) const override
    {
        if (TQuRefCast<ZEx3daDatumCollector>(entry->GetObject()))
            return MakeCounted<QVx3daDatumCollectorSelection>(path);
        if (TQuRefCast<ZEx3daToleranceFeature>(entry->GetObject()))
            return MakeCounted<QVx3daToleranceFeatureSelection>(path);
        // No cast guards this case: whatever is neither collector nor tolerance feature is
        // selected as a reference frame.
        return MakeCounted<QVx3daDrfSelection>(path);
    }
};

const QVxEntryHelperTable<AnnotationRecordHelper> s_annotationRecords;
} // namespace
