// Lets developers try out the heads-up display: four rows of an image, a text and a value, and a field for a distance,
// all of whose properties are set in the dialog. Texts whose length is a multiple of three are refused.
#pragma once

#include "MFC/Dialog.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

#include <array>

class HUDDebugDialog : public CDialog, public ZOxHeadsUpDisplayCallback
{
    DECLARE_MESSAGE_MAP()

public:
    explicit HUDDebugDialog(ZOxHeadsUpDisplay& display);

    BOOL OnInitDialog() override;

    bool HUDValueChanged(ZOxHeadsUpDisplayEditField*, const CString& text) override { return text.size() % 3 != 0; }
    bool HUDValueCommitted(ZOxHeadsUpDisplayEditField*, const CString& text) override { return text.size() % 3 != 0; }
    bool HUDMouseMove(CPoint point) override; // one of the texts follows the mouse
    void HUDClosed() override;

protected:
    void OnOK() override {} // Enter leaves the dialog open
    void OnCancel() override { DestroyWindow(); }
    void PostNcDestroy() override;

private:
    static constexpr int kRows = 4;

    struct Row
    {
        explicit Row(int index);

        ZOxHeadsUpDisplayImageField image;
        ZOxHeadsUpDisplayInformationField information;
        ZOxHeadsUpDisplayEditField value;
    };

    void OnDestroy();
    void OnShowOrHide();
    void OnDisplayOption(UINT id);
    void OnChange(UINT id);

    void FillFields();
    void FillValue(ZOxHeadsUpDisplayEditField& field, int row);
    void Repaint();
    CString GetText(int id) const;

    ZOxHeadsUpDisplay& m_display;
    std::array<Row, kRows> m_rows{Row(0), Row(1), Row(2), Row(3)};
    ZOxHeadsUpDisplayRVECField m_distance{true, 34, false}; // has the properties of the first row
    bool m_isShown = true;           // what the button says; the display appears when it is pressed for the second time
    bool m_isFollowingMouse = false; // the display repaints itself then
};
