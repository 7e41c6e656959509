// An object together with the path on which it is meant: the form in which selections are written down and made again.
#pragma once

#include "JAx/HierPath.h"
#include "Windows/SmartPtr.h"
#include "tqu/IDed.h"

#include <vector>

class KYxKUxObject;
class TQuDatabase;

namespace KUx {
using ObjectTypeEnum = uint32_t; // the class code of a model object, such as 0x5014C00
}

// The instances that lead from a document down to an object.
class KUxPath : public JAxHierPath
{
public:
    KUxPath() = default;
    explicit KUxPath(TQuDatabase* database) : m_database(database) {}

    bool IsValid() const override;
    TQuDatabase* Database() const { return m_database; }

    void Push(const TQuRef<TQuIDed>& entry) { m_entries.push_back(entry); }
    bool IsEmpty() const { return m_entries.empty(); }
    const std::vector<TQuRef<TQuIDed>>& GetEntries() const { return m_entries; }

    bool operator==(const KUxPath& other) const { return m_entries == other.m_entries; }

    // --- For other modules
    TQuRef<TQuIDed> End() const { return m_entries.empty() ? TQuRef<TQuIDed>() : m_entries.back(); }

private:
    TQuDatabase* m_database = nullptr;
    std::vector<TQuRef<TQuIDed>> m_entries;
};

// What a pathed object names. Each kind of naming has a class of its own.
class KUxObject : public CountedObj
{
public:
    enum EMajorType
    {
        ModelObject = 2,
        ModelerEntity = 3,
        IDedObject = 8,
        MetaObject = 16,
        BrowserObject = 17,
    };

    explicit KUxObject(KUx::ObjectTypeEnum type) : m_type(type) {}

    KUx::ObjectTypeEnum GetObjectType() const { return m_type; }

    virtual EMajorType MajorType() const = 0;
    virtual TQuDatabase* Database() const = 0;
    virtual KYxKUxObject* KYxObj() { return nullptr; } // itself, when it names a model object

private:
    KUx::ObjectTypeEnum m_type;
};

class KUxIDedObject : public KUxObject
{
public:
    KUxIDedObject(const TQuRef<TQuIDed>& object, KUx::ObjectTypeEnum type) : KUxObject(type), m_object(object) {}

    EMajorType MajorType() const override { return IDedObject; }
    TQuDatabase* Database() const override;
    const TQuRef<TQuIDed>& ObjectRef() const { return m_object; }

private:
    TQuRef<TQuIDed> m_object;
};

class KUxPathedObject
{
public:
    KUxPathedObject() = default;
    KUxPathedObject(KUxPath path, SmartPtr<KUxObject> object) : m_path(std::move(path)), m_object(std::move(object)) {}

    bool IsEmpty() const { return !m_object; }
    const KUxPath& Path() const { return m_path; }
    const SmartPtr<KUxObject>& Object() const { return m_object; }

private:
    KUxPath m_path;
    SmartPtr<KUxObject> m_object;
};
