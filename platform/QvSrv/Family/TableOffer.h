// The family was changed, and its row of the table no longer says what it is: the user decides whether the row follows.
#pragma once

#include "JAx/Result.h"
#include "Windows/Types.h"

#include <set>
#include <string>

class ZOxSceneDoc;

class QVxTableOffer
{
public:
    explicit QVxTableOffer(ZOxSceneDoc& document);

    bool IsNeeded() const { return !m_rows.empty(); }
    const std::wstring& GetDifferences() const { return m_differences; }
    int Ask(UINT buttons) const;
    JAxResult Accept() const;

private:
    ZOxSceneDoc& m_document;
    std::wstring m_differences; // a line for each
    std::set<int> m_rows;
};
