// The names under which the controls are created. A dialog in a resource script may use these and the string constants
// of any area's Resources.h.
#pragma once

constexpr wchar_t WC_BUTTON[] = L"Button";
constexpr wchar_t WC_COMBOBOX[] = L"ComboBox";
constexpr wchar_t WC_COMBOBOXEX[] = L"ComboBoxEx32";
constexpr wchar_t WC_EDIT[] = L"Edit";
constexpr wchar_t WC_HEADER[] = L"SysHeader32";
constexpr wchar_t WC_LISTBOX[] = L"ListBox";
constexpr wchar_t WC_LISTVIEW[] = L"SysListView32";
constexpr wchar_t WC_STATIC[] = L"Static";
constexpr wchar_t WC_TABCONTROL[] = L"SysTabControl32";
constexpr wchar_t WC_TREEVIEW[] = L"SysTreeView32";
constexpr wchar_t PROGRESS_CLASS[] = L"msctls_progress32";
constexpr wchar_t RICHEDIT_CLASS[] = L"RichEdit20W";
constexpr wchar_t TOOLBAR_CLASS[] = L"ToolbarWindow32";
constexpr wchar_t TOOLTIPS_CLASS[] = L"tooltips_class32";
constexpr wchar_t TRACKBAR_CLASS[] = L"msctls_trackbar32";
constexpr wchar_t UPDOWN_CLASS[] = L"msctls_updown32";
