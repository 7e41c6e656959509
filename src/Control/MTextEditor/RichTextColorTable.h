// The colours of an RTF document by their numbers, and what palette index each of them has.
#pragma once

#include "Windows/Types.h"

#include <functional>
#include <string>
#include <vector>

class CRichTextColorTable
{
public:
    using IndexCallback = std::function<COLORREF(int index)>;
    using LookupCallback = std::function<int(COLORREF color)>;

    virtual ~CRichTextColorTable() = default;

    // Without them a colour's index is its position here.
    void SetColorCallbacks(IndexCallback colorFromIndex, LookupCallback indexFromColor);

    // The position of the colour. Forced, it gets a new one even when it is there already.
    int AddColor(COLORREF color, bool force);
    int AddIndexColor(int index, bool force) { return AddColor(ColorFromIndex(index), force); }
    int FindColor(COLORREF color) const; // -1: not there
    bool GetColor(int position, COLORREF& color) const;

    COLORREF ColorFromIndex(int index) const;
    int IndexFromColor(COLORREF color) const;
    bool IndexFromEntry(int position, int& index) const;

    std::wstring WriteColorTable() const;

    // --- For other modules
    // For whoever sets the callbacks: the table doesn't use them.
    void SetByLayerColor(COLORREF color) { m_byLayer = color; }
    void SetByBlockColor(COLORREF color) { m_byBlock = color; }
    COLORREF GetByLayerColor() const { return m_byLayer; }
    COLORREF GetByBlockColor() const { return m_byBlock; }

private:
    IndexCallback m_colorFromIndex;
    LookupCallback m_indexFromColor;
    std::vector<COLORREF> m_colors;
    COLORREF m_byLayer = 0;
    COLORREF m_byBlock = 0;
};
