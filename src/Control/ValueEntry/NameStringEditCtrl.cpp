#include "Control/ValueEntry/NameStringEditCtrl.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/RepDocument.h"

BEGIN_MESSAGE_MAP(QVxNameStringEditCtrl, CEdit)
ON_WM_CTLCOLOR_REFLECT()
ON_CONTROL_REFLECT(EN_CHANGE, OnChange)
END_MESSAGE_MAP()

QVxNameStringEditCtrl::QVxNameStringEditCtrl(ZOxSceneDoc* document)
    : m_document(document), m_background(GetSysColor(COLOR_WINDOW))
{
}

bool QVxNameStringEditCtrl::IsNameStringValid(const CString& name) const
{
    const YAZxRep* const representation = m_document ? m_document->GetYAZxRep() : nullptr;
    return representation && representation->Document() && YAZxDocument::IsSuitableUserName(name);
}

BOOL QVxNameStringEditCtrl::OnChange()
{
    CString name;
    GetWindowText(name);
    name.resize(LineLength(0));
    m_isInvalid = !IsNameStringValid(name);
    Invalidate();
    return FALSE; // the parent hears of it too
}

HBRUSH QVxNameStringEditCtrl::CtlColor(CDC* dc, UINT)
{
    dc->SetTextColor(m_isInvalid ? RGB(255, 0, 0) : GetSysColor(COLOR_WINDOWTEXT));
    dc->SetBkColor(GetSysColor(COLOR_WINDOW));
    return m_background;
}
