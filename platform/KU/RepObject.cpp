/*
 * The document is looked up through the owner at each call, not stored.
 */
#include "KU/RepObject.h"

#include "tqu/Database.h"

TQuDatabase* KUxRepObject::Database() const
{
    return TQu::DatabaseOf(m_owner);
}
