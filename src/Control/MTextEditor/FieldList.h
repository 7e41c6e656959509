// The fields of one text. The list owns them; a copy has fields of its own.
#pragma once

#include "MFC/String.h"
#include "ky/Text/TextField.h"

#include <vector>

class QVxFieldList
{
public:
    QVxFieldList() = default;
    QVxFieldList(const QVxFieldList& other) { *this = other; }
    QVxFieldList& operator=(const QVxFieldList& other);
    QVxFieldList(QVxFieldList&&) = default;
    QVxFieldList& operator=(QVxFieldList&&) = default;
    virtual ~QVxFieldList() = default;

    void append(KYxTextField* field) { m_fields.emplace_back(field); } // takes it over
    // An equal record under the same id. Index: its place; without one the last place, −1 in an empty list.
    bool find(const KYxTextField& field, int& index) const;
    bool Contains(const KYxTextField* field) const; // this very one

    size_t size() const { return m_fields.size(); }
    bool empty() const { return m_fields.empty(); }
    KYxTextField* operator[](size_t index) const { return m_fields[index].get(); } // may be null
    const std::vector<std::unique_ptr<KYxTextField>>& GetFields() const { return m_fields; }
    void clear() { m_fields.clear(); }
    template <class Predicate> void remove_if(Predicate isUnwanted)
    {
        std::erase_if(m_fields, [&](const auto& field) { return field && isUnwanted(*field); });
    }

    static CString CreateRichTextHyperlinkString(const CString& first, const CString& second);
    static void InitFromHyperlinkData(KYxFieldInfo& info, const CString& first, const CString& second);
    static void InitFromHyperlinkParameter(KYxFieldInfo& info, const KYxHyperlinkParameter& hyperlink);
    static void InitFromTextParameter(KYxFieldInfo& info, const QVxTextParameter& parameter);

private:
    std::vector<std::unique_ptr<KYxTextField>> m_fields;
};
