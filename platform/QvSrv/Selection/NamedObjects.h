// What pathed objects can name besides those of KU/PathedObject.h.
#pragma once

#include "KU/PathedObject.h"
#include "QE/Entry.h"
#include "WyKernel/Object.h"
#include "tqu/Database.h"
#include "tqu/DumpRef.h"

class KYxKUxObject : public KUxObject
{
public:
    KYxKUxObject(const TQuRef<KYxObject>& object, KUx::ObjectTypeEnum type) : KUxObject(type), m_object(object) {}

    EMajorType MajorType() const override { return ModelObject; }
    TQuDatabase* Database() const override { return TQu::DatabaseOf(m_object); }
    KYxKUxObject* KYxObj() override { return this; }
    const TQuRef<KYxObject>& GetObject() const { return m_object; }

private:
    TQuRef<KYxObject> m_object;
};

// Something that tells its type, and may belong to no database.
class KUxVMetaObject : public KUxObject
{
public:
    KUxVMetaObject(TQuDumpRef object, KUx::ObjectTypeEnum type) : KUxObject(type), m_object(std::move(object)) {}

    EMajorType MajorType() const override { return MetaObject; }
    TQuDatabase* Database() const override { return TQu::DatabaseOf(m_object.As<TQuIDed>()); }
    const TQuDumpRef& GetObject() const { return m_object; }

private:
    TQuDumpRef m_object;
};

// An entry of the model browser, in its place.
class QExKUxObject : public KUxObject
{
public:
    QExKUxObject(QExAbsPath path, KUx::ObjectTypeEnum type) : KUxObject(type), m_path(std::move(path)) {}

    EMajorType MajorType() const override { return BrowserObject; }
    TQuDatabase* Database() const override { return TQu::DatabaseOf(m_path.Entry()); }
    const QExAbsPath& AbsPath() const { return m_path; }

private:
    QExAbsPath m_path;
};
