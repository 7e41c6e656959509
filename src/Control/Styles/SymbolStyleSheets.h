// The sheets of the styles of edge symbols, transition symbols, IDs and leaders.
#pragma once

#include "Control/Picker/ArrowHeadComboBox.h"
#include "Control/Picker/LineStyleComboBox.h"
#include "Control/Styles/StyleSizeCombo.h"
#include "Control/Styles/SubStyleSheet.h"
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "Pravik/BitmapStatic.h"
#include "WJ/BitmapPopup.h"
#include "WJ/ColorByLayerButton.h"
#include "Ze/SymbolStyles.h"

#include <limits>

// Has no controls of its own. Both boxes belong to the base class and are reached by position: 0
// is the text style, 1 the leader style.
class QVxEdgeSymbolStylePage : public QVxSubStylePage
{
public:
    QVxEdgeSymbolStylePage();

    bool Show(const ZExEdgeSymbolStyleData& data);
    void Store(ZExEdgeSymbolStyleData& data) const;
};
using QVxEdgeSymbolStyleSheet = QVxSubStyleSheet<ZExEdgeSymbolStyle, QVxEdgeSymbolStylePage>;

// Works like the page for edge symbols, with three boxes: 0 is the leader style at edges, 1 the
// one at faces, 2 the text style.
class QVxTransitionSymbolStylePage : public QVxSubStylePage
{
public:
    QVxTransitionSymbolStylePage();

    bool Show(const ZExTransitionSymbolStyleData& data);
    void Store(ZExTransitionSymbolStyleData& data) const;
};
using QVxTransitionSymbolStyleSheet = QVxSubStyleSheet<ZExTransitionSymbolStyle, QVxTransitionSymbolStylePage>;

class QVxIdStylePage : public QVxSubStylePage
{
public:
    explicit QVxIdStylePage(ZOxSceneDoc* document);

    bool Show(const ZExIdStyleData& data);
    void Store(ZExIdStyleData& data);
    bool UpdateStyleData(bool isFinal) override;
    void OnRefreshDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    bool IsEdit(UINT id, UINT notification) const override;

private:
    void ShowOrientation();

    // The position of the selected picture is stored as the shape.
    QVxBitmapPopup m_shape;
    QojBitmapStatic m_picture;
    QojButton m_orientation;
    // m_option is the box for the underline. m_isScaled closes m_size while it is checked.
    CButton m_option, m_isScaled;
    QVxRealEditCtrlEx m_size;
};
using QVxIdStyleSheet = QVxSubStyleSheet<ZExIdStyle, QVxIdStylePage>;

// A length of a leader.
class QVxLeaderLengthEdit : public QVxRealEditCtrlEx
{
public:
    // Less than one unit in the last digit that is shown reads as nothing, and is refused.
    void SetMustBeSeen() { m_mustBeSeen = true; }

    std::wstring FindFault() override;

private:
    // Set for the text size of a leader alone; the other lengths keep just the range check of the
    // base class.
    bool m_mustBeSeen = false;
};

// The constructor, OnInitDialog, Show, Store and IsEdit all work from kLengths. A new length needs
// a row there and a larger size of both arrays.
class QVxLeaderStylePage : public QVxSubStylePage
{
public:
    explicit QVxLeaderStylePage(ZOxSceneDoc* document);

    bool Show(const ZExLeaderStyleData& data);
    void Store(ZExLeaderStyleData& data);
    bool UpdateStyleData(bool isFinal) override;
    void OnRefreshDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    bool IsEdit(UINT id, UINT notification) const override;

private:
    // The lengths of a leader, each in a field of its own.
    struct Length
    {
        UINT id;
        // A pointer to the member, so that Show and Store can use the same row for writing and
        // reading.
        double ZExLeaderStyleData::* value;
        // Whether 0 itself is in the range; true for the gap only.
        bool canBeNothing;
    };
    static const std::array<Length, 5> kLengths;

    void EnableLengths();

    // Must not be null, and must live as long as the page: OnInitDialog and OnRefreshDialog
    // dereference it.
    ZOxSceneDoc* const m_document;
    QVxColorByLayerButton m_color;
    QVxArrowHeadComboBox m_arrowHead;
    // Parallel to kLengths: the field at an index edits the length in the row at that index.
    std::array<QVxLeaderLengthEdit, 5> m_lengths;
    QVxLineStyleComboBox m_lineType;
    QVxStyleSizeCombo m_lineWeight{true};
    QojBitmapStatic m_arrowPicture, m_textPicture;
    QVxBitmapPopup m_attachment;
    // The attachment last shown or picked, against which OnCmdMsg compares the next pick.
    int m_chosenAttachment = 0;
    CButton m_isScaled;
};
using QVxLeaderStyleSheet = QVxSubStyleSheet<ZExLeaderStyle, QVxLeaderStylePage>;
