// The mini-toolbar of commands that run as states, and of what floats over a view without a command.
//
// Its value fields are registered by their items. What is typed into one reaches the notifier at once as
// TextChanged, and as OnRvecCommitValue half a second after the last key, or when the user confirms.
#pragma once

#include "Control/MiniToolbar/MiniToolbarBase.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"

#include <optional>

class ZOxState;
class QVxMtbEditCtrl;
class QVxNonWAxMiniToolbar;
class QVxRVECController;
class QVxRealEditCtrlBase;
class QVxSynchronizedRvecs;

// A command derives its own. An override of NotifyOfEvent calls this one first: the toolbar's own work is done there.
class QVxNonWAxMTBNotifier : public ZOxMiniToolbarNotifier
{
public:
    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item,
                       EventArgs* args) override;

    // The value edit wants to run this state, which lets the user touch a dimension instead of typing.
    virtual void OnRvecState(ZOxState* state) {}
    virtual void OnRvecCommitValue(const std::wstring& item, const std::wstring& text) {} // only valid texts
    // A preview of the value is wanted, or is in the way.
    virtual void OnRvecGeneratePreview(const std::wstring& item) {}
    virtual void OnRvecRollbackPreview(const std::wstring& item) {}

private:
    friend class QVxNonWAxMiniToolbar;

    QVxNonWAxMiniToolbar* m_toolbar = nullptr;
};

class QVxNonWAxMiniToolbar : public QVxMiniToolbarBase
{
public:
    explicit QVxNonWAxMiniToolbar(std::unique_ptr<ZOxMiniToolbarNotifier> notifier = nullptr);
    ~QVxNonWAxMiniToolbar() override;

    bool CreateEmptyMiniToolbar(std::wstring_view layout);
    bool LoadMiniToolbar(std::wstring_view layout) { return ChangeMiniToolbar(layout, true); }

    // --- Value edits, by the names of their items
    QVxMtbEditCtrl* RegisterRvec(const std::wstring& item);
    QVxMtbEditCtrl* MatchingRvec(const std::wstring& item) const; // null when there is none
    QVxRVECController* GetRVECState(const std::wstring& item) const;
    void SetDialogEdit(const std::wstring& item, QVxRealEditCtrlBase* edit); // that shows the same value

    // What the value edits tell the command.
    void ActivateRvecState(ZOxState* state);
    void NotifyRvecTextChange(const std::wstring& item, const std::wstring& text);
    void NotifyKey(const std::wstring& item, int key, intptr_t flags); // pressed elsewhere, and meant for the item
    void NotifyRvecCommitValue(const std::wstring& item, const std::wstring& text);
    void NotifyRvecGeneratePreview(const std::wstring& item);
    void NotifyRvecRollbackPreview(const std::wstring& item);

    // Where the toolbar appears next, on the screen. Without a position that is the middle of the view's upper edge.
    void SetPosition(CPoint screen) { m_position = screen; }
    void SetPosition(const PkGePoint3d& point) { m_position = WorldToActiveViewDevice(point); }
    CPoint GetPosition() const { return m_position; }
    void SetParentView(ZOxView* view) { m_parentView = view; } // null: whichever view is active

    using ZOxMiniToolbar::ShowMiniToolbar;
    bool ShowMiniToolbar(bool staysInView = true);
    using ZOxMiniToolbar::HideMiniToolbar;
    void HideMiniToolbar(bool leavesItEmpty); // empty it stays on the screen, as nothing

    virtual void ProcessEvent(ZOxMiniToolbarNotifier::EEventType type, const std::wstring& item,
                              ZOxMiniToolbarNotifier::EventArgs* args);

    // --- For other modules
    bool AddSeparator() { return AddItem(L"Separator", Separator); }
    bool AddNewLine() { return AddItem(L"NewLine", NewLine); }
    // These come with a layout: nothing is added.
    bool AddOkButton() { return false; }
    bool AddApplyButton() { return false; }
    bool AddCancelButton() { return false; }
    bool AddMTBOptions() { return false; }

protected:
    virtual void OnInitMiniToolbar(); // it is about to appear for the first time

private:
    static constexpr CPoint kNoPosition{-1, -1};

    QVxNonWAxMTBNotifier* GetValueNotifier() const;
    QVxSynchronizedRvecs* FindValue(const std::wstring& item) const;
    void CommitValues();
    void ProcessRvecEvent(const std::wstring& item, const ZOxMiniToolbarNotifier::EventArgs& args);
    void FillValueMenu(const std::wstring& item, QVxSynchronizedRvecs& value);
    void FillRVECImperialMenus(const std::wstring& item, QVxSynchronizedRvecs& value);
    static std::optional<int> FindLengthDisplay(const std::wstring& item, const std::wstring& entry);
    void OnRVECImperialMenuClicked(const std::wstring& item, int choice);

    bool m_isInitialized = false;
    CPoint m_position = kNoPosition;
    ZOxView* m_parentView = nullptr;
    ZOxRvecControllerMgr m_values;
};
