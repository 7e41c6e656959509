/*
 * Checks paths for gaps, and finds the document of an object through the reference to it.
 */
#include "KU/PathedObject.h"

#include "tqu/Database.h"

bool KUxPath::IsValid() const
{
    // all_of is true for an empty list, hence the first test.
    return !m_entries.empty() &&
           std::all_of(m_entries.begin(), m_entries.end(), [](const TQuRef<TQuIDed>& entry) { return bool(entry); });
}

TQuDatabase* KUxIDedObject::Database() const
{
    return TQu::DatabaseOf(m_object);
}
