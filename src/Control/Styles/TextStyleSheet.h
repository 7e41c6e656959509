// The sheet of text styles. A height that the current standard doesn't list yet joins its list, in the same undo step.
#pragma once

#include "Control/Picker/FontFaceCombo.h"
#include "Control/Picker/LineSpacingEdit.h"
#include "Control/Styles/CheckedEdit.h"
#include "Control/Styles/StyleSizeCombo.h"
#include "Control/Styles/SubStyleSheet.h"
#include "WJ/BitmapPopup.h"
#include "WJ/ColorByLayerButton.h"
#include "Ze/TextStyle.h"

// How wide characters are, in percent.
class WIxTextWidthEdit : public QVxCheckedEdit
{
public:
    CString FindFault() const override;

private:
    bool CommitOnLeaving() override;
};

class WIxTextStylePage : public QVxSubStylePage
{
public:
    explicit WIxTextStylePage(ZOxSceneDoc* document);

    bool Show(const ZExTextStyleData& data);
    void Store(ZExTextStyleData& data);
    bool UpdateStyleData(bool isFinal) override;
    void SetIsDirty(bool isDirty) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    bool IsEdit(UINT id, UINT notification) const override;

private:
    void ShowLineSpacing(int type);
    void NoticeChoice();

    ZOxSceneDoc* const m_document;
    QVxFontFaceCombo m_face{6};
    QVxStyleSizeCombo m_size;
    QojButton m_bold, m_italic, m_underline;
    CButton m_italicizeSymbols;
    std::array<QojButton, 3> m_horizontal, m_vertical;
    std::array<QojButton, 4> m_rotations;
    QVxColorByLayerButton m_color;
    WIxTextWidthEdit m_width;
    QVxBitmapPopup m_lineSpacingType;
    QVxLineSpacingEdit m_lineSpacing;
    ZExTextStyleData m_saved; // what the controls have shown when there was nothing to save
    CString m_faceName;       // that the style has, also when it isn't installed
};

class WIxTextStyleSheet : public QVxSubStyleSheet<ZExTextStyle, WIxTextStylePage>
{
public:
    explicit WIxTextStyleSheet(ZOxSceneDoc* document) : QVxSubStyleSheet(document) {}

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override;

protected:
    JAxResult Process(ZOxSceneDoc* document, const SmartPtr<QVxStandardSubStyleRequestBase>& request,
                      const ZExTextStyleData& values) override;
};
