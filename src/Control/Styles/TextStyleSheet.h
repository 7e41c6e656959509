// The sheet of text styles. A height that the current standard doesn't list yet joins its list, in the same undo step.
#pragma once

#include "Control/Picker/FontFaceCombo.h"
#include "Control/Picker/LineSpacingEdit.h"
#include "Control/Styles/StyleSizeCombo.h"
#include "Control/Styles/SubStyleSheet.h"
#include "WJ/BitmapPopup.h"
#include "WJ/ColorByLayerButton.h"
#include "Ze/TextStyle.h"

class WIxTextStylePage : public QVxSubStylePage
{
public:
    explicit WIxTextStylePage(ZOxSceneDoc* document);

    bool Show(const ZExTextStyleData& data);
    void Store(ZExTextStyleData& data);
    bool UpdateStyleData(bool isFinal) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    bool IsEdit(UINT id, UINT notification) const override;

private:
    void ShowLineSpacing(int type);

    ZOxSceneDoc* const m_document;
    QVxFontFaceCombo m_face{6};
    QVxStyleSizeCombo m_size;
    QojButton m_bold, m_italic, m_underline;
    CButton m_italicizeSymbols;
    std::array<QojButton, 3> m_horizontal, m_vertical;
    std::array<QojButton, 4> m_rotations;
    QVxColorByLayerButton m_color;
    CEdit m_width; // percent
    QVxBitmapPopup m_lineSpacingType;
    QVxLineSpacingEdit m_lineSpacing;
    CString m_faceName; // that the style has, also when it isn't installed
};

class WIxTextStyleSheet : public QVxSubStyleSheet<ZExTextStyle, WIxTextStylePage>
{
public:
    explicit WIxTextStyleSheet(ZOxSceneDoc* document) : QVxSubStyleSheet(document) {}

protected:
    JAxResult Process(ZOxSceneDoc* document, const SmartPtr<QVxStandardSubStyleRequestBase>& request,
                      const ZExTextStyleData& values) override;
};
