// Turns a row of a family's table, with the values that the user has typed for it, into a file of its own.
#pragma once

#include "QvSrv/Family/PartDeselUtil.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Family/FamilyMember.h"

#include <set>

class QVxMemberMaker
{
public:
    using Keeper = std::shared_ptr<const void>;

    // Without fields it gets those of the row. What the user has typed for it stays when the row changes, also where it
    // says the same now.
    QVxMemberMaker(ZOxSceneDoc& family, int row, YAZxTableFields fields, std::set<int> typed = {});

    // Finds the member, as its family is now, or makes it. Without a file it gets one beside the family.
    JAxResult Make(std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const;

    // Writes it over whatever the file holds; when that fails, the file stays as it was.
    JAxResult Replace(const std::wstring& file) const;

private:
    // What components are exchanged for: another model state of the same file, or another member of its family.
    struct Choice
    {
        TQuRef<KYxComponentInstance> instance{};
        std::wstring modelState{};
        std::wstring file{};
        ZOxSceneDoc* member = nullptr;
        Keeper keepsOpen{};
    };

    JAxResult Check() const;
    std::wstring GetFile(int number) const; // plate/plate-04.qpk, and with a number plate/plate-041.qpk
    KYxFamilyMember::Origin GetOrigin() const;
    bool IsThisMember(const ZOxSceneDoc& document) const;
    JAxResult Open(const std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const; // only this member
    JAxResult Write(const std::wstring& file, ZOxSceneDoc*& member, Keeper& keepsOpen) const;
    JAxResult Turn(ZOxSceneDoc& copy, const std::vector<Choice>& choices) const; // of the family into the member
    JAxResult FindChoices(const ZOxSceneDoc& copy, std::vector<Choice>& choices) const;
    static JAxResult Find(const std::wstring& text, Choice& choice);

    ZOxSceneDoc& m_family;
    TQuRef<KYxDeselTable> m_table;
    int m_row;
    YAZxTableFields m_fields;
    std::set<int> m_typed; // columns
    Keeper m_familyStaysOpen;
};
