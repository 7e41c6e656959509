// The base of the dialogs of analyses that colour faces by a value: between two limits, in a gradient or in bands.
#pragma once

#include "Command/Analysis/AnalysisDlg.h"
#include "Command/Analysis/ColorBar.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Pravik/BitmapStatic.h"

#include <array>
#include <functional>

class QVxATColorDialog : public QVxATScopeDialog
{
    DECLARE_MESSAGE_MAP()

public:
    BOOL OnInitDialog() override;

protected:
    // What the colour at one end of the scale stands for.
    struct LimitControl
    {
        UINT control;
        uint32_t name;               // a message
        const wchar_t* recentValues; // under which they are kept
        double lowest, highest;      // that it may be
        const std::wstring& text;    // in the data
        std::function<void(const std::wstring& text)> store;
    };
    struct ColorControls
    {
        UINT gradient, bar, picture, bitmap;
        QVxRealEditCtrl::EValueType valueType;
        KYxUnitComplex unit;
        LimitControl start, end;
    };

    QVxATColorDialog(UINT templateId, CCmdTarget* owner, QVxATData& data, const Controls& scope, bool& isGradient,
                     const ColorControls& controls);
    ~QVxATColorDialog() override;

    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    bool ReadValues() override;
    void SetLimits(const CString& start, const CString& end); // as if the user had typed them

private:
    struct Limit;

    void OnLimitChanged(Limit& limit);

    const ColorControls m_controls;
    bool& m_isGradient; // in the data
    std::array<std::unique_ptr<Limit>, 2> m_limits;
    bool m_showsData = false; // before, the controls are empty
    QVxATColorBar m_bar;
    QojBitmapStatic m_picture;
};
