// An edit for a name, which is red while the document wouldn't take it.
#pragma once

#include "MFC/Edit.h"
#include "MFC/GdiObject.h"

class ZOxSceneDoc;

class QVxNameStringEditCtrl : public CEdit
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxNameStringEditCtrl(ZOxSceneDoc* document);

    bool IsNameStringValid(const CString& name) const;

    HBRUSH CtlColor(CDC* dc, UINT type);

private:
    BOOL OnChange();

    bool m_isInvalid = false;
    ZOxSceneDoc* m_document;
    CBrush m_background;
};
