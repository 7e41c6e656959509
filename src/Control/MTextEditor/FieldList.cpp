/*
 * Holds the fields of a text, finds them by content or by identity, and fills field records from
 * hyperlinks and text parameters. A copy of the list clones each field, so pointers into one list
 * mean nothing to Contains in another; find is the way to match fields across lists. The Init
 * functions are static and work on a record that the caller owns.
 */
#include "Control/MTextEditor/FieldList.h"

#include <algorithm>

QVxFieldList& QVxFieldList::operator=(const QVxFieldList& other)
{
    // The copies are made aside and then moved in, so assigning a list to itself works and a
    // failed copy leaves the old fields in place. Empty slots are copied as empty slots, which
    // keeps the indexes equal.
    std::vector<std::unique_ptr<KYxTextField>> fields;
    for (const std::unique_ptr<KYxTextField>& field : other.m_fields)
        fields.push_back(field ? std::make_unique<KYxTextField>(*field) : nullptr);
    m_fields = std::move(fields);
    return *this;
}

bool QVxFieldList::find(const KYxTextField& field, int& index) const
{
    const auto found = std::ranges::find_if(m_fields, [&](const std::unique_ptr<KYxTextField>& each) {
        // Entries without a record are passed over, but the field that is sought must have one,
        // since it is dereferenced here.
        return each && each->GetFieldInfo() && *each->GetFieldInfo() == *field.GetFieldInfo() &&
               each->GetFieldId() == field.GetFieldId();
    });
    const bool isFound = found != m_fields.end();
    index = isFound ? int(found - m_fields.begin()) : int(m_fields.size()) - 1;
    return isFound;
}

bool QVxFieldList::Contains(const KYxTextField* field) const
{
    // Null is found if the list has an empty slot.
    return std::ranges::any_of(m_fields, [&](const auto& each) { return each.get() == field; });
}

CString QVxFieldList::CreateRichTextHyperlinkString(const CString& first, const CString& /*second*/)
{
    return L"<" + first + L">";
}

void QVxFieldList::InitFromHyperlinkData(KYxFieldInfo& info, const CString& first, const CString& second)
{
    // Sets just the members named here and leaves the others as they were, while
    // InitFromTextParameter resets the whole record first. The first text "abc" gives the field
    // text "<abc>".
    info.fieldText = CreateRichTextHyperlinkString(first, second);
    info.firstText = first;
    info.secondText = second;
    info.isTextParameter = false;
    info.position = -1;
    info.isRemoved = false;
    info.scalar = {};
    info.embeddedParameter.reset();
}

void QVxFieldList::InitFromHyperlinkParameter(KYxFieldInfo& info, const KYxHyperlinkParameter& hyperlink)
{
    InitFromHyperlinkData(info, hyperlink.first, hyperlink.second);
}

void QVxFieldList::InitFromTextParameter(KYxFieldInfo& info, const QVxTextParameter& parameter)
{
    info = {};
    info.parameterKind = parameter.kind;
    info.parameterName = parameter.name;
    info.indexValue = parameter.index;
    info.isTextParameter = true;
    info.firstText = parameter.text;
    info.precision = parameter.GetPrecision();
    info.secondText = info.fieldText = parameter.GetLocalizedPlaceholderStr();
    info.value = parameter.value;
    info.path = parameter.path;
    info.births = parameter.births;
    info.partsList = parameter.partsList;
    info.row = parameter.row;
    info.columnSet = parameter.columnSet;
    info.columnName = parameter.columnName;
    info.columnKey = parameter.columnKey;
}
