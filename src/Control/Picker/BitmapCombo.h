// A list of pictures without texts.
#pragma once

#include "Pravik/SelectableInterface.h"
#include "ZOUI/Controls/ImageComboBox.h"

struct QVxBitmapComboItem
{
    uint32_t bitmapId;
    uint32_t uniqueId;
};

class QVxBitmapCombo : public ZOxImageComboBoxWithToolTip, public JEVxSelectableInterface
{
public:
    // The file has the pictures.
    QVxBitmapCombo(int /*unused*/, int itemHeight, int imageWidth, CString moduleFile)
        : m_itemHeight(itemHeight), m_imageWidth(imageWidth), m_moduleFile(std::move(moduleFile))
    {
    }
    ~QVxBitmapCombo() override;

    int FillStyleList(const std::vector<QVxBitmapComboItem>& items, int selected);
    uint32_t GetCurSelBitmapId() const;       // 0: nothing is selected
    int SetCurSelBitmapId(uint32_t bitmapId); // the first entry when none has it

    // --- JEVxSelectableInterface
    bool SetSelected(int index) override;
    int GetSelected() const override { return GetCurSel(); }
    int NumberOfSelections() const override { return GetCount(); }
    CString GetUniqueIdOfSelected(int index) const override; // empty for an index outside

protected:
    int _GetItemHeight() override { return m_itemHeight; }
    bool _GetItemImage(int index, uintptr_t data, CBitmap& image, CSize& size) override;
    bool _GetItemText(int, uintptr_t, CString&) override { return false; }
    bool _GetItemToolTip(int, CString&) override { return false; }
    bool _GetComboBoxToolTip(CPoint, CString&) override { return false; }

private:
    const QVxBitmapComboItem* GetItem(int index) const;
    HMODULE GetResourceModule();

    int m_itemHeight;
    int m_imageWidth;
    CString m_moduleFile;
    std::vector<QVxBitmapComboItem> m_items;
    HMODULE m_module = nullptr; // loaded when it is first needed
};
