/*
 * Looks up the styles object in the database's main segment. Reading through Of creates nothing;
 * Need makes the object when it is missing.
 */
#include "KU/DocumentStyles.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KUxDocumentStyles, TQuIDed)

KUxDocumentStyles::KUxDocumentStyles() = default;

TQuRef<KUxDocumentStyles> KUxDocumentStyles::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KUxDocumentStyles>();
}

KUxDocumentStyles& KUxDocumentStyles::Need(TQuDatabase& database)
{
    const TQuRef<KUxDocumentStyles> styles = Of(database);
    return styles ? *styles : *TQuNew<KUxDocumentStyles>(database.MainSegment());
}
