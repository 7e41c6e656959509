// Select Other as a mini-toolbar: lists what lies under the cursor, highlights what the user goes through, and takes
// the one that is clicked.
#pragma once

#include "Control/SelectOther/AnotherCandidates.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"

class CWnd;
class QVxNonWAxMiniToolbar;

// Made with new and initialized by its owner, who then leaves it alone: it deletes itself when the user has chosen, or
// turns to something else.
class QVxAnotherMTB
{
public:
    QVxAnotherMTB();
    QVxAnotherMTB(const QVxAnotherMTB&) = delete;
    QVxAnotherMTB& operator=(const QVxAnotherMTB&) = delete;

    // `previewsSecond`: the user asks for another one than the first, and sees the second at once.
    // `keepsButton`: choosing releases no mouse button over the view.
    void Initialize(SmartPtr<ZOxSelectionSet> candidates, QVxSelectionChangeNotifier* notifier, bool previewsSecond,
                    bool keepsButton);
    // The window hears YUX_CHANGE_NOTIFY of each preview and of the choice.
    void Initialize(SmartPtr<ZOxSelectionSet> candidates, CWnd* notifyView, bool previewsSecond, bool keepsButton,
                    const QVxAnotherPickContext& pick);
    void Show(bool takesFocus = true);

    static void CloseAll();
    static bool TakeKey(int key); // see QVxSelectOther
    static bool IsAnyVisible();

private:
    class ViewWatch;
    friend class QVxSelectOtherMTBNotifier;
    friend bool IsSelectAnotherActive();

    ~QVxAnotherMTB();
    static bool IsOpen(int number);

    void Build();
    void ShowEntries();
    CPoint FindPlace();
    void OnEvent(ZOxMiniToolbarNotifier::EEventType type, const std::wstring& item,
                 const ZOxMiniToolbarNotifier::EventArgs& args);
    void OnKey(int key, intptr_t flags);
    bool TakeKeyOfView(int key);
    bool IsPointedAt() const; // one of the entries
    void Preview(size_t entry);
    void Accept(bool releasesButton);
    void TellOwner(bool isFinal) const;
    void Close();
    void Dismiss(); // nothing was chosen

    const int m_number; // tells toolbars apart after they have gone
    std::optional<QVxAnotherCandidates> m_candidates;
    CWnd* m_notifyView = nullptr;
    QVxSelectionChangeNotifier* m_notifier = nullptr;
    bool m_previewsSecond = false;
    bool m_isChosen = false;
    bool m_keepsButton = false;
    std::unique_ptr<QVxNonWAxMiniToolbar> m_toolbar; // once it was shown
    std::unique_ptr<ViewWatch> m_viewWatch;          // the same
};

bool IsSelectAnotherActive(); // a Select Other list is open, as a toolbar or as a dialog
