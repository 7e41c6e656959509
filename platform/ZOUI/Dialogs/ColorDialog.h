// The prompt for a colour, with a palette. Like a message box it can be answered from outside.
#pragma once

#include "MFC/Dialog.h"

#include <optional>
#include <vector>

class ZOxColorDialog : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    enum EOptions
    {
        Plain = 0,
        OffersAutomatic = 2, // the colour that fits the background
    };
    enum ESetting
    {
        IsColor = 0,
        IsAutomatic = 2, // at the start
    };

    explicit ZOxColorDialog(COLORREF initial, CWnd* parent = nullptr, int options = Plain, int setting = IsColor);

    intptr_t DoModal() override; // IDOK or IDCANCEL
    COLORREF GetColor() const { return m_color; }
    bool GetIsAutomaticColor() const { return m_isAutomatic; }

    static std::wstring GetCode(COLORREF color); // "#FF8000"
    static std::optional<COLORREF> ReadCode(const std::wstring& code);
    static const std::vector<COLORREF>& GetSavedCustomColors(); // chosen by their code, the last 16; not in the palette

    BOOL OnInitDialog() override;
    void OnPaint();
    void OnLButtonDown(UINT keys, CPoint point);

protected:
    void OnOK() override; // stays, and says so, until the code is a colour

private:
    bool Take(const std::wstring& answer); // false: it is no colour
    CRect GetSwatch(int index) const;

    COLORREF m_color;
    bool m_offersAutomatic;
    bool m_isAutomatic;
};
