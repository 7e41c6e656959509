// What the reader of rich text learned of the numbered paragraphs, one record each, in their order. Format codes keep
// only the number that stands before the text, and from that alone nobody can tell the letter i from a roman one.
#pragma once

#include <map>

enum class NumberingKind
{
    None,
    Bullet,
    Decimal,
    LowerLetter,
    UpperLetter,
    LowerRoman,
    UpperRoman
};

class CRTFNumberingParseResult
{
public:
    struct Record
    {
        bool startsList = false;
        bool isFromListText = false; // it was told from the number's text, not from a definition of the numbering
        int leftIndent = 0;          // what is indented alike is one list
        int paragraph = 0;
        NumberingKind kind = NumberingKind::None;
    };

    void Store(int number, const Record& record) { m_records[number] = record; }
    const Record* Find(int number) const; // null: none
    int GetSize() const { return int(m_records.size()); }

    // Whether nothing in the list of the record speaks against roman numerals.
    bool IsSoleItem(int number) const;
    bool IsUnbrokenRun(int number) const;

private:
    std::map<int, Record> m_records;
};
