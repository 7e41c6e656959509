// What a document has to do with families: whether it is one, from whose table members are made, or such a member.
#pragma once

#include "tqu/Interface.h"

#include <string>
#include <vector>

class QOxDesel : public QOxInterface
{
public:
    // --- As a family
    virtual bool IsFamily() const = 0;
    virtual bool IsTooform() const = 0; // its rows are those of a feature template
    // Members have values that the user types. They need a dialog with these, and each a name of its own.
    virtual bool HasFullLayout() const = 0;
    virtual bool SkipsVerification() const = 0;   // nothing can be wrong in the table
    virtual std::wstring GetHelpItem() const = 0; // the name of the document's item that explains the family, or empty

    // --- As a member
    virtual bool IsMember() const = 0;
    virtual std::wstring GetMemberName() const = 0;
    virtual std::wstring GetFamilyFile() const = 0; // the whole path
    // The labels of the columns when the member was made, and what it got for each.
    virtual std::vector<std::wstring> GetMemberNames() const = 0;
    virtual std::vector<std::wstring> GetMemberValues() const = 0;

    virtual JAxGUID GetFamilyId() const = 0; // the same for a family and all its members; empty for other documents
};
constexpr JAxGUID JAxGuidForQOxDesel = JAxGUID::FromName("QOxDesel");
