// Opens the styles editor on styles of a class, on one given style, or where the user has left it.
#pragma once

#include "KU/StylesManager.h"
#include "MFC/String.h"
#include "ZOUI/Command/DocCmd.h"

class QVxEditStylesCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxEditStylesCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxEditStylesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void SetInitialStyle(const TQuRef<ZOxStyle>& style) { m_initialStyle = style; } // before ID_EDIT_SPECIFIC_STYLE
    static CString GetSelectedComponentRenderingStyle();                            // empty: none is shown

    void OnActivate() override;

private:
    void OnEditStyles();
    void OnEditColorStyles() { Open(KUxStylesManager::c_RenderingCollection); }
    void OnEditMaterialStyles() { Open(KUxStylesManager::c_MaterialCollection); }
    void OnEditLightingStyles() { Open(KUxStylesManager::c_LightingCollection); }
    void OnEditShadowStyles() { Open(KUxStylesManager::c_LightingCollection, true); }
    void OnUpdateStyles(CCmdUI* ui);
    void OnUpdateShadowStyles(CCmdUI* ui);
    void OnEditSpecificStyle();
    void Open(const std::string& collection, bool fromShadow = false);

    std::string m_collection;
    TQuRef<ZOxStyle> m_initialStyle;
    bool m_isFromShadow = false;
};

// What the user has selected isn't meant while he edits styles.
void ClearSelectionsForStyles(const ZOxDocCmd& command);
