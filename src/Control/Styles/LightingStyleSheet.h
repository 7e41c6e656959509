// The sheet in which the styles editor shows a lighting style. Lamps and shadows have a page each, and so has the
// environment of a style that is lit by one.
//
// The pages write into the document's own style while the user works, so that he sees at once what it does. A style
// that only the library has stays as it is: then they write into a copy, which becomes the document's when it is saved.
#pragma once

#include "Control/Styles/StylesPropertySheet.h"
#include "KU/LightingStyle.h"

class QVxIBLPage;
class QVxLightingPage;
class QVxShadowSettingPage;
class QVxStandardLightingPage;

class QVxLightingStyleSheet : public QVxStylesPropertySheet
{
    DECLARE_DYNAMIC(QVxLightingStyleSheet)

public:
    enum LightingStyleType : int
    {
        ImageBased = 0,
        Standard = 1,
        NoStyle = 2,
    };

    explicit QVxLightingStyleSheet(const CString& caption = {}, CWnd* parent = nullptr, UINT firstPage = 0);
    ~QVxLightingStyleSheet() override;

    const TQuRef<ZOxLightingStyle>& GetCurrentStyle() const { return m_current; } // that the pages show and change
    TQuRef<ZOxLightingStyle> GetTempStyle() const { return TQuRefCast<ZOxLightingStyle>(GetStyle()); }
    void BackupStyle(const TQuRef<ZOxLightingStyle>& style);
    bool IsLSDirty() const { return IsDirty(); }
    void ForgetCustomEnvironment(bool deletesFolder); // the one that the user has made since the last save

    static LightingStyleType GetLightingStyleType(const TQuRef<ZOxLightingStyle>& style);
    static bool IsLightingStyle(const TQuRef<ZOxStyle>& style);
    static void RedrawViews();

    virtual void RestoreStyle();

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override;
    void UpdateStaleStyle() override;
    using QVxStylesPropertySheet::InitPages;
    void InitPages() override;
    void SetStyleActive(const TQuRef<ZOxStyle>& style) override;
    using QVxStylesPropertySheet::CreateNewStyle;
    void CreateNewStyle(const TQuRef<ZOxStyle>& source) override;
    void DiscardChanges() override;

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

private:
    void ChooseEditedCopy();
    void ArrangePages(bool hasEnvironment);
    void LoadPages(const TQuRef<ZOxLightingStyle>& style);

    const std::unique_ptr<QVxStandardLightingPage> m_standardPage;
    const std::unique_ptr<QVxIBLPage> m_environmentPage;
    const std::unique_ptr<QVxShadowSettingPage> m_shadowPage;
    bool m_isFirstTime = false;

    TQuRef<ZOxLightingStyle> m_current;
    TQuRef<ZOxLightingStyle> m_saveTarget; // the library's style, while a copy is edited
    TQuRef<ZOxLightingStyle> m_backup;     // what Discard returns to, or the copy that is edited
};
