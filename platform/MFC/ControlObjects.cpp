/*
 * Picks the C++ class for a window by the name of its window class. MakeObjectFor looks the name
 * up in a table of factory functions and falls back to a plain CWnd. The window serves for its
 * name alone: the new object isn't attached to it here.
 */
#include "MFC/ControlObjects.h"

#include "MFC/Button.h"
#include "MFC/ComboBoxEx.h"
#include "MFC/Edit.h"
#include "MFC/ListBox.h"
#include "MFC/ListCtrl.h"
#include "MFC/ProgressCtrl.h"
#include "MFC/RichEditCtrl.h"
#include "MFC/SliderCtrl.h"
#include "MFC/SpinButtonCtrl.h"
#include "MFC/Static.h"
#include "MFC/TabCtrl.h"
#include "MFC/ToolBar.h"
#include "MFC/ToolTipCtrl.h"
#include "MFC/TreeCtrl.h"
#include "Windows/Controls/ControlClasses.h"

// Gives the constructors of different classes one function type, so that the table can hold
// pointers to them.
template <class Object> static CWnd* Make()
{
    return new Object;
}

CWnd* MakeObjectFor(HWND window)
{
    static const std::pair<std::wstring_view, CWnd* (*)()> classes[] = {
        {WC_BUTTON, &Make<CButton>},
        {WC_COMBOBOX, &Make<CComboBox>},
        {WC_COMBOBOXEX, &Make<CComboBoxEx>},
        {WC_EDIT, &Make<CEdit>},
        {WC_HEADER, &Make<CHeaderCtrl>},
        {WC_LISTBOX, &Make<CListBox>},
        {WC_LISTVIEW, &Make<CListCtrl>},
        {WC_STATIC, &Make<CStatic>},
        {WC_TABCONTROL, &Make<CTabCtrl>},
        {WC_TREEVIEW, &Make<CTreeCtrl>},
        {PROGRESS_CLASS, &Make<CProgressCtrl>},
        {RICHEDIT_CLASS, &Make<CRichEditCtrl>},
        {TOOLBAR_CLASS, &Make<CToolBarCtrl>},
        {TOOLTIPS_CLASS, &Make<CToolTipCtrl>},
        {TRACKBAR_CLASS, &Make<CSliderCtrl>},
        {UPDOWN_CLASS, &Make<CSpinButtonCtrl>},
    };
    const std::wstring name = GetClassName(window);
    // The comparison is exact, case included; a window of an application's own class isn't found
    // and ends up as a CWnd.
    const auto found = std::ranges::find(classes, name, [](const auto& each) { return each.first; });
    return found == std::end(classes) ? new CWnd : found->second();
}
