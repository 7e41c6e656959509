// The control in which the user chooses what a material consists of: its appearance and its physical properties. The
// material is the one that an editor has at the time.
#pragma once

#include "MFC/ComboBox.h"
#include "MvMaterialUI/AssetList.h"
#include "MvMaterialUI/Hosts.h"

namespace Morvanta::MaterialUI {

class AppearanceEditor;

class AspectBrowser : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    AspectBrowser(MaterialBrowserHost& host, AppearanceEditor& editor); // which must not go before it

    BOOL Create(CWnd* parent);
    void InvalidateInSceneAssets() { Fill(); }

    int OnCreate(CREATESTRUCT* creation);
    void OnSize(UINT type, int width, int height);
    void OnSetFocus(CWnd*) { m_list.SetFocus(); }

private:
    void OnKindChange() { Fill(); }
    void OnChoose(NMHDR*, LRESULT*);
    void Fill(); // with what the document has, and below that what only libraries have

    MaterialBrowserHost& m_host;
    AppearanceEditor& m_editor;
    CComboBox m_kind;
    AssetList m_list{[](const MaterialInfo*) {}};
};

} // namespace Morvanta::MaterialUI
