// A box for the height of texts: a size with its unit, from the list or typed. Inside it is centimetres. Also works
// with the point sizes of fonts.
#pragma once

#include "Control/ValueEntry/CommittingCtrl.h"
#include "Windows/Drawing/Gdi.h"
#include "ZOUI/Controls/ComboBox.h"

#include <limits>

// An amount in ten-thousandths.
struct CY
{
    int64_t int64 = 0;
};

class QVxFontSizeCombo : public ZOxComboBox, public QVxCommittingCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int BY_LAYER = -1; // the data of that entry

    explicit QVxFontSizeCombo(bool allowByLayer = false);

    BOOL Attach(int id, CWnd* parent);
    // The sizes become sorted. The first one tells whether a number without a unit is in inches or metric.
    void FillSizeList(const std::vector<CString>& sizes, const CString& current);

    CString GetCurrentSize() const; // the text
    double GetSelectedSize() const;
    void SetCurrentSize(double size); // enters the list when it isn't there
    void ShowNoSize();                // of letters that have several
    bool GetIsByLayer() const;
    void SetIsByLayer(bool isByLayer);

    bool IsCurrentSizeValid(CString& normalized, bool showsMessage);
    bool IsMetric() const;
    double StringToSize(const CString& text) const; // 0: this is no size
    CString SizeToString(double size) const;
    // A size of nothing counts as found, at −1.
    bool FindSizeInList(double size, int& index) const;
    static bool FindSizeInList(const std::vector<double>& sizes, double size, double tolerance, int& index);

    void SetSizeTolerance(double tolerance) { m_tolerance = tolerance; }
    void HighlightBadFormat(bool highlight) { m_highlightsBadFormat = highlight; }

    virtual double MinAllowedValue() const;
    virtual double MaxAllowedValue() const { return std::numeric_limits<double>::max(); }
    bool OnEndEditHandler(bool commit) override;
    bool IsValid(bool showErrors) override;

    // Point sizes. A height of 0 is computed from the points; −1: the list has it already.
    int AddSize(int points, int32_t height);
    int32_t GetHeight(int index) const; // −1: of what is chosen or typed
    void GetPointSize(CY& size) const;

    BOOL PreTranslateMessage(MSG* message) override;

    // --- For other modules
    bool GetAllowByLayer() const { return m_allowsByLayer; }
    void SetAllowByLayer(bool allow) { m_allowsByLayer = allow; }
    void SetShowValidationError(bool shows) { m_showsError = shows; }
    void SetErrorReturnFocus(bool returns) { m_returnsFocus = returns; } // until the next edit
    bool HighlightBadFormat() const { return m_highlightsBadFormat; }
    void UpdateLogFont(LOGFONTW& font, int index) const;

private:
    enum class Unit
    {
        Unknown,
        Millimetre,
        Centimetre,
        Inch,
    };

    bool IsEdited() const override;
    bool CommitOnLeaving() override;
    CString GetEntry(int index) const;
    void Accept(); // what is shown
    BOOL OnEditChange();
    BOOL OnSelChange();
    BOOL OnSelEndOk();
    BOOL OnCloseUp();
    BOOL OnKillFocus();
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);

    double m_tolerance = 0.001;
    mutable Unit m_unit = Unit::Unknown; // of the first size
    CString m_byLayer;
    bool m_allowsByLayer;
    CString m_acceptedText;
    double m_acceptedSize = 0;
    bool m_highlightsBadFormat = false;
    bool m_isValid = true;
    bool m_showsError = true;
    bool m_returnsFocus = true;
};
