// Buttons and combo boxes of the weld symbol dialog. They draw themselves, and presets can remember and set them.
#pragma once

#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "MFC/GdiObject.h"
#include "Pravik/CheckableInterface.h"
#include "Pravik/SelectableInterface.h"

// Draws the face, and remembers whether it looks pressed.
class QVxWeldBitmapButton : public CButton
{
    DECLARE_DYNAMIC(QVxWeldBitmapButton)
    DECLARE_MESSAGE_MAP()

public:
    void DrawItem(DRAWITEMSTRUCT* draw) override;

protected:
    bool IsUnderMouse(CPoint point) const; // in the button's coordinates
    bool TakeMouseDown() { return std::exchange(m_isMouseDown, false); }

    bool m_isPressed = false;

    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnRButtonDown(UINT keys, CPoint point);

private:
    bool m_isMouseDown = false;
};

// A picture in the middle of its face.
class QVxWeldArrowButton : public QVxWeldBitmapButton, public JEVxCheckableInterface
{
    DECLARE_DYNAMIC(QVxWeldArrowButton)
    DECLARE_MESSAGE_MAP()

public:
    void SetBitmap(HBITMAP bitmap); // takes it over
    void SetTogglesOnClick(bool on) { m_togglesOnClick = on; }
    void SetPressed(bool on); // what the model says

    void DrawItem(DRAWITEMSTRUCT* draw) override;

    // --- JEVxCheckableInterface
    bool IsChecked() const override { return m_isPressed; }
    bool SetChecked(bool on) override;

private:
    void OnLButtonUp(UINT keys, CPoint point);

    CBitmap m_bitmap;
    bool m_togglesOnClick = false;
};

// An icon that stays pressed.
class QVxWeldToggleButton : public QVxWeldBitmapButton, public JEVxCheckableInterface
{
    DECLARE_DYNAMIC(QVxWeldToggleButton)
    DECLARE_MESSAGE_MAP()

public:
    ~QVxWeldToggleButton() override;

    void SetIcon(HICON icon); // takes it over
    // For whoever handles the click: the look has to follow, unless the button has seen to that.
    void Toggle();

    void DrawItem(DRAWITEMSTRUCT* draw) override;

    // --- JEVxCheckableInterface
    bool IsChecked() const override { return m_isPressed; }
    bool SetChecked(bool on) override;

private:
    void OnLButtonUp(UINT keys, CPoint point);

    HICON m_icon = nullptr;
    bool m_hasToggled = false; // for a click that its owner still has to hear of
};

// Contours of welds, by their pictures.
class QVxWeldComboBox : public CComboBox, public JEVxSelectableInterface
{
    DECLARE_DYNAMIC(QVxWeldComboBox)

public:
    static constexpr int kItemHeight = 16, kPictureWidth = 32;

    void AddSymbolItem(HBITMAP bitmap, uint32_t type); // the bitmap has to live as long as the item
    uint32_t GetSelectedType() const;                  // 0: nothing is selected, or the item without a symbol
    bool SelectType(uint32_t type);                    // false: there is no such item

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override { measure->itemHeight = kItemHeight; }
    void DeleteItem(DELETEITEMSTRUCT* deleted) override;

    // --- JEVxSelectableInterface
    bool SetSelected(int index) override;
    int GetSelected() const override { return GetCurSel(); }
    int NumberOfSelections() const override { return GetCount(); }
    CString GetUniqueIdOfSelected(int index) const override; // its type

private:
    struct Item
    {
        HBITMAP bitmap;
        uint32_t type;
    };
    const Item* GetItem(int index) const;
};
