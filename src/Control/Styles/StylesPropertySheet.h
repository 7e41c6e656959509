// The base of the sheets in which the styles editor lets the user edit a style, one for each class of styles. What the
// user has edited goes into the document as one change request.
#pragma once

#include "Control/Styles/StylesPropertyPage.h"
#include "JAx/Result.h"
#include "KU/StylesManager.h"
#include "ZOUI/Dialogs/PropertySheet.h"

class ZOxSceneDoc;

class QVxStylesPropertySheet : public ZOxPropertySheet
{
    DECLARE_DYNAMIC(QVxStylesPropertySheet)
    DECLARE_MESSAGE_MAP()

public:
    // What the sheet is asked to do with the values that it shows.
    class QVxStylesRequestData
    {
    public:
        enum EKind : int
        {
            NewStyle = 0,
            SaveEdits = 1,
            Rename = 2, // and save the edits with it
        };

        explicit QVxStylesRequestData(TQuRef<ZOxStyle> style) : m_style(std::move(style)) {}
        virtual ~QVxStylesRequestData() = default;

        EKind m_kind = NewStyle;
        TQuRef<ZOxStyle> m_style;    // the one to change, or from which the new one is made; then the new one
        TQuRef<ZOxStyle> m_standard; // that shall offer the new style; may be empty
        std::wstring m_name;         // of the style from now on
        int m_outcome = 0;           // what has changed beside the style, as the sheet counts it
    };

    using ZOxPropertySheet::ZOxPropertySheet;

    const TQuRef<ZOxStyle>& GetStyle() const { return m_style; } // that is edited
    void SetStyle(const TQuRef<ZOxStyle>& style) { SetStyleEx(style, 0); }
    void SetStyleEx(const TQuRef<ZOxStyle>& style, size_t initialData);
    void UpdateStaleStyle(const TQuRef<ZOxStyle>& style); // only when the edited one is gone

    // Those that have a window, in order.
    std::vector<QVxStylesPropertyPage*> GetStylePages() const;

    virtual std::wstring GetStyletype() const { return m_styleType; }
    virtual JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) { return {}; }
    virtual void UpdateStyleValues() {}
    virtual void OnRefreshDialog();
    virtual void UpdateStaleStyle() {}
    virtual void InitPages(size_t initialData) { InitPages(); }
    virtual void InitPages() {} // shows the style's values
    virtual void AddPages() {}  // those that the constructor hasn't added; comes before the window is made
    virtual void SetStyleActive(const TQuRef<ZOxStyle>& style) {}
    virtual void SetIsDirty(bool isDirty);
    virtual bool IsDirty() const { return m_isDirty; }
    virtual bool IsWorthSaving() { return IsDirty(); } // not when the edits were taken back
    virtual bool IsDataValid() { return true; }        // for other modules: the editor asks the pages (UpdateStyleData)
    // Empty when it fails.
    virtual TQuRef<ZOxStyle> CreateNewStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& source, const CString& name,
                                            const TQuRef<ZOxStyle>& standard);
    virtual void CreateNewStyle(const TQuRef<ZOxStyle>& source) {} // for sheets that make their new styles themselves
    virtual TQuRef<ZOxStyle> CreateNewStyleExtra(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& source,
                                                 const CString& name, void* extra);
    virtual void DiscardChanges() { SetIsDirty(false); }
    virtual void SetSaveRequested() {} // the next UpdateStyleData of the pages comes before the edits are saved
    virtual void GetSaveQuestion(CString& question) {} // when the user leaves unsaved edits; comes with the usual one
    virtual void SuppressChecks(bool suppress) {}      // of what is edited: its style goes

    BOOL PreTranslateMessage(MSG* message) override;
    void DoDataExchange(CDataExchange* exchange) override;

protected:
    CRect PageRect() const override;
    BOOL InitWithoutTabs(); // for sheets of one page

    std::wstring m_styleType;
    TQuRef<ZOxStyle> m_style;

private:
    void OnSize(UINT type, int width, int height);

    bool m_isDirty = false;
};
