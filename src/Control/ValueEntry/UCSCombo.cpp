/*
 * Lists the coordinate systems that QOxUCSUtil finds in a fragment below a first row for none, and
 * turns the chosen row back into an object by its name.
 */
#include "Control/ValueEntry/UCSCombo.h"

#include "Control/ValueEntry/UCS/Resources.h"
#include "JAx/Message.h"

IMPLEMENT_DYNCREATE(QVxUCSCombo, ZOxComboBox)

static const QOxUCSUtil* GetUtil()
{
    return TQu::StaticInterfaceSet().Find<QOxUCSUtil>(JAxGuidForQOxUCSUtil);
}

bool QVxUCSCombo::UpdateUCSList()
{
    if (!m_fragment)
        return false;
    // Added before the service is asked, so this row is there and selected even when the result is
    // false.
    AddString(JAxUtil::LoadJAxMessage(MSG_NO_UCS));
    SetCurSel(0);
    std::vector<TQuRef<KYxUCS>> all;
    const QOxUCSUtil* const util = GetUtil();
    if (!util || !util->GetUCSs(m_fragment, all).IsOk())
        return false;
    for (const TQuRef<KYxUCS>& each : all)
        if (each)
            AddString(each->GetName());
    return true;
}

bool QVxUCSCombo::UpdateUCSList(const TQuRef<KYxFragment>& fragment)
{
    SetFragment(fragment);
    return UpdateUCSList();
}

TQuRef<KYxUCS> QVxUCSCombo::GetActualUCS() const
{
    const QOxUCSUtil* const util = GetUtil();
    const int chosen = GetCurSel();
    // Covers row 0, which is none, as well as CB_ERR (-1) for no selection.
    if (!m_fragment || chosen <= 0 || !util)
        return {};
    CString name;
    GetLBText(chosen, name);
    return util->FindUCS(m_fragment, name);
}

// Asks the service, not the list, so it needs a fragment but no filled list.
uint64_t QVxUCSCombo::GetNumberOfUCS() const
{
    std::vector<TQuRef<KYxUCS>> all;
    const QOxUCSUtil* const util = GetUtil();
    return m_fragment && util && util->GetUCSs(m_fragment, all).IsOk() ? all.size() : 0;
}
