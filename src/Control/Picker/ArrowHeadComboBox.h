// Boxes of arrowheads: the built-in ones, and the templates of a document.
#pragma once

#include "ZOUI/Controls/ImageComboBox.h"
#include "Ze/ArrowHeadUtil.h"
#include "ky/Template/Template.h"

class QVxArrowHeadComboBox : public ZOxImageComboBox
{
    DECLARE_DYNAMIC(QVxArrowHeadComboBox)

public:
    void FillArrowList(bool withWave);                  // where a leader ends on a line
    int SetArrowHead(ZExArrowHeadUtil::ArrowType type); // its entry; −1: there is none
    ZExArrowHeadUtil::ArrowType GetArrowHead() const;

protected:
    bool _GetItemImage(int index, uintptr_t data, CBitmap& image, CSize& size) override;
    bool _GetItemText(int index, uintptr_t data, CString& text) override;
};

class QVxArrowHeadServiceComboBox : public ZOxImageComboBox
{
    DECLARE_DYNAMIC(QVxArrowHeadServiceComboBox)

public:
    void FillArrowList(const std::vector<TQuRef<KYxTemplate>>& templates);
    TQuRef<KYxTemplate> GetSelArrowHead() const; // empty when none is selected
    int SetArrowHead(const TQuRef<KYxTemplate>& arrowhead);
    void RemoveFirstEntry(); // unless it is selected

protected:
    bool _GetItemImage(int index, uintptr_t data, CBitmap& image, CSize& size) override;
    bool _GetItemText(int index, uintptr_t data, CString& text) override;

private:
    std::vector<TQuRef<KYxTemplate>> m_templates; // in the order of the entries
};
