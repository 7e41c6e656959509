// Things that their number or their name tells in a document, such as entries of its browser.
#pragma once

#include "KU/PathedObject.h"

class KUxRepObject : public KUxObject
{
public:
    EMajorType MajorType() const override { return BrowserObject; }
    TQuDatabase* Database() const override; // null when the document was closed

protected:
    // Any object of the document tells which one is meant.
    KUxRepObject(const TQuRef<TQuIDed>& owner, KUx::ObjectTypeEnum type) : KUxObject(type), m_owner(owner) {}

private:
    TQuRef<TQuIDed> m_owner;
};

class KUxIntIDObject : public KUxRepObject
{
public:
    KUxIntIDObject(uint32_t id, const TQuRef<TQuIDed>& owner, KUx::ObjectTypeEnum type)
        : KUxRepObject(owner, type), m_id(id)
    {
    }

    uint32_t ID() const { return m_id; }

private:
    uint32_t m_id;
};

class KUxStrIDObject : public KUxRepObject
{
public:
    KUxStrIDObject(std::wstring id, const TQuRef<TQuIDed>& owner, KUx::ObjectTypeEnum type)
        : KUxRepObject(owner, type), m_id(std::move(id))
    {
    }

    const std::wstring& ID() const { return m_id; }

private:
    std::wstring m_id;
};
