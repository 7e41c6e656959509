// The lists from which the user takes how lines of sketches look: their colour, type and weight. The first entry stands
// for what comes from the layer; a list without a selected entry says that lines differ.
#pragma once

#include "KU/LineProperties.h"
#include "MFC/GdiObject.h"
#include "MFC/Rect.h"
#include "ZOUI/Controls/ImageComboBox.h"

class ZOxSceneDoc;

class QVxLinePropertiesComboBox : public ZOxImageComboBoxWithToolTip
{
    DECLARE_MESSAGE_MAP()

public:
    bool FillList(); // from the active server document; false without one
    virtual bool IsByLayerSelected() const;
    virtual CString GetTooltipText() const = 0;
    virtual uint32_t GetByLayerValue() const = 0; // the data of the first entry

    virtual void Show(const QVxLinePropertiesData& data) = 0;
    void ShowThatLinesDiffer();
    // Into the property that the list is about. False, and nothing changes, when no entry is selected.
    virtual bool Read(QVxLinePropertiesData& data) const = 0;
    // Whether the user has chosen or typed something since the list was told what to show. Otherwise it may only show
    // what comes nearest.
    bool IsChosenByUser() const { return m_isChosenByUser; }

    // False, with the first entry selected, when no entry has the value.
    bool SelectValue(uint32_t value);

    void DrawItem(DRAWITEMSTRUCT* draw) override;

protected:
    static constexpr auto kMore = static_cast<uint32_t>(-10); // the data of an entry that leads to a dialog

    QVxLinePropertiesComboBox(UINT promptId, int sampleWidth) : m_promptId(promptId), m_sampleWidth(sampleWidth) {}

    virtual void AddEntries(ZOxSceneDoc* document) = 0; // behind the first one
    virtual void DrawSample(CDC& dc, const CRect& rect, int index, bool isSelected) = 0;
    virtual void DrawItemText(CDC& dc, CRect rect, int index);
    virtual CRect GetSampleRect(const CRect& item) const = 0;
    virtual CRect GetTextRect(const CRect& item) const = 0;
    virtual bool ChooseMore() { return false; } // false: the user has cancelled the dialog

    BOOL OnChangeSelection();
    void SetChosenByUser(bool isChosen);
    static void TellRibbon(bool areListsNew);

private:
    void TakeApplicationFont(); // that the user has chosen for lists, if any
    int _GetItemHeight() override;
    bool _GetItemToolTip(int, CString&) override { return false; }
    bool _GetComboBoxToolTip(CPoint, CString& text) override;
    BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    void OnMouseLeave();

    const UINT m_promptId;
    const int m_sampleWidth;
    CFont m_font;
    CString m_remembered; // the text of the last entry that stood for a choice; empty when lines differed
    bool m_isChosenByUser = false;
    std::optional<CString> m_promptBefore; // while the mouse is here
};

class QVxLineColorCombo : public QVxLinePropertiesComboBox
{
public:
    QVxLineColorCombo();

    static constexpr uint32_t kNoColor = 0xFF000000; // equals no COLORREF

    int AddColorItem(uint32_t color); // its index, also when it was there already
    void SelectColor(uint32_t color); // with a new entry if need be

    CString GetTooltipText() const override;
    uint32_t GetByLayerValue() const override { return kNoColor; }
    void Show(const QVxLinePropertiesData& data) override;
    bool Read(QVxLinePropertiesData& data) const override;

private:
    void AddEntries(ZOxSceneDoc* document) override;
    void DrawSample(CDC& dc, const CRect& rect, int index, bool isSelected) override;
    CRect GetSampleRect(const CRect& item) const override;
    CRect GetTextRect(const CRect& item) const override;
    bool ChooseMore() override;
};

class QVxLineTypeCombo : public QVxLinePropertiesComboBox
{
public:
    QVxLineTypeCombo();

    CString GetTooltipText() const override;
    uint32_t GetByLayerValue() const override;
    void Show(const QVxLinePropertiesData& data) override;
    bool Read(QVxLinePropertiesData& data) const override;

private:
    void AddEntries(ZOxSceneDoc* document) override;
    void DrawSample(CDC& dc, const CRect& rect, int index, bool isSelected) override;
    CRect GetSampleRect(const CRect& item) const override;
    CRect GetTextRect(const CRect& item) const override;
    bool ChooseMore() override;
};

// In a dialog the user may also type a weight.
class QVxLineWeightCombo : public QVxLinePropertiesComboBox
{
    DECLARE_MESSAGE_MAP()

public:
    QVxLineWeightCombo();

    bool SelectWeight(double weight); // false, with the first entry selected, when no entry comes near it
    double GetSelectedWeight() const; // centimetres
    bool AddTypedWeight();            // makes an entry of what was typed, and selects it; false when it is no weight

    bool IsByLayerSelected() const override { return GetCurSel() == 0; }
    CString GetTooltipText() const override;
    uint32_t GetByLayerValue() const override;
    void Show(const QVxLinePropertiesData& data) override;
    bool Read(QVxLinePropertiesData& data) const override;

private:
    void AddEntries(ZOxSceneDoc* document) override;
    void DrawSample(CDC& dc, const CRect& rect, int index, bool isSelected) override;
    CRect GetSampleRect(const CRect& item) const override;
    CRect GetTextRect(const CRect& item) const override;
    double GetWeight(int index) const;
    BOOL OnTextChange();
};

// The three lists of a toolbar or dialog.
struct QVxLinePropertiesLists
{
    QVxLineColorCombo color;
    QVxLineTypeCombo type;
    QVxLineWeightCombo weight;

    void Fill();
    // The flags are those of QVxLinePropertiesUtil.
    void Show(const QVxLinePropertiesData& data, uint32_t different);
    // Takes over what the user has chosen, and leaves the rest exactly as it is. Answers the flags of what was chosen.
    uint32_t Read(QVxLinePropertiesData& data) const;
};
