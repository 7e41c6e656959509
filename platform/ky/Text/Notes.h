// The notes of a part: formatted texts of its own, found by their names.
#pragma once

#include "ky/Part/Part.h"
#include "ky/Text/String.h"

class KYxNotes : public KYxAttribute
{
    TQU_META(KYxNotes)

public:
    KYxNotes();

    static TQuRef<KYxString> Find(const KYxPart& part, const std::wstring& name); // empty when there is none
    static TQuRef<KYxString> Need(KYxPart& part, const std::wstring& name);       // a new one is empty
    static std::vector<TQuRef<KYxString>> GetAll(const KYxPart& part);            // by name

private:
    TQuOrderedMap<std::wstring, TQuRef<KYxString>> m_notes{this, "notes"};
};
