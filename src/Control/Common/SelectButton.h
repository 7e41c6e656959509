// The pick button of dialogs: pressed while the dialog picks for it, filled while something is picked.
#pragma once

#include "JOData/Color.h"
#include "Pravik/Button.h"
#include "Pravik/ScalingImageListHelper.h"
#include "Windows/Notify.h"

// Notifications to the parent.
enum : int
{
    QVXN_SELECT_BUTTON_DOWN = 2233,   // QVxSelectButtonDown
    QVXN_SELECT_BUTTON_FILLED = 2234, // QVxSelectButtonFilled
};
struct QVxSelectButtonDown
{
    NMHDR hdr;
    bool isDown;
    bool isByUser;
};
struct QVxSelectButtonFilled
{
    NMHDR hdr;
    uint32_t isFilled;
};

// To the owner, which takes the key by answering something.
constexpr int NM_KEYDOWN = -15;
struct NMKEY
{
    NMHDR hdr;
    UINT nVKey;
    UINT uFlags;
};

class QVxSelectButton : public QojButton
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSelectButton(UINT bitmapId); // two pictures of 16 pixels side by side: filled, and not

    void SetDownState(bool isDown); // tells it even when it is already so
    bool GetDownState() const { return m_isDown; }
    void SetFilledState(bool isFilled);
    bool GetFilledState() const { return m_isFilled; }
    void DontChangeDownStateOnClick(bool keeps) { m_keepsDownState = keeps; }

    void SetColor(const JOxColor& color); // of a bar below; none with notAColor

    // The control that shows the count behind its text: "Faces (3)". −1: none.
    void SetLinkedControlID(int id);
    virtual void UpdateButtonLabelCount(int count);

    BOOL PreTranslateMessage(MSG* message) override;
    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void OnSetFocus(CWnd* old);
    void OnKillFocus(CWnd* next);
    BOOL OnClicked();

    // --- For other modules
    const JOxColor& GetColor() const { return m_color; }
    int GetLinkedControlID() const { return m_linkedControl; }
    const CString& GetLCUnmodText() const { return m_labelText; }

protected:
    void PreSubclassWindow() override;
    virtual HICON GetIconFromImageList(); // the caller destroys it
    bool IsDrawFilled() const { return m_isFilled; }

    void PrepNMHDR(NMHDR& header, int code) const;
    bool OnKeyDownMessage(const MSG& message); // whether the owner has taken it

    // --- For other modules
    ScalingImageListHelper& GetImageListHelper() { return m_images; }

private:
    LRESULT Notify(CWnd* receiver, NMHDR& header) const;
    void TellDownState(bool isByUser);
    void DrawContents(CDC& dc, const CRect& rect);

    int m_linkedControl = -1;
    CString m_labelText;
    ScalingImageListHelper m_images;
    JOxColor m_color = JOxColor::notAColor;
    bool m_isDown = false;
    bool m_isFilled = false;
    bool m_keepsDownState = false;
};
