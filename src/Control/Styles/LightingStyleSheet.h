// The sheet in which the styles editor shows a lighting style. Lamps and shadows have a page each, and so has the
// environment of a style that is lit by one.
//
// The pages write into a copy. The views show at once what it does to a style of the document, as a preview: nobody
// else meets what hasn't been saved. A style that only the library has becomes the document's when it is saved.
#pragma once

#include "Control/Styles/StylesPropertySheet.h"
#include "KU/LightingStyle.h"
#include "ZOSrv/RequestPreview.h"

class QVxIBLPage;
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
    void BackupStyle(const TQuRef<ZOxLightingStyle>& style); // makes its values those of the copy
    void ShowEdits() { m_preview.Show(); }                   // in the views
    void ForgetCustomEnvironment(bool deletesFolder);        // the one that the user has made since the last save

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

    // --- For other modules
    bool IsLSDirty() const { return IsDirty(); }
    static LightingStyleType GetLightingStyleType(const TQuRef<ZOxLightingStyle>& style);
    static bool IsLightingStyle(const TQuRef<ZOxStyle>& style);

private:
    void ChooseEditedStyle(const TQuRef<ZOxLightingStyle>& style);
    ZOxRequestPreview::Content MakePreview() const;
    void ArrangePages(bool hasEnvironment);
    void LoadPages(const TQuRef<ZOxLightingStyle>& style);

    const std::unique_ptr<QVxStandardLightingPage> m_standardPage;
    const std::unique_ptr<QVxIBLPage> m_environmentPage;
    const std::unique_ptr<QVxShadowSettingPage> m_shadowPage;
    bool m_isFirstTime = false;

    const TQuRef<ZOxLightingStyle> m_current; // the copy
    TQuRef<ZOxLightingStyle> m_saveTarget;    // of which it is one
    ZOxRequestPreview m_preview{[this] { return MakePreview(); }, &RedrawViews};
};
