/*
 * Shows the candidates in the drop list of a mini-toolbar, and turns the toolbar's events and the
 * view's keys into a preview, a choice or a dismissal. The selector comes in through one static
 * object, which makes a toolbar object for each request; a list of them all serves closing and
 * queries. Initialize comes before Show, which builds the toolbar and starts watching the camera.
 * Close deletes the object, so code that goes on after it, or after telling the owner of the
 * choice, works with copies made before.
 */
#include "Control/SelectOther/AnotherMTB.h"

#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Control/SelectOther/AnotherDlg.h"
#include "JAx/Async.h"
#include "Jo/DrawTarget.h"
#include "MFC/ComboBox.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectorTarget.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SceneViewObserver.h"
#include "VOData/Selection.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Input.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/Util.h"
#include "ZrkYU/Event.h"

namespace {

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

constexpr wchar_t kList[] = L"Selections";

// Every toolbar that is there, shown or not.
std::vector<QVxAnotherMTB*> s_toolbars;
// Counts up and is never reused, unlike an address, so IsOpen can ask for a toolbar that was
// deleted.
int s_lastNumber = 0;

// Counts entries, not rows, so that names match the numbers shown: entry 2 is "Selections_CHILD_3"
// even when entry 1 is left out.
std::wstring EntryName(size_t entry)
{
    return std::wstring(kList) + L"_CHILD_" + std::to_wstring(entry + 1);
}

// What the selector opens.
class SelectOther final : public QVxSelectOther
{
public:
    void Show(SmartPtr<ZOxSelectionSet> candidates, CWnd* notifyView, bool previewsSecond, bool keepsButton,
              const QVxAnotherPickContext& pick) override
    {
        auto* other = new QVxAnotherMTB; // deletes itself
        other->Initialize(std::move(candidates), notifyView, previewsSecond, keepsButton, pick);
        other->Show(previewsSecond); // otherwise nobody has asked for it
    }
    void CloseAll() override { QVxAnotherMTB::CloseAll(); }
    bool TakeKey(int key) override { return QVxAnotherMTB::TakeKey(key); }
    bool IsActive() const override { return IsSelectAnotherActive(); }
} s_selectOther;

} // namespace

class QVxSelectOtherMTBNotifier : public ZOxMiniToolbarNotifier
{
public:
    explicit QVxSelectOtherMTBNotifier(QVxAnotherMTB& owner) : m_owner(owner) {}

    void NotifyOfEvent(EEventType type, const std::wstring&, const std::wstring& item, EventArgs* args) override
    {
        m_owner.OnEvent(type, item, *args); // which may be the end of both
    }

private:
    QVxAnotherMTB& m_owner;
};

// Dismisses the toolbar when the view moves: what it lists lies elsewhere then.
class QVxAnotherMTB::ViewWatch : public VOxSceneViewObserver, public JAxQOxAsyncSupport
{
public:
    ViewWatch(QVxAnotherMTB& owner, VOxSceneView& view)
        : m_owner(owner), m_view(&view), m_camera(*view.GetGraphicsContext()->GetCamera())
    {
        view.AddTransientObserver(this);
    }

private:
    void OnPostRenderScene(VOxGraphicsContext&) override
    {
        // Not done in the callback itself: Dismiss deletes the toolbar and this observer with it,
        // while the view is still calling. The view may go before the worker runs, hence the test
        // of m_view.
        JAxAsyncProvider::StartAsyncWorker(
            [this] {
                if (m_view && *m_view->GetGraphicsContext()->GetCamera() != m_camera)
                    m_owner.Dismiss();
            },
            {this});
    }
    void OnViewDestroy() override { m_view = nullptr; }

    QVxAnotherMTB& m_owner;
    VOxSceneView* m_view;
    const JOxWorldCamera m_camera;
};

// --- Life ----------------------------------------------------------------------------------------------------------

QVxAnotherMTB::QVxAnotherMTB() : m_number(++s_lastNumber)
{
    s_toolbars.push_back(this);
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->DisableHUD();
}

QVxAnotherMTB::~QVxAnotherMTB()
{
    std::erase(s_toolbars, this);
    if (m_toolbar)
        MTB::RemoveMiniToolbar(m_toolbar->ToolbarId());
    m_toolbar.reset();
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->ReEnableHUD();
}

void QVxAnotherMTB::Initialize(SmartPtr<ZOxSelectionSet> candidates, QVxSelectionChangeNotifier* notifier,
                               bool previewsSecond, bool keepsButton)
{
    m_candidates.emplace(std::move(candidates));
    m_notifier = notifier;
    m_previewsSecond = previewsSecond;
    m_keepsButton = keepsButton;
}

void QVxAnotherMTB::Initialize(SmartPtr<ZOxSelectionSet> candidates, CWnd* notifyView, bool previewsSecond,
                               bool keepsButton, const QVxAnotherPickContext& pick)
{
    // Because of the pick, previewing the last entry may add further ones; the other Initialize
    // gives none, and its list stays as it is.
    m_candidates.emplace(std::move(candidates), pick);
    m_notifyView = notifyView;
    m_previewsSecond = previewsSecond;
    m_keepsButton = keepsButton;
}

void QVxAnotherMTB::Close()
{
    delete this;
}

void QVxAnotherMTB::Dismiss()
{
    // Copied first, as no member can be read after Close. The window is told last, when this
    // toolbar no longer counts as open; with a notifier instead of a window nobody is told.
    const HWND view = m_notifyView ? m_notifyView->m_hWnd : nullptr;
    Close();
    if (IsWindow(view))
        ::SendMessage(view, YUX_CHANGE_NOTIFY, 0, QVX_OTHER_DISMISSED);
}

bool QVxAnotherMTB::IsOpen(int number)
{
    return std::ranges::find(s_toolbars, number, &QVxAnotherMTB::m_number) != s_toolbars.end();
}

void QVxAnotherMTB::CloseAll()
{
    // Each Close takes the toolbar out of the list in its destructor, which ends the loop and
    // rules out iterators.
    while (!s_toolbars.empty())
        s_toolbars.back()->Close();
}

bool QVxAnotherMTB::IsAnyVisible()
{
    return std::ranges::any_of(s_toolbars,
                               [](const auto* one) { return one->m_toolbar && one->m_toolbar->GetVisible(); });
}

bool IsSelectAnotherActive()
{
    return QVxAnotherDlg::IsAnyOpen() ||
           std::ranges::any_of(s_toolbars, [](const auto* one) { return one->m_toolbar != nullptr; });
}

// --- The toolbar ---------------------------------------------------------------------------------------------------

void QVxAnotherMTB::Show(bool takesFocus)
{
    if (m_toolbar || !m_candidates)
        return;
    Build();
    m_toolbar->SetLocalAutoFade(true);
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (view)
        m_viewWatch = std::make_unique<ViewWatch>(*this, *view);
    m_toolbar->ShowMiniToolbar(FindPlace(), view, true, takesFocus);
}

void QVxAnotherMTB::Build()
{
    m_toolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::make_unique<QVxSelectOtherMTBNotifier>(*this));
    m_toolbar->BuildEmptyQtMiniToolbar(L"SelectOtherMTB_" + std::to_wstring(m_number));
    m_toolbar->SetIgnorePinned(true);
    m_toolbar->AddItem(kList, MTB::DropList);
    for (const MTB::EInfoType info : {MTB::IsChoice, MTB::PreviewsEntries, MTB::OpensByItself})
        m_toolbar->SetItemInfo(kList, info, true);
    ShowEntries();
}

void QVxAnotherMTB::ShowEntries()
{
    m_toolbar->RemoveAllChildItems(kList);
    for (size_t entry = 0; entry < m_candidates->GetEntries().size(); ++entry) {
        if (!m_candidates->IsListed(entry))
            continue; // its number is left out
        const std::wstring name = EntryName(entry);
        m_toolbar->AddChildItem(kList, name);
        m_toolbar->SetItemInfo(name, MTB::Text, m_candidates->GetEntryText(entry));
        m_toolbar->SetItemInfo(name, MTB::ShowsText, true);
        // OnEvent finds the entry by this address, which it compares and doesn't follow. The
        // entries keep the selection alive meanwhile.
        m_toolbar->SetItemInfo(name, MTB::ItemData,
                               reinterpret_cast<uintptr_t>(m_candidates->GetEntries()[entry].get()));
    }
    m_toolbar->UpdateDropList(kList);
}

// Under the cursor, so that the list opens at once. After a hover the cursor first leaves the object that it points at.
CPoint QVxAnotherMTB::FindPlace()
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view || !view->GetGraphicsContext()->GetDrawTarget())
        return {};
    CPoint cursor;
    GetCursorPos(&cursor);
    if (!m_previewsSecond) {
        const HCURSOR shape = GetCursor();
        const CSize icon = shape ? CSize(shape->image.width, shape->image.height) : CSize(32, 32);
        CRect room;
        view->GetWindowRect(&room);
        // For a 32 by 32 cursor at (500, 300) with room, it goes to (532, 332) and the toolbar to
        // (492, 322). With the view's right edge at 540, 532 is past 500, so the cursor moves 48
        // to the left instead, to 452.
        const bool fitsRight = cursor.x + icon.cx <= room.right - 40;
        const bool fitsBelow = cursor.y + icon.cy <= room.bottom - 20;
        cursor.Offset(fitsRight ? icon.cx : -icon.cx * 3 / 2, fitsBelow ? icon.cy : -icon.cy * 3 / 2);
        SetCursorPos(cursor.x, cursor.y);
    }
    return {cursor.x - 40, cursor.y - 10};
}

// --- What the user does. Choosing and closing end the object. ------------------------------------------------------

void QVxAnotherMTB::OnEvent(Event::EEventType type, const std::wstring& item, const Event::EventArgs& args)
{
    if (m_isChosen)
        return; // the list goes back to its first entry when it closes
    const bool isEntry = args.parent == kList;
    switch (type) {
    case Event::Clicked:
        if (isEntry)
            Accept(true);
        break;
    case Event::HighlightStart:
        if (isEntry) {
            uintptr_t selection = 0;
            m_toolbar->GetItemInfo(item, MTB::ItemData, selection);
            const auto& entries = m_candidates->GetEntries();
            Preview(size_t(std::ranges::find(entries, reinterpret_cast<ZOxSelection*>(selection)) - entries.begin()));
        } else if (std::exchange(m_previewsSecond, false)) {
            // The test above cleared the flag, so this happens once, at the first highlight of
            // something other than an entry.
            Preview(1);
        }
        break;
    case Event::Faded:
    case Event::WheelTurned: // the view is about to show something else
        Dismiss();
        break;
    case Event::KeyInItem:
    case Event::KeyInOpenList:
        OnKey(args.key, args.keyFlags);
        break;
    default:
        break;
    }
}

void QVxAnotherMTB::OnKey(int key, intptr_t flags)
{
    const ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (frame && frame->GetCommandOfKey(UINT(key)) == ID_SELECT_OTHER)
        return; // it is here already
    switch (key) {
    case VK_RETURN:
        Accept(false);
        break;
    case VK_ESCAPE:
        Dismiss();
        break;
    case VK_SHIFT:
    case VK_CONTROL:
    case VK_UP:
    case VK_DOWN:
        break;
    default:
        // The user turns to something else.
        Close();
        // The object is gone, so just locals and parameters are used. The key goes on to the
        // active view, and TranslateMessage adds its character message, so that the keystroke
        // isn't lost.
        if (const ZOxView* view = ZOxUtil::GetActiveView()) {
            MSG message;
            message.hwnd = view->m_hWnd;
            message.message = WM_KEYDOWN;
            message.wParam = WPARAM(key);
            message.lParam = flags;
            TranslateMessage(message);
            DispatchMessage(message);
        }
    }
}

bool QVxAnotherMTB::TakeKey(int key)
{
    // The first toolbar that was built gets the key. True means the key is used up, false leaves
    // it to the caller.
    const auto open = std::ranges::find_if(s_toolbars, [](const auto* one) { return one->m_toolbar != nullptr; });
    return open != s_toolbars.end() && (*open)->TakeKeyOfView(key);
}

bool QVxAnotherMTB::TakeKeyOfView(int key)
{
    switch (key) {
    case VK_SHIFT:
    case VK_CONTROL:
        return false;
    case VK_ESCAPE:
        Dismiss();
        return true;
    case VK_UP:
    case VK_DOWN: {
        // The list takes the focus and gets the key posted, so that the first arrow already moves
        // in it; 1 is the repeat count.
        const HWND list = m_toolbar->GetItemWindow(kList);
        ::SetFocus(list);
        ::PostMessage(list, WM_KEYDOWN, WPARAM(key), 1);
        return true;
    }
    case VK_RETURN:
        // Return chooses just what the cursor points at; otherwise it closes the toolbar like
        // other keys.
        if (IsPointedAt()) {
            Accept(false);
            return true;
        }
        break;
    }
    Close(); // the user turns to something else
    return false;
}

bool QVxAnotherMTB::IsPointedAt() const
{
    const auto& list = static_cast<const CComboBox&>(*CWnd::FromHandle(m_toolbar->GetItemWindow(kList)));
    CRect field, all;
    list.GetWindowRect(&field);
    list.GetDroppedControlRect(&all);
    CPoint cursor;
    GetCursorPos(&cursor);
    // The dropped rectangle takes in the field too, so the field is excluded: over it the cursor
    // points at no entry.
    return list.GetDroppedState() && all.PtInRect(cursor) && !field.PtInRect(cursor);
}

void QVxAnotherMTB::Preview(size_t entry)
{
    const size_t before = m_candidates->GetEntries().size();
    const bool isAnother = m_candidates->Preview(entry);
    // Comes before the result is looked at: a new pick can change the list although the entry
    // asked for isn't there.
    if (m_candidates->GetEntries().size() != before)
        ShowEntries();
    if (!isAnother)
        return;
    // The toolbar counts only listed entries: with entry 1 left out, entry 2 is row 1.
    size_t row = 0;
    for (size_t before = 0; before < entry; ++before)
        row += m_candidates->IsListed(before);
    m_toolbar->SetItemInfo(kList, MTB::CurrentEntry, row);
    TellOwner(false);
}

void QVxAnotherMTB::Accept(bool releasesButton)
{
    const auto isThere = [](const SmartPtr<ZOxSelection>& entry) { return !entry || entry->IsThere(); };
    // If one selection is gone, nothing is chosen, and the owner hears nothing.
    if (!std::ranges::all_of(m_candidates->GetEntries(), isThere))
        return Close(); // the change that made them was undone meanwhile
    m_candidates->UpdateSet();
    // Has to precede hiding: events of the closing list would otherwise preview its first entry
    // again, or dismiss and delete the object.
    m_isChosen = true;
    m_toolbar->HideMiniToolbar();
    ZOxView* view = ZOxUtil::GetActiveView();
    if (releasesButton && !m_keepsButton && view) {
        CPoint cursor;
        GetCursorPos(&cursor);
        view->ScreenToClient(&cursor);
        view->PostMessage(WM_LBUTTONUP, 0, MAKELPARAM(cursor.x, cursor.y));
    }
    // Kept because the object may be deleted in TellOwner; then IsOpen is false and Close isn't
    // called a second time.
    const int number = m_number;
    TellOwner(true); // the step may end by that, and closes all these toolbars
    if (IsOpen(number))
        Close();
}

void QVxAnotherMTB::TellOwner(bool isFinal) const
{
    // lParam is 0 for a preview and 1 for the choice. SendMessage returns when the window is done
    // with it, so this object may be gone by then; nothing is read afterwards.
    if (m_notifyView)
        m_notifyView->SendMessage(YUX_CHANGE_NOTIFY, 0, isFinal);
    else if (m_notifier)
        m_notifier->OnChosen();
}
