/*
 * Runs a page with combo boxes for the styles that the edited one uses. ShowStyle and TakeStyle
 * carry a style's name into and out of a box, addressed by its index in the choices given to the
 * constructor. OnCommand turns the user's changes into SetIsDirty(true), but not while m_isShowing
 * is set, because filling the controls can send the same notifications.
 */
#include "Control/Styles/StylesEditorDialog.h"
#include "Control/Styles/SubStyleSheet.h"
#include "Control/Styles/Symbols/Resources.h"
#include "JAx/Message.h"
#include "Util/StandardUIUtil.h"
#include "ZOUI/UIUtil.h"

QVxSubStylePage::QVxSubStylePage(UINT templateId, UINT descriptionId, const std::vector<Choice>& choices)
    : QVxStylesPropertyPage(templateId), m_descriptionId(descriptionId)
{
    for (const Choice& choice : choices) {
        // Each Box has its own place on the heap, since window objects can't be copied or moved
        // when the vector grows.
        m_boxes.push_back(std::make_unique<Box>());
        m_boxes.back()->choice = choice;
    }
}

void QVxSubStylePage::DoDataExchange(CDataExchange* exchange)
{
    QVxStylesPropertyPage::DoDataExchange(exchange);
    for (const auto& each : m_boxes) {
        DDX_Control(exchange, int(each->choice.boxId), each->box);
        DDX_Control(exchange, int(each->choice.buttonId), each->button);
    }
    if (HasDescription())
        DDX_Control(exchange, int(m_descriptionId), m_description);
}

BOOL QVxSubStylePage::OnInitDialog()
{
    const JAxScopedFlag showing(m_isShowing);
    const BOOL result = QVxStylesPropertyPage::OnInitDialog();
    for (const auto& each : m_boxes) {
        each->button.SetIcon(IDI_GO_TO_STYLE);
        GetToolTipCtrl().AddTool(&each->button, JAxUtil::LoadJAxMessage(each->choice.tipId));
    }
    ZOxUIUtil::InitDialog(this);
    return result;
}

void QVxSubStylePage::OnRefreshDialog()
{
    if (!m_hWnd)
        return;
    const JAxScopedFlag showing(m_isShowing);
    for (size_t i = 0; i < m_boxes.size(); ++i) {
        // The name is taken from the box before ShowStyle fills it again, and selected afterwards.
        // The list may change, but the choice stays as long as its style exists.
        KUxStyleLink chosen{m_boxes[i]->choice.collection, {}};
        TakeStyle(i, chosen);
        ShowStyle(i, chosen);
    }
}

void QVxSubStylePage::SetIsDirty(bool isDirty)
{
    m_isDirty = isDirty;
    QVxStylesPropertyPage::SetIsDirty(isDirty);
}

CString QVxSubStylePage::GetDescription() const
{
    CString text;
    m_description.GetWindowText(text);
    return text;
}

bool QVxSubStylePage::ShowStyle(size_t choice, const KUxStyleLink& style)
{
    CComboBox& box = m_boxes[choice]->box;
    QVxStandardUIUtil::FillStyleCombo(box, style.collection, true);
    // An empty name counts as found, because there is nothing to look for.
    return style.name.empty() || QVxStandardUIUtil::SelectStyleInCombo(box, style.collection, style.name, true);
}

void QVxSubStylePage::TakeStyle(size_t choice, KUxStyleLink& style) const
{
    CString name;
    m_boxes[choice]->box.GetWindowText(name);
    style.name = name;
}

bool QVxSubStylePage::AreTaken(const std::vector<QVxCommittingCtrl*>& fields, bool isFinal) const
{
    // The first field that refuses ends the search, so the fields after it are neither asked nor
    // committed. A page without a window has nothing typed in and passes.
    return !m_hWnd || std::ranges::all_of(fields, [isFinal](QVxCommittingCtrl* field) {
        return isFinal ? field->CommitOrGoBack() : field->CanBeTaken();
    });
}

BOOL QVxSubStylePage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam), notification = HIWORD(wParam);
    bool isEdit = (HasDescription() && id == m_descriptionId && notification == EN_CHANGE) || IsEdit(id, notification);
    for (const auto& each : m_boxes) {
        isEdit |= id == each->choice.boxId && notification == CBN_SELCHANGE && each->box.GetCurSel() >= 0;
        // The button only leads to another style, so it returns early and the page doesn't become
        // dirty.
        if (id == each->choice.buttonId && notification == BN_CLICKED) {
            QVxStylesEditorDialog::DoOnClickStyleBtn(each->box, each->choice.collection);
            return TRUE;
        }
    }
    const BOOL result = QVxStylesPropertyPage::OnCommand(wParam, lParam);
    if (isEdit && !m_isShowing)
        SetIsDirty(true);
    return result;
}
