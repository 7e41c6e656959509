// Boxes for the scale of stacked fractions: how large numerator and denominator are, in percent of the text around
// them.
#pragma once

#include "Control/ValueEntry/CommittingCtrl.h"
#include "ZOUI/Controls/ComboBox.h"

class CStackScaleComboBox : public ZOxComboBox
{
public:
    int GetScale() const; // 0 when the text begins with no number
    void SetScaleRange(int smallest, int largest);

    virtual void SetScale(int scale); // does nothing when it is out of range
    virtual bool IsGoodScale(int scale) const { return m_smallest <= scale && scale <= m_largest; }
    virtual int HandleInvalidScale(int scale); // tells the user, and goes back to the last good one

protected:
    void PreSubclassWindow() override;

    int GetLastGoodScale() const { return m_lastGood; }
    void SetScaleWithoutUpdatingLastGoodScale(int scale);

    // --- For other modules
    void SetLastGoodScale(int scale) { m_lastGood = scale; }

private:
    int m_smallest = 0, m_largest = 100;
    int m_lastGood = 100;
};

// Also takes factors: "0.5" is 50%. What is no scale is red, and the dialog hears of each one that is.
class QVxStackScaleComboBox : public CStackScaleComboBox, public QVxCommittingCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    QVxStackScaleComboBox();

    void SetScaleRange(double smallest, double largest); // factors, or percentages when the largest is above 5

    bool IsCurrentValueValid(const CString& text, int& scale);
    void SetScale(int scale) override;
    int HandleInvalidScale(int scale) override;
    bool OnEndEditHandler(bool commit) override;
    bool IsValid(bool showErrors) override;

    BOOL PreTranslateMessage(MSG* message) override;

    // --- For other modules
    bool HighlightBadFormat() const { return m_highlightsBadFormat; }
    void HighlightBadFormat(bool highlight) { m_highlightsBadFormat = highlight; }

private:
    bool IsEdited() const override { return GetScale() != GetLastGoodScale(); }
    BOOL OnChange();
    BOOL OnKillFocus();
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);

    bool m_highlightsBadFormat = true;
    bool m_isValid = true;
    double m_smallestFactor = 0, m_largestFactor = 0;
};
