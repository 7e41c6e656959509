// Follows the character formats that the reader of rich text meets, and writes the format codes that lead from the last
// written font to the present one.
#pragma once

#include "Windows/Types.h"

#include <string>
#include <string_view>

class CMTextFontMapDatabase;
class CRichTextColorTable;

struct FontRecord
{
    static constexpr int kByLayer = 256; // colour indexes without a colour of their own
    static constexpr int kByBlock = 0;

    std::wstring face;
    int charSet = 0;
    int pitchAndFamily = 0;
    bool isBold = false;
    bool isItalic = false;
    bool isUnderlined = false;
    bool isStruckThrough = false;
    int colorIndex = kByLayer;
    COLORREF color = 0xFFFFFF;
    double height = 0;
    int alignment = 0; // of stacks
};

class CFontState
{
public:
    // Explicit codes say everything once, and then what changes. Otherwise a group holds what differs from the base
    // font.
    CFontState(bool useExplicitCodes, const CMTextFontMapDatabase* fontMap);
    CFontState(const CFontState&) = delete;
    CFontState& operator=(const CFontState&) = delete;
    virtual ~CFontState() = default;

    // Brings back the font of before when a group of the rich text ends.
    class SavePoint
    {
    public:
        explicit SavePoint(CFontState& state) : m_state(state), m_saved(state.m_current) {}
        SavePoint(const SavePoint&) = delete;
        SavePoint& operator=(const SavePoint&) = delete;
        ~SavePoint();

    private:
        CFontState& m_state;
        FontRecord m_saved;
    };

    void SetFace(std::wstring_view face);
    void SetCharset(int charSet);
    void SetPitchAndFamily(int pitchAndFamily);
    void SetBold(bool on);
    void SetItalic(bool on);
    void SetUnderline(bool on);
    void SetStrikeThrough(bool on);
    void SetColor(int index, COLORREF color); // -1: by layer
    void SetHeight(double height);
    // Reset, it is written again even when it is as before.
    void SetAlignment(int alignment, bool reset = false);
    int GetAlignment(bool ofBase = false) const { return (ofBase ? m_base : m_current).alignment; }

    void SetDefaultFont(std::wstring_view face, bool bold, bool italic, int charSet, int pitchAndFamily);
    void SetColorAll(int index, COLORREF color); // of the default font too
    void SetHeightAll(double height);

    bool IsChanged() const { return m_isChanged; }
    std::wstring WriteChanges(const CRichTextColorTable& colors);
    void CommitWritten();
    std::wstring CloseGroups();

protected:
    void MarkChanged() { m_isChanged = true; }
    const FontRecord& Base() const { return m_base; }

private:
    bool IsSameFont(const FontRecord& first, const FontRecord& second) const;
    bool IsSameFormat(const FontRecord& first, const FontRecord& second) const;
    bool IsWrittenFaceForScript(std::wstring_view script) const;
    std::wstring FontCode() const;

    const CMTextFontMapDatabase* m_fontMap;
    FontRecord m_current, m_written, m_base;
    bool m_isChanged = false;
    int m_openGroups = 0;
    bool m_writesAll;
    bool m_usesGroups;
};
