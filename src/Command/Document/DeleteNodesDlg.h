// Asks what is to be deleted along with the selected features: sketches that only they have used, and features and work
// features that are made from them. Beside each kind stands the colour in which the view shows it.
#pragma once

#include "JOData/Color.h"
#include "MFC/GdiObject.h"
#include "WJ/Dialog.h"

#include <array>

class QVxDeleteNodesDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // Of the consumed sketches, the dependent features and the dependent work features.
    template <class Value> using Kinds = std::array<Value, 3>;

    QVxDeleteNodesDlg(const Kinds<bool>& exist, const Kinds<JOxColor>& colors, CWnd* parent = nullptr);

    const Kinds<bool>& GetChosen() const { return m_chosen; } // after OK

    BOOL OnInitDialog() override;
    void OnOK() override;
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);

private:
    const Kinds<bool> m_exist;
    Kinds<bool> m_chosen{true, true, true};
    Kinds<CBrush> m_brushes;
};
