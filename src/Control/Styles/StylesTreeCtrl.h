// The tree of the styles editor, and what stands behind its nodes.
#pragma once

#include "Control/Common/PartToolTip.h"
#include "Pravik/TreeCtrl.h"
#include "QojUia/ControlAccessible.h"

class QVxStylesEditorDialog;

// How a style relates to the style library.
enum EQVxStylesEditorStyleState : int
{
    NoStyle = 0, // the node stands for a collection
    StyleOfOneSide = 1,
    NewStyleOfDocument = 2,
    OnlyDocumentHasStyle = 3,
    OnlyDocumentHasChangedStyle = 4,
    OnlyDocumentHasOldStyle = 5,
    StyleInStep = 6,
    StyleChangedInDocument = 7,
    StyleChangedInLibrary = 8,
};

class QVxStylesEditorItemData
{
public:
    virtual ~QVxStylesEditorItemData() = default;

    std::string m_collectionName;
    std::wstring m_styleName;   // empty for a collection; for one below a style that style's name
    std::wstring m_displayName; // of a collection
    bool m_isCollection = false;
    EQVxStylesEditorStyleState m_styleState = NoStyle;
};

class QVxStylesTreeCtrl : public QojTreeCtrl
{
    DECLARE_DYNAMIC(QVxStylesTreeCtrl)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxStylesTreeCtrl(QVxStylesEditorDialog* editor) : m_editor(editor) {}

    QVxStylesEditorDialog* GetEditor() const { return m_editor; }

    // The icons have tips: the tool's place is that of the icon, its id the item.
    intptr_t OnToolHitTest(CPoint point, TOOLINFO* info) const override;

    void OnMouseMove(UINT keys, CPoint point);

private:
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    std::wstring GetToolTip(CPoint point) const;

    QVxStylesEditorDialog* m_editor;
    QVxPartToolTip m_tip;
    std::wstring m_tipText;
};

// The tree as assistive programs see it. While the user's actions are recorded, its value tells the number of the
// record whose node is selected; setting such a number selects the node.
class QVxStylesEditorTreeListAccessible : public UiaControlAccessible<QVxStylesTreeCtrl>,
                                          public UiaAccessibleValueInterface
{
public:
    explicit QVxStylesEditorTreeListAccessible(const QVxStylesTreeCtrl& tree)
        : UiaControlAccessible(tree, L"QVxStylesEditorTreeListAccessible", Value)
    {
    }

    EControlType GetControlTypeId() const override { return TreeControl; }
    void SetValue(const std::wstring& record) override;
    void PostSelectionChanged(long record);
};
